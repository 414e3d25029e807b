#include "app/pupil.h"
#include "app/saved_match.h"
#include "engine/rects.h"
#include "guide/lessons/tutorials.h"
#include "support/log_lines.h"
#include "ui/sound_manager.h"

namespace app {
namespace {

std::string Progress(Program& game) {
    std::string posted;
    for (const net::Form& form : game.server.Sent(api::User::UpdateTutorialProgress)) posted += form.at(1).value;
    return posted;
}

void OpenList(Program& game) {
    for (const char* word : {"settings", "サポート", "チュートリアル"}) game.Tap(word);
}

struct Beginner : testing::TestWithParam<bool> {};

TEST_P(Beginner, GoesFromTheFirstOfferThroughAllLessons) {
    const TestFolder folder;
    Program game(folder, Launch{.portrait = GetParam(), .newcomer = true});
    game.Tap("ルールを学ぶ");
    Pupil pupil(game);
    int pages = 0;
    pupil.onPage = [&](int page) {
        pages++;
        EXPECT_FALSE(game.Shows("reachCancel")) << "page " << page;
        const engine::Rect box = game.stage.Scene().Need("page").CanvasBounds();
        for (const engine::Rect area : pupil.Light().Taken()) {
            EXPECT_EQ(Overlap(box, area).width, 0) << "page " << page;
            EXPECT_TRUE(sight::OnCanvas(game.stage, area.Corner())) << "page " << page;
        }
        EXPECT_EQ(pupil.Light().Taken().empty(), pupil.Shown()->lights[0].part == guide::Light::Nothing) << page;
    };
    for (int id = 0; id < guide::LessonCount; id++) {
        SCOPED_TRACE(id);
        ASSERT_TRUE(pupil.GoTo());
        EXPECT_EQ(guide::ViewCount(game.store.preferences, id), 1);
        EXPECT_TRUE(game.stage.Shared<ui::SoundManager>().Effect(ui::Sound::set1)) << "the deal is heard";
        game.Tap(id + 1 < guide::LessonCount ? "次へ進む" : "終了する");
    }
    EXPECT_EQ(pages, 99) << "all but the one that only counts the view";
    ASSERT_TRUE(game.AwaitTitle());
    EXPECT_TRUE(game.AwaitShown("defaultSetting"));
    EXPECT_EQ(Progress(game), "7");
    EXPECT_TRUE(game.server.Sent(api::History::InsertKyokuResultNewNew).empty());
}

INSTANTIATE_TEST_SUITE_P(Layouts, Beginner, testing::Bool());

TEST(Lessons, AreOfferedOnceAndOnlyToWhoHasJustRegistered) {
    const TestFolder folder, other, third;
    {
        Program game(folder, Launch{.newcomer = true});
        game.Tap("スキップ");
        EXPECT_TRUE(game.Shows("defaultSetting"));
        EXPECT_EQ(Progress(game), "7");
        ui::GoTo(game.current, SceneName::Title);
        game.Run(3);
        EXPECT_FALSE(game.Says("ルールを学ぶ"));
    }
    Program known(other);
    known.Run(1);
    EXPECT_FALSE(known.Says("ルールを学ぶ"));

    Interrupt(known);
    const std::string waiting = known.store.saveData.restartHalfwayData;
    Program game(third, Launch{.newcomer = true});
    game.store.saveData.restartHalfwayData = waiting;
    game.Tap("ルールを学ぶ");
    EXPECT_TRUE(game.AwaitScene(SceneName::Game)) << "unasked";
    EXPECT_EQ(game.store.saveData.restartHalfwayData.Get(), waiting);
}

TEST(Lessons, EachWayOutLeadsWhereItShould) {
    using enum SceneName;
    const struct {
        bool fromSettings, toTheEnd;
        std::vector<const char*> taps;
        SceneName scene;
        const char* progress;
    } ways[] = {
        {false, false, {"skip", "スキップする"}, Title, "2"},
        {true, false, {"skip", "スキップする"}, Title, "2"},
        {false, false, {"leave", "やめる"}, Title, "2"},
        {true, false, {"leave", "やめる"}, Setting, ""},
        {false, true, {"終了する"}, Title, "7"},
        {true, true, {"一覧へ戻る"}, Setting, ""},
        {false, true, {"すぐに対局"}, Game, ""},
        {true, true, {"すぐに対局"}, Game, ""},
    };
    for (const auto& way : ways) {
        SCOPED_TRACE(&way - ways);
        const TestFolder folder;
        Program game(folder);
        if (way.fromSettings) {
            OpenList(game);
            game.Tap("リーチ・聴牌・アガりの形");
            EXPECT_TRUE(game.Says("チュートリアル2\nリーチ・聴牌・アガりの形\nを開始します。"));
            game.Tap("開始する");
        } else {
            game.stage.Shared<guide::Tutorials>().TutorialStart(1, false);
        }
        ASSERT_TRUE(Pupil(game).GoTo(way.toTheEnd ? -1 : 3));
        for (const char* word : way.taps) game.Tap(word);
        EXPECT_EQ(game.store.saveData.defaultSettingOpen, !way.fromSettings);
        ASSERT_TRUE(game.AwaitScene(way.scene));
        EXPECT_EQ(Progress(game), way.progress);
        EXPECT_EQ(game.Shows("tutorialList"), way.scene == Setting);
        EXPECT_EQ(game.Shows("viewedFlag"), way.scene == Setting && way.toTheEnd);
        EXPECT_EQ(game.current.state.OnlyCPUMode() && game.Hand(), way.scene == Game);
    }
}

TEST(Lessons, WaitThroughRoughHandlingAndNeedNoServer) {
    const LogLines failures;
    const TestFolder folder;
    Program game(folder);
    game.server.down = true;
    game.stage.Shared<guide::Tutorials>().TutorialStart(4, false);
    Pupil pupil(game);
    ASSERT_TRUE(pupil.GoTo(12));
    for (int slow = 0; slow < 2; slow++) {
        game.stage.Click(pupil.Light().targets[0].Centre());
        game.Run(1.2);
    }
    EXPECT_EQ(pupil.Page(), 12);

    // Touches all over the table, below its header, while the window turns and turns.
    engine::Random dice(3);
    for (int frame = 0; frame < 60 * 300 && !game.Hand()->KyokuEnd(); frame++) {
        if (frame % 200 == 0) {
            if (frame % 400)
                game.stage.SetWindowSize(800, 450);
            else
                game.stage.SetWindowSize(450, 800);
        }
        const engine::Point canvas = game.stage.CanvasSize();
        const engine::Point at{float(dice.Range(0, int(canvas.x))), float(dice.Range(64, int(canvas.y)))};
        game.stage.Click(at);
        game.stage.Click(at);
        game.stage.Step();
    }
    EXPECT_EQ(game.current.state.playerPoint[0], 37000);
}

TEST(Lessons, LeavingTheFastForwardLeavesNothingBehind) {
    const TestFolder folder;
    Program game(folder);
    const table::Lesson* none = game.current.Services().lesson;
    game.stage.Shared<guide::Tutorials>().TutorialStart(5, false);
    ASSERT_TRUE(Pupil(game).GoTo(3));
    game.stage.Click({400, 200});
    game.Run(0.1);
    EXPECT_EQ(game.stage.clock.scale, 2);
    game.stage.Scene().Get<guide::TutorialManager>()->RightNowPlay();
    game.Run(3);
    EXPECT_EQ(game.stage.clock.scale, 1);
    EXPECT_EQ(game.current.state.timeInterval, table::MatchState::TimeIntervalDefault);
    EXPECT_EQ(game.current.Services().lesson, none);
    EXPECT_FALSE(game.Shows("spotlight"));
}

}  // namespace
}  // namespace app
