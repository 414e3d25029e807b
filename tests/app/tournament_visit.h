#pragma once

#include "app/online_visit.h"
#include "online/tournament/tournament.h"
#include "support/rivals.h"
#include "wire/rankings.h"

namespace app {

inline constexpr auto TournamentState = api::TVGetsureiKai::GetGetsureiKai;
inline constexpr auto TournamentPost = api::TVGetsureiKai::SetGetsureiKaiRank;
inline constexpr auto TournamentRanking = api::TVGetsureiKai::GetGetsureiKaiRankingFromEventIdAndType;

inline void AwaitTournament(Program& game) {
    ASSERT_TRUE(game.AwaitScene(SceneName::GetsureiKai));
    game.AwaitReplies();
    game.Run(0.3);
}

// From the title, as a player who has a name and has read the help.
inline void VisitTournament(Program& game, const char* name = "すずめ") {
    game.store.saveData.userName = name;
    data::Saved<int>(*game.stage.preferences, "HelpFlag", 0) = 1;
    game.AwaitReplies();
    game.Run(0.1);
    game.Tap("tournament");
    AwaitTournament(game);
}

// A crash as the entry leaves: the server books it, and nobody hears of that.
inline void EnterAndDie(Program& game) {
    const net::Field entry("startKyoku", 1);
    const auto entries = [&] {
        return std::ranges::count_if(game.server.Sent(TournamentPost),
                                     [&](const net::Form& form) { return std::ranges::count(form, entry) > 0; });
    };
    const auto before = entries();
    game.finger.Press("tofuPlay");
    ASSERT_TRUE(game.Await([&] { return entries() > before; }));
    game.killed = true;
}

// The words that a part of the scene shows, each followed by a bar.
inline std::string WordsOf(Program& game, std::string_view name) {
    std::string words;
    for (const engine::Text* text : game.stage.Scene().Need(name).All<engine::Text>())
        if (text->IsActive()) words += text->text + "|";
    return words;
}

}  // namespace app
