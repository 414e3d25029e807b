#pragma once

#include "engine/object.h"

namespace table {

class GameTable;
class MahjongManager;
class PlayerBase;

// The middle of the table: round, tiles left, honba and deposits, and for each seat its wind, its points, its riichi
// stick, and a light while it has the turn.
class TableMiddle : public engine::Object {
public:
    explicit TableMiddle(GameTable& t) : Object("middle", engine::Place{}), table(t) {}
    void Draw(engine::Painter& painter) override;

private:
    void DrawSeat(engine::Painter& painter, const MahjongManager& hand, const PlayerBase& player) const;
    void DrawRound(engine::Painter& painter, const MahjongManager& hand) const;
    GameTable& table;
};

// Names and faces beside the seats.
class Plates : public engine::Object {
public:
    explicit Plates(GameTable& t) : Object("plates", engine::Place{}), table(t) {}
    void Draw(engine::Painter& painter) override;

private:
    GameTable& table;
};

// Dora indicators, and those of the ura dora once a riichi hand has won.
class DoraPlate : public engine::Object {
public:
    DoraPlate(GameTable& t, engine::Place where) : Object("dora", where), table(t) {}
    void Draw(engine::Painter& painter) override;

private:
    GameTable& table;
};

}  // namespace table
