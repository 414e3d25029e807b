#include "table/view/places.h"

#include <algorithm>

#include "table/seat/player_base.h"

namespace table {

using engine::Point3;
using rules::Mentsu;
using rules::NakiType;

namespace {

constexpr float RiverGap = 0.035f;  // between the middle and the rivers
constexpr float Seam = 0.003f;      // between two tiles, so that each is seen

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
    if (portrait)
        rows = {{{}, {2.02f, -2.35f, 2.3f, 0.72f, 0.8f}, {2.12f, -2.05f, 2.0f, 0.86f, 0.9f}, {2.02f, -2.3f, 2.45f, 0.72f, 0.8f}}};
    else
        rows = {{{}, {2.2f, -1.75f, 2.0f, 0.8f, 0.9f}, {2.02f, -2.4f, 2.4f, 0.72f, 0.85f}, {2.2f, -2.0f, 1.85f, 0.8f, 0.9f}}};

    const auto at = [&](float x) { return table.OnTable({x, userRow.Bottom()}).value_or(Point3{}); };
    const Point3 left = at(userRow.x), right = at(userRow.Right());
    // The melds stand on the same line as the hand and take two thirds of its height.
    const float unit = userRow.width / (right.x - left.x);
    rows[0] = {-left.y - TileHeight, left.x, right.x, 1, userRow.height * 0.66f / (TileHeight * unit)};
    rows[0].distance = -left.y - TileHeight * rows[0].meld;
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
        const float top = -(CentreReach + RiverGap) - float(row) * (TileHeight + Seam);
        poses.push_back(Turned(position, {{x + width / 2, top - height / 2, 0}, sideways ? 90.f : 0.f}));
        x += width + Seam;
    }
    return poses;
}

float Places::MeldScale(int position, rules::MentsuSpan furo) const {
    const Row& row = rows[std::size_t(position)];
    // The hand that is left keeps its size: one tile and the drawn one with four melds.
    const float hand = position == 0 ? 0 : (13.5f - 3 * float(furo.size()) + 1.3f) * TileWidth * row.hand;
    const float room = row.right - row.left - hand;
    return std::min(row.meld, room / (Length(furo) * TileWidth + 0.01f));
}

std::vector<Places::MeldTile> Places::Furo(int position, rules::MentsuSpan furo) const {
    const Row& row = rows[std::size_t(position)];
    const float scale = MeldScale(position, furo);
    const float width = TileWidth * scale, height = TileHeight * scale;
    const float bottom = -row.distance - height;
    std::vector<MeldTile> tiles;
    float x = row.right;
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
    const float end = row.right - Length(furo) * TileWidth * MeldScale(position, furo);
    // In the middle while there is room, the drawn tile aside.
    const float all = (float(count) + 1.3f) * width;
    const float left = std::max(row.left, std::min(-float(count) * width / 2, end - all));
    const float depth = open ? TileHeight : 0.19f;
    std::vector<Pose> poses;
    for (int i = 0; i <= count; i++) {
        const float x = left + (float(i) + (i == count ? 0.8f : 0.5f)) * width;
        poses.push_back(Turned(position, {{x, -row.distance - depth * row.hand / 2, 0}, 0, open ? 0.f : 90.f, row.hand}));
    }
    return poses;
}

}  // namespace table
