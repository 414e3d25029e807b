/*
 * Checks what the program reports about its use by comparing the text that leaves it: web requests
 * gathered by the rig and lines written by the simulated SDK. The milestone tests work on a
 * preferences store alone, with times passed in by hand. The Analytics tests join the parts, since
 * events sent before the login wait until the SDK is ready. The last test follows an install
 * referrer from the SDK's message to the server.
 */
#include "services/analytics.h"

#include "engine/version.h"
#include "engine/widgets.h"
#include "services/analytics/hits.h"
#include "services/analytics/install_referrer.h"
#include "services/rig.h"
#include "table/record/match_state.h"
#include "ui/shell.h"

namespace services {
namespace {

using namespace std::chrono_literals;
using Lines = std::vector<std::string>;

TEST(Hits, GoToTheConfiguredHostAndNowhereWithoutOne) {
    Rig rig;
    LogScreen(rig.stage, "Title");
    EXPECT_TRUE(rig.requests.empty());

    // The host is set after the stage has already logged a screen, so it has to be read at each
    // hit and not once at the start.
    rig.configuration.hitHost = "https://hits.test";
    rig.configuration.trackingId = "T-1";
    // The spaces and the & are there to test the encoding: the identifier must arrive as a%20b and
    // the & of the screen's name as %26, or it would begin a new parameter.
    rig.stage.preferences->SetString("QM.GoogleAnalytics.DeviceUniqueIdentifier", "a b");
    rig.stage.Scene().Attach<ScreenHit>("東 &1");
    auto& button = rig.stage.Scene().Add<engine::Button>(engine::ButtonStyle{});
    button.Attach<EventHit>();
    button.clicked.Send();
    const auto address = [](const std::string& type, const std::string& own) {
        return "https://hits.test/collect?v=1&ul=Japanese&t=" + type +
               "&sr=800x450&an=%E9%BA%BB%E9%9B%80%E5%B5%90%E9%9B%80&a=448166238&tid=T-1&aid=jp.ranjaku.mahjong"
               "&cid=a%20b&_u=.sB&av=" +
               std::string(engine::programVersion) + "&_v=ma1b3&qt=2500&z=185&" + own;
    };
    ASSERT_EQ(rig.requests.size(), 2u);
    EXPECT_EQ(rig.requests[0].url, address("appview", "cd=%E6%9D%B1%20%261"));
    EXPECT_EQ(rig.requests[1].url, address("event", "ec=Click&ea="));
    EXPECT_EQ(rig.requests[1].method, net::Request::Get);
}

TEST(Hits, NameTheTableByItsMatch) {
    using enum data::MatchMode;
    const struct {
        data::MatchMode mode;
        bool friends;
        int rounds;
        bool sanma;
        const char* name;
    } cases[] = {
        {Online, true, 1, true, "FriendGameSanmaHanchan"},
        {Online, true, 1, false, "FriendGame"},
        {Online, false, 2, false, "OnlineGameHanchan"},
        {GetsureiKai, false, 2, true, "GetsureiKaiGameHanchan"},
        {Normal, false, 1, true, "NormalGame"},
    };
    // The friends' setting replaces "Online" in the name. Sanma is named in the friends' row,
    // while the GetsureiKai and Normal rows set it too and leave it out.
    for (const auto& [mode, friends, rounds, sanma, name] : cases) {
        table::MatchState match;
        match.mode = mode;
        match.friendOnlineMode = friends;
        match.settingValues[rules::SettingType::BattleType] = rounds;
        match.settingValues[rules::SettingType::Sanma] = sanma ? rules::ON : rules::OFF;
        EXPECT_EQ(GameScreenName(match), name);
    }
}

TEST(Device, KeepsARandomIdentifier) {
    Rig first, other;
    const std::string id = first.stage.Shared<Device>().Identifier();
    // A rig built on the first one's preferences stands for a second run of the program. The
    // identifier is asked for beforehand, so that it is stored by the time they are copied.
    EXPECT_EQ(Rig(*first.stage.preferences).stage.Shared<Device>().Identifier(), id);
    EXPECT_NE(other.stage.Shared<Device>().Identifier(), id);
}

TEST(Milestones, AreReachedOnceOverSeveralDays) {
    using enum PlayEventType;
    const struct {
        PlayEventType type;
        const char *time, *event;
    } steps[] = {
        {PlayFreeTonpu, "2026/01/01 23:00:00", "play_free_tonpu_1"},
        {PlayFreeTonpu, "2026/01/01 23:10:00", ""},
        {PlayFreeTonpu, "2026/01/01 23:20:00", "play_free_tonpu_3"},
        {DayFreeTonpu, "2026/01/01 23:00:00", "day_free_tonpu_1"},
        {DayFreeTonpu, "2026/01/01 23:59:00", ""},
        {DayFreeTonpu, "2026/01/02 0:01:00", ""},
        {DayFreeTonpu, "2026/01/02 9:00:00", ""},
        {DayFreeTonpu, "2026/01/09 0:00:00", "day_free_tonpu_3"},
        {AfterDays, "2026/01/01 12:00:00", ""},
        {AfterDays, "2026/01/11 12:00:00", "After_7days"},
        {AfterDays, "2026/01/14 11:59:00", ""},
        {AfterDays, "2026/03/01 12:00:00", "After_30days"},
        {AfterDays, "2026/06/01 12:00:00", ""},
        {AfterDays, "2026/01/01 12:00:00", ""},
    };
    engine::Preferences store;
    // The rows share one store and build on each other, so their order matters. Plays count each
    // time, but days only by date: 23:00 and 23:59 are one day, 0:01 begins the second, and the
    // 9th is the third although days lie between. The AfterDays row of 1 March is 59 days after
    // its first.
    for (const auto& [type, time, event] : steps) {
        const auto due = CountMilestone(store, type, At(time));
        EXPECT_EQ(due.value_or(""), event) << time;
        if (due) MarkSent(store, *due);
    }
}

TEST(Milestones, AReturnCountsFromTheEighthToTheThirtySecondHour) {
    const std::pair<std::chrono::minutes, bool> returns[] = {
        {8h - 1min, false}, {8h, true}, {32h, true}, {32h + 1min, false}};
    for (const auto& [later, sent] : returns) {
        engine::Preferences store;
        ContinuousMeasurement measurement(store, 8h, 24h, "Login_8_24");
        const data::DateTime first = At("2026/01/01 10:00:00");
        EXPECT_FALSE(measurement.Measure(first));
        // The window opens after 8 hours and lasts 24, so 8 and 32 hours both count while a minute
        // outside either does not. The first call sets the start, and a repeat at the same time
        // reports nothing.
        EXPECT_EQ(measurement.Measure(first + later), sent);
        EXPECT_FALSE(measurement.Measure(first + later));
    }
}

TEST(Analytics, LogsInWithADigestOfThePlayersId) {
    Rig rig;
    auto& analytics = rig.stage.Shared<Analytics>();
    analytics.SendPlayEvent(PlayEventType::PlayFreeHanchan);  // without the server's time: not counted
    rig.stage.Shared<ui::MainManager>().SetServerTime(At("2026/01/01 10:00:00"));
    analytics.SendPlayEvent(PlayEventType::PlayFreeTonpu);  // waits for the SDK
    analytics.LogIn({"abc", {}, true});
    rig.Wait(1);
    analytics.SendVideoEvent(VideoEventType::BattlePassPoint);
    // The whole list is compared, so order counts too: attribution comes before analytics, and the
    // waiting play event follows the login. No hanchan event appears, as the one sent before the
    // server's time was dropped and not kept. The user line holds a digest in place of "abc".
    EXPECT_EQ(rig.sdkLines,
              (Lines{"attribution regist", "attribution login1", "analytics collects", "property sign_up_method=Google",
                     "user ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad", "event login",
                     "event loginbonus_1", "event play_free_tonpu_1", "event mahjong_video_battlepass_point"}));
}

TEST(Analytics, SendsNothingWhileItsSdkIsAway) {
    // The two form a chain: notReady sees a line first and hands on what it does not expect. Being
    // made before the rig, they also cover its destruction.
    const ExpectedError unresolved("Could not resolve"), notReady("初期化ができなかったよ");
    Rig rig;
    rig.sdk.analyticsAvailable = false;
    rig.stage.Shared<ui::MainManager>().SetServerTime(At("2026/01/01 10:00:00"));
    auto& analytics = rig.stage.Shared<Analytics>();
    analytics.LogIn({"abc", {}, false});
    analytics.SendPlayEvent(PlayEventType::PlayFreeTonpu);
    analytics.SendVideoEvent(VideoEventType::Title);
    rig.Wait(11);
    EXPECT_EQ(rig.sdkLines, Lines{"attribution login1"});
    EXPECT_EQ(notReady.Count(), 2);
}

TEST(InstallReferrer, IsAskedForOnceAndToldToTheServer) {
    const ExpectedError unreadable("referrer does not end");
    const struct {
        std::optional<std::string> message;
        const char* posted;
        net::Form query;
    } cases[] = {
        {"a=1&b=x%20y+z,5,9000000000",
         "referrer=a%3D1%26b%3Dx%2520y%2Bz&click=5&begin=9000000000",
         {{"a", "1"}, {"b", "x y z"}}},
        {"a=1,2%,3,4", "referrer=a%3D1%2C2%25&click=3&begin=4", {{"a", "1,2%"}}},
        {",0,0", "referrer=&click=0&begin=0", {}},
        {"a=1,5", nullptr, {}},
        {"a=1,x,5", nullptr, {}},
        {std::nullopt, nullptr, {}},
    };
    // The last two commas divide the message: "a=1,2%,3,4" gives the referrer "a=1,2%", click 3
    // and begin 4. Query decodes it and keeps a broken escape as it stands, while the server gets
    // the raw text encoded once more. With one comma, or a click that is not a number, nothing is
    // posted.
    for (const auto& [message, posted, query] : cases) {
        Rig rig;
        rig.sdk.referrerMessage = message;
        auto& referrer = rig.stage.Shared<InstallReferrer>();
        // Without an address the first attempt must leave the referrer unregistered, so that a
        // later login tries again. Of the two logins below, the second must not post a second
        // time.
        const net::Url url = std::exchange(rig.configuration.url, {});
        referrer.Initialize("me");
        EXPECT_FALSE(referrer.IsRegistered()) << "no network";
        rig.configuration.url = url;
        for (int login = 0; login < 2; login++) {
            referrer.Initialize("me");
            rig.Wait(0.1);
        }
        EXPECT_TRUE(referrer.IsRegistered());
        EXPECT_EQ(referrer.Query(), query);
        ASSERT_EQ(rig.requests.size(), posted ? 1u : 0u);
        if (posted) EXPECT_EQ(net::EncodeForm(rig.requests[0].form), std::string("generate_id=me&") + posted);
    }
}

}  // namespace
}  // namespace services
