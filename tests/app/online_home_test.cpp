/*
 * Plays the way into online matches, from the title through the home to the table and back, by
 * pressing buttons and reading words in a whole game against a test server. The tests change what
 * the server answers, cut or silence the connection, or replace the plugs of the home, and then
 * check the screen, the saved data or what the server has kept. Two games meet by being given one
 * server, and a restart is a second Program on the same folder. A changed answer has to be in
 * place before the press that leads to its use.
 */
#include <fmt/format.h>

#include "app/online_visit.h"
#include "data/statistics.h"
#include "engine/links.h"
#include "guide/news/news_manager.h"
#include "net/general.h"
#include "online/home/home.h"
#include "replays/hand_list.h"
#include "services/device.h"
#include "support/log_lines.h"
#include "table/view/game.h"
#include "ui/dialog.h"
#include "ui/pages.h"
#include "ui/title.h"
#include "wire/diary.h"
#include "wire/replays.h"

namespace app {
namespace {

using namespace std::chrono_literals;
using online::HomePlugs;

const auto& Rooms(Program& game) { return game.server.real.GetHub().Rooms(); }
bool AtOnlineTable(Program& game) { return game.current.state.OnlineMode() && game.Hand(); }
// The ASSERTs end only this helper and not the test that calls it, so after a failure here the
// caller goes on.
void Seek(Program& game, const char* button = "play0") {
    game.Tap(button);
    ASSERT_TRUE(game.AwaitWords("待っています"));
    ASSERT_TRUE(AwaitHome(game));
}

// A grade above the beginners' room, and no free play left.
void MustPay(wire::OnlineJson& season) {
    season.TofuData.grade = 3;
    season.TofuData.dailyTicket = 0;
}

// Who sits at the table, and what the hand has left in front of each.
std::vector<std::string> Seats(const table::MahjongManager& hand) {
    // The texts are compared whole, so two hands count as equal only if names, icons, titles,
    // points, remaining tiles and discards agree in the same order of seats.
    std::vector<std::string> seats;
    for (const table::PlayerBase* player : hand.GetSortPlayerList(hand.User()))
        seats.push_back(fmt::format("{} icon {} title {}: {}, {} discarded {}", player->playerName, player->UserIcon(),
                                    player->UserDegree(), player->Point(), table::HaiNames(player->GetAllTeHai()),
                                    table::HaiNames(player->daHaiAllList)));
    return seats;
}

TEST(OnlineHome, ANewcomerPlaysARankedMatchThatCountsAndCanBeWatchedAgain) {
    const TestFolder folder;
    Program game(folder, {.newcomer = true});
    // Whatever a first start offers is declined or answered.
    ASSERT_TRUE(game.Await([&] {
        for (const char* step : {"スキップ", "次へ", "はじめる"}) game.finger.Press(step);
        if (!game.stage.Shared<engine::SceneChange>().IsRunning()) game.finger.Press("online");
        return game.Says("名前を入力してください");
    }));
    // A name and an icon are all that stands between a newcomer and the first match.
    game.Type("name", "すずめ");
    for (const char* step : {"決定", "icon3", "受け取る"}) game.Tap(step);
    ASSERT_TRUE(AwaitHome(game));
    game.Run(1);
    EXPECT_FALSE(ui::IsDialogOpen(game.stage.Scene()));

    std::vector<std::vector<std::string>> ends;
    // A replay builds a table too, so this one subscription records the hands of the match and
    // later those of the replay.
    game.current.gameBuilt.Subscribe(game.current, [&ends](table::Game& built) {
        built.Events().handEnds.Subscribe(built, [&](const auto&) { ends.push_back(Seats(*built.Hand())); });
    });
    Seek(game);
    ASSERT_TRUE(game.AwaitWords("対戦相手が揃いました"));
    EXPECT_TRUE(game.Says("CPU"));
    ASSERT_TRUE(game.Until([&] { return game.Shows("onlineResult"); }));
    ASSERT_TRUE(game.Await([&] {
        if (!game.finger.Press("閉じる")) game.finger.Press("onlineHome");
        return game.stage.CurrentScene() == SceneName::OnlineHome;
    }));
    EXPECT_EQ(game.stage.Scene().Need("wallet").All<engine::Text>().front()->text, " - ") << "until it is known anew";
    ASSERT_TRUE(AwaitHome(game));
    CloseDialogs(game);  // the match may have fulfilled a challenge

    const wire::OnlineJsonData& season = game.stage.Shared<online::Session>().OnlineJsonData->TofuData;
    EXPECT_NE(season.rate, 1500);
    EXPECT_TRUE(game.Says(std::to_string(season.rate)));
    EXPECT_EQ(season.kyoku, 1);
    EXPECT_FALSE(game.Says("再開できません"));

    // Asks the server directly with this game's id, past the client, so the checks below see what
    // was kept there and not what the game shows.
    const auto ask = [&game]<class Reply>(api::Call<Reply> call) {
        return *wire::Decode<Reply>(
            game.server.real.Answer(call.path, "generateId=" + game.Id(), game.server.Now()).body);
    };
    const std::size_t hands = replays::ListOnline(ask(api::Online::GetPaifu)).rows.size();
    EXPECT_GE(hands, 1u);
    engine::Preferences scratch;
    data::RecordData statistics(scratch);
    statistics.SetInheritanceString(ask(api::Online::GetOnlineRecord).record);
    EXPECT_EQ(statistics.GetKey(data::RecordType::toufusenCount), 1);
    EXPECT_EQ(statistics.GetKey(data::RecordType::kyokuCount), int(hands));
    EXPECT_NE(ask(api::Diary::CreateDiaryData).freeGameFirstDateTime, "");

    // Empties the list while keeping the hands of the match, so that the next entry can only come
    // from the replay.
    const auto live = std::exchange(ends, {});
    for (const char* step : {"back", "replays", "オンライン", "tvRow", "再生する"}) game.Tap(step);
    ASSERT_TRUE(game.Await([&] { return !ends.empty(); }));
    // Which hand the replay shows is left open: its result must agree with exactly one of those
    // played live.
    EXPECT_EQ(std::ranges::count(live, ends[0]), 1) << testing::PrintToString(ends[0]);
}

// Runs each test twice, once with portrait off and once with it on. The server belongs to the
// fixture and not to a Program, so two games can meet on it and it outlives a game that is ended.
// A game that stands for another player needs a folder of its own.
class InBothLayouts : public testing::TestWithParam<bool> {
protected:
    Launch Shared() { return {.portrait = GetParam(), .server = &server}; }
    TestServer server;
    TestFolder folder, otherFolder;
};
INSTANTIATE_TEST_SUITE_P(OnlineHome, InBothLayouts, testing::Bool());

TEST_P(InBothLayouts, FriendsMeetInARoomAndPlayByTheHostsRules) {
    Program host(folder, Shared()), guest(otherFolder, Shared());
    VisitHome(host, "あるじ");
    VisitHome(guest, "きゃく");
    for (const char* step : {"友達対局", "部屋に入る"}) guest.Tap(step);
    NameRoom(guest);
    ASSERT_TRUE(guest.AwaitWords("部屋がありません"));

    for (const char* step : {"友達対局", "カスタム", "close", "back"}) host.Tap(step);
    VisitHome(host);  // where the last choice still stands
    // カスタム is not pressed on this second visit: the steps rely on the choice made before the host
    // went back.
    for (const char* step : {"友達対局", "ルールを設定する", "Kuitan", "close", "2人"}) host.Tap(step);
    NameRoom(host);
    ASSERT_TRUE(host.AwaitWords("CPU"));
    // NameRoom is not called again here: the name entered for the first try has to be still there,
    // both for making and for joining.
    for (const char* step : {"部屋を作る", "decide"}) guest.Tap(step);
    ASSERT_TRUE(guest.AwaitWords("同じ名前とあいことばの"));
    for (const char* step : {"部屋に入る", "decide"}) guest.Tap(step);

    ASSERT_TRUE(guest.Await([&] {
        // Await moves only the guest's game on, so the host is stepped from within the condition;
        // otherwise it would stand still and never reach the table.
        host.stage.Step();
        return AtOnlineTable(host) && AtOnlineTable(guest);
    }));
    EXPECT_EQ(guest.current.state.settingValues[rules::SettingType::Kuitan], rules::OFF);
    EXPECT_EQ(guest.store.saveData.roomIdSave.Get(), host.store.saveData.roomIdSave.Get());
    EXPECT_EQ(guest.Hand()->AllPlayer().front()->playerName, "あるじ");
    EXPECT_FALSE(host.store.saveData.dailyChallengeIsStarted) << "a friend room counts for nothing";
}

TEST_P(InBothLayouts, TheWaitingGameGivesWayToTheTableOrToTheHome) {
    Program game(folder, Shared());
    std::vector<bool> starts;
    game.stage.Shared<HomePlugs>().rankedMatchStarts.Subscribe(game.current,
                                                               [&](bool unfinished) { starts.push_back(unfinished); });
    VisitHome(game);
    Seek(game, "play2");
    // The search can be given up in two ways, by cancelling it or by leaving the game played while
    // waiting. Both lead back to the home and must leave no room behind on the hub.
    game.Tap("キャンセル");
    ASSERT_TRUE(AwaitHome(game));
    Seek(game, "play2");
    for (const char* step : {"CPU戦で待つ", "leave", "やめる"}) game.Tap(step);
    ASSERT_TRUE(AwaitHome(game));
    EXPECT_TRUE(Rooms(game).empty());

    Seek(game, "play2");
    game.Tap("CPU戦で待つ");
    ASSERT_TRUE(game.Until([&] { return game.Hand() && !game.Hand()->User().Kawa().empty(); }));
    EXPECT_TRUE(game.current.state.OnlineMatchingWaitMode());
    ASSERT_TRUE(game.Until([&] { return AtOnlineTable(game) && game.Hand()->User().Kawa().size() == 2; }));
    EXPECT_TRUE(game.current.state.IsSanmaMode());
    // Three searches were begun, but the two that were given up leave no entry; the third gives
    // one, with unfinished false.
    EXPECT_EQ(starts, std::vector{false});
    for (const char* step : {"settings", "ルール"}) game.Tap(step);
    EXPECT_TRUE(game.Says("三人打ちのルール"));
}

TEST_P(InBothLayouts, AKilledGameFindsItsSeatAgain) {
    // Held in an optional so that emplace can destroy the first game before it builds the second
    // on the same folder and server, as a restart would.
    std::optional<Program> game(std::in_place, folder, Shared());
    VisitHome(*game);
    Seek(*game);
    ASSERT_TRUE(game->Until([&] { return AtOnlineTable(*game) && game->Hand()->User().Kawa().size() == 3; }));
    game->killed = true;
    game.emplace(folder, Shared());
    ASSERT_TRUE(game->AwaitWords("途中の対局があります"));
    EXPECT_FALSE(game->finger.Press("あとで")) << "a finger may have been sent out for what it covers";
    game->Tap("卓に戻る");
    // At least 3 and not exactly 3, because play may have gone on while the game was away.
    EXPECT_TRUE(game->Await([&] { return AtOnlineTable(*game) && game->Hand()->User().Kawa().size() >= 3; }));
}

TEST(OnlineHome, WhoHasLeftTheTableStillGetsTheResult) {
    const TestFolder folder;
    Program game(folder);
    VisitHome(game);
    Seek(game);
    ASSERT_TRUE(game.Until([&] { return AtOnlineTable(game) && !game.Hand()->User().Kawa().empty(); }));
    for (const char* step : {"leave", "席を離れる"}) game.Tap(step);
    ASSERT_TRUE(game.AwaitTitle() && game.AwaitReplies());
    game.Run(0.5);
    EXPECT_FALSE(ui::IsDialogOpen(game.stage.Scene())) << "who has just left is not asked to come back";
    EXPECT_TRUE(game.stage.Scene().Need("online").Need("attention").IsActive());
    while (!Rooms(game).front().Finished()) game.stage.Step(0.1);
    game.stage.Step(8 * 3600);
    for (const char* step : {"online", "卓に戻る"}) game.Tap(step);
    EXPECT_TRUE(game.Until([&] { return game.Shows("onlineResult"); }));
}

TEST(OnlineHome, SaysSoWhenAMatchCannotBeResumed) {
    enum { WhenTheTitleOpens, AtTheGate, InTheHome };
    for (const int found : {WhenTheTitleOpens, AtTheGate, InTheHome}) {
        SCOPED_TRACE(found);
        const TestFolder folder;
        TestServer server;
        // The bool becomes 0 or 1: WhenTheTitleOpens gives 0, so the title learns at once that
        // there is no match for the saved room. The other two give 1, so the title offers the
        // return and the truth comes out later.
        Amend(server, api::Online::GetOnline,
              [=](wire::OnlineJson& season) { season.server_no = found != WhenTheTitleOpens; });
        Program game(folder, {.server = &server, .prepare = [](engine::Stage& stage) {
                                  data::SaveData& saved = stage.Shared<ui::MainManager>().Store().saveData;
                                  saved.roomIdSave = "gone";
                                  saved.userName = "すずめ";
                              }});
        // InTheHome accepts the offer and is told on the way in. AtTheGate puts it off, and the
        // mended answer then shows on entering that the match is gone.
        if (found == InTheHome) game.Tap("卓に戻る");
        if (found == AtTheGate) {
            game.Tap("あとで");
            server.Mend(api::Online::GetOnline);  // as if it had been started anew
            game.Tap("online");
        }
        ASSERT_TRUE(game.AwaitWords("再開できません"));
        EXPECT_EQ(game.store.saveData.roomIdSave.Get(), "");
        game.Tap("閉じる");
        // Only in the first case is the player still at the title; after the others the home is
        // already open. A new search has to work from there in all three.
        if (found == WhenTheTitleOpens) VisitHome(game);
        Seek(game);
    }
}

TEST(OnlineHome, CanBeEnteredWhileTheTitleStillAsksTheServer) {
    const TestFolder folder;
    TestServer server;
    // The answer is held back until Mend, so the press on the button falls into the time in which
    // the title is still waiting for it.
    server.Hold(api::Online::GetOnlineUser);
    Program game(folder, {.server = &server, .prepare = [](engine::Stage& stage) {
                              data::SaveData& saved = stage.Shared<ui::MainManager>().Store().saveData;
                              saved.roomIdSave = "gone";
                              saved.userName = "すずめ";
                          }});
    EXPECT_FALSE(game.stage.Scene().Get<ui::Title>()->LookOf(ui::Title::Online).locked);
    game.Tap("online");
    server.Mend(api::Online::GetOnlineUser);
    ASSERT_TRUE(AwaitHome(game));
    EXPECT_TRUE(game.AwaitWords("再開できません")) << "the title must not have said so during the fade";
}

TEST(OnlineHome, WhoTurnsBackAtTheDoorIsNotInTheDiary) {
    const TestFolder folder;
    Program game(folder);
    const auto hasTakenPart = [&game] {
        return std::ranges::count(game.store.diary.AllData(), data::GameMode::FreeGame, &data::DiaryRecord::gameMode);
    };
    game.AwaitReplies();
    for (const char* step : {"online", "キャンセル"}) game.Tap(step);
    EXPECT_EQ(hasTakenPart(), 0);
    VisitHome(game);
    EXPECT_EQ(hasTakenPart(), 1);
}

// Each case breaks something and names the words to be shown and the scene to end in. The act in
// before runs at the title ahead of the press on online, the one in then runs after it. A new
// Program and folder per case keep one failure from reaching the next.
TEST(OnlineHome, EveryFailureLeavesThePlayerAWayOn) {
    using Act = std::function<void(Program&)>;
    const Act nothing = [](Program&) {};
    const auto amend = [](std::function<void(wire::OnlineJson&)> change) -> Act {
        // Captured by value: the argument is gone by the time the case calls the act.
        return [change](Program& game) { Amend(game.server, api::Online::GetOnline, change); };
    };
    // Applies the failure while the search is already running, whereas playAfter applies it in the
    // home just before play is pressed.
    const auto seekThen = [](Act act) -> Act {
        return [act](Program& game) {
            AwaitHome(game);
            Seek(game);
            act(game);
        };
    };
    const auto playAfter = [](Act act) -> Act {
        return [act](Program& game) {
            AwaitHome(game);
            act(game);
            game.Tap("play0");
        };
    };
    const char* const failed = "通信に失敗しました";
    const struct {
        const char* what;
        Act before, then;
        const char* says;
        SceneName ends = SceneName::Title;
    } cases[] = {
        {"management list", [](Program& game) { game.server.Refuse(api::Online::GetManagerList); }, nothing,
         "通信エラー"},
        {"challenges",
         [](Program& game) { game.stage.Shared<HomePlugs>().loadChallenges = [](auto&, auto done) { done(false); }; },
         nothing, failed},
        {"season", [](Program& game) { game.server.Cut(api::Online::GetOnline); }, nothing, failed},
        {"name upload", [](Program& game) { game.server.Refuse(api::TVGetsureiKai::UpdateUserName); }, nothing, failed},
        {"no season", amend([](auto& season) { season.TofuData = season.HanchanData = season.HanchanSanmaData = {}; }),
         nothing, failed},
        {"pass",
         [](Program& game) { game.stage.Shared<HomePlugs>().setUpPass = [](auto&, bool, auto done) { done(false); }; },
         nothing, failed},
        {"resume without an answer",
         [&](Program& game) {
             // With server_no at 1 the entry tries to resume a match, and the silent line then
             // leaves that attempt without an answer.
             amend([](auto& season) { season.server_no = 1; })(game);
             game.line.silent = true;
         },
         nothing, failed},
        {"no hub for it", amend([](auto& season) { season.TofuData.mstRoomDtoList.clear(); }), playAfter(nothing),
         failed},
        {"server down", nothing, playAfter([](Program& game) { game.server.down = true; }), "通信エラー",
         SceneName::OnlineHome},
        {"hub down", nothing, playAfter([](Program& game) { game.line.down = true; }), failed},
        {"hub silent", nothing, playAfter([](Program& game) { game.line.silent = true; }), failed},
        {"dialling throws", nothing, playAfter([](Program& game) {
             game.stage.Shared<online::Room>().dial = [](auto&) -> std::unique_ptr<online::Channel> {
                 throw std::runtime_error("no");
             };
         }),
         failed},
        {"stream lost", nothing, seekThen([](Program& game) { game.line.Drop(); }), failed},
        {"season ends", amend([](auto& season) { season.HanchanData.restTime = 5s; }), seekThen(nothing),
         "終了しました"},
        {"leave unanswered", nothing, seekThen([](Program& game) {
             game.server.real.GetHub().settings.fillAfter = 600;
             game.line.silent = true;
             game.Tap("キャンセル");
         }),
         "", SceneName::OnlineHome},
        {"stream lost in the waiting game", nothing, seekThen([](Program& game) {
             game.Tap("CPU戦で待つ");
             game.line.Drop();
         }),
         "マッチングを中止します"},
        {"leave of the waiting game unanswered", nothing, seekThen([](Program& game) {
             game.server.real.GetHub().settings.fillAfter = 600;
             game.Tap("CPU戦で待つ");
             game.Tap("leave");
             game.line.silent = true;
             game.Tap("やめる");
         }),
         "", SceneName::OnlineHome},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        const LogLines errorsAreExpected;
        const TestFolder folder;
        Program game(folder);
        game.store.saveData.userName = "すずめ";
        game.AwaitReplies();
        one.before(game);
        game.Tap("online");
        one.then(game);
        EXPECT_TRUE(game.AwaitWords(one.says));
        // Stands for a way on: a button of the scene the case ends in, which counts only when it
        // can be reached, so a dialog left over it would fail the case.
        const char* const usable = one.ends == SceneName::Title ? "online" : "play1";
        EXPECT_TRUE(game.Await([&] {
            game.finger.Press("閉じる");
            return sight::FindReachable(game.stage, usable);
        }));
        EXPECT_EQ(game.stage.CurrentScene(), one.ends);
    }
}

TEST(OnlineHome, ItsHelpOpensWhereItWasLeft) {
    const TestFolder folder;
    Program game(folder);
    VisitHome(game);
    // The help is closed and the home left for the title before it is opened again, so both the
    // tab and the page have to outlast the scene.
    for (const char* step : {"help", "三人打ち", "nextPage", "close", "back", "online", "help"}) game.Tap(step);
    EXPECT_TRUE(game.Says("2/4"));
    EXPECT_TRUE(game.stage.Scene().All<ui::PagedTabs>().front()->Tab(1).IsActive());
}

TEST(OnlineHome, SendsNoJoinForWhoIsBannedOrCannotPay) {
    const TestFolder folder;
    Program game(folder);
    Amend(game.server, api::Online::GetOnline, [](wire::OnlineJson& season) {
        MustPay(season);
        // One short of the 100 coins the message names.
        season.coin = 99;
    });
    int shopOpened = 0;
    game.stage.Shared<HomePlugs>().openShop = [&](online::Home&) { shopOpened++; };
    VisitHome(game);
    game.Tap("play0");
    EXPECT_TRUE(game.AwaitWords("コインが100枚必要"));
    EXPECT_EQ(shopOpened, 1);

    const std::string device = game.stage.Shared<services::Device>().Identifier();
    game.stage.Shared<net::General>().Features().BanDeviceUniqueIdentifier = {device};
    // The first pass meets only the ban on the device. At its end the account is banned too, and
    // the second pass then expects the account's ban to be the one reported, although the device
    // is still listed.
    for (const char* description : {"端末BANユーザー", "BANユーザー"}) {
        game.Tap("play1");
        EXPECT_TRUE(game.AwaitWords("調査対象"));
        // The value is searched for together with its key, since BANユーザー is also the end of the
        // other description and alone would match both.
        EXPECT_NE(net::EncodeForm(game.server.Sent(api::History::InsertDefectReport).back())
                      .find(net::EncodeForm({{"description", description}})),
                  std::string::npos);
        game.Tap("閉じる");
        game.stage.Shared<online::Session>().OnlineUserJson->onlineUserDto->ban = 1;
    }
    EXPECT_EQ(game.line.channels, 0);
}

TEST(OnlineHome, TheChosenMultiplierTravelsWithOneJoinHoweverOftenPlayIsPressed) {
    const TestFolder folder;
    Program game(folder);
    Amend(game.server, api::Online::GetOnline, [](wire::OnlineJson& season) {
        MustPay(season);
        season.magnificationEvent = {7, 1h};
        // Rates are in hundredths, so 100 is shown as x1 and 250 as x2.5.
        season.mstMagnications = {{.bet = 100, .rate = 100}, {.bet = 200, .rate = 250}};
    });
    int helped = 0;
    game.stage.Shared<HomePlugs>().openMagnificationHelp = [&](auto&&...) { helped++; };
    VisitHome(game);
    // The first tap shows x1 and each later one the other rate, so after four taps x2.5 is chosen.
    // The help opens once in these four.
    for (const char* shown : {"x1", "x2.5", "x1", "x2.5"}) {
        game.Tap("multiplier");
        EXPECT_TRUE(game.Says(shown));
    }
    EXPECT_EQ(helped, 1);
    // Play is pressed on 60 frames in a row, of which only one may open a channel.
    for (int frame = 0; frame < 60; frame++) {
        game.finger.Press("play0");
        game.stage.Step();
    }
    EXPECT_EQ(game.line.channels, 1);
    const server::Entry& entry =
        const_cast<server::HubRoom&>(Rooms(game).front()).Find(wire::RoomMember::ConvertMemberId(game.Id(), 0))->entry;
    EXPECT_EQ(std::pair(entry.magnificationId, entry.magnificationRate), std::pair(7, 250));
    EXPECT_TRUE(game.stage.Shared<HomePlugs>().LastPlayUseCoin);
}

TEST(OnlineGate, NewsLeadThroughItAndOnToTheShop) {
    const TestFolder folder;
    Program game(folder);
    game.store.saveData.userName = "すずめ";
    game.AwaitReplies();
    int shops = 0;
    game.stage.Shared<HomePlugs>().openShop = [&shops](online::Home&) { shops++; };
    // The first item, with jump 1, is to lead from the title to online; the second, with jump 5,
    // from the home to the shop. They are set before the title is loaded again, so that it opens
    // with them.
    game.stage.Shared<guide::NewsManager>().NewsJsonData =
        wire::NewsJson{.news = {{.id = 1, .active = 1, .type = 0, .title = "開催", .text = "本文", .jump = 1},
                                {.id = 2, .active = 1, .type = 1, .title = "安売り", .text = "本文", .jump = 5}}};
    game.stage.Load(SceneName::Title);
    ASSERT_TRUE(game.AwaitWords("オンラインへ"));
    game.Tap("オンラインへ");
    ASSERT_TRUE(AwaitHome(game));
    game.Tap("ショップへ");
    EXPECT_EQ(shops, 1);
}

TEST(OnlineGate, LeadsAnOldVersionToItsLinkAndForcesANewName) {
    const TestFolder folder;
    Program game(folder);
    game.store.saveData.userName = "すずめ";
    game.AwaitReplies();
    Amend(game.server, api::Online::GetManagerList, [](wire::ManagerJson& reply) {
        for (const char* value : {"9.0", "更新してください", "https://example.org/new"})
            reply.managementList.push_back({.active = true, .type = wire::ManagerType::Version, .value = value});
    });
    for (const char* step : {"online", "閉じる"}) game.Tap(step);
    EXPECT_EQ(game.stage.Shared<engine::Links>().Opened().back(), "https://example.org/new");

    game.server.Mend(api::Online::GetManagerList);
    // A reference into the session's own data, so the check below sees the change the game makes
    // after the new name is accepted.
    int& mustRename = game.stage.Shared<online::Session>().OnlineUserJson->onlineUserDto->ban_name_check;
    mustRename = 1;
    VisitHome(game);
    EXPECT_TRUE(game.Says("プレイヤー名が不適切"));
    game.Type("name", "つばめ");
    game.Tap("決定");
    EXPECT_EQ(mustRename, 0);
    EXPECT_TRUE(game.Says("つばめ"));
}

}  // namespace
}  // namespace app
