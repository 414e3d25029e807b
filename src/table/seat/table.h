#pragma once

#include <initializer_list>
#include <string>
#include <vector>

#include "table/record/match_state.h"

namespace table {

class PlayerBase;
class TableSeat;
class TableView;
struct TableServices;

// The hand as its seats see it: the rules, the record, the other seats, and messages to the user.
class Table {
public:
    Table(MatchState& m, TableServices& s, TableView& v) : match(m), services(s), view(v) {}
    Table(const Table&) = delete;

    MatchState& match;
    TableServices& services;
    TableView& view;

    // --- The record of the hand. Decisions stand in it under the step at which they were taken.
    int GetPaifuIndex() const { return match.reproduction.paifuIndex; }
    bool Replaying() const { return match.IsReplaying(); }  // decisions come from it
    // What it holds of the seat at this step, of one of these types; null in live play.
    const ReproductionAction* Recorded(const TableSeat& seat, std::initializer_list<rules::NakiType> types) const;
    // To be called where nothing is recorded. True: the hand is live, so the seat decides; if its record has just been
    // used up, that ends the replay. False: the record goes on, so the seat passed, or discarded without naming a tile.
    virtual bool GoLiveAfterRecord(const TableSeat& seat, rules::NakiType question) = 0;

    // --- The hand.
    virtual const std::vector<PlayerBase*>& AllPlayer() const = 0;  // in turn order
    // The wall. Draws take its first tile; its end holds the dora indicators.
    virtual const rules::HaiList& GetYamaHaiAll() const = 0;
    rules::HaiSpan GetYamaHai() const;  // what can still be drawn
    virtual bool KyokuEnd() const = 0;
    int GetBestTurn() const;  // the round of draws that the hand has reached

    void Toast(const std::string& text, bool duplicateAllow = true);  // to the user
    void Report(const std::string& text);  // the record or the server contradicts the hand, which goes on

protected:
    ~Table() = default;
};

}  // namespace table
