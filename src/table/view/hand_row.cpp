#include "table/view/hand_row.h"

#include <algorithm>
#include <cmath>

#include "data/store.h"
#include "engine/animation.h"
#include "engine/painter.h"
#include "engine/stage.h"
#include "rules/hai_utility.h"
#include "table/seat/player_base.h"
#include "table/view/game_table.h"
#include "ui/theme.h"

namespace table {

using engine::Point;
using engine::Pointer;
using engine::Rect;
namespace theme = ui::theme;

void HandTile::Draw(engine::Painter& painter) {
    if (table.IsLeaving(hai)) return;
    const Rect all = Bounds();
    engine::Colour tint = DoraTint(table.Hand()->match, table.Store().saveData, hai);
    if (hai.isFixed) tint = theme::tileFixed;
    painter.Image(FrontSprite(hai), all, tint);
    if (blocked) painter.Box({all.x, all.y, all.width, all.height}, {.top = engine::Clear, .bottom = theme::warning.Faded(0.55f), .radius = 4});
}

void HandTile::MoveTo(Point where, bool slide) {
    if (where == to) return;
    from = slide ? Point{place.portrait.x, place.portrait.y} : where;
    to = where;
    time = slide ? 0 : 1;
    place.portrait.x = place.landscape.x = from.x;
    place.portrait.y = place.landscape.y = from.y;
}

void HandTile::OnFrame() {
    constexpr float Slide = 0.15f, Lift = 5, LiftTime = 0.017f, Bob = 2;
    const float delta = GetClock().RealDelta();
    if (time < 1) {
        time = std::min(1.f, time + delta / Slide);
        const Point at = engine::Mix(from, to, engine::ease::Out(time));
        place.portrait.x = place.landscape.x = at.x;
        place.portrait.y = place.landscape.y = at.y;
    }
    lift = std::clamp(lift + (raised ? delta : -delta) / LiftTime, 0.f, 1.f);
    bob = raised && lift == 1 ? bob + 2 * delta : 0;
    offset.y = -Lift * lift - Bob * std::sin(bob);
}

static HandTouch* TouchOf(const HandTile& tile) { return tile.table.UserHand().touch; }
void HandTile::OnEnter(const Pointer&) {
    if (HandTouch* touch = TouchOf(*this)) touch->Entered(hai);
}
void HandTile::OnPress(const Pointer&) {
    if (HandTouch* touch = TouchOf(*this)) touch->Pressed(hai);
}
void HandTile::OnRelease(const Pointer& pointer) {
    const bool hovered = std::ranges::count(pointer.under, static_cast<engine::Object*>(this)) > 0;
    if (HandTouch* touch = TouchOf(*this)) touch->Released(hai, pointer.dragged, hovered);
}
void HandTile::OnExit(const Pointer&) {
    if (HandTouch* touch = TouchOf(*this)) touch->Left(hai);
}

HandRow::HandRow(GameTable& t) : Object("userHand", engine::Place{}), table(t) {}

HandRow::Measure HandRow::Measures() const {
    return GetStage().IsPortrait() ? Measure{31, 4, 766, 446} : Measure{47, 66, 445, 752};
}

void HandRow::Update(const PlayerBase& player, bool slide) {
    const Measure m = Measures();
    std::vector<HandTile*> now;
    rules::HaiList order = rules::Sort(player.teHai);
    if (player.tsumo) order.push_back(player.tsumo);
    for (std::size_t i = 0; i < order.size(); i++) {
        const float gap = order[i] == player.tsumo ? m.tile * 0.28f : 0;
        const Rect area = TileArea(int(i));
        const Point centre = area.Centre() + Point{gap, 0};
        HandTile* tile = Find(*order[i]);
        if (!tile) {
            tile = &Add<HandTile>(table, *order[i]);
            tile->MoveTo(centre + (slide ? Point{0, area.height * -0.5f} : Point{}), false);
        }
        tile->place = engine::Both({.x = tile->place.portrait.x, .y = tile->place.portrait.y, .width = area.width,
                                    .height = area.height, .anchor = {0, 0}});
        tile->MoveTo(centre, slide);
        now.push_back(tile);
    }
    for (HandTile* tile : tiles)
        if (!std::ranges::count(now, tile)) tile->Destroy();
    tiles = std::move(now);
}

void HandRow::Clear() {
    for (HandTile* tile : tiles) tile->Destroy();
    tiles.clear();
}

void HandRow::Raise(const rules::HaiData* hai) {
    for (HandTile* tile : tiles) tile->raised = &tile->hai == hai;
}

void HandRow::Block(const std::vector<int>& kinds) {
    for (HandTile* tile : tiles) tile->blocked = std::ranges::count(kinds, tile->hai.id) > 0;
}

HandTile* HandRow::Find(const rules::HaiData& hai) const {
    const auto found = std::ranges::find_if(tiles, [&](const HandTile* tile) { return &tile->hai == &hai; });
    return found == tiles.end() ? nullptr : *found;
}

bool HandRow::IsStill() const { return std::ranges::all_of(tiles, &HandTile::IsStill); }

Rect HandRow::TileArea(int index) const {
    const Measure m = Measures();
    return {m.left + float(index) * m.tile, m.bottom - m.High(), m.tile - 0.6f, m.High()};
}

Rect HandRow::MeldArea() const {
    const Measure m = Measures();
    // The room of a hand with its drawn tile, also while it holds none.
    const int count = table.Hand() ? 13 - 3 * int(table.Hand()->User().furo.size()) : 13;
    const float end = m.left + m.tile * (float(count) + 1.4f);
    return {end, m.bottom - m.High(), m.right - end, m.High()};
}

}  // namespace table
