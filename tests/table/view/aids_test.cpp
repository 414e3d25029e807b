#include <gtest/gtest.h>

#include "engine/widgets.h"
#include "table/view/analysis_frame.h"
#include "table/view/assist_panel.h"
#include "table/view/hai_row.h"
#include "table/view/reach_info_dialog.h"
#include "table/view/written_win.h"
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
    win.hand->PaifuIndexNext();
    EXPECT_EQ(waits(nullptr), "1z2 3z0");
    EXPECT_EQ(waits("147m258p369s1245z"), "none");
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
    user.lastShanten = 1;
    press("autoTsumogiri");  // refused
    EXPECT_FALSE(user.AutoTsumogiri());
    user.lastShanten = 0;
    press("autoTsumogiri");
    EXPECT_TRUE(user.AutoTsumogiri());
    user.ShantenUpdate(1);
    EXPECT_EQ(scene.Need("autoTsumogiri").Need<Image>("image").sprite, "words/bt_5_1");

    shown.table.HandLeaves();
    MahjongManager next(shown.win.table.match, shown.win.table.services, shown.table, shown.win.table.factory);
    shown.table.HandStarts(next);
    EXPECT_FALSE(scene.Need("drawer").IsActive());
    EXPECT_EQ(scene.Need("autoAgari").Need<Image>("image").sprite, "words/bt_5_1");
    shown.table.HandLeaves();
    shown.win.table.match.tutorialMode = true;
    MahjongManager lesson(shown.win.table.match, shown.win.table.services, shown.table, shown.win.table.factory);
    EXPECT_FALSE(scene.Need("assistTab").IsActive());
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
            for (const KawaHai& tile : player->kawa) count += tile.hai->id == kind;
            for (const rules::Mentsu& meld : player->furo)
                for (const rules::HaiData* hai : meld.HaiList()) count += hai->id == kind;
        }
        return count;
    };
    for (const rules::HaiData* hai :
         {shown.win.hand->User().furo[0].hai[0], shown.win.hand->AllPlayer()[1]->kawa[0].hai}) {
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
    match.onlineMode = true;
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
}

}  // namespace
}  // namespace table
