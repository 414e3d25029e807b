#include "net/question.h"

#include <gtest/gtest.h>

#include "engine/stage.h"
#include "net/client.h"

namespace net {
namespace {

struct Asking : testing::Test {
    Asking() {
        stage.Shared<Client>().SetTransport([](const Request&) { return Response(); });
    }
    void Reply(bool answered) {
        for (const auto& done : std::exchange(waiting, {})) done(answered);
        stage.Step();
    }
    void Want() { stage.Lasting().Start(Await(*this)); }
    static engine::Routine Await(Asking& test) { test.told += co_await test.question.Answer() ? '+' : '-'; }

    engine::Stage stage;
    std::vector<Question::Done> waiting;
    int asked = 0;
    std::string told;
    Question question{stage.Lasting(), [this](Question::Done done) {
                          asked++;
                          waiting.push_back(std::move(done));
                      }};
};

TEST_F(Asking, EverybodySharesOneRequestAndItsAnswerIsHeld) {
    question.Ask();
    Want();
    Want();
    EXPECT_EQ(asked, 1);
    Reply(false);
    EXPECT_EQ(told, "--");
    Want();
    stage.Step();
    EXPECT_EQ(asked, 2) << "at once";
    Reply(true);
    Want();
    EXPECT_EQ(told, "--++");
    EXPECT_EQ(asked, 2);
    question.Ask();
    EXPECT_FALSE(question.IsAnswered());
    EXPECT_EQ(asked, 3);
}

TEST_F(Asking, TriesAgainOnceTheServerIsHeardAndElseSeldom) {
    question.Ask();
    Reply(false);
    EXPECT_EQ(asked, 1);
    const auto hear = [this] {
        stage.Shared<Client>().succeeded.Send();
        stage.Step();
    };
    hear();
    EXPECT_EQ(asked, 1) << "it may have been the useless reply to another question";
    stage.Step(5);
    hear();
    EXPECT_EQ(asked, 2);
    for (int second = 0; second < 600; second++) {
        Reply(false);
        stage.Step(1);
    }
    EXPECT_GE(asked, 30);
    EXPECT_LE(asked, 35);
    stage.Shared<Client>().SetTransport(std::unique_ptr<Transport>());
    const int before = asked;
    for (int second = 0; second < 600; second++) stage.Step(1);
    EXPECT_EQ(asked, before) << "there is no network";
}

}  // namespace
}  // namespace net
