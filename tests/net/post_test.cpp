#include "net/post.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "data/platform.h"
#include "net/configuration.h"
#include "support/log_lines.h"
#include "wire/account.h"
#include "wire/battle_pass.h"

namespace net {
namespace {

struct Posting : testing::Test {
    Posting() {
        client.SetTransport([this](const Request& request) {
            requests.push_back(request);
            return Response{.body = body};
        });
    }

    LogLines log;
    engine::Stage stage;
    Client& client = stage.Shared<Client>();
    std::vector<Request> requests;
    std::string body = wire::Encode(wire::RestoreJson{.restore = 7});
};

TEST_F(Posting, SendsTheFieldsInOrderAndReportsInALaterFrame) {
    int restore = 0;
    Post(stage.Scene(), api::Device::GetUserRestore,
         {{"name", "東 a&b=+"}, {"platform", data::currentPlatform}, {"n", -5}},
         [&](auto reply) { restore = reply.value().restore; });
    EXPECT_EQ(requests.at(0).Path(), "/Mahjong/Device/GetUserRestore");
    EXPECT_EQ(EncodeForm(requests.at(0).form), "name=%E6%9D%B1+a%26b%3D%2B&platform=0&n=-5");
    EXPECT_EQ(requests.at(0).timeout, 30) << "a reply that trickles must end";
    EXPECT_EQ(restore, 0);
    stage.Step();
    EXPECT_EQ(restore, 7);
    EXPECT_EQ(log.Take(), "");
}

TEST_F(Posting, WithoutAnAddressTheCallbackHasRunWhenPostReturns) {
    stage.Shared<Configuration>().url = {};
    bool failed = false;
    Post(stage, api::User::UpdateDefaultSetting, {}, [&](auto reply) { failed = !reply; });
    EXPECT_TRUE(failed);
    EXPECT_TRUE(requests.empty());
    EXPECT_FALSE(client.IsReachable());
    EXPECT_EQ(client.ConnectNum(), 0);
    EXPECT_TRUE(log.Holds("\nResponseCode:0\n") && log.Holds("\nError:インターネットに接続していません\nTime:"));
}

TEST_F(Posting, CountsARequestUntilItsCallbackHasEndedInWhateverWay) {
    std::vector<int> counts;
    Post(stage, api::Icon::SetIcon, {}, [&](auto) {
        counts.push_back(client.ConnectNum());
        throw std::runtime_error("careless");
    });
    Post(stage, api::Icon::SetIcon, {}, [&](auto) {
        counts.push_back(client.ConnectNum());
        Post(stage, api::Icon::SetIcon);
    });
    for (int frame = 0; frame < 2; frame++) {
        stage.Step();
        counts.push_back(client.ConnectNum());
    }
    EXPECT_EQ(counts, (std::vector{2, 1, 1, 0}));
}

TEST_F(Posting, CountdownsRunFromTheArrivalThroughStallsAndAtAnySpeed) {
    body = wire::Encode(wire::BattlePassJson());
    stage.Step(500);
    wire::RestData arrived;
    Post(stage, api::BattlePass::GetSeasonData, {}, [&](auto reply) { arrived = reply.value().restData; });
    stage.Step(5);
    stage.clock.scale = 2;
    stage.Step(10);
    stage.clock.Miss(20);
    EXPECT_EQ(arrived.GetRest(100, stage.clock.Uptime()), 70);
}

engine::Routine AddRestore(engine::Stage& stage, int& sum) {
    const auto reply = co_await Ask(stage, api::Device::GetUserRestore, {{"a", 1}});
    sum += reply.value().restore;
}

TEST_F(Posting, ARoutineWaitsForItsReplyUnlessItHasEnded) {
    int sum = 0;
    stage.Scene().Start(AddRestore(stage, sum));
    stage.Scene().Start(AddRestore(stage, sum)).Stop();
    stage.Step();
    EXPECT_EQ(sum, 7);
}

TEST(Form, FromAFlatList) {
    EXPECT_EQ(EncodeForm(ToWWWForm({"a", "1", "b", "2"})), "a=1&b=2");
    EXPECT_EQ(EncodeForm(ToWWWForm({})), "");
    EXPECT_THROW(ToWWWForm({"a", "1", "b"}), std::invalid_argument);
}

}  // namespace
}  // namespace net
