#pragma once

#include <algorithm>
#include <memory>

#include "engine/clock.h"
#include "table/seat/player_base.h"

namespace server {

class Chair;

// The referee shows nothing, but the players' tables do, and that takes time. Seats wait for it before they act: a
// referee that waited in its view would fall behind the players and refuse their discards.
class Pace {
public:
    explicit Pace(const engine::Clock& c) : clock(c) {}
    void Shows(double seconds) { shownAt = clock.Real() + Behind() + seconds; }
    double Behind() const { return std::max(0.0, shownAt - clock.Real()); }

private:
    const engine::Clock& clock;
    double shownAt = 0;
};

// Both follow the rules of an online match, although the referee's match is a local one.
std::unique_ptr<table::PlayerBase> MakeComputerSeat(table::Table& hand, int index, const Pace& pace);
std::unique_ptr<table::PlayerBase> MakeRemoteSeat(table::Table& hand, int index, const Pace& pace, Chair& chair);

}  // namespace server
