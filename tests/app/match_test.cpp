/*
 * Drives the app by touch, as a player would, and checks that the screen, the match state and the
 * saved data agree. The tests share one rhythm: look for a condition, touch something, step the
 * stage, with a limit on the steps in most loops. Matches are seeded, so a match played on the
 * stage can be repeated at a bare table and the two compared. Reader carries figures from one
 * screen to the next, so it has to see a match's screens in the order they appear.
 */
#include <SDL_events.h>
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <functional>
#include <optional>
#include <set>

#include "app/program.h"
#include "cpu/ai_player.h"
#include "engine/window.h"
#include "support/hidden_display.h"
#include "table/flow/table_fixture.h"
#include "table/view/brush_number.h"
#include "table/view/hand_scroller.h"
#include "ui/sprite_manager.h"

namespace app {
namespace {

// The seed feeds both the stage's random numbers and the computer players' levels in Choose.
struct Setup {
    bool portrait, sanma;
    std::uint64_t seed;
    bool window = false;
};

// A match by touch alone, on a screen that nobody draws or in a window, where the window system brings the touches.
class WholeMatch : public testing::TestWithParam<Setup> {
protected:
    // The two sides add up to 1250, so portrait is 450 by 800 and landscape 800 by 450.
    WholeMatch() : stage(std::make_unique<engine::Preferences>(), engine::Random(GetParam().seed)), finger(stage) {
        const int width = GetParam().portrait ? 450 : 800, height = 1250 - width;
        stage.SetWindowSize(width, height);
        if (GetParam().window) OpenWindow(width, height);
    }
    // Without a display name the window stays unset, which the test takes as its sign to skip. The
    // environment has to be set before the window is made, because SDL reads it when its video
    // starts. From then on the finger's clicks are SDL events, so they reach the stage through the
    // window.
    void OpenWindow(int width, int height) {
        display.emplace();
        if (display->name.empty()) return;
        setenv("SDL_VIDEODRIVER", "x11", 1);
        setenv("DISPLAY", (":" + display->name).c_str(), 1);
        window.emplace(stage, "test", width, height);
        finger.click = [](engine::Point at) {
            for (const Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
                SDL_Event event{};
                event.type = type;
                event.button.button = SDL_BUTTON_LEFT;
                event.button.x = int(at.x);
                event.button.y = int(at.y);
                SDL_PushEvent(&event);
            }
        };
    }
    // A window's frames take as long as they take, so only some are drawn: every sixth, and those that bring a touch.
    void Frame() {
        // SDL_HasEvent looks at the queue that click fills, so a touch pushed by finger.Act is
        // handled before the next step. The stage steps whether or not a frame is drawn, so
        // skipped frames cost no game time.
        if (window && (++frames % 6 == 0 || SDL_HasEvent(SDL_MOUSEBUTTONDOWN))) window->Frame();
        stage.Step();
    }
    // Asks before it acts, so a condition that already holds costs no step. The condition may
    // itself touch something, as the press on "play" does, and is then tried again each frame. The
    // limit is 216000 frames, an hour at 60 a second.
    bool Run(const std::function<bool()>& done) {
        for (int frame = 0; frame < 60 * 3600; frame++) {
            if (done()) return true;
            finger.Act();
            Frame();
        }
        return false;
    }
    bool Reaches(SceneName scene) {
        return Run([&] { return stage.CurrentScene() == scene; });
    }
    // Called for the app's store and for the bare table's, so both matches have the same rules and
    // opponents. The remainder keeps each level between 0 and 2. For Sanma, 0 means on and 1 means
    // off.
    static void Choose(data::Store& store) {
        using enum rules::SettingType;
        store.settings.SetKey(BattleType, 0);
        store.settings.SetKey(Sanma, GetParam().sanma ? 0 : 1);
        for (const auto player : {Player1_CPULevel, Player2_CPULevel, Player3_CPULevel})
            store.settings.SetKey(player, (int(player) + int(GetParam().seed)) % 3);
    }

