#include "guide/lessons/lights.h"

#include <algorithm>

#include "engine/rects.h"
#include "table/view/game_table.h"
#include "table/view/hand_scroller.h"
#include "table/view/seat_plates.h"
#include "table/view/table_middle.h"
#include "table/view/user_side.h"

namespace guide {

using namespace engine;
using rules::HaiData;
using table::TableSeat;

namespace {

class Finder {
public:
    Finder(const table::GameTable& t, std::string_view kinds) : table(t), tiles(kinds) {}

    void Row(const table::HandRow& row, const HaiData* only = nullptr) {
        for (const table::HandTile* tile : row.Tiles())
            if (Wanted(tile->hai) && (!only || only == &tile->hai)) Join(tile->CanvasBounds());
    }
    void River(const TableSeat& player) {
        for (const table::KawaHai& tile : player.Kawa()) Lying(tile.hai, true);
    }
    void Melds(rules::MentsuSpan melds) {
        for (const rules::Mentsu& meld : melds)
            for (const HaiData* tile : meld.HaiList()) Lying(tile, false);
    }
    void Lying(const HaiData* hai, bool river) {
        const table::TileBox* box = hai && Wanted(*hai) ? table.BoxOf(*hai, river) : nullptr;
        if (!box) return;
        const auto corners = table.Boxes().Outline(*box);
        Rect area{corners[0].x, corners[0].y};
        for (const Point corner : corners) area = Joined(area, {corner.x, corner.y});
        Join(area.Moved(table.Boxes().CanvasPosition()));
    }
    void InMiddle(Rect area) { areas.push_back(area.Moved(table.Middle().CanvasPosition())); }

    std::vector<Rect> areas;

private:
    bool Wanted(const HaiData& hai) const { return tiles.empty() || NamesKind(tiles, hai.id); }
    void Join(Rect area) {
        constexpr float Beside = 8;
        const auto near =
            std::ranges::find_if(areas, [&](Rect one) { return Overlap(one.Grown(Beside), area).width > 0; });
        if (near == areas.end()) return areas.push_back(area);
        area = Joined(area, *near);
        areas.erase(near);
        Join(area);
    }

    const table::GameTable& table;
    std::string_view tiles;
};

void FindAtSeat(Finder& find, Light::Part part, const TableSeat& player, const table::GameTable& table) {
    const table::TableMiddle::SeatCell cell = table.Middle().CellOf(player.position);
    const Rect plate = table::SeatPlates::Area(player.position, !table.Horizontal());
    if (part == Light::Rivers) find.River(player);
    if (part == Light::Winds) find.InMiddle(cell.wind);
    if (part == Light::Points) find.InMiddle(cell.points);
    if (part == Light::Others && !player.IsUser()) find.areas.push_back(plate);
    if (part == Light::Dealer && player.fan == rules::Fan::Ton) {
        find.InMiddle(cell.all);
        find.areas.push_back(plate);
    }
}

}  // namespace

std::vector<Rect> AreasOf(const Light& light, const table::GameTable& table) {
    using enum rules::NakiType;
    const table::MahjongManager& hand = *table.Hand();
    const TableSeat& user = hand.User();
    Finder find(table, light.tiles);
    switch (light.part) {
        case Light::Nothing: break;
        case Light::Hand: find.Row(table.UserHand()); break;
        case Light::Drawn: find.Row(table.UserHand(), user.tsumo); break;
        case Light::OwnRiver: find.River(user); break;
        case Light::LastDiscard: find.Lying(table.LastDiscard(), true); break;
        case Light::Meld: find.Melds(rules::MentsuSpan(user.furo).last(user.furo.empty() ? 0 : 1)); break;
        case Light::Melds: find.Melds(user.furo); break;
        case Light::TilesLeft: find.InMiddle(table.Middle().TilesLeftArea()); break;
        case Light::Round: find.InMiddle(table.Middle().RoundArea()); break;
        case Light::Dora: return {table.Dora().CanvasBounds()};
        case Light::Call:
            if (const auto* told = hand.Recorded(user, {Chi, Pon, DaiMinKan, Reach, TsumoAgari, Ron}))
                if (const Object* button = table.Controls().ButtonOf(told->actionType)) return {button->CanvasBounds()};
            break;
        default:
            for (const TableSeat* player : hand.AllPlayer()) FindAtSeat(find, light.part, *player, table);
    }
    return find.areas;
}

std::vector<Rect> TargetsOf(const TutorialFlow& step, const table::GameTable& table) {
    if (step.until == Until::Tap) return {};
    std::vector<Rect> targets = AreasOf(step.lights[0], table);
    const table::HandScroller& large = table.Controls().LargeRow();
    if (step.lights[0].part != Light::Hand || !large.IsActive()) return targets;
    Finder find(table, step.lights[0].tiles);
    find.Row(large.Row());
    for (const Rect area : find.areas)
        if (const Rect seen = Overlap(area, large.CanvasBounds()); seen.width > 0) targets.push_back(seen);
    return targets;
}

}  // namespace guide
