#pragma once

#include <string>
#include <vector>

#include "engine/widgets.h"
#include "table/view/winning_hand.h"

namespace table {

// Tiles that lie in a dialog, seen from the front. It is as wide as one tile, or as long if the tile lies sideways.
class HaiColumnView : public engine::Object {
public:
    HaiColumnView(engine::Place p, HandColumn c, engine::Colour colour = engine::White)
        : Object("hai", p), column(std::move(c)), tint(colour) {}
    void Draw(engine::Painter& painter) override;

    HandColumn column;
    engine::Colour tint;
    std::string count;  // below it: how many are left
};

inline constexpr float HaiHigh = 4 / 3.f;  // a tile's height for a width of 1

void DrawFront(engine::Painter& painter, std::string_view sprite, engine::Rect place, bool sideways,
               engine::Colour tint = engine::White);

// How columns lie side by side in a room, as large as it allows.
struct RowRoom {
    float width, mostTile;
    engine::Align along = engine::Align::Centre;
    float lastGap = 0.5f;  // before the last meld, in tiles
};
std::vector<engine::Spot> RowSpots(const std::vector<HandColumn>& columns, const RowRoom& room);

// Adds a view for each column, on the lower edge of the parent.
std::vector<HaiColumnView*> AddHaiRow(engine::Object& parent, const std::vector<HandColumn>& columns,
                                      const RowRoom& portrait, const RowRoom& landscape);

}  // namespace table
