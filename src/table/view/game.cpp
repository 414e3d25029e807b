#include "table/view/game.h"

#include <memory>
#include <utility>

#include "engine/stage.h"
#include "table/seat/player.h"
#include "table/view/current_match.h"
#include "table/view/game_table.h"
#include "table/view/table_header.h"
#include "table/view/user_side.h"
#include "ui/dialog.h"
#include "ui/notice_dialog.h"
#include "ui/scenes.h"
#include "ui/sound_manager.h"
#include "ui/theme.h"

namespace table {

using namespace engine;
using data::SceneName;
namespace theme = ui::theme;

GameEvents& Game::Events() const { return table.events; }
MatchState& Game::Match() const { return GetStage().Shared<CurrentMatch>().state; }
MahjongManager* Game::Hand() const { return table.Hand(); }

void Game::OnCreated() {
    current = &GetStage().Shared<CurrentMatch>();
    table.Header().home.Subscribe(*this, [this] { Home(); });
    // The save is always current; here nobody sees the wait for the disk.
    GetStage().inBackground.Subscribe(*this, [this](bool background) {
        if (background) GetStage().preferences->Flush();
    });
    GetStage().quitting.Subscribe(*this, [this] { GetStage().preferences->Flush(); });
    auto& notices = GetStage().Shared<ui::NoticeDialog>();
    notices.mayShow.Subscribe(*this, [this](bool& allowed) { allowed = allowed && !Match().TutorialMode(); });
    notices.shown.Subscribe(*this, [this](std::string_view text) { (Match().debugSendString += text) += '\n'; });
}

void Game::OnStart() {
    if (next != Next::Nothing) return;
    if (Match().IsSetUp())
        Play();
    else
        Leave(SceneName::Title);
}

void Game::Play() {
    const auto seat = [this](auto& hand, int index, bool user) -> std::unique_ptr<PlayerBase> {
        if (user) return std::make_unique<Player>(hand, index, table.Controls());
        return current->computer(hand, index, false);
    };
    runner.emplace(current->state, current->Services(), table, seat);
    runner->Start([this] { Leave(SceneName::Title); });
}

void Game::Leave(SceneName scene, SetUp setUp) {
    if (std::exchange(next, Next::Leave) == Next::Leave) return;
    whenGone = std::move(setUp);
    if (runner) runner->Leave();
    table.EndRoutines();
    ui::GoTo(*this, scene);
}

void Game::Retry(SetUp setUp) {
    if (next == Next::Leave) return;
    next = Next::Retry;
    whenGone = std::move(setUp);
    if (runner) runner->TakeBackHand();
}

// Here nothing of the hand can be on the call stack.
void Game::OnLateFrame() {
    if (next != Next::Retry) return;
    next = Next::Nothing;
    EndHand();
    if (next == Next::Nothing) Play();
}

void Game::OnDestroyed() {
    if (next == Next::Leave)
        current->state.reproduction = {};
    else
        whenGone = nullptr;
    EndHand();
}

void Game::EndHand() {
    const SetUp setUp = std::exchange(whenGone, nullptr);
    runner.reset();
    if (setUp) setUp();
}

void Game::IniRetry() {
    Leave(SceneName::Game, [&match = Match(), &store = current->Services().store, &dice = GetStage().random] {
        if (match.OnlineMatchingWaitMode())
            match.InitializeOnlineMatchingWait(store, dice);
        else
            match.Initialize(store, dice);
    });
}

void Game::Home() {
    HomeWay way{.title = "対局をやめますか？",
                .text = "やめると、この対局は再開できません。",
                .stay = "対局を続ける",
                .leave = "対局をやめる",
                .go = [this] { Leave(Match().GetsureiKaiMode() ? SceneName::GetsureiKai : SceneName::Title); }};
    if (Match().TVMode()) way.text.clear();  // nothing is lost
    Events().homeWay.Send(way);
    if (way.text.empty()) return way.go();
    if (Match().IsLocal() && !Match().TVMode() && Hand() && !Hand()->Shukyoku())
        way.text += "\nウィンドウを閉じた場合は、\n次回の起動時に再開できます。";
    auto& dialog = ui::OpenDialog(*this, way.title);
    dialog.Content().Add<Text>(theme::body, way.text);
    dialog.AddCloseButton(way.stay);
    dialog.AddButton(way.leave, theme::win, *this, way.go);
    Events().handStarts.Subscribe(dialog, [&dialog](const auto&) { dialog.Close(); });
}

Game& BuildGame(Object& scene) {
    Game& game = scene.Attach<Game>(BuildGameTable(scene));
    scene.Attach<ui::PlaySound>(ui::Sound::bgm);
    scene.GetStage().Shared<CurrentMatch>().gameBuilt.Send(game);
    return game;
}

Ways HandEndWays(GameTable& table, const HandResult& result, std::function<void()> goOn) {
    const char* label = result.watched ? "戻る" : result.shukyoku ? "終局" : "次局へ";
    Ways ways{{"next", label, theme::primary, std::move(goOn)}};
    table.events.handEndWays.Send(result, ways);
    return ways;
}

Ways SettlementWays(GameTable& table) {
    const auto game = [&scene = table.GetObject()] { return scene.Get<Game>(); };
    const MatchState& match = table.Hand()->match;
    Ways ways;
    if (match.GetsureiKaiMode()) {
        ways.push_back(
            {"toGetsureiKai", "月例会へ戻る", theme::primary, [game] { game()->Leave(SceneName::GetsureiKai); }});
    } else if (!match.OnlineMode()) {
        if (!match.OnlineMatchingWaitMode()) {
            ways.push_back({"toTitle", "タイトルへ", theme::button, [game] { game()->Leave(SceneName::Title); }});
            ways.push_back({"toRecord", "戦績", theme::button, [game] { game()->Leave(SceneName::Record); }});
        }
        ways.push_back({"again", "もう一度", theme::primary, [game] { game()->IniRetry(); }});
    }
    table.events.settlementWays.Send(ways);
    return ways;
}

}  // namespace table