    // Members are destroyed from the last to the first: the window goes before the display it is
    // on and before the stage it shows. The finger holds on to the stage, so it comes after it.
    NoServer offline;
    engine::Stage stage;
    Finger finger;
    std::optional<HiddenDisplay> display;
    std::optional<engine::Window> window;
    int frames = 0;
};

TEST_P(WholeMatch, EndsLikeTheSameMatchWithoutAWindow) {
    // A display without a window means that OpenWindow found no display name.
    if (display && !window) GTEST_SKIP() << "Xvfb is not installed";
    AddScenes(stage);
    Choose(stage.Shared<ui::MainManager>().Store());
    ASSERT_TRUE(Run([this] { return finger.Press("play"); }));
    ASSERT_TRUE(Reaches(SceneName::Game));
    auto& current = stage.Shared<table::CurrentMatch>();
    // The scene may not contain "ways" yet, hence the test for null before asking whether it is
    // active.
    const auto over = [this] {
        engine::Object* ways = stage.Scene().Find("ways");
        return ways && ways->IsActive();
    };
    ASSERT_TRUE(Run(over)) << "hand " << current.state.kyokuBattleCount << " turn " << current.state.turn;
    // Copies, because current refers to the shared live match and the test now leaves the table.
    const std::vector<int> points = current.state.playerPoint;
    const int hands = current.state.kyokuBattleCount;
    ASSERT_TRUE(finger.Press("toTitle"));
    ASSERT_TRUE(Reaches(SceneName::Title));

    // The same match without stage or screen. The comparison rests on table::Eager deciding for
    // the user just as finger.Act does by touch; the other seats get the computer players.
    table::TestTable alone(0, nullptr, [](table::Table& hand, int index, bool user) {
        return user ? table::Eager(hand, index, user) : cpu::MakeAIPlayer(hand, index, user);
    });
    // The random source and the settings have to be in place before NewMatch, or the two matches
    // would differ from the first deal.
    alone.services.random = current.Services().random;
    Choose(alone.store);
    alone.NewMatch();
    ASSERT_TRUE(alone.Play());
    EXPECT_EQ(alone.match.playerPoint, points);
    EXPECT_EQ(alone.match.kyokuBattleCount, hands);
}

INSTANTIATE_TEST_SUITE_P(Layouts, WholeMatch,
                         testing::Values(Setup{true, false, 1}, Setup{false, false, 2}, Setup{true, true, 3},
                                         Setup{false, true, 4}, Setup{true, false, 5, true},
                                         Setup{false, false, 6, true}, Setup{true, true, 7, true},
                                         Setup{false, true, 8, true}),
                         [](const auto& info) {
                             // GoogleTest wants unique names of letters and digits: the fifth
                             // setup becomes PortraitFourInAWindow.
                             return std::string(info.param.portrait ? "Portrait" : "Landscape") +
                                    (info.param.sanma ? "Three" : "Four") + (info.param.window ? "InAWindow" : "");
                         });

// What a player reads at the end of each hand and each match.
class Reader {
public:
    explicit Reader(Program& p) : program(p) {}

    // While something is still being counted up, the player reads on.
    void Look() {
        if (program.Shows("resultDialog") && !Scene().Need("resultDialog").Need("next").inert) ReadResult();
        if (program.Shows("pointChange")) ReadPointChange();
        if (program.Shows("ways")) ReadSettlement();
    }
    // Results counts the dialogs read, the other two add up points. They let the test show that
    // such hands really occurred.
    int results = 0, deposits = 0, honba = 0;

private:
    using Object = engine::Object;
    Object& Scene() { return program.stage.Scene(); }
    // std::stoi accepts a leading sign, so "+300" gives 300 and "-1200" gives -1200. It throws if
    // the text does not begin with a number.
    static int Number(Object& on, const char* name) { return std::stoi(on.Need<engine::Text>(name).text); }

