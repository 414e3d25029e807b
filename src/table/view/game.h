#pragma once

#include <functional>
#include <optional>

#include "data/scene_name.h"
#include "engine/object.h"
#include "table/flow/match_runner.h"
#include "table/view/game_events.h"

namespace table {

class CurrentMatch;
class GameTable;

// Plays the current match on the table of the scene "Game", and is the way out of it. A feature joins in like this:
//     current.gameBuilt.Subscribe(current, [](Game& game) {
//         if (game.Match().TutorialMode()) game.GetObject().Attach<Teacher>(game);
//     });
class Game : public engine::Component {
public:
    explicit Game(GameTable& t) : table(t) {}

    GameTable& Table() const { return table; }
    GameEvents& Events() const;
    MatchState& Match() const;
    MahjongManager* Hand() const;  // null between two hands

    // Both may be called at any moment, also from within the hand, which stops at once. The running hand still reads
    // the match state: what is to be played next is set up in `setUp`, which runs once that hand has gone.
    using SetUp = std::function<void()>;
    // Ends the match: a local one cannot be resumed. The first call holds.
    void Leave(data::SceneName scene, SetUp setUp = {});
    bool IsLeaving() const { return next == Next::Leave; }
    // The hand that the match state describes starts anew in this frame, on the same table. What lies in
    // GameTable::Dialogs goes with the old one.
    void Retry(SetUp setUp = {});

    void IniRetry();  // a new match of the same kind, by the rules as they are set now
    void Home();      // as the home button does

protected:
    void OnCreated() override;
    void OnStart() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

private:
    enum class Next { Nothing, Retry, Leave };
    void Play();
    void EndHand();

    GameTable& table;
    CurrentMatch* current = nullptr;
    std::optional<MatchRunner> runner;
    Next next = Next::Nothing;
    SetUp whenGone;
};

// The scene "Game", with whatever the features add to it.
Game& BuildGame(engine::Object& scene);

// The buttons at the end of a hand and of a match, as the features want them.
Ways HandEndWays(GameTable& table, const HandResult& result, std::function<void()> goOn);
Ways SettlementWays(GameTable& table);

}  // namespace table
