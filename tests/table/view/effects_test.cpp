#include <gtest/gtest.h>

#include "engine/art.h"
#include "engine/files.h"
#include "engine/stage.h"
#include "engine/unicode.h"
#include "engine/widgets.h"
#include "support/expected_error.h"
#include "support/sight.h"
#include "table/view/brush_number.h"
#include "table/view/effect.h"
#include "table/view/point_change.h"
#include "table/view/result_dialog.h"
#include "table/view/settlement_dialog.h"
#include "table/view/table_header.h"
#include "table/view/text_effect.h"
#include "table/view/written_win.h"
#include "ui/main_manager.h"

namespace table {
namespace {

using namespace engine;

constexpr const char* yakuman = "119m19p19s123456z ron=7z";

// The match waits for each of these.
class Effects : public testing::Test {
protected:
    Effects() { ui::SaveDataOf(stage.Scene()).gameEffect = 1; }
    void Show(const char* word) {
        TextEffectController::Execute(layer, word, *win.result.winners[0].winner, nullptr, [this] { finished++; });
    }
    double Until(int count) {
        for (const double from = stage.clock.Real(); stage.clock.Real() < from + 10; stage.Step())
            if (finished == count) return stage.clock.Real() - from;
        return -1;
    }
    void Wait(double seconds) {
        for (const double from = stage.clock.Real(); stage.clock.Real() < from + seconds;) stage.Step();
    }