    // Adds the extras to the hand's own value: 3900 with lines of "+1000" and "+300" makes 5200.
    // That sum and the winner's new total are kept in told until the point change is shown. The
    // payers are checked against the value without extras.
    void ReadResult() {
        Object& dialog = Scene().Need("resultDialog");
        int taken = dialog.Need<table::BrushNumber>("winPlayerPointText").value;
        for (engine::Row* line : dialog.Need("hanInfo").All<engine::Row>()) {
            if (line->name != "line") continue;
            // Only lines with a plus sign add points. An empty text gives a null character here
            // and is skipped as well.
            if (line->Need<engine::Text>("point").text[0] != '+') continue;
            const int extra = Number(*line, "point");
            taken += extra;
            (line->Need<engine::Text>("pointName").text.starts_with("リー棒") ? deposits : honba) += extra;
        }
        ReadPayers(dialog.Need("payers"), dialog.Need<table::BrushNumber>("winPlayerPointText").value);
        told.emplace_back(taken, Number(dialog, "winPlayerTotalPointText"));
        results++;
    }
    void ReadPayers(Object& payers, int value) {
        const auto texts = payers.All<engine::Text>();
        if (texts[0]->text == "放銃") {
            const auto faces = payers.All<engine::Image>();
            // A failed ASSERT leaves only this helper; ReadResult goes on and still records the
            // win.
            ASSERT_EQ(faces.size(), 1u);
            const auto* discarder = static_cast<table::PlayerBase*>(program.current.state.currentPlayer);
            EXPECT_EQ(faces[0]->sprite, ui::SpriteManager::GetUserIconSprite(discarder->UserIcon()));
            return;
        }
        // The payers' figures are negative and include the honba, which is added back first. With
        // four players, a value of 4000 and two honba, 600 - 1200 - 1200 - 2200 gives -4000.
        int paid = program.Hand()->Result().honba * (program.current.state.IsSanmaMode() ? 1000 : 300);
        for (const engine::Text* text : texts) paid += std::stoi(text->text);
        EXPECT_EQ(paid, -value);
    }
    // Checks that no points appear or vanish: the cards and the deposits on the table together
    // make 27000 for each player, 108000 for four.
    void ReadPointChange() {
        program.Run(1.1);
        int sum = program.current.state.kyotakuPoint;
        std::vector<std::pair<int, int>> cards;
        for (const auto& card : Scene().Need("pointChange").Children())
            if (card->name == "card") cards.emplace_back(Number(*card, "change"), Number(*card, "points"));
        // Only the first hand of a match finds this empty and fills in the starting points; later
        // the size already fits.
        before.resize(cards.size(), StartPoints);
        for (std::size_t i = 0; i < cards.size(); i++) {
            const auto& [change, points] = cards[i];
            // From 27000, a change of -3900 and new points of 22100 leave 1000, the stick paid
            // during the hand.
            const int stick = before[i] + change - points;  // for a riichi in between
            EXPECT_TRUE(stick == 0 || stick == 1000) << before[i] << " " << change << " " << points;
            sum += before[i] = points;
        }
        EXPECT_EQ(sum, StartPoints * int(cards.size()));
        ReadMiddle();
        // Gain and total must both match, on exactly one card. Told is then emptied for the next
        // hand.
        for (const auto& win : told) EXPECT_EQ(std::ranges::count(cards, win), 1) << win.first << " " << win.second;
        told.clear();
    }
    // Its figures are drawn, not laid out. They stay those of the hand that has ended.
    void ReadMiddle() {
        const table::HandResult& ended = program.Hand()->Result();
        std::string figures;
        engine::Painter painter;
        // Each text is followed by a space, which is why the expected ending has one too. With
        // deposits of 2000 and one honba it is "供託 02 本場 01 ".
        painter.textDrawn = [&](std::string_view text, engine::Point, float) { (figures += text) += ' '; };
        painter.Begin(1, 1, program.stage.CanvasSize());
        Scene().Need("middle").Draw(painter);
        EXPECT_TRUE(figures.ends_with(fmt::format("供託 {:02} 本場 {:02} ", ended.kyotakuPoint / 1000, ended.honba)))
            << figures;
    }
    // May run only once a match, since it empties before, whose size gives the number of players.
    // The emptied list also makes the next match start from 27000 again.
    void ReadSettlement() {
        int points = program.current.state.kyotakuPoint, scores = 0;
        for (engine::Row* row : Scene().Need("settlement").All<engine::Row>())
            if (row->Find("seisanPoint")) {
                points += Number(*row, "point");
                scores += Number(*row, "seisanPoint");
            }
        EXPECT_EQ(points, StartPoints * int(before.size()));
        EXPECT_EQ(scores, 0);
        before.clear();
    }

