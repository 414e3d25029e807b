/*
 * Plays adverts from a simulated network and checks what the player sees, hears and is paid. AdRig
 * gives all three spots to one network, starts a match and enters the game scene; a test then sets
 * whether adverts load and open, makes its request and lets simulated time pass. Tests on
 * OnEachNetwork run for two networks in turn. The AdSchedule tests check how a text of percentages
 * is read and how match and hand decide on an interstitial.
 */
#include "services/ads.h"

#include "services/ads/ad_manager.h"
#include "services/ads/interstitials.h"
#include "services/plug.h"
#include "services/rig.h"
#include "services/simulated/ad_simulation.h"
#include "support/sight.h"
#include "table/view/current_match.h"
#include "ui/orientation.h"
#include "ui/scenes.h"
#include "ui/sound_manager.h"

namespace services {
namespace {

using rules::Fan;
using ui::SceneName;
using wire::AdSpot;
using wire::AdType;

// The reference members are bound before the constructor's body runs, so the body can already use
// list and match. The scenes have to be added before Enter loads one.
struct AdRig : Rig {
    explicit AdRig(AdType network = AdType::NetworkA) {
        for (const auto scene : {SceneName::Title, SceneName::Game, SceneName::OnlineHome})
            stage.AddScene(scene, [](engine::Object&) {});
        Plug(stage);
        for (const AdSpot spot : {AdSpot::Banner, AdSpot::Interstitial, AdSpot::Video})
            list.useDefaultData.push_back({.spot = int(spot), .type = int(network), .active = true, .percent = 100});
        list.Initialize();
        match.Initialize(store, stage.random);
        Enter(SceneName::Game);
    }
    void Enter(SceneName scene) {
        stage.Load(scene);
        Wait(5);
    }
    bool ShowsAdvert() { return sight::Says(stage, "広告のシミュレーション"); }
    void CloseAdvert() {
        stage.Click(sight::FindReachable(stage, "close")->CanvasCentre());
        Wait(0.5);
    }
    bool Muted() { return stage.Shared<ui::SoundManager>().Music().IsMuted(); }
    bool Held() { return stage.Shared<ui::DeviceOrientationDetector>().ForceStop(); }
    void RequestVideo() {
        // Appending shows how often an answer came: a video paid twice would read "yy", and a
        // request without an answer leaves nothing, unlike the "n" of a refusal.
        ads.ShowVideoRequest([this](bool rewarded) { results += rewarded ? "y" : "n"; });
    }

