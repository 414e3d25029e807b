#include "net/web_request.h"

#include <gtest/gtest.h>

#include "net/client.h"
#include "support/log_lines.h"
#include "wire/account.h"

namespace net {
namespace {

engine::Routine Transfer(engine::Stage& stage, std::string& outcome) try {
    const ControllerBase device(stage, "http://localhost", "DeviceController");
    const FormFields fields = {{"generate_id", "secret1"},
                               {"generateId", "secret2"},
                               {"password", "secret3"},
                               {"b", std::nullopt},
                               {"a", "1"}};
    const auto reply = co_await device.PostAsync<wire::DeviceChangeJson>("Move", fields, 5);
    outcome = "answered " + reply.value().error;
} catch (const RequestFailed& failure) {
    outcome = failure.what();
}

TEST(WebRequest, SaysWhatHappenedWithoutGivingAwayACredential) {
    const std::string url = "Url:http://localhost/Device/Move",
                      fields = ", generate_id:***, generateId:***, password:***, a:1";
    const std::string record = wire::Encode(wire::DeviceChangeJson{.error = "late", .password = "secret4"});
    const struct {
        Response response;
        std::string outcome, logged;
    } cases[] = {
        {{.body = record}, "answered late", url + fields + "\n"},
        {{.status = 404, .body = record}, url + ", request.error:HTTP 404" + fields, ""},
        {{.body = "secret5"}, url + ", Error:an array was expected" + fields, ""},
    };
    for (const auto& [response, expected, logged] : cases) {
        LogLines log;
        engine::Stage stage;
        stage.Shared<Client>().SetTransport([&](const Request& request) {
            EXPECT_EQ(EncodeForm(request.form), "generate_id=secret1&generateId=secret2&password=secret3&a=1");
            EXPECT_EQ(request.timeout, 5);
            return response;
        });
        std::string outcome;
        stage.Scene().Start(Transfer(stage, outcome));
        stage.Step();
        EXPECT_EQ(outcome, expected);
        EXPECT_EQ(log.Take(), logged);
    }
}

TEST(WebRequest, FailsAtOnceWithoutANetwork) {
    engine::Stage stage;
    std::string outcome;
    stage.Scene().Start(Transfer(stage, outcome));
    EXPECT_EQ(outcome, "ネットワークに繋がっていません。");
}

}  // namespace
}  // namespace net