    static constexpr int StartPoints = 27000;
    Program& program;
    std::vector<std::pair<int, int>> told;  // each winner's gain and new total
    std::vector<int> before;                // the points after the hand before
};

TEST(GameScene, ThePointsOnTheScreenAddUp) {
    for (const bool sanma : {false, true}) {
        const TestFolder folder;
        Program program(folder, sanma);
        program.store.settings.SetKey(rules::SettingType::Sanma, sanma ? 0 : 1);
        Reader reader(program);
        program.finger.Press("play");
        for (int match = 0; match < 6; match++) {
            // Stops at the first look that sees "ways", so the settlement is read once.
            ASSERT_TRUE(program.Until([&] {
                reader.Look();
                return program.Shows("ways");
            }));
            // Waits until "ways" has gone, or the next round would read the old settlement again.
            ASSERT_TRUE(program.Until([&] {
                program.finger.Press("again");
                return !program.Shows("ways");
            }));
        }
        // Without these the test could pass having read hardly anything.
        EXPECT_GT(reader.results, 20);
        EXPECT_GT(reader.deposits, 0);
        EXPECT_GT(reader.honba, 0);
    }
}

// A child with the phone: taps and drags everywhere, turns it, puts it away and takes it out again.
TEST(GameScene, SurvivesRoughHandlingAndKeepsTheMatch) {
    const NoServer offline;
    for (std::uint64_t seed = 1; seed <= 6; seed++) {
        SCOPED_TRACE(seed);
        engine::Stage stage(std::make_unique<engine::Preferences>(), engine::Random(seed));
        AddScenes(stage);
        auto& current = stage.Shared<table::CurrentMatch>();
        current.computer = table::Eager;
        stage.Step();
        // The child's dice come from the seed too, so a failure can be repeated from the seed in
        // the trace.
        engine::Random dice = stage.random.Derive("child");
        Finger finger(stage);
        // Unless the inner roll is 0, the point lies in the lowest 30 percent of the canvas. The
        // braces fix the order of the rolls, x before y.
        const auto somewhere = [&] {
            const engine::Point all = stage.CanvasSize();
            return engine::Point{dice.Range(0.f, all.x), dice.Range(dice.Range(0, 3) ? all.y * 0.7f : 0.f, all.y)};
        };
        int turns = 0;
        for (int frame = 0; frame < 20000; frame++) {
            // Presses, moves and releases are rolled independently, so a release may come without
            // a press. Resizing and going to the background need a second roll of 0, which keeps
            // them rare. The remaining numbers just let time pass.
            switch (dice.Range(0, 12)) {
                case 0: stage.PointerDown(somewhere()); break;
                case 1: stage.PointerMove(somewhere()); break;
                case 2: stage.PointerUp(somewhere()); break;
                case 3: stage.PointerCancel(); break;
                case 4:
                case 5: stage.Click(somewhere()); break;
                case 6:
                    if (dice.Range(0, 40) == 0) stage.SetWindowSize(dice.Range(1, 2000), dice.Range(1, 2000));
                    break;
                case 7:
                    if (dice.Range(0, 40) == 0) stage.inBackground = !stage.inBackground;
                    break;
                default: break;
            }
            // Back at the table, wherever a touch has led.
            if (dice.Range(0, 60) == 0) finger.Press("back");
            if (stage.CurrentScene() == SceneName::Title && !finger.Press("対局する")) finger.Press("play");
            stage.Step();
            table::GameTable* view = stage.Scene().Get<table::GameTable>();
            // The tile count below holds only once a hand has been dealt.
            if (!view || !view->Hand() || !view->IsDealt()) continue;
            // The turn counts down from 70, so a turn of 55 gives 15. The largest value shows how
            // far play got despite the handling.
            turns = std::max(turns, 70 - current.state.turn);
            for (const table::PlayerBase* player : view->Hand()->AllPlayer()) {
                // One more after a draw or a call, until the discard.
                const std::size_t tiles = player->GetAllTeHai().size() + 3 * player->furo.size();
                ASSERT_TRUE(tiles == 13 || tiles == 14) << tiles << " in frame " << frame;
            }
        }
        EXPECT_GT(turns, 10);
    }
}

TEST(GameScene, KeepsTheHandWhenTheWindowIsClosed) {
    const NoServer offline;
    engine::Stage stage(std::make_unique<engine::Preferences>(), engine::Random(5));
    AddScenes(stage);
    auto& current = stage.Shared<table::CurrentMatch>();
    current.computer = table::Eager;
    Finger finger(stage);
    while (!finger.Press("play")) stage.Step();
    // Plays on until the count has come down to 50 or less, so that there is a hand in progress to
    // keep. A turn of 0 does not count as one.
    while (current.state.turn == 0 || current.state.turn > 50) {
        finger.Act();
        stage.Step();
    }
    const int turn = current.state.turn;
    stage.Quit();
    // Quitting may take several steps, but no more than 300.
    for (int frame = 0; frame < 300 && !stage.HasQuit(); frame++) stage.Step();
    EXPECT_TRUE(stage.HasQuit());

    data::Store& store = current.Services().store;
    table::MatchState resumed;
    // An empty text means that the match could be resumed.
    ASSERT_EQ(table::Resume(resumed, store, store.saveData.restartHalfwayData.Get()), "");
    table::TestTable alone(0, nullptr, table::Eager);
    // The resumed match has to be in place before Start, so that the table goes on from it.
    alone.match = std::move(resumed);
    alone.Start();
    EXPECT_TRUE(alone.clock.RunUntil([&] { return alone.match.turn > 0 && alone.match.turn <= turn; }));
}

TEST(GameScene, SaysOnceThatNothingIsSaved) {
    const NoServer offline;
    // No folder can be made under /proc, so these preferences cannot be stored.
    engine::Stage stage(engine::OpenPreferences("/proc/none/saved").preferences);
    AddScenes(stage);
    Finger finger(stage);
    int warnings = 0;
    for (int second = 0; second < 10; second++) {
        for (int frame = 0; frame < 60; frame++) stage.Step();
        // Pressing succeeds only when the button is there, so each success is one warning closed.
        // In the other rounds "play" is pressed, which shows that the match can still be started.
        if (finger.Press("閉じる"))
            warnings++;
        else
            finger.Press("play");
    }
    EXPECT_EQ(warnings, 1);
    EXPECT_NE(stage.Scene().Get<table::GameTable>(), nullptr);
}

// In portrait a larger copy of the hand lies below it.
TEST(GameScene, BothRowsOfTheHandAreOneHand) {
    const TestFolder folder;
    Program program(folder, true);
    program.finger.Press("play");
    // The user has drawn a tile and no call is on offer, so the next touch on a tile can only be
    // about a discard.
    const auto chooses = [&] {
        const table::MahjongManager* hand = program.Hand();
        return hand && hand->match.turn > 0 && hand->match.currentPlayer == &hand->User() && hand->User().tsumo &&
               hand->User().Asked().nakiType.empty();
    };
    ASSERT_TRUE(program.Until(chooses));
    program.Run(0.5);
    auto& table = *program.stage.Scene().Get<table::GameTable>();
    auto& scroller = program.stage.Scene().Need<table::HandScroller>("handScroller");
    const auto& small = table.UserHand().Tiles();
    const auto& large = scroller.Row().Tiles();
    ASSERT_EQ(large.size(), 14u);
    EXPECT_LT(large.back()->CanvasBounds().Right(), program.stage.CanvasSize().x);  // the drawn tile is in sight

    const table::PlayerBase& user = program.Hand()->User();
    program.finger.Touch(small[0]);
    program.Run(0.6);
    // Compares addresses: the chosen discard is the very tile that the small row shows, not just
    // one of the same kind.
    EXPECT_EQ(user.GetDaHai(), &small[0]->hai);
    EXPECT_EQ(scroller.Position().x, 0);
    program.finger.Touch(large[0]);  // the first touch was on the other row
    program.Run(0.1);
    EXPECT_TRUE(user.Kawa().empty());
    // Only the second touch on the same row discards. Since large refers to the live row, its size
    // then drops from 14 to 13.
    program.finger.Touch(large[0]);
    program.Run(0.5);
    ASSERT_EQ(user.Kawa().size(), 1u);
    EXPECT_EQ(large.size(), 13u);
}

// A call that can be made in several ways, and then is not made.
TEST(GameScene, TheMeldIsChosenAmongItsOwnTiles) {
    const TestFolder folder;
    Program program(folder, true);
    program.finger.Press("play");
    // Plays one match after another until some hand offers a choice of melds.
    ASSERT_TRUE(program.Until([&] {
        program.finger.Press("again");
        return program.Shows("mentsuSelect");
    }));
    auto& chooser = program.stage.Scene().Need<table::MeldChooser>("mentsuSelect");
    // Melds are compared by the addresses of their tiles, so two that look alike but use different
    // tiles count as different.
    const auto shown = [&] {
        const auto meld = chooser.Chosen().HaiList();
        return std::vector<const rules::HaiData*>(meld.begin(), meld.end());
    };
    const table::PlayerBase& user = program.Hand()->User();
    for (const rules::HaiData* hai : user.teHai) {
        const auto with = std::ranges::count_if(
            chooser.List(), [hai](const rules::Mentsu& meld) { return std::ranges::count(meld.HaiList(), hai) > 0; });
        const auto chosen = shown();
        std::set<std::vector<const rules::HaiData*>> seen;
        // Touching a tile again moves on to the next meld that contains it: one found in two melds
        // must show both in two touches. A tile in no meld is still touched once, to see that the
        // choice stays.
        for (int touch = 0; touch < std::max<int>(1, int(with)); touch++) {
            program.finger.Touch(chooser.TileOf(*hai));
            seen.insert(shown());
        }
        if (with == 0)
            EXPECT_EQ(shown(), chosen);
        else
            EXPECT_EQ(std::ssize(seen), with);
    }
    std::set<std::vector<const rules::HaiData*>> seen;
    // Each large tile is touched as often as there are melds, and together these touches must
    // bring up every meld in the list.
    for (const auto& large : program.stage.Scene().Need("largeChoice").Children())
        for (std::size_t touch = 0; touch < chooser.List().size(); touch++) {
            EXPECT_TRUE(program.finger.Touch(large.get()));
            seen.insert(shown());
        }
    EXPECT_EQ(seen.size(), chooser.List().size());

    program.finger.Press("mentsuCancel");
    program.stage.Step();
    EXPECT_FALSE(chooser.IsActive());
    EXPECT_TRUE(program.Shows("handRow"));
    // Cancelling only closes the chooser; the call can still be made or declined.
    EXPECT_GT(program.stage.Scene().Need("nakiButtons").Children().size(), 1u);
}

}  // namespace
}  // namespace app