    std::string results;
    Ads& ads = stage.Shared<Ads>();
    AdManager& list = stage.Shared<AdManager>();
    AdScript& script = stage.Shared<AdSimulation>().script;
    table::MatchState& match = stage.Shared<table::CurrentMatch>().state;
};

// The expected error is a member and so begins after the AdRig base is complete: a simulated
// failure is tolerated during the test, but not while the rig is set up.
struct OnEachNetwork : testing::TestWithParam<AdType>, AdRig {
    OnEachNetwork() : AdRig(GetParam()) {}
    const ExpectedError simulated{"with error : simulated"};
};
INSTANTIATE_TEST_SUITE_P(, OnEachNetwork, testing::Values(AdType::NetworkA, AdType::NetworkB));

TEST_P(OnEachNetwork, AVideoPaysOnceIfItWasWatchedAndAnotherCanAlwaysFollow) {
    ASSERT_TRUE(ads.CanShowVideos());
    const struct {
        bool opens;
        double watchedFor;
        const char* results;
    } videos[] = {{true, 9, "y"}, {true, 3, ""}, {false, 3, ""}, {true, 9, "y"}};
    // Nine seconds count as watched, three do not. A video closed early or not opened gives no
    // answer at all, not even "n", and the last row repeats the first to show that neither blocks
    // the next video.
    for (const auto& video : videos) {
        script.opens = video.opens;
        RequestVideo();
        Wait(video.watchedFor);
        ASSERT_EQ(ShowsAdvert(), video.opens);
        EXPECT_EQ(Muted() && Held(), video.opens);
        if (video.opens) CloseAdvert();
        EXPECT_EQ(std::exchange(results, ""), video.results);
        EXPECT_FALSE(Muted() || Held());
    }
}

TEST_P(OnEachNetwork, AVideoThatDoesNotComeIsGivenUpAfterFiveSeconds) {
    script.loads = false;
    RequestVideo();
    Wait(1);
    RequestVideo();
    // This is 5.9 seconds after the first request but 4.9 after the second, so the wait has
    // started anew. The next 0.2 make it 5.1, and a single "n" comes.
    Wait(4.9);
    EXPECT_EQ(results, "") << "the second request has taken the place of the first";
    Wait(0.2);
    EXPECT_EQ(results, "n");
    EXPECT_FALSE(Muted() || Held());
}

TEST_P(OnEachNetwork, TheMusicComesBackWithANewSceneOrAfterTwoMinutesAndTheVideoIsStillPaid) {
    for (const bool newScene : {true, false}) {
        RequestVideo();
        // 119 seconds stop just short of the two minutes, and the 4 added below make 123. In both
        // passes the sound returns while the advert is still open, and closing it pays.
        Wait(newScene ? 3 : 119);
        EXPECT_TRUE(Muted());
        if (newScene)
            Enter(SceneName::Title);
        else
            Wait(4);
        EXPECT_FALSE(Muted() || Held());
        CloseAdvert();
    }
    EXPECT_EQ(results, "yy");
}

TEST_P(OnEachNetwork, AnInterstitialFollowsAHandOnlyIfItWasLoadedDuringIt) {
    store.saveData.adInfoHanso.startPercent = 100;
    store.saveData.adInfoTofu.startPercent = 100;
    const struct {
        int kyoku;
        bool loads, opens, shown;
    } hands[] = {{3, true, true, false}, {4, false, true, false}, {4, true, false, false}, {4, true, true, true}};
    // Hand 3 shows nothing though its advert would load and open; hand 4 needs both. The row that
    // shows one must stay last, because the text compared after the loop is cleared in each round.
    for (const auto& hand : hands) {
        script.loads = hand.loads;
        script.opens = hand.opens;
        match.kyoku = hand.kyoku;
        match.debugSendString.clear();
        ads.Interstitials().KyokuStarts(match);
        Wait(3);
        ads.Interstitials().KyokuEnds(match, Fan::Ton, hand.kyoku, false);
        Wait(1.4);
        EXPECT_FALSE(ShowsAdvert());
        Wait(0.3);
        ASSERT_EQ(ShowsAdvert(), hand.shown);
        EXPECT_EQ(Muted(), hand.shown);
        if (hand.shown) CloseAdvert();
        EXPECT_FALSE(Muted() || Held());
        EXPECT_EQ(stage.TouchableAt({400, 225}), nullptr) << "the loading indicator has gone";
    }
    EXPECT_EQ(match.debugSendString, "AdActiveCheck Ba:Ton Kyoku:4\nAdStart1 Ba:Ton Kyoku:4 shukyokuFalse\n");
}

TEST_P(OnEachNetwork, TheBannerShowsWhereItIsAllowed) {
    const struct {
        SceneName scene;
        bool portrait, online, drawn, member, shown;
    } cases[] = {
        {SceneName::Title, true, false, false, true, true},
        {SceneName::Title, false, false, false, false, false},
        {SceneName::Game, true, false, false, true, true},
        {SceneName::Game, false, false, false, false, false},
        {SceneName::Game, true, true, true, false, true},
        {SceneName::Game, true, true, false, false, false},
        {SceneName::Game, true, true, true, true, false},
        {SceneName::OnlineHome, true, false, false, true, false},
        {SceneName::OnlineHome, false, false, false, false, true},
    };
    for (const auto& one : cases) {
        match.mode = one.online ? data::MatchMode::Online : data::MatchMode::Normal;
        match.onlineBanner = one.drawn;
        // The value is copied into the function because ads outlives the table of cases.
        ads.isMember = [member = one.member] { return member; };
        stage.SetWindowSize(one.portrait ? 450 : 800, one.portrait ? 800 : 450);
        Enter(one.scene);
        EXPECT_EQ(sight::Says(stage, "模擬広告"), one.shown) << &one - cases;
        EXPECT_EQ(stage.headroom > 0, one.shown) << &one - cases;
    }
    // Builds on the last row, whose banner is showing: the offer wall takes its space away at
    // once, and closing the wall brings it back.
    ads.SetOfferWallShown(true);
    EXPECT_EQ(stage.headroom, 0);
    ads.SetOfferWallShown(false);
    Wait(0.1);
    EXPECT_GT(stage.headroom, 0);
}

TEST_P(OnEachNetwork, ABannerThatFailedIsTriedAgain) {
    script.loads = false;
    stage.SetWindowSize(450, 800);
    Wait(10);
    EXPECT_EQ(stage.headroom, 0);
    script.loads = true;
    Wait(5);
    EXPECT_GT(stage.headroom, 0);
}

TEST(Ads, AnUnknownNetworkShowsNothing) {
    AdRig rig(AdType(1));
    rig.stage.SetWindowSize(450, 800);
    EXPECT_FALSE(rig.ads.CanShowVideos());
    rig.RequestVideo();
    rig.Wait(6);
    EXPECT_EQ(rig.results, "n");
    EXPECT_EQ(rig.stage.headroom, 0);
}

TEST(Ads, TheDebugChoiceNamesTheNetwork) {
    AdRig rig(AdType::NetworkA);
    // Set after the rig has given each spot to NetworkA, so the choice has to work without another
    // Initialize.
    rig.store.debug.debugMode = true;
    rig.store.saveData.debugAdType = 2;
    rig.RequestVideo();
    rig.Wait(3);
    EXPECT_TRUE(sight::Says(rig.stage, "模擬広告 B"));
}

TEST(AdSchedule, IsItsTextOrElseEveryHandFromItsStartOn) {
    using List = std::vector<AdInfoContent>;
    // Each entry is a hand and a percentage. One bad entry, even the empty one after a closing
    // comma, discards the whole text, and the fallback gives 40 percent to the hands from the
    // start, 15, up to 16.
    const List fallback = {{15, 40}, {16, 40}};
    const std::pair<const char*, List> texts[] = {
        {"4_0, 4_+100,-1_5", {{4, 0}, {4, 100}, {-1, 5}}},
        {"", fallback},
        {"4_100,", fallback},
        {"4_1_2", fallback},
        {"4_x", fallback},
        {"4_99999999999", fallback},
    };
    for (const auto& [text, list] : texts) EXPECT_EQ(AdInfo::SetContent(text, 15, 40), list) << text;
    EXPECT_EQ(AdInfo::SetContent("", -1, 70), (List{{-1, 70}}));
    EXPECT_EQ(AdInfo::SetContent("", 17, 70), List());
    EXPECT_LE(AdInfo::SetContent("", -2'000'000'000, 70).size(), 18u);
}

TEST(AdSchedule, DecidesByTheKindOfMatchAndTheHand) {
    enum Kind { Local, Online, Member, Replay, Lesson, Waiting };
    const struct {
        Kind kind;
        int rounds;
        Fan ba;
        int kyoku;
        bool over;
        const char* text;
        bool loaded;
        int percent;
    } cases[] = {
        {Local, 1, Fan::Ton, 3, false, "", false, 0},      {Local, 1, Fan::Ton, 4, true, "", true, 100},
        {Local, 2, Fan::Nan, 1, false, "", true, 40},      {Local, 2, Fan::Ton, 4, false, "4_0,4_250", true, 100},
        {Local, 2, Fan::Nan, 4, false, "-1_100", true, 0}, {Online, 2, Fan::Nan, 3, false, "", false, 0},
        {Online, 2, Fan::Nan, 4, true, "", true, 100},     {Member, 2, Fan::Nan, 4, true, "", false, 0},
        {Replay, 2, Fan::Ton, 1, false, "", true, 20},     {Lesson, 1, Fan::Ton, 4, false, "", false, 20},
        {Waiting, 1, Fan::Ton, 4, false, "", false, 20},
    };
    // AdActiveCheck decides on loading and AdStartJudgment on showing, and they can differ:
    // "-1_100" loads at hand 4 but shows 0 percent, while a lesson loads nothing though its
    // judgment stays at 20.
    for (const auto& one : cases) {
        AdRig rig;
        table::MatchState& match = rig.match;
        rig.store.saveData.adInfoHanso.formatNormal = one.text;
        rig.ads.isMember = [&] { return one.kind != Online; };
        match.settingValues[rules::SettingType::BattleType] = one.rounds;
        match.ba = one.ba;
        match.kyoku = one.kyoku;
        match.mode = one.kind == Online || one.kind == Member ? data::MatchMode::Online
                     : one.kind == Lesson                     ? data::MatchMode::Tutorial
                     : one.kind == Waiting                    ? data::MatchMode::OnlineMatchingWait
                                                              : data::MatchMode::Normal;
        if (one.kind == Replay) match.reproductionManageType = table::ReproductionManageType::Play;
        EXPECT_EQ(rig.ads.Interstitials().AdActiveCheck(match), one.loaded) << &one - cases;
        int shown = 0;
        for (int i = 0; i < 2000; i++)
            shown += rig.ads.Interstitials().AdStartJudgment(match, one.ba, one.kyoku, one.over);
        // Of 2000 draws, 40 percent gives 800 with a standard deviation of about 22, so 70 leaves
        // room for chance. 0 and 100 percent have to match exactly.
        EXPECT_NEAR(shown, one.percent * 20, one.percent % 100 ? 70 : 0) << &one - cases;
    }
}

}  // namespace
}  // namespace services
