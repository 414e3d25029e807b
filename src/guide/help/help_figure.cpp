#include "guide/help/help_figure.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "table/view/hai_row.h"
#include "table/view/tiles.h"
#include "table/view/user_side.h"
#include "ui/theme.h"

namespace guide {
namespace {

using namespace engine;
using table::HaiHigh;
namespace theme = ui::theme;

constexpr float SmallestTile = 21, TileInTwoLines = 30, TileOnPage = 34, TileOfExample = 44;
constexpr float CaptionHeight = 20, ButtonHeight = 38;
constexpr Point Stick{200, 15}, Table{250, 150};
constexpr Point Around{theme::gap, theme::roomy};
constexpr const char* Back = "tiles/front/back";
constexpr TextStyle Caption = theme::small.In(theme::ivory).OneLine(), Sign = theme::number.In(theme::gold);

TextStyle StyleOf(const HelpPiece& piece) {
    return piece.kind == HelpPiece::Button ? table::UserSide::LookOf(piece.what).label.Sized(theme::sizeBody) : Sign;
}

Point SizeOf(const HelpHaiColumn& column, float tile) {
    return (column.tiles.front().naki ? Point{HaiHigh, float(column.tiles.size())} : Point{1, HaiHigh}) * tile;
}

void DrawTiles(Painter& painter, std::span<const HelpHaiColumn> columns, Point lowerLeft, float tile) {
    float x = lowerLeft.x;
    for (const HelpHaiColumn& column : columns) {
        const Point size = SizeOf(column, tile);
        const float high = size.y / float(column.tiles.size());
        x += float(column.padding);
        float y = lowerLeft.y;
        for (const HelpHaiModel& model : column.tiles)
            table::DrawFront(painter, model.reverse ? Back : table::FrontSprite(GetIHai(model)),
                             {x, y -= high, size.x, high}, model.naki);
        x += size.x;
    }
}

// Against the clock, from the lowest seat nearly all the way round.
void DrawTurn(Painter& painter, Point centre, float radius) {
    constexpr int Steps = 30;
    constexpr float Sweep = 1.7f * std::numbers::pi_v<float>;
    const auto at = [&](float angle, float out) { return centre + Point{std::sin(angle), std::cos(angle)} * out; };
    std::vector<Point> arc;
    for (int i = 0; i <= Steps; i++) arc.push_back(at(Sweep * float(i) / Steps, radius));
    painter.Line(arc, 3, theme::gold);
    const Point head[] = {at(Sweep, radius - 7), at(Sweep + 0.45f, radius), at(Sweep, radius + 7)};
    painter.Polygon(head, theme::gold);
}

void DrawSeats(Painter& painter, Rect where) {
    constexpr float Tile = 30;
    constexpr struct {
        const char *tile, *role;
        Point side, roleSide;
    } seats[] = {{"1z", "親", {0, 1}, {1, 0}},
                 {"2z", "子", {1, 0}, {1, 0}},
                 {"3z", "子", {0, -1}, {1, 0}},
                 {"4z", "子", {-1, 0}, {-1, 0}}};
    const Point reach{where.height / 2, (where.height - Tile * HaiHigh) / 2};
    for (const auto& seat : seats) {
        const Point centre = where.Centre() + seat.side * reach, role = centre + seat.roleSide * Tile;
        DrawTiles(painter, ToColumns(ReadTiles(seat.tile)), centre + Point{-Tile, Tile * HaiHigh} * 0.5f, Tile);
        painter.Text(seat.role, {role.x - Tile / 2, role.y - Tile / 2, Tile, Tile},
                     &seat == seats ? theme::strong.In(theme::gold) : theme::body);
    }
    DrawTurn(painter, where.Centre(), where.height / 6);
}

}  // namespace

HelpFigure::HelpFigure(std::span<const HelpPiece> pieces) : largestTile(TileOnPage) {
    for (const HelpPiece& piece : pieces) {
        std::vector<HelpHaiColumn> columns;
        if (piece.kind == HelpPiece::Tiles) columns = ToColumns(ReadTiles(piece.what));
        const bool amongSingles = columns.size() == 1 && !parts.empty() && parts.back().columns.size() == 1;
        const bool captioned = !parts.empty() && !parts.back().piece.caption.empty() && !piece.caption.empty();
        AddPart(piece, std::move(columns), amongSingles ? theme::tight : captioned ? theme::wide : theme::gap);
    }
}

HelpFigure::HelpFigure(const HelpHaiModels& example) : largestTile(TileOfExample) {
    constexpr std::size_t WholeHand = 14;
    const std::vector<HelpHaiColumn> columns = ToColumns(example);
    for (auto first = columns.begin(); first != columns.end();) {
        const auto end = std::find_if(first + 1, columns.end(), [](const auto& column) { return column.padding > 0; });
        const bool wins = columns.size() >= WholeHand && first + 1 == columns.end();
        std::vector<HelpHaiColumn> group(std::exchange(first, end), end);
        const int before = std::exchange(group.front().padding, 0);
        AddPart({.caption = wins ? "和了牌" : ""}, std::move(group), float(before));
    }
}

void HelpFigure::AddPart(const HelpPiece& piece, std::vector<HelpHaiColumn> columns, float before) {
    const bool word = piece.kind == HelpPiece::Sign || piece.kind == HelpPiece::Button;
    parts.push_back({piece, std::move(columns), before, word ? MeasureText(piece.what, StyleOf(piece)).x : 0,
                     MeasureText(piece.caption, Caption).x});
}

Point HelpFigure::Part::Size(float tile) const {
    switch (piece.kind) {
        case HelpPiece::Sign: return {wordWidth, tile * HaiHigh};
        case HelpPiece::Button:
            return {wordWidth + theme::wide + (wordWidth < ButtonHeight ? theme::wide : 0), ButtonHeight};
        case HelpPiece::Picture: return Stick;
        case HelpPiece::Seats: return Table;
        case HelpPiece::Tiles: break;
    }
    Point all;
    for (const HelpHaiColumn& column : columns) {
        const Point size = SizeOf(column, tile);
        all = {all.x + float(column.padding) + size.x, std::max(all.y, size.y)};
    }
    return all;
}

float HelpFigure::TileWidth(float room) const {
    const auto inOneLine = [&](float tile) {
        float width = -parts.front().before;
        for (const Part& part : parts) width += part.before + part.Width(tile);
        return width <= room;
    };
    for (float tile = largestTile; tile >= SmallestTile; tile--)
        if (inOneLine(tile)) return tile;
    float tile = TileInTwoLines;
    while (tile > 1 && std::ranges::any_of(parts, [&](const Part& part) { return part.Size(tile).x > room; })) tile--;
    return tile;
}

HelpFigure::Plan HelpFigure::LayOut(float width) const {
    const float room = width - 2 * Around.x;
    Plan plan{.tile = TileWidth(room), .height = Around.y, .places = {}};
    for (auto first = parts.begin(), end = first; first != parts.end(); first = end) {
        float used = -first->before, high = 0, caption = 0;
        for (; end != parts.end() && (end == first || used + end->before + end->Width(plan.tile) <= room); end++) {
            used += end->before + end->Width(plan.tile);
            high = std::max(high, end->Size(plan.tile).y);
            if (!end->piece.caption.empty()) caption = CaptionHeight;
        }
        float x = (width - used) / 2 - first->before;
        for (const Part& part : std::span(first, end)) {
            const Point size = part.Size(plan.tile);
            const float spare = high - size.y, wide = part.Width(plan.tile);
            x += part.before + wide;
            plan.places.push_back({x - (wide + size.x) / 2,
                                   plan.height + (part.piece.kind == HelpPiece::Tiles ? spare : spare / 2), size.x,
                                   size.y});
        }
        plan.height += high + caption + (caption > 0 ? theme::tight : Around.y);
    }
    return plan;
}

Extent HelpFigure::Measure(float width) const {
    const float height = LayOut(width).height;
    return {{std::min(width, Table.x), height}, {0, height}};
}

void HelpFigure::Part::Draw(Painter& painter, Rect where, float tile) const {
    switch (piece.kind) {
        case HelpPiece::Tiles: DrawTiles(painter, columns, {where.x, where.Bottom()}, tile); break;
        case HelpPiece::Button: painter.Box(where, table::UserSide::LookOf(piece.what).normal); [[fallthrough]];
        case HelpPiece::Sign: painter.Text(piece.what, where, StyleOf(piece)); break;
        case HelpPiece::Picture: painter.Image(piece.what, where); break;
        case HelpPiece::Seats: DrawSeats(painter, where); break;
    }
    if (piece.caption.empty()) return;
    const float wide = captionWidth + theme::tight;
    painter.Text(piece.caption, {where.Centre().x - wide / 2, where.Bottom(), wide, CaptionHeight}, Caption);
}

void HelpFigure::Draw(Painter& painter) {
    const Rect all = Bounds();
    painter.Box(all, theme::figure);
    const Plan plan = LayOut(all.width);
    const Point corner{all.x, all.y + (all.height - plan.height) / 2};
    for (std::size_t i = 0; i < parts.size(); i++) parts[i].Draw(painter, plan.places[i].Moved(corner), plan.tile);
}

}  // namespace guide
