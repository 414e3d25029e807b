#include <gtest/gtest.h>

#include <set>
#include <tuple>

#include "app/pupil.h"
#include "app/saved_match.h"
#include "app/title/resume_offer.h"
#include "app/tournament_visit.h"
#include "engine/links.h"
#include "support/expected_error.h"
#include "ui/title.h"
#include "wire/general.h"

namespace app {
namespace {

// The hand has come down to so few tiles.
bool IsDownTo(Program& program, int tiles) {
    const table::MahjongManager* hand = program.Hand();
    return hand && !hand->KyokuEnd() && !hand->User().GetAllTeHai().empty() && program.current.state.turn <= tiles;
}

bool InTheMiddle(Program& program) {
    return IsDownTo(program, 45) && program.current.state.currentPlayer == &program.Hand()->User();
}
bool WhileTheResultShows(Program& program) {
    return program.Hand() && program.Hand()->KyokuEnd() && program.Shows("next");
}
bool BetweenHands(Program& program) {
    return program.Hand() && program.current.state.kyokuBattleCount == 1 && !program.Hand()->KyokuEnd();
}

struct Moment {
    const char* name;
    bool (*reached)(Program&);
    bool sameHand;  // else the next one begins
};

class Interrupted : public testing::TestWithParam<Moment> {};

// Who sits where with which tiles.
std::vector<std::tuple<int, rules::Fan, std::vector<int>>> Seats(Program& program) {
    std::vector<std::tuple<int, rules::Fan, std::vector<int>>> seats;
    for (const table::PlayerBase* player : program.Hand()->AllPlayer()) {
        std::vector<int> tiles;
        for (const rules::HaiData* hai : player->GetAllTeHai()) tiles.push_back(hai->originalID);
        std::ranges::sort(tiles);
        seats.emplace_back(player->position, player->fan, tiles);
    }
    return seats;
}

TEST_P(Interrupted, GoesOnAfterTheNextStart) {
    const TestFolder folder;
    const auto left = [&] {
        Program program(folder);
        EXPECT_FALSE(program.Shows("resume"));
        program.finger.Press("play");
        EXPECT_TRUE(program.Until([&] { return GetParam().reached(program); }));
        const table::MatchState& match = program.current.state;
        return std::tuple(match.playerPoint, match.kyokuBattleCount, match.turn, Seats(program));
    }();
    const auto& [points, hands, turn, seats] = left;
    {
        Program program(folder);
        EXPECT_TRUE(program.finger.Press("resume"));
        // Closed again before the hand has caught up.
        EXPECT_TRUE(program.Until([&] { return program.Hand(); }));
        EXPECT_TRUE(program.current.state.IsReplaying());
    }
    Program program(folder);
    const table::MatchState& match = program.current.state;
    EXPECT_TRUE(program.finger.Press("resume"));
    ASSERT_TRUE(program.Until([&] { return program.Hand() && !match.IsReplaying(); }));
    EXPECT_EQ(match.playerPoint, points);
    EXPECT_EQ(match.kyokuBattleCount, hands);
    if (GetParam().sameHand) {
        EXPECT_EQ(match.turn, turn);
        EXPECT_EQ(Seats(program), seats);
    }
    EXPECT_NE(program.store.saveData.restartHalfwayData.Get(), "");
    EXPECT_TRUE(program.Until([&] { return program.Shows("ways"); }));
}

INSTANTIATE_TEST_SUITE_P(Moments, Interrupted,
                         testing::Values(Moment{"InTheMiddle", InTheMiddle, true},
                                         Moment{"WhileTheResultShows", WhileTheResultShows, false},
                                         Moment{"BetweenHands", BetweenHands, false}),
                         [](const auto& info) { return info.param.name; });

// Looking elsewhere while the hand catches up.
TEST(InterruptedMatch, IsKeptWhenTheGameClosesInTheBackground) {
    const TestFolder folder;
    {
        Program program(folder);
        program.finger.Press("play");
        program.Until([&] { return IsDownTo(program, 45); });
    }
    {
        Program program(folder);
        ASSERT_TRUE(program.finger.Press("resume"));
        program.Until([&] { return program.Hand(); });
        program.stage.inBackground = true;
        ASSERT_TRUE(program.Until([&] { return !program.current.state.IsReplaying(); }));
    }
    Program program(folder);
    EXPECT_TRUE(InterruptedMatch(program.store));
}

// Nobody has to play on or to give the match up for a look at something else.
TEST(InterruptedMatch, WaitsWhileThePlayerLooksElsewhere) {
    const TestFolder folder;
    std::vector<int> points;
    {
        Program program(folder);
        program.finger.Press("play");
        program.Until([&] { return IsDownTo(program, 45); });
        points = program.current.state.playerPoint;
    }
    Program program(folder);
    const std::string saved = program.store.saveData.restartHalfwayData;
    for (const auto& [entry, scene] : {std::pair("settings", SceneName::Setting),
                                       {"records", SceneName::Record},
                                       {"diary", SceneName::Diary},
                                       {"replays", SceneName::TV}}) {
        program.Tap(entry);
        program.Tap("あとで");
        EXPECT_TRUE(program.AwaitScene(scene)) << entry;
        program.Tap("back");
        ASSERT_TRUE(program.AwaitTitle());
    }
    for (const char* step :
         {"settings", "あとで", "サポート", "チュートリアル", "リーチ・聴牌・アガりの形", "開始する"})
        program.Tap(step);
    ASSERT_TRUE(Pupil(program).GoTo());
    EXPECT_FALSE(program.Says("すぐに対局"));
    for (const char* step : {"一覧へ戻る", "close", "back"}) program.Tap(step);
    ASSERT_TRUE(program.AwaitTitle());

    EXPECT_EQ(program.store.saveData.restartHalfwayData.Get(), saved);
    program.Tap("resume");
    ASSERT_TRUE(program.Until([&] { return program.Hand() && !program.current.state.IsReplaying(); }));
    EXPECT_EQ(program.current.state.playerPoint, points);
}

// Another match takes the place of the interrupted one only after a warning.
TEST(InterruptedMatch, IsGivenUpForANewOne) {
    const TestFolder folder;
    {
        Program program(folder);
        program.store.Statistics().SetKey(0, data::RecordType::nowRensho, 3);
        program.finger.Press("play");
        program.Until([&] { return IsDownTo(program, 45); });
    }
    Program program(folder);
    EXPECT_EQ(InterruptedMatch(program.store).value().description, "通常対局 東風戦 東一局 現状三位");
    program.Tap("新しく対局する");
    program.Tap("close");
    EXPECT_EQ(program.store.Statistics().GetKey(data::RecordType::nowRensho), 3);
    program.Tap("新しく対局する");
    program.Tap("再開しない");
    ASSERT_TRUE(program.Until([&] { return program.Hand(); }));
    EXPECT_EQ(program.store.Statistics().GetKey(data::RecordType::nowRensho), 0);
    EXPECT_FALSE(program.current.state.restartHalfwayMode);
}

TEST(InterruptedMatch, OfThreePlayersHasNoPartInTheRunOfFirstPlaces) {
    const TestFolder folder;
    {
        Program program(folder);
        program.store.settings.SetKey(rules::SettingType::Sanma, 0);
        program.store.Statistics().SetKey(0, data::RecordType::nowRensho, 3);
        program.finger.Press("play");
        program.Until([&] { return IsDownTo(program, 45); });
    }
    Program program(folder);
    program.Tap("新しく対局する");
    program.Tap("再開しない");
    ASSERT_TRUE(program.Until([&] { return program.Hand(); }));
    EXPECT_EQ(program.store.Statistics().GetKey(data::RecordType::nowRensho), 3);
}

TEST(InterruptedMatch, IsDeletedUnaskedOnlyWhenItsTournamentIsOver) {
    const struct {
        const char* name;
        int savedEvent;
        int runningEvent;
        const char *says, *choice;
        bool kept;        // before that choice
        SceneName scene;  // after it
    } cases[] = {
        {"normal", 0, 0, "通常対局", "再開しない", true, SceneName::Setting},
        {"over", 12, 13, "月例会は終了しました", "閉じる", false, SceneName::Title},
        {"current", 12, 12, "四位として記録されます", "再開する", true, SceneName::Game},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const TestFolder folder;
        ScriptedTournament tournament;
        Program program(folder);
        program.store.features.tournament = &tournament;
        Interrupt(program, c.savedEvent);
        tournament.eventId = c.runningEvent;
        if (c.runningEvent) tournament.answer(true);
        program.Tap("settings");
        EXPECT_TRUE(program.Says(c.says));
        EXPECT_EQ(InterruptedMatch(program.store).has_value(), c.kept);
        EXPECT_EQ(program.Shows("resume"), c.kept);
        program.Tap(c.choice);
        program.Run(0.5);
        EXPECT_EQ(program.stage.CurrentScene(), c.scene);
    }
}

// Whether its tournament still runs is not known, so that it can be neither offered nor given up.
TEST(InterruptedMatch, OfATournamentKeepsThePlayerFromNothingWithoutAServer) {
    const ExpectedError refused("connection refused"), noSettings("通信エラー");
    const TestFolder folder;
    TestServer server;
    {
        Program program(folder, {.server = &server});
        VisitTournament(program);
        program.Tap("tofuPlay");
        program.Until([&] { return IsDownTo(program, 45); });
    }
    server.down = true;
    std::optional<Program> program(std::in_place, folder, Launch{.server = &server});
    const auto isOffered = [&] {
        return program->AwaitTitle() && program->Shows("resume") && program->Says("月例会 東風戦 東一局 現状三位");
    };
    for (const char* way : {"settings", "diary"}) {
        program->Tap(way);
        program->Tap("back");
        EXPECT_TRUE(isOffered()) << way;
    }
    program->Tap("resume");
    EXPECT_TRUE(program->Says("今は再開できません"));
    program->Tap("あとで");

    program->finger.Press("新しく対局する");
    EXPECT_FALSE(program->finger.Press("resume")) << "it would be lost under the new match";
    ASSERT_TRUE(program->Until([&] { return IsDownTo(*program, 45); }));
    program.emplace(folder, Launch{.server = &server});
    EXPECT_TRUE(program->Says("通常対局"));
    for (const char* step : {"新しく対局する", "再開しない"}) program->Tap(step);  // which gives up only this one
    ASSERT_TRUE(program->Until([&] { return IsDownTo(*program, 45); }));
    program.emplace(folder, Launch{.server = &server});
    program->Tap("resume");
    ASSERT_TRUE(program->Until([&] { return program->Shows("toTitle"); }));
    program->Tap("toTitle");
    EXPECT_TRUE(isOffered());

    server.down = false;
    program->Tap("resume");
    ASSERT_TRUE(program->Until([&] { return program->Shows("statistics"); }));
    EXPECT_EQ(server.Sent(TournamentPost).size(), 2u);
}

// In an upright window, what gives it up opens by itself where it is resumed.
TEST(InterruptedMatch, IsNotGivenUpByPressesThatWantItBack) {
    const TestFolder folder;
    ScriptedTournament tournament;
    Program program(folder, true);
    program.store.features.tournament = &tournament;
    Interrupt(program, 12);
    const std::string saved = program.store.saveData.restartHalfwayData;
    const auto& resume = program.stage.Scene().Need("resume");
    const engine::Point at = resume.CanvasCentre() - engine::Point{resume.Size().x / 4, 0};
    for (int press = 0; press < 8; press++) {
        if (press == 3) tournament.answer(false);
        program.finger.click(at);
        program.Run(0.4);
    }
    EXPECT_TRUE(program.Says("今は再開できません"));
    EXPECT_EQ(program.store.saveData.restartHalfwayData.Get(), saved);
}

TEST(InterruptedMatch, ThatCannotBeReadIsDropped) {
    const TestFolder folder;
    Program program(folder);
    program.store.saveData.restartHalfwayData = "nonsense";
    EXPECT_FALSE(InterruptedMatch(program.store));
    program.stage.Load(SceneName::Title);
    program.stage.Step();
    EXPECT_EQ(program.store.saveData.restartHalfwayData.Get(), "");
}

TEST(Title, EndsWhateverWasPlayed) {
    const TestFolder folder;
    Program program(folder);
    program.current.state.reproductionManageType = table::ReproductionManageType::Play;
    program.stage.Load(SceneName::Title);
    program.stage.Step();
    EXPECT_EQ(program.current.state.reproductionManageType, table::ReproductionManageType::None);
}

TEST(Title, ShowsTheTournamentAsTheServerSays) {
    const struct {
        int type;
        bool success, shown, locked;
        const char* note;
    } cases[] = {{1, true, true, false, "開催中 23:59:59"},
                 {2, true, true, false, "本日開催"},
                 {0, true, false, false, nullptr},
                 {1, false, true, true, ""}};
    const TestFolder folder;
    ScriptedTournament tournament;
    tournament.eventId = 12;
    Program program(folder);
    program.store.features.tournament = &tournament;
    program.stage.Shared<net::Balances>().Replace(wire::RewardType::Ticket, 128);
    for (const auto& c : cases) {
        program.server.Script(api::General::GetGeneralList,
                              {.generalList = {{.id = 10, .int1 = c.type, .string1 = "本日開催"}}});
        program.stage.Load(SceneName::Title);
        program.Run(0.5);
        const ui::Title::Look& look = program.stage.Scene().Get<ui::Title>()->Offer(ui::Title::Tournament, [] {});
        tournament.answer(c.success);
        program.Run(0.1);
        EXPECT_EQ(std::pair(look.shown.Get(), look.locked.Get()), std::pair(c.shown, c.locked)) << c.type;
        if (c.note) EXPECT_EQ(look.note.Get(), c.note);
        EXPECT_EQ(program.Says("東風 128"), c.success);
    }
}

TEST(Title, AsksAgainForWhatItDidNotLearnWhenItOpened) {
    const ExpectedError refused("refused"), noSettings("通信エラー"), unknown(wire::UnknownPlayer);
    const auto down = [](TestServer& server) { server.down = true; };
    const auto player = [](TestServer& server) { server.Refuse(api::Online::GetOnlineUser); };
    const char* const noTournament = "月例会の情報を取得できませんでした";
    const struct {
        const char* entry;
        void (*fail)(TestServer&);
        const char* told;
        SceneName leadsTo;
        bool registered = true;
    } cases[] = {{"online", down, "通信エラー", SceneName::OnlineHome},
                 {"online", down, "通信エラー", SceneName::OnlineHome, false},
                 {"online", player, "通信エラー", SceneName::OnlineHome},
                 {"tournament", down, noTournament, SceneName::GetsureiKai},
                 {"tournament", down, noTournament, SceneName::GetsureiKai, false}};
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        const TestFolder folder;
        TestServer server;
        c.fail(server);
        Program program(folder, {.server = &server, .prepare = [&c](engine::Stage& stage) {
                                     data::SaveData& saved = stage.Shared<ui::MainManager>().Store().saveData;
                                     saved.userName = "すずめ";
                                     if (!c.registered) saved.generateId = "";
                                 }});
        const std::size_t before = server.requests.size();
        program.Tap(c.entry);
        EXPECT_TRUE(program.AwaitWords(c.told));
        if (server.down) EXPECT_EQ(server.requests.size(), before + 1) << "on a dead line each takes ten seconds";
        program.Tap("閉じる");
        server.down = false;
        server.Mend(api::Online::GetOnlineUser);
        program.Tap(c.entry);
        // A newcomer is offered lessons and settings meanwhile.
        program.Await([&] {
            for (const char* step : {"スキップ", "次へ", "はじめる"})
                if (program.finger.Press(step)) break;
            return program.Says(c.told) || program.stage.CurrentScene() == c.leadsTo;
        });
        EXPECT_EQ(program.stage.CurrentScene(), c.leadsTo);
    }
}

// Without a touch, but not over what the player is doing.
TEST(Title, CatchesUpOnceTheServerAnswers) {
    const ExpectedError refused("refused"), noSettings("通信エラー"), unknown(wire::UnknownPlayer);
    const char* const matchIsOver = "途中だった対局は終了しているため";
    const struct {
        api::Call<> lost;
        const char* told;
        const char* id = nullptr;  // else that of a registered player
    } cases[] = {{{api::General::GetGeneralList.path}, matchIsOver},
                 {{api::Online::GetOnlineUser.path}, matchIsOver},
                 {{api::Online::GetManagerList.path}, matchIsOver},
                 {{api::User::NewLogin.path}, "アカウントが見つかりません", "of another server"},
                 {{api::User::Register.path}, "麻雀嵐雀へようこそ", ""}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.lost.path);
        const TestFolder folder;
        TestServer server;
        server.Refuse(c.lost);
        Program program(folder, {.server = &server, .prepare = [&c](engine::Stage& stage) {
                                     data::SaveData& saved = stage.Shared<ui::MainManager>().Store().saveData;
                                     saved.roomIdSave = "12";
                                     if (c.id) saved.generateId = c.id;
                                 }});
        program.Tap("help");
        server.Mend(c.lost);
        program.Run(30);
        EXPECT_FALSE(program.Says(c.told));
        program.Tap("close");
        EXPECT_TRUE(program.AwaitWords(c.told));
    }
}

