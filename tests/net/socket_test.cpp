#include <gtest/gtest.h>

#include <thread>

#include "data/scene_name.h"
#include "net/configuration.h"
#include "net/http_transport.h"
#include "net/post.h"
#include "net/socket_peer.h"
#include "support/folder.h"
#include "support/log_lines.h"
#include "wire/account.h"

namespace net {
namespace {

const std::string good = "\x92\xc0\x07";

std::string Http(int status, const std::string& body, std::size_t promised = 0) {
    return "HTTP/1.1 " + std::to_string(status) +
           " X\r\nContent-Length: " + std::to_string(promised ? promised : body.size()) + "\r\n\r\n" + body;
}

struct OverASocket : testing::Test {
    void Connect(const std::string& host, HttpOptions options = {}) {
        stage.Shared<Configuration>().url.mvc.domain = host + ":" + peer.Port();
        client.SetTransport(MakeHttpTransport(std::move(options)));
    }
    void Call(engine::Actor& owner, int timeout = 0) {
        Post(
            owner, api::Device::GetUserRestore, {{"generate_id", "secret"}, {"name", "東 1"}},
            [this](auto reply) { reports.push_back(reply ? reply->restore : -1); }, timeout);
    }
    void Wait() {
        while (client.ConnectNum() > 0) {
            stage.Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        for (int frame = 0; frame < 10; frame++) stage.Step();  // in which a second report would come
    }

    const std::string form = "\r\n\r\ngenerate_id=secret&name=%E6%9D%B1+1";
    LogLines log;
    SocketPeer peer;
    engine::Stage stage;
    Client& client = stage.Shared<Client>();
    std::vector<int> reports;
};

struct Case {
    const char* name;
    std::optional<std::string> answer;  // none: refused; empty: silence
    int report;
    std::string logged;
    std::string host = "http://127.0.0.1";
    bool trusted = true;
    HttpOptions options{};
    int timeout = 0;
};

struct Exchange : OverASocket, testing::WithParamInterface<Case> {};

TEST_P(Exchange, ReportsExactlyOnce) {
    Case given = GetParam();
    const TestFolder folder;
    const auto identity = given.host.starts_with("https") ? MakeIdentity(folder / "authority.pem") : nullptr;
    if (identity && given.trusted) given.options.authorityFile = folder / "authority.pem";
    if (given.answer) peer.Serve(form, *given.answer, identity);
    Connect(given.host, given.options);

    Call(stage.Scene(), given.timeout);
    EXPECT_EQ(client.ConnectNum(), 1);
    Wait();
    EXPECT_EQ(reports, std::vector{given.report});
    EXPECT_EQ(client.ConnectNum(), 0);
    EXPECT_FALSE(log.Holds("secret"));
    EXPECT_TRUE(given.logged.empty() ? log.Take().empty() : log.Holds(given.logged)) << log.Take();
}

const Case cases[] = {
    {"Success", Http(200, good), 7, ""},
    {"ErrorText", Http(200, "\x92\xa1x\x07"), -1, "\nError:x\n"},
    {"Status500", Http(500, good), -1, "\nResponseCode:500\n"},
    {"Nil", Http(200, "\xc0"), -1, ""},
    {"EmptyBody", Http(200, ""), -1, "cut off"},
    {"CutRecord", Http(200, "\x92\xc0\xcd\x01"), -1, "cut off"},
    {"CutBody", Http(200, good, 50), -1, "partial"},
    {"Silence", "", -1, "Timeout", "http://127.0.0.1", true, {.silentSeconds = 1}},
    {"OwnTimeLimit", "", -1, "Timeout", "http://127.0.0.1", true, {}, 1},
    {"Refused", std::nullopt, -1, "connect"},
    {"RightCertificate", Http(200, good), 7, "", "https://localhost"},
    {"CertificateForAnotherHost", Http(200, good), -1, "certificate", "https://127.0.0.1"},
    {"UnknownAuthority", Http(200, good), -1, "certificate", "https://localhost", false},
};
INSTANTIATE_TEST_SUITE_P(Socket, Exchange, testing::ValuesIn(cases),
                         [](const auto& given) { return given.param.name; });

TEST_F(OverASocket, ARequestOutlivesItsSceneButOnlyWhoLivesHearsTheReply) {
    peer.Serve(form, Http(200, good));
    Connect("http://127.0.0.1");
    Call(stage.Scene().Add());
    stage.AddScene(data::SceneName::Title, [](engine::Object&) {});
    stage.Load(data::SceneName::Title);
    stage.Finish();
    Wait();
    EXPECT_TRUE(reports.empty());
    const std::string heard = peer.Heard();
    EXPECT_TRUE(heard.starts_with("POST /Mahjong/Device/GetUserRestore HTTP/1.1\r\n") && heard.ends_with(form))
        << heard;
    EXPECT_NE(heard.find("Content-Type: application/x-www-form-urlencoded\r\n"), heard.npos);

    peer.Serve(form, Http(200, good));
    Call(stage.Lasting());
    stage.Load(data::SceneName::Title);
    stage.Finish();
    Wait();
    EXPECT_EQ(reports, std::vector{7});
}

TEST_F(OverASocket, ABodyWithoutEndIsGivenUp) {
    peer.Serve("\r\n\r\n", "HTTP/1.1 200 X\r\n\r\n" + std::string(wire::mostBytes + 1, 'a'));
    Connect("http://127.0.0.1");
    Response response;
    client.Send({.url = "http://127.0.0.1:" + peer.Port() + "/hit?a=1", .method = Request::Get},
                [&](Response arrived) { response = std::move(arrived); });
    Wait();
    EXPECT_NE(response.Failure(), "");
    EXPECT_TRUE(peer.Heard().starts_with("GET /hit?a=1 "));
}

TEST_F(OverASocket, AConnectionThatDoesNotComeAboutIsGivenUp) {
    peer.Serve(form, "");  // and never shakes hands
    Connect("https://127.0.0.1", {.connectSeconds = 1});
    Call(stage.Scene());
    Wait();
    EXPECT_EQ(reports, std::vector{-1});
}

// The library would repeat it by itself where that one dies.
TEST_F(OverASocket, NoRequestUsesTheConnectionOfAnEarlierOne) {
    peer.hangsUp = false;
    Connect("http://127.0.0.1");
    const auto call = [this] {
        peer.Serve(form, Http(200, good));
        Call(stage.Scene(), 1);
        Wait();
    };
    call();
    peer.Heard();
    call();
    EXPECT_EQ(reports, (std::vector{7, 7}));
}

TEST_F(OverASocket, TheGameCanEndWhileARequestIsUnderWay) {
    peer.Serve(form, "");
    Connect("http://127.0.0.1");
    Call(stage.Scene());
    stage.Step();
    client.Destroy();
    stage.Step();
    EXPECT_TRUE(reports.empty());
}

}  // namespace
}  // namespace net
