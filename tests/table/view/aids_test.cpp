#include <gtest/gtest.h>

#include "engine/rects.h"
#include "engine/widgets.h"
#include "support/expected_error.h"
#include "table/view/analysis_frame.h"
#include "table/view/hai_row.h"
#include "table/view/hand_scroller.h"
#include "table/view/meld_chooser.h"
#include "table/view/overtake.h"
#include "table/view/reach_info_dialog.h"
#include "table/view/written_win.h"
#include "ui/notice_dialog.h"
#include "ui/theme.h"

namespace table {
namespace {

using namespace engine;
namespace theme = ui::theme;

// 2p3 -5p0 フリテン: each wait with what is left of it; furiten ones with a minus.
std::string Shown(ReachInfoDialog& dialog) {
    std::string text;
    for (HaiColumnView* node : dialog.All<HaiColumnView>())
        text += (text.empty() ? "" : " ") + std::string(node->tint == theme::tileFuriten ? "-" : "") +
                ::Text(node->column.hai) + node->count;
    if (dialog.Need("furitenWarning").IsActive()) text += " フリテン";
    return text;
}

TEST(Aids, TheWaitsOfAHand) {
    constexpr struct {
        const char *hand, *discard, *shown;  // no discard: the hand as it is
    } cases[] = {
        {"234567m34p678s22s tsumo=5p", "", "2p4 5p3"},
        {"234567m34p678s22s tsumo=5p", "5p", "2p4 -5p3 フリテン"},
        {"234567m34p678s22s tsumo=5p", "3p", "-3p3 6p4 フリテン"},
        {"444m567p678s1122s tsumo=1s discarded=2s", "", "1s1 -2s1 フリテン"},
        {"1112m456p456789s tsumo=2m", "", "2m2 3m4"},
        {"19m19p19s1234567z tsumo=7z discarded=1m", "7z",
         "-1m2 9m3 1p3 9p3 1s3 9s3 1z3 2z3 3z3 4z3 5z3 6z3 -7z2 フリテン"},
    };
    for (const auto& one : cases) {
        WrittenWin win(one.hand);
        Stage stage;
        auto& dialog = stage.Scene().Add<ReachInfoDialog>(Place{});
        PlayerBase& user = win.hand->User();
        rules::HaiData* discard = nullptr;
        for (rules::HaiData* hai : user.GetAllTeHai())
            if (::Text(rules::HaiSpan(&hai, 1)) == one.discard) discard = hai;
        dialog.SetInfo(*win.hand, user, discard);
        dialog.Open();
        EXPECT_EQ(Shown(dialog), one.shown) << one.hand << " " << one.discard;
    }
}

TEST(Aids, KnowOnlyTheWaitsOfThisHandAndThisMoment) {
    WrittenWin win("234567m34p678s22s tsumo=5p");
    Stage stage;
    auto& dialog = stage.Scene().Add<ReachInfoDialog>(Place{});
    PlayerBase& user = win.hand->User();
    const auto waits = [&](const char* hand) {
        if (hand) user.teHai = win.shown.Take(hand);
        user.tsumo = nullptr;
        const bool none = dialog.SetInfo(*win.hand, user, nullptr) == ReachInfoDialog::Waits::None;
        dialog.Open();
        return none ? "none" : Shown(dialog);
    };
    EXPECT_EQ(waits(nullptr), "2p4 5p4");
    EXPECT_EQ(waits("123m456p789s1133z"), "1z2 3z2");
    win.hand->AllPlayer()[1]->daHaiAllList = win.shown.Take("33z");
    win.hand->match.reproduction.paifuIndex++;
    EXPECT_EQ(waits(nullptr), "1z2 3z0");
    EXPECT_EQ(waits("147m258p369s1245z"), "none");
}

TEST(Aids, WhatItTakesToComeOutOnTop) {
    using rules::Fan;
    constexpr struct {
        Fan fan;
        int chicha;     // of the user; the others follow
        int points[4];  // the user, then the others as they sit
        int honba, deposits;
        const char* shown;
        int riichi = -1;  // who declares it with the tile that lies there
    } cases[] = {
        {Fan::Nan,
         1,
         {25000, 25100, 24000, 24900},
         0,
         0,
         "500 - 300以上のツモ和了 1000以上のロン和了 1000以上のロン和了 1000以上のロン和了"},
        {Fan::Ton,
         0,
         {25000, 27000, 24000, 24000},
         0,
         0,
         "1500以上のツモ和了 1500以上のロン和了 2000以上のロン和了 2000以上のロン和了"},
        {Fan::Ton,
         3,
         {25000, 27000, 24000, 24000},
         0,
         0,
         "2100以上のツモ和了 1500以上のロン和了 2400以上のロン和了 2400以上のロン和了"},
        {Fan::Ton,
         0,
         {30000, 27000, 25000, 18000},
         0,
         0,
         "1500以上のツモ和了 1600以上の放銃をしない 2600以上の放銃をしない 3200以上の放銃をしない"},
        {Fan::Ton,
         0,
         {30000, 27000, 25000, 18000},
         1,
         1000,
         "1500以上のツモ和了 1000以上の放銃をしない 2000以上の放銃をしない 2900以上の放銃をしない"},
        {Fan::Nan,
         0,
         {-50000, 50000, 50000, 50000},
         0,
         0,
         "ダブル役満目指してツモ和了 ダブル役満目指してロン和了 ダブル役満目指してロン和了 ダブル役満目指してロン和了"},
        {Fan::Nan,
         0,
         {200000, 0, 0, 0},
         0,
         0,
         "500 - 300以上のツモ和了 ダブル役満以上の放銃をしない ダブル役満以上の放銃をしない "
         "ダブル役満以上の放銃をしない"},
        {Fan::Ton,
         0,
         {25000, 29800, 24000, 24000},
         0,
         0,
         "2100以上のツモ和了 2400以上のロン和了 2900以上のロン和了 2900以上のロン和了",
         1},
        {Fan::Ton,
         0,
         {30000, 27000, 25000, 18000},
         0,
         0,
         "1500以上のツモ和了 1600以上の放銃をしない 2600以上の放銃をしない 3200以上の放銃をしない",
         0},
    };
    for (const auto& one : cases) {
        WrittenWin win("234567m34p678s22s tsumo=5p");
        TestTable& table = win.table;
        win.hand.reset();
        table.match.startUserBa = int(one.fan);
        table.match.kyoku = 1 + (one.chicha - int(one.fan) + 4) % 4;
        win.hand = std::make_unique<MahjongManager>(table.match, table.services, table.view, table.factory);
        for (PlayerBase* player : win.hand->AllPlayer()) StagedSeat{* player}.point = one.points[player->position];
        table.match.honba = one.honba;
        table.match.kyotakuPoint = one.deposits;
        if (one.riichi >= 0) {
            PlayerBase& declares = *win.hand->DefaultSortPlayer()[one.riichi];
            StagedSeat{declares}.thisTurnReach = true;
            declares.ReachEffect();
            table.match.kyotakuPoint += 1000;
        }
        std::string shown;
        for (const std::string& text : GyakutenInfo(*win.hand)) shown += (shown.empty() ? "" : " ") + text;
        std::erase(shown, '\n');
        EXPECT_EQ(shown, one.shown);
    }
}

TEST(Aids, PointsAreRoundedUpToWhatAHandCanBeWorth) {
    using enum rules::Fan;
    WrittenWin win("234567m34p678s22s tsumo=5p");
    for (const auto& [fan, target, value] : {std::tuple(Nan, 1300, 1300),
                                             {Nan, 1301, 1600},
                                             {Ton, 1501, 2000},
                                             {Ton, 2401, 2900},
                                             {Ton, 7001, 7700},
                                             {Ton, 64001, 96000},
                                             {Nan, 64001, 64001}}) {
        win.hand->User().fan = fan;
        EXPECT_EQ(GetPointTablePoint(*win.hand, target), value) << target;
    }
}

TEST(Aids, ClosingTheWaitsLetsTheFingerSlideOn) {
    ShownWin shown("234567m34p678s22s tsumo=5p");
    UserSide& controls = shown.table.Controls();
    EXPECT_TRUE(controls.OpenReachInfo(nullptr));
    controls.CloseReachInfo(true);
    shown.Wait(0.8);
    EXPECT_TRUE(controls.OpenReachInfo(nullptr));
    shown.Wait(0.8);
    EXPECT_TRUE(controls.IsReachInfoOpen());
    controls.CloseReachInfo(true);
    shown.Wait(1.1);
    EXPECT_FALSE(controls.IsReachInfoOpen());
}

TEST(Aids, ATapShowsTheWaitsLongEnoughToBeRead) {
    ShownWin shown("234567m34p678s22s tsumo=5p");
    UserSide& controls = shown.table.Controls();
    StagedSeat{shown.win.hand->User()}.lastShanten = 0;
    const auto press = [&](double seconds) {
        auto& held = controls.Need<engine::Button>("reachInfoButton").held;
        held.Send(true);
        shown.Wait(seconds);
        held.Send(false);
    };
    press(1);
    EXPECT_FALSE(controls.IsReachInfoOpen());
    press(0.1);
    shown.Wait(2);
    EXPECT_TRUE(controls.IsReachInfoOpen());
    shown.Wait(1.5);
    EXPECT_FALSE(controls.IsReachInfoOpen());
}

TEST(Aids, TheWaitsOfAHeldTileOutlastThoseOfATap) {
    ShownWin shown("234567m34p678s22s tsumo=5p");
    UserSide& controls = shown.table.Controls();
    Player& user = *controls.User();
    shown.win.table.match.currentPlayer = &user;
    user.Tsumo(*std::exchange(user.tsumo, nullptr));
    StagedSeat{user}.lastShanten = 0;
    shown.Wait(1);
    for (const bool held : {true, false}) controls.Need<engine::Button>("reachInfoButton").held.Send(held);
    shown.Wait(1);
    shown.stage.PointerDown(controls.Hand().Find(*user.tsumo)->CanvasCentre());
    shown.Wait(3);
    EXPECT_TRUE(controls.IsReachInfoOpen());
}

TEST(Aids, CoverNoButtonInEitherLayout) {
    for (const bool portrait : {true, false}) {
        ShownWin shown("234567m34p678s22s tsumo=5p");
        shown.stage.SetWindowSize(600, portrait ? 900 : 300);
        UserSide& controls = shown.table.Controls();
        controls.ShowNakiButton({rules::NakiType::Reach, rules::NakiType::TsumoAgari});
        controls.ReachInfoButton(true);
        ASSERT_TRUE(controls.OpenReachInfo(nullptr));
        shown.Wait(0.1);
        shown.stage.Click(controls.Need("assistTab").CanvasCentre());
        shown.Wait(0.3);
        ASSERT_EQ(shown.stage.IsPortrait(), portrait);
        const auto covers = [&](const char* upper, const Object& lower) {
            return Overlap(controls.Need(upper).CanvasBounds(), lower.CanvasBounds()).width > 0;
        };
        for (const auto& call : controls.Need("nakiButtons").Children()) EXPECT_FALSE(covers("reachInfo", *call));
        EXPECT_FALSE(covers("drawer", controls.Need("reachInfoButton")));
    }
}

TEST(Aids, SwitchesDecideForOneHand) {
    ShownWin shown("234567m34p678s22s tsumo=5p");
    auto& user = static_cast<Player&>(shown.win.hand->User());
    Object& scene = shown.stage.Scene();
    const auto press = [&](const char* name) {
        Object& button = scene.Need(name);
        shown.stage.Click(button.CanvasCentre());
    };
    press("assistTab");
    press("assistTab");  // too early
    shown.Wait(0.3);
    EXPECT_TRUE(scene.Need("drawer").IsActive());
    press("autoAgari");
    press("nakiSkip");
    press("nakiSkip");
    EXPECT_TRUE(user.AutoAgari());
    EXPECT_FALSE(user.NakiSkip());
    EXPECT_EQ(scene.Need("autoAgari").Need<Image>("image").sprite, "words/bt_5_2");
    int told = 0;
    shown.stage.Shared<ui::NoticeDialog>().shown.Subscribe(shown.table, [&told](std::string_view) { told++; });
    StagedSeat{user}.lastShanten = 1;
    for (int tap = 0; tap < 2; tap++) press("autoTsumogiri");  // refused
    EXPECT_FALSE(user.AutoTsumogiri());
    EXPECT_EQ(told, 1) << "why, once in a hand";
    StagedSeat{user}.lastShanten = 0;
    press("autoTsumogiri");
    EXPECT_TRUE(user.AutoTsumogiri());
    user.ShantenUpdate(1);
    EXPECT_EQ(scene.Need("autoTsumogiri").Need<Image>("image").sprite, "words/bt_5_1");

    shown.table.HandLeaves();
    MahjongManager next(shown.win.table.match, shown.win.table.services, shown.table, shown.win.table.factory);
    shown.table.HandStarts(next);
    EXPECT_FALSE(scene.Need("drawer").IsActive());
    EXPECT_EQ(scene.Need("autoAgari").Need<Image>("image").sprite, "words/bt_5_1");
    StagedSeat{next.User()}.lastShanten = 1;
    press("assistTab");
    shown.Wait(0.3);
    press("autoTsumogiri");
    EXPECT_EQ(told, 2);
    shown.table.HandLeaves();
    shown.win.table.match.mode = data::MatchMode::Tutorial;
    MahjongManager lesson(shown.win.table.match, shown.win.table.services, shown.table, shown.win.table.factory);
    EXPECT_FALSE(scene.Need("assistTab").IsActive());
}

TEST(Aids, BeginEachHandAfresh) {
    ShownWin shown("234567m34p678s22s tsumo=5p");
    shown.stage.SetWindowSize(450, 800);
    Object& scene = shown.stage.Scene();
    const rules::HaiList& hand = shown.win.hand->User().teHai;
    const rules::MentsuList melds{rules::Shuntsu::Make(hand[1], hand[2], hand[3]),
                                  rules::Shuntsu::Make(hand[1], hand[2], hand[4])};
    const auto offers = [&] {
        shown.table.Controls().OpenMentsuSelect(melds, rules::NakiType::Chi, [](const rules::Mentsu&) {});
        const rules::HaiData* last = scene.Need<MeldChooser>("mentsuSelect").Chosen().hai[2];
        shown.table.Controls().CloseMentsuSelect();
        return last;
    };
    auto& largeRow = scene.Need<HandScroller>("handScroller");
    EXPECT_EQ(offers(), hand[3]);
    largeRow.ScrollTo({100, 0});
    EXPECT_GT(largeRow.Position().x, 0);
    shown.table.HandLeaves();
    shown.table.HandStarts(*shown.win.hand);
    EXPECT_EQ(offers(), hand[3]);
    EXPECT_EQ(largeRow.Position().x, 0);
}

TEST(Aids, MarksEveryVisibleTileOfAKind) {
    ShownWin shown("234567m34p22s (678s) tsumo=5p");
    const auto marked = [&] {
        int count = 0;
        for (TileBox* box : shown.stage.Scene().All<TileBox>()) count += box->tint == theme::tileSelected;
        return count;
    };
    const auto visible = [&](int kind) {
        int count = 0;
        for (const PlayerBase* player : shown.win.hand->AllPlayer()) {
            for (const KawaHai& tile : player->Kawa()) count += tile.hai->id == kind;
            for (const rules::Mentsu& meld : player->furo)
                for (const rules::HaiData* hai : meld.HaiList()) count += hai->id == kind;
        }
        return count;
    };
    for (const rules::HaiData* hai :
         {shown.win.hand->User().furo[0].hai[0], shown.win.hand->AllPlayer()[1]->Kawa()[0].hai}) {
        shown.table.Controls().SelectMark(hai->id);
        EXPECT_GT(visible(hai->id), 0);
        EXPECT_EQ(marked(), visible(hai->id));
    }
    shown.table.Controls().SelectMark(-1);
    EXPECT_EQ(marked(), 0);
}

TEST(Charts, StandAtTheFirstHandOnlineForTwoSeconds) {
    ShownWin shown("234567m34p678s22s tsumo=5p");
    struct Styles : OnlineGame {
        std::vector<PlayStyle> styles;
        std::vector<PlayStyle> PlayStyles() override { return styles; }
    } online;
    shown.win.table.services.online = &online;
    MatchState& match = shown.win.table.match;
    match.mode = data::MatchMode::Online;
    int finished = 0;
    const auto charts = [&] {
        shown.table.ShowCharts([&] { finished++; });
        return int(shown.stage.Scene().All<AnalysisFrame>().size());
    };
    EXPECT_EQ(charts(), 0);  // nobody has any
    online.styles = {{.now = PlayStyle::Values{}}, {}, {.now = PlayStyle::Values{}, .gamesToGo = 3}, {.locked = true}};
    match.restartHalfwayMode = true;
    EXPECT_EQ(charts(), 0);
    match.restartHalfwayMode = false;
    match.honba = 1;
    EXPECT_EQ(charts(), 0);
    match.honba = 0;
    EXPECT_EQ(finished, 3);
    EXPECT_EQ(charts(), 3);
    shown.Wait(1.9);
    EXPECT_EQ(finished, 3);
    shown.Wait(0.2);
    EXPECT_EQ(finished, 4);
    EXPECT_EQ(shown.stage.Scene().All<AnalysisFrame>().size(), 0u);

    const ExpectedError beyondTheScale("分析チャートの表示に失敗");
    online.styles[0].before = PlayStyle::Values{1, 2, 3, 4, 1'000'000};
    EXPECT_EQ(charts(), 2);
    EXPECT_EQ(beyondTheScale.Count(), 1);
}

}  // namespace
}  // namespace table