TEST(ExitDialog, OffersOneOfTheServersLinks) {
    const struct {
        int use;
        const char *titles, *urls;
        std::set<std::string> offers;
    } cases[] = {
        {0, "A", "https://x", {}},
        {1, "A●B", "https://x", {" https://x"}},
        {1, "A●B\\nC", "https://x\\r\\n●https://y\r\n", {"A https://x", "B\nC https://y"}},
        {1, "A", "file:///etc/passwd", {"A "}},
    };
    const ExpectedError refused("link");
    for (const auto& c : cases) {
        const TestFolder folder;
        Program program(folder);
        program.store.saveData.serverUrlButtonUse2 = c.use;
        program.store.saveData.serverButtonTitleString2 = c.titles;
        program.store.saveData.serverButtonUrlString2 = c.urls;
        const auto& opened = program.stage.Shared<engine::Links>().Opened();
        std::set<std::string> offers;
        for (int showing = 0; showing < 20; showing++) {
            program.Tap("quit");
            if (program.finger.Press("link"))
                offers.insert(program.stage.Scene().Need("link").All<engine::Text>()[0]->text + " " +
                              (opened.empty() ? "" : opened.back()));
            program.Tap("キャンセル");
        }
        EXPECT_EQ(offers, c.offers) << c.titles;
    }
}

