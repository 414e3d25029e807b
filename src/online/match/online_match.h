#pragma once

#include <optional>

#include "engine/object.h"
#include "online/match/online_game_manager.h"

namespace table {
class Game;
}

namespace online {

class OnlineResult;

// The next scene "Game" plays the match of the room that has been joined. No other hand may be running.
void SetOnlineMode(engine::Stage& stage);
void GoToOnlineTable(engine::Stage& stage);  // and fades over to it

// An online match in the scene "Game": gives each hand its coordinator, and the table its ways out.
// With the scene ends the stream to the hub; the match goes on there, and the player can come back.
class OnlineMatch : public engine::Component, private OnlineGameManager::Host {
public:
    explicit OnlineMatch(table::Game& g) : game(g) {}
    OnlineGameManager& Manager() { return *manager; }  // of the running hand

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    void ChangeWays();
    void WarnOfWifi();

    table::MahjongManager* Hand() const override;
    void Retry() override;
    void Title() override;
    void ShowResult(const wire::OnlineResultJson& j, const std::optional<wire::PiggyBankData>& piggyBank) override;
    void NewBestScore(int before, int after) override;

    table::Game& game;
    OnlineResult* result = nullptr;
    std::optional<OnlineGameManager> manager;
};

}  // namespace online
