#pragma once

#include <span>

#include "rules/hai.h"
#include "ui/back_ground.h"

namespace table {

class GameTable;
class MahjongManager;
class TableSeat;

// The middle of the table: round, tiles left, honba and deposits, and for each seat its wind, its points, its riichi
// stick, and a light while it has the turn.
class TableMiddle : public ui::BackGroundImage {
public:
    explicit TableMiddle(GameTable& t);
    void Draw(engine::Painter& painter) override;
    void ShowFigures(bool shown) { figuresWanted = shown; }  // not under a banner, through which bits would be seen

    // Where its figures stand, in its local units.
    struct SeatCell {
        engine::Rect all, wind, points;
    };
    SeatCell CellOf(int position) const;
    engine::Rect RoundArea() const;
    engine::Rect TilesLeftArea() const;

protected:
    void OnFrame() override;

private:
    engine::Point Line(float y) const;  // the middle of a line of figures, that far below the table's
    void DrawSeat(engine::Painter& painter, const MahjongManager& hand, const TableSeat& player) const;
    void DrawRound(engine::Painter& painter, const MahjongManager& hand) const;
    GameTable& table;
    bool figuresWanted = true;
    float figures = 1;
};

// Dora indicators, and those of the ura dora once a riichi hand has won.
class DoraPlate : public engine::Object {
public:
    DoraPlate(GameTable& t, engine::Place where) : Object("dora", where), table(t) {}
    void Draw(engine::Painter& painter) override;

protected:
    void OnFrame() override;

private:
    void DrawRow(engine::Painter& painter, engine::Rect plate, const rules::HaiList& tiles,
                 std::span<const float> since) const;
    GameTable& table;
    std::size_t count = 0;
    float sinceKan = 0, sinceWin = 0;  // seconds since the last dora, or all ura dora, were turned over
};

}  // namespace table
