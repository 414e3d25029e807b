#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/routine.h"
#include "rules/hai.h"
#include "rules/ryukyoku.h"
#include "rules/seat.h"
#include "table/flow/hand_result.h"
#include "table/seat/player_base.h"

namespace table {

struct MatchState;
struct ReproductionAction;
struct TableServices;
class TableView;

// Makes the seat with this place in turn order. `user`: the seat at the bottom of the screen.
using SeatFactory = std::function<std::unique_ptr<PlayerBase>(MahjongManager&, int index, bool user)>;

// One hand, from the deal to its result. It owns the tiles and the seats, which live exactly as long; what spans
// hands is in the MatchState.
class MahjongManager {
public:
    static constexpr int TeHaiCount = 13;
    static constexpr int WanPai = 14;  // tiles at the end of the wall that are never drawn
    static constexpr int DoraMax = 5;

    MahjongManager(MatchState& match, TableServices& services, TableView& view, const SeatFactory& seats);
    ~MahjongManager();
    MahjongManager(const MahjongManager&) = delete;

    // Plays the hand; over when the user goes on from its result.
    engine::Routine Play();

    MatchState& match;
    TableServices& services;
    TableView& view;

    // --- Who sits where.
    const std::vector<PlayerBase*>& AllPlayer() const { return players; }        // in turn order
    const std::array<PlayerBase*, 4>& DefaultSortPlayer() const { return screen; }  // by place on the screen; with
                                                                                    // three players one is null
    PlayerBase& User() const { return *screen[0]; }
    PlayerBase& CurrentPlayer() const { return *currentPlayer; }
    PlayerBase& GetNextPlayer() const;
    std::vector<PlayerBase*> GetSortPlayerList(const PlayerBase& first) const;  // all, in turn order from this one
    std::vector<PlayerBase*> Junban() const;                                    // in order of rank

    // --- The wall. Draws take its first tile; its end holds the dora indicators.
    const rules::HaiList& GetYamaHaiAll() const { return yama; }
    int UnOpenHaiMax() const;                   // tiles that nobody sees
    bool DoraAble() const;                      // another indicator can be shown
    int GetBestTurn() const;                    // the round of draws that the hand has reached

    // --- How the hand is played.
    bool Replaying() const;                     // decisions come from the record: a replay, a lesson, a catch-up
    bool Recording() const { return !Replaying(); }
    bool ReplayTools() const;                   // somebody watches a record: speed and way back instead of the play header
    bool KyokuEnd() const { return kyokuEnd; }
    bool Shukyoku() const { return shukyoku; }
    const HandResult& Result() const { return result; }

    void Toast(const std::string& text);
    // Keeps an interrupted local match for the next start. Does nothing where a match cannot be kept.
    void SaveRestartHalfwayData();

    // --- For the seats.
    int GetPaifuIndex() const;                  // the step of the hand that decisions are recorded under
    void Record(const PlayerBase& player, rules::NakiType type, const rules::HaiList& hai = {});
    void PaifuIndexNext();
    // What the record holds of the seat at this step, among these types.
    const ReproductionAction* Recorded(const PlayerBase& player, std::initializer_list<rules::NakiType> types) const;
    // The record holds nothing of the seat here. True: it goes on without, the seat passes or discards automatically.
    // False: the record ends here, and the hand is live from now on.
    bool RecordGoesOn(const PlayerBase& player, rules::NakiType question);

private:
    engine::Routine Start();
    void StartKyoku();
    void HaiPai();

    std::vector<rules::HaiData> tiles;
    rules::HaiList yama;
    std::array<std::unique_ptr<PlayerBase>, 4> seats;
    std::array<PlayerBase*, 4> screen{};
    std::vector<PlayerBase*> players;
    PlayerBase* currentPlayer = nullptr;
    bool kyokuEnd = false;
    bool shukyoku = false;
    HandResult result;
};

}  // namespace table
