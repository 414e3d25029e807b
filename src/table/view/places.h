#pragma once

#include <array>
#include <span>
#include <vector>

#include "engine/boxes.h"
#include "rules/mentsu.h"

namespace table {

struct KawaHai;
class TableSeat;

// How a tile rests on the table. Its scale is against the tiles of the rivers.
struct Pose {
    engine::Point3 at;
    float yaw = 0, tilt = 0, scale = 1;
    bool operator==(const Pose&) const = default;
};

// Far enough away that the table narrows only a little: its sides are as easy to read as its front.
inline constexpr engine::Camera UprightCamera{.eye = {0, -19.6f, 61}, .lookAt = {}, .zoom = 6130, .centre = {225, 350}};
inline constexpr engine::Camera WideCamera{.eye = {0, -9.4f, 17.7f}, .lookAt = {}, .zoom = 1935, .centre = {400, 202}};

// A tile's measures in table units.
inline constexpr float TileWidth = 0.26f, TileHeight = 0.35f;
// A tile of the user's hand is this high for a width of 1.
inline constexpr float HandTileHigh = 1.35f;
// How far the middle of the table, where rounds and points stand, reaches to the sides and to the front and back. It
// gives way in the direction in which the screen is short.
constexpr engine::Point CentreReach(bool portrait) {
    return portrait ? engine::Point{0.77f, 0.83f} : engine::Point{0.88f, 0.76f};
}

// A part of the canvas in each layout.
engine::Place OnCanvas(engine::Rect portrait, engine::Rect landscape);

// With its called tile where it points at the seat that gave it. A meld counts the seats in turn order, and so knows
// nothing of the chair that stays empty with three players.
rules::Mentsu PointingAtGiver(const TableSeat& caller, rules::Mentsu meld);

// Where everything lies on the table. Positions on the screen count from the user's, in turn order: 1 sits on the
// right, 2 across, 3 on the left.
//
// Hand and melds of a seat share one row at the edge, the melds at its owner's right, the first one outermost. They
// become a little smaller rather than leave the row, so that even four quads fit.
class Places {
public:
    // `userRow`: the part of the canvas, at the height of the user's hand, that is free for its melds.
    Places(const engine::BoxTable& table, bool portrait, engine::Rect userRow);

    std::vector<Pose> Kawa(int position, std::span<const KawaHai> kawa) const;
    struct MeldTile {
        const rules::HaiData* hai;
        Pose pose;
    };
    std::vector<MeldTile> Furo(const TableSeat& owner) const;
    // `count` tiles standing or lying open, and the place of the drawn one at the end.
    std::vector<Pose> TeHai(int position, int count, rules::MentsuSpan furo, bool open) const;

private:
    struct Row {
        float edge;           // from the middle of the table to the side of its tiles that its owner sees
        float left, right;    // its ends, as its owner sees them
        float scale;          // while there is room
        bool stacks = false;  // an added quad's fourth tile has room beyond the called one; else it lies beside it
        int riverLines = 3;   // the last one takes all that are left
    };
    float MeldsLength(int position, rules::MentsuSpan furo) const;  // at a scale of 1
    float Scale(int position, rules::MentsuSpan furo) const;
    std::array<Row, 4> rows;
    std::array<float, 4> riverEdge;  // from the middle of the table to the first row
};

}  // namespace table
