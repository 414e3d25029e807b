#include "ui/title.h"

#include "app/saved_match.h"
#include "screens/screens.h"

namespace screens {
namespace {

using app::Program;
using ui::Title;

Title& TitleOf(Program& game) { return *game.stage.Scene().Get<Title>(); }

void Reopen(Program& game) {
    game.stage.Load(ui::SceneName::Title);
    game.stage.Step();
}

// Lends the game a tournament for the time of a visit.
struct Lent : app::ScriptedTournament {
    explicit Lent(Program& game) : place(game.store.features.tournament), own(std::exchange(place, this)) {}
    ~Lent() override { place = own; }
    data::Tournament *&place, *own;
};

void Fullest(Visit& visit, bool interrupted) {
    Program& game = visit.Game();
    Lent tournament(game);
    if (interrupted) app::Interrupt(game);
    Reopen(game);
    game.AwaitTitle();
    for (int entry = 0; entry < Title::Quit; entry++)
        if (interrupted || entry != Title::Debug) TitleOf(game).LookOf(Title::Entry(entry)).shown = true;
    tournament.eventId = 103;
    tournament.answer(true);
    auto& balances = game.stage.Shared<net::Balances>();
    balances.Replace(wire::RewardType::Coin, interrupted ? 9'999'999 : 1500);
    balances.Replace(wire::RewardType::Ticket, 128);
    balances.Replace(wire::RewardType::HanchanTicket, 64);
    TitleOf(game).LookOf(Title::Online).note = "DL後7日間限定、無料回数増";
    TitleOf(game).LookOf(Title::Online).locked = interrupted;
    TitleOf(game).LookOf(Title::FreeVideo).note = "00:12:34";
    TitleOf(game).LookOf(Title::Replays).attention = true;
    game.Run(2);
    visit.Look();
}

void SavedTournament(Visit& visit) {
    Program& game = visit.Game();
    Lent tournament(game);
    app::Interrupt(game, 103);
    const auto look = [&](const char* what, const char* close) {
        game.Run(1);
        visit.Look(what);
        game.Tap(close);
    };
    game.Tap("resume");
    tournament.answer(false);
    game.Run(0.3);
    look("failed", "あとで");
    tournament.eventId = 103;
    game.Tap("settings");
    look("current", "close");
    tournament.eventId = 104;
    game.Tap("settings");
    look("over", "閉じる");
}

void Wizard(Visit& visit) {
    Program& game = visit.Game();
    game.store.saveData.defaultSettingOpen = true;
    Reopen(game);
    game.AwaitTitle();
    int page = 0;
    for (const char* choice : {"", "１回押す", "", "tables/1"}) {
        if (*choice) game.Tap(choice);
        visit.Look(std::to_string(page++));
        game.Tap("次へ");
        game.Run(0.3);
    }
    visit.Look("4");
}

const List list{
    {"title", [](Visit& visit) { visit.Game().Run(2); }},
    {"title_full", [](Visit& visit) { Fullest(visit, false); }},
    {"title_interrupted", [](Visit& visit) { Fullest(visit, true); }},
    {"title_saved", SavedTournament},
    {"title_loading",
     [](Visit& visit) {
         visit.Game().server.silent = true;
         Reopen(visit.Game());
         visit.Game().Run(1);
     }},
    {"title_quit", [](Visit& visit) { visit.Game().Tap("quit"); }},
    {"title_quit_link",
     [](Visit& visit) {
         data::SaveData& saved = visit.Game().store.saveData;
         saved.serverUrlButtonUse2 = 1;
         saved.serverButtonTitleString2 = "新しいゲームが出ました\\nぜひ遊んでみてください";
         saved.serverButtonUrlString2 = "https://example.org/";
         visit.Game().Tap("quit");
     }},
    {"wizard", Wizard},
};

}  // namespace
}  // namespace screens
