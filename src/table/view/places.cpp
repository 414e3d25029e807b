#include "table/view/places.h"

#include <algorithm>

#include "table/seat/player_base.h"

namespace table {

using engine::Point3;
using rules::Mentsu;
using rules::NakiType;

namespace {

constexpr float RiverGap = 0.03f;  // between the middle and the rivers
// The user's river stands in front of the middle and would hide its edge.
constexpr float UserRiverGap[] = {0.09f, 0.065f};  // landscape, portrait
constexpr float Seam = 0.003f;                     // between two tiles, so that each is seen

// From a seat's own view, its owner at the bottom, to the table's.
Pose Turned(int position, Pose pose) {
    for (int i = 0; i < position; i++) pose.at = {-pose.at.y, pose.at.x, pose.at.z};
    pose.yaw += 90.f * float(position);
    return pose;
}

bool Sideways(const rules::HaiData& hai) { return hai.isNaki; }

// In widths of one upright tile.
float Length(const Mentsu& meld) {
    float length = 0.12f;
    const bool stacked = meld.nakiType == NakiType::KaKan;
    for (std::size_t i = 0; i < std::size_t(stacked ? 3 : meld.count); i++)
        length += Sideways(*meld.hai[i]) ? TileHeight / TileWidth : 1;
    return length;
}

float Length(rules::MentsuSpan furo) {
    float length = 0;
    for (const Mentsu& meld : furo) length += Length(meld);
    return length;
}

}  // namespace

Places::Places(const engine::BoxTable& table, bool portrait, engine::Rect userRow) {
    const engine::Point reach = CentreReach(portrait);
    riverEdge = {reach.y + UserRiverGap[portrait], reach.x + RiverGap, reach.y + RiverGap, reach.x + RiverGap};
    if (portrait)
        rows = {{{},
                 {2.245f, -2.3f, 2.3f, 0.66f, 0.68f},
                 {2.46f, -2.1f, 2.1f, 0.86f, 0.95f},
                 {2.245f, -2.3f, 2.3f, 0.66f, 0.68f}}};
    else
        rows = {{{},
                 {2.48f, -1.85f, 1.95f, 0.74f, 0.9f},
                 {2.31f, -2.4f, 2.4f, 0.6f, 0.7f},
                 {2.48f, -1.95f, 1.85f, 0.74f, 0.9f}}};

    const auto at = [&](float x) { return table.OnTable({x, userRow.Bottom()}).value_or(Point3{}); };
    const Point3 left = at(userRow.x), right = at(userRow.Right());
    // The melds lie on the line that the hand stands on. In landscape even an added quad is no higher than the hand.
    const float unit = userRow.width / (right.x - left.x);
    rows[0] = {-left.y, left.x, right.x, 1,
               (portrait ? 0.86f : 0.76f) * userRow.height / HandTileHigh / (TileWidth * unit)};
}

std::vector<Pose> Places::Kawa(int position, std::span<const KawaHai> kawa) const {
    constexpr int Columns = 6, Rows = 3;
    std::vector<Pose> poses;
    float x = 0;
    for (std::size_t i = 0; i < kawa.size(); i++) {
        const int n = int(i), row = std::min(n / Columns, Rows - 1);
        if (n % Columns == 0 && n < Columns * Rows) x = -Columns * TileWidth / 2;
        const bool sideways = kawa[i].sideways;
        const float width = sideways ? TileHeight : TileWidth, height = sideways ? TileWidth : TileHeight;
        const float top = -riverEdge[std::size_t(position)] - float(row) * (TileHeight + Seam);
        poses.push_back(Turned(position, {{x + width / 2, top - height / 2, 0}, sideways ? 90.f : 0.f}));
        x += width + Seam;
    }
    return poses;
}

float Places::HandLength(int position, rules::MentsuSpan furo) const {
    return (14.5f - 3 * float(furo.size())) * TileWidth * rows[std::size_t(position)].hand;
}

float Places::MeldScale(int position, rules::MentsuSpan furo) const {
    const Row& row = rows[std::size_t(position)];
    const float room = row.right - row.left - (position == 0 ? 0 : HandLength(position, furo));
    return std::min(row.meld, room / (Length(furo) * TileWidth + 0.01f));
}

// Hand and melds stand together in the middle of the row; the user's melds at its end.
float Places::MeldEnd(int position, rules::MentsuSpan furo) const {
    if (position == 0) return rows[0].right;
    return (HandLength(position, furo) + Length(furo) * TileWidth * MeldScale(position, furo)) / 2;
}

std::vector<Places::MeldTile> Places::Furo(int position, rules::MentsuSpan furo) const {
    const Row& row = rows[std::size_t(position)];
    const float scale = MeldScale(position, furo);
    const float width = TileWidth * scale, height = TileHeight * scale;
    const float bottom = -row.edge;
    std::vector<MeldTile> tiles;
    float x = MeldEnd(position, furo);
    for (const Mentsu& meld : furo) {
        const bool stacked = meld.nakiType == NakiType::KaKan;
        Pose below;
        for (std::size_t i = 0; i < std::size_t(stacked ? 3 : meld.count); i++) {
            const rules::HaiData* hai = meld.hai[i];
            const bool sideways = Sideways(*hai), hidden = meld.nakiType == NakiType::AnKan && (i == 1 || i == 2);
            const float wide = sideways ? height : width, high = sideways ? width : height;
            const Pose pose{{x - wide / 2, bottom + high / 2, 0}, sideways ? 90.f : 0.f, hidden ? 180.f : 0.f, scale};
            tiles.push_back({hai, Turned(position, pose)});
            if (sideways) below = pose;
            x -= wide + Seam;
        }
        if (stacked) {  // the fourth tile lies beyond the called one
            below.at.y += width + Seam;
            tiles.push_back({meld.hai[3], Turned(position, below)});
        }
        x -= 0.12f * width;
    }
    return tiles;
}

std::vector<Pose> Places::TeHai(int position, int count, rules::MentsuSpan furo, bool open) const {
    const Row& row = rows[std::size_t(position)];
    const float width = TileWidth * row.hand + Seam;
    const float left =
        MeldEnd(position, furo) - Length(furo) * TileWidth * MeldScale(position, furo) - HandLength(position, furo);
    const float line = -row.edge + TileHeight * row.meld / 2;  // in the middle of the melds' height
    std::vector<Pose> poses;
    for (int i = 0; i <= count; i++) {
        const float x = left + (float(i) + (i == count ? 0.8f : 0.5f)) * width;
        poses.push_back(Turned(position, {{x, line, 0}, 0, open ? 0.f : 90.f, row.hand}));
    }
    return poses;
}

}  // namespace table