    WrittenWin win{yakuman};
    Stage stage;
    Object& layer = stage.Scene().Add<Object>("layer", Place{});
    int finished = 0;
};

TEST_F(Effects, FinishOnceAndLeaveNothing) {
    int count = 0;
    for (const char* word : {"chi", "pon", "kan", "reach", "ron", "tsumo", "tx_su-hu-renda", "", "no such picture"})
        for (const int rich : {0, 1}) {
            ui::SaveDataOf(layer).gameEffect = rich;
            Show(word);
            const double seconds = Until(++count);
            EXPECT_GT(seconds, 0) << word;
            EXPECT_LT(seconds, 5) << word;
            Wait(4);
            EXPECT_EQ(finished, count) << word;
            EXPECT_TRUE(layer.Children().empty()) << word;
        }
}

TEST_F(Effects, ADrawSaysWhoWasReady) {
    TextEffectController::ExhaustiveDraw(layer, {"tenpai", "noten", "", "tx_nagasimangan"}, [this] { finished++; });
    Wait(1);
    std::string shown;
    for (const Image* image : layer.All<Image>()) shown += image->sprite + " ";
    EXPECT_EQ(shown, "effects/glow words/ryukyoku words/tenpai words/noten words/tx_nagasimangan ");
    EXPECT_GT(Until(1), 0);
    Wait(1);
    EXPECT_EQ(finished, 1);
    EXPECT_TRUE(layer.Children().empty());
}

TEST_F(Effects, GoOnWhateverHappensToTheScreen) {
    Show("ron");
    stage.SetWindowSize(450, 800);
    Wait(0.3);
    stage.SetWindowSize(800, 450);
    stage.Click({400, 200});  // hurries it
    EXPECT_LT(Until(1), 1.2);

    Show("ron");
    layer.SetActive(false);
    EXPECT_EQ(finished, 2);
    Show("reach");  // nobody would see it
    EXPECT_EQ(finished, 3);
    layer.SetActive(true);
    Wait(4);
    EXPECT_EQ(finished, 3);

    Show("ron");
    layer.Destroy();  // with the match that waits
    Wait(4);
    EXPECT_EQ(finished, 3);
}

TEST(Words, LeaveTheButtonsAtTheTopWithinReachAsLongAsTheyAreSeen) {
    ShownWin shown(yakuman);
    ui::SaveDataOf(shown.table).gameEffect = 1;
    int opened = 0, finished = 0;
    shown.table.Header().settings.Subscribe(shown.table, [&] { opened++; });
    const auto press = [&](const char* word, std::size_t seat, const Object& at) {
        shown.table.ShowWord(word, *shown.win.hand->DefaultSortPlayer()[seat], nullptr, [&] { finished++; });
        shown.Wait(0.1);
        shown.stage.Click(at.CanvasCentre());
        shown.Wait(0.15);
        return finished;
    };
    const Object& settings = shown.table.Header().Need("settings");
    EXPECT_EQ(press("pon", 1, settings), 0);
    EXPECT_EQ(opened, 1);
    shown.Wait(1);
    EXPECT_EQ(press("pon", 1, *shown.table.UserHand().Tiles()[0]), 2) << "hurried";
    EXPECT_FALSE(shown.win.hand->User().GetDaHai());
    press("pon", 1, shown.table.Header().Need("gyakuten"));
    EXPECT_TRUE(ui::IsDialogOpen(shown.table));
    shown.table.events.handEnds.Send(shown.win.result);
    EXPECT_FALSE(ui::IsDialogOpen(shown.table)) << "nobody can overtake in this hand any more";
    shown.Wait(1);
    press("ron", 0, settings);
    EXPECT_EQ(opened, 1);
}

TEST(GreatNames, CanAllBeWritten) {
    using namespace rules;
    const Art art(AssetFolder());
    std::vector<std::string> names;
    for (int i = 0; i < YakuManNameLength; i++) names.push_back(GetName(YakuManName(i)));
    for (const YakuName moment : {YakuName::Ippatsu, YakuName::RinshanKaiho, YakuName::Haitei, YakuName::Houtei})
        names.push_back(GetName(moment));
    for (const std::string& name : names)
        for (const char32_t character : Characters(name)) EXPECT_TRUE(art.Has(Effect::Kanji(character))) << name;
}

TEST_F(Effects, TheResultIsReadOutOrShownAtATouch) {
    const ExpectedError noResult("bestTensuInfo");
    for (const bool hurry : {false, true}) {
        finished = 0;
        if (hurry) {  // now the first of two online, which closes by itself unless the player turns to the fu
            win.table.match.mode = data::MatchMode::Online;
            win.result.winners.push_back(win.result.winners[0]);
        }
        ShowResult(layer, *win.hand, win.result, win.result.winners[0], [this] { finished++; });
        auto& dialog = static_cast<ResultDialog&>(*layer.Children().front());
        const auto press = [&](const char* name) { stage.Click(dialog.Need(name).CanvasPosition()); };
        stage.Step();
        EXPECT_EQ(dialog.Need<BrushNumber>("winPlayerPointText").value, 0);
        if (hurry)
            press("next");  // too early to be meant
        else
            Wait(5);
        EXPECT_EQ(finished, 0);
        EXPECT_EQ(dialog.Need<BrushNumber>("winPlayerPointText").value, 32000);
        EXPECT_TRUE(sight::Says(stage, "南四局"));
        EXPECT_TRUE(sight::Says(stage, "南家"));
        press("change");
        EXPECT_EQ(dialog.Need<Button>("change").label, "翻詳細");
        EXPECT_TRUE(dialog.Need("fuInfo").IsActive());
        Wait(5);
        ASSERT_EQ(finished, 0);
        press("next");
        EXPECT_EQ(finished, 1);
        stage.Step();
        EXPECT_TRUE(layer.Children().empty());
    }
    StagedSeat{win.hand->User()}.bestTensuInfo = nullptr;
    ShowResult(layer, *win.hand, win.result, win.result.winners[0], [this] { finished++; });
    EXPECT_EQ(finished, 2);
}

TEST(EndOfAHand, TellsEachOfThreeWinnersAndThenThePoints) {
    ShownWin shown("234567m345p678s2s ron=2s");
    HandResult result = shown.win.result;
    result.points.clear();
    const auto& seats = shown.win.hand->DefaultSortPlayer();
    for (PlayerBase* player : seats) {
        player->playerName = std::to_string(player->position);
        result.points.push_back({player, player->Point()});
        result.junban.push_back(player);
        if (player->position < 1 || player->position > 2) continue;
        StagedSeat{* player}.bestTensuInfo = StagedSeat{*seats[0]}.bestTensuInfo;
        result.winners.push_back({player});
    }
    int finished = 0;
    shown.table.HandEnds(result, [&] { finished++; });
    std::string told;
    for (int frame = 0; frame < 60 * 20; frame++) {
        shown.stage.Step();
        Object& scene = shown.stage.Scene();
        auto* next = scene.Find<Button>("next");
        if (!next || next->inert) continue;
        const Object* dialog = scene.Find("resultDialog");
        told += dialog ? scene.Need<engine::Text>("winPlayerName").text : " points";
        shown.stage.Click(next->CanvasCentre());
    }
    EXPECT_EQ(told, "012 points");
    EXPECT_EQ(finished, 1);
}

TEST(EndOfAHand, ATapOnATileThatWasThereDoesNotCloseThePoints) {
    ShownWin shown("234567m345p678s2s ron=2s");
    shown.stage.SetWindowSize(450, 800);
    int finished = 0;
    ShowPointChange(shown.table, shown.win.result, [&] { finished++; });
    const auto tapAfter = [&](double seconds) {
        shown.Wait(seconds);
        shown.stage.Click(shown.stage.Scene().Need("next").CanvasCentre());
        return finished;
    };
    EXPECT_EQ(tapAfter(0.2), 0);
    EXPECT_EQ(tapAfter(0.1), 1) << "somebody who knows the button presses on in a quick rhythm";
}

TEST(EndOfAMatch, LeavesTheRanksOfARankedOneToBeReadUntilATouch) {
    for (const bool hurry : {false, true}) {
        ShownWin shown("234567m345p678s2s ron=2s");
        shown.win.table.match.mode = data::MatchMode::Online;
        shown.win.EndMatch(0);
        ShowSettlement(shown.table, shown.win.result);
        const Object& ways = shown.stage.Scene().Need("ways");
        shown.Wait(1.5);
        EXPECT_FALSE(ways.IsActive());
        if (hurry)
            shown.stage.Click(shown.stage.Scene().Need("seisanPoint").CanvasCentre());
        else
            shown.Wait(1.5);
        shown.stage.Step();
        EXPECT_TRUE(ways.IsActive());
    }
}

}  // namespace
}  // namespace table
