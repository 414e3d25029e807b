#pragma once

#include "engine/object.h"

namespace table {

class GameTable;
class TableSeat;

// Faces and names beside the seats. A plate shines while its seat has the turn, and says when it is in riichi.
class SeatPlates : public engine::Object {
public:
    explicit SeatPlates(GameTable& t) : Object("plates", engine::Place{}), table(t) {}
    void Draw(engine::Painter& painter) override;

    static engine::Rect Area(int position, bool portrait);  // on the canvas

private:
    void DrawPlate(engine::Painter& painter, const TableSeat& player, bool turn) const;
    GameTable& table;
};

// Where something can be told about a seat without hiding a tile.
engine::Place SeatNotePlace(int position);

}  // namespace table