TEST(BackKey, LeadsBackStepByStep) {
    const TestFolder folder;
    Program program(folder);
    const auto back = [&] {
        program.stage.Press({engine::Key::Escape});
        program.Run(1);
    };
    program.finger.Press("settings");
    program.Run(1);
    program.finger.Press("DefaultHavePoint");
    program.Run(0.3);
    back();
    EXPECT_FALSE(program.Shows("dialog"));
    EXPECT_EQ(program.stage.CurrentScene(), SceneName::Setting);
    back();
    EXPECT_EQ(program.stage.CurrentScene(), SceneName::Title);
    back();
    EXPECT_TRUE(program.Shows("終了する"));
    back();
    EXPECT_FALSE(program.Shows("終了する"));
}

TEST(Scenes, CanBeLeftWhileTheyStillFadeIn) {
    const TestFolder folder;
    Program game(folder);
    ASSERT_TRUE(game.finger.Press("settings"));
    ASSERT_TRUE(game.Await([&] { return sight::FindReachable(game.stage, "back"); }));
    ASSERT_TRUE(game.stage.Shared<engine::SceneChange>().IsRunning() && game.finger.Press("back"));
    EXPECT_TRUE(game.AwaitTitle());
}

TEST(FirstStart, BringsAidsAndEffectsOnce) {
    const TestFolder folder;
    {
        Program program(folder);
        const data::SaveData& saved = program.store.saveData;
        EXPECT_TRUE(saved.gameEffect && saved.tapEffect && saved.selectHaiMark && saved.tsumoGiriMark &&
                    saved.shantenDisplay);
        program.store.saveData.shantenDisplay = false;
        program.store.saveData.lastVersionAction = "3.0.0";  // a newer game follows
    }
    Program program(folder);
    EXPECT_FALSE(program.store.saveData.shantenDisplay);
}

}  // namespace
}  // namespace app
