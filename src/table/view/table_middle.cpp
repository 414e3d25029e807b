#include "table/view/table_middle.h"

#include <array>
#include <cmath>

#include "data/store.h"
#include "engine/painter.h"
#include "engine/stage.h"
#include "table/view/game_table.h"
#include "ui/theme.h"

namespace table {

using engine::Colour;
using engine::Painter;
using engine::Point;
using engine::Point3;
using engine::Rect;
namespace theme = ui::theme;

namespace {

constexpr const char* Winds[] = {"東", "南", "西", "北"};

// From a seat's own view to the table's.
Point3 Turned(int position, Point3 at) {
    for (int i = 0; i < position; i++) at = {-at.y, at.x, at.z};
    return at;
}

std::array<Point, 4> Strip(const engine::BoxTable& boxes, int position, float left, float right, float far, float near) {
    return {boxes.Project(Turned(position, {left, -far, 0})), boxes.Project(Turned(position, {right, -far, 0})),
            boxes.Project(Turned(position, {right, -near, 0})), boxes.Project(Turned(position, {left, -near, 0}))};
}

}  // namespace

void TableMiddle::Draw(Painter& painter) {
    const engine::BoxTable& boxes = table.Boxes();
    const auto area = [&](const std::array<Point, 4>& c, Colour colour, float blur = 0) {
        painter.Area({c[0], c[1], c[2], c[3]}, colour, blur);
    };
    constexpr float Edge = 0.075f, Inner = CentreReach - Edge;
    area(Strip(boxes, 0, -CentreReach, CentreReach, -CentreReach, CentreReach), theme::shade, 5);
    area(Strip(boxes, 0, -CentreReach, CentreReach, -CentreReach, CentreReach), Colour::Hex(0x1d3336));
    area(Strip(boxes, 0, -Inner, Inner, -Inner, Inner), Colour::Hex(0x0a1517));
    const MahjongManager* hand = table.Hand();
    if (!hand || !table.IsDealt()) return;

    const MatchState& match = hand->match;
    for (const PlayerBase* player : hand->AllPlayer()) {
        const int position = player->position;
        const bool turn = !hand->KyokuEnd() && match.currentPlayer == player;
        if (turn) {
            const float pulse = 0.75f + 0.25f * float(std::sin(GetClock().Real() * 4));
            area(Strip(boxes, position, -Inner, Inner, Inner, CentreReach), theme::gold.Faded(0.55f * pulse), 6);
            area(Strip(boxes, position, -Inner, Inner, Inner + 0.012f, CentreReach - 0.012f), theme::gold.Faded(pulse));
        }
        if (player->tenbo1000) {
            const auto c = Strip(boxes, position, -0.37f, 0.37f, Inner + 0.01f, Inner + 0.066f);
            painter.Quad("marks/stick_1000", {c[0], c[1], c[2], c[3]});
        }
        const bool side = position % 2 == 1;
        const Point at = boxes.Project(Turned(position, {0, side ? -0.53f : -0.6f, 0}));
        const bool dealer = player->fan == rules::Fan::Ton;
        const Colour windColour = dealer ? theme::gold : theme::soft;
        const engine::TextStyle wind{.size = 13, .colour = windColour, .bold = true, .wrap = false};
        const engine::TextStyle points{.size = 13, .colour = theme::ivory, .bold = true, .wrap = false, .shrink = true};
        const std::string value = std::to_string(player->point);
        if (side) {
            painter.Text(Winds[int(player->fan)], {at.x - 22, at.y - 18, 44, 16}, wind);
            painter.Text(value, {at.x - 22, at.y - 1, 44, 16}, points);
        } else {
            painter.Text(Winds[int(player->fan)], {at.x - 36, at.y - 9, 18, 18}, wind);
            painter.Text(value, {at.x - 16, at.y - 9, 50, 18}, points);
        }
    }

    const bool over = hand->KyokuEnd();
    const HandResult& result = hand->Result();
    const int honba = over ? result.honba : match.honba;
    const int deposits = over ? result.kyotakuPoint : match.kyotakuPoint;
    static constexpr const char* Numbers[] = {"", "一", "二", "三", "四"};
    const std::string round = std::string(Winds[int(over ? result.ba : match.ba)]) + Numbers[over ? result.kyoku : match.kyoku] + "局";
    const Point middle = boxes.Project({});
    painter.Text(round, {middle.x - 40, middle.y - 33, 80, 26},
                 {.font = engine::Font::Brush, .size = 21, .colour = theme::gold, .wrap = false, .outline = theme::gold, .outlineWidth = 0.5f});
    painter.Text("残り <b><color=#f7f0de>" + std::to_string(match.turn) + "</color></b>", {middle.x - 40, middle.y - 3, 80, 16},
                 {.size = 11, .colour = theme::soft, .wrap = false});
    const auto sticks = [&](const char* sprite, int count, float x) {
        painter.Image(sprite, {x, middle.y + 26, 18, 2.7f}, count ? engine::White : engine::White.Faded(0.45f));
        painter.Text(std::to_string(count), {x + 19, middle.y + 20, 14, 15},
                     {.size = 11, .colour = count ? theme::ivory : theme::faint, .bold = true, .wrap = false});
    };
    sticks("marks/stick_1000", deposits / 1000, middle.x - 34);
    sticks("marks/stick_100", honba, middle.x + 1);
}

Rect PlateArea(int position, bool portrait) {
    static constexpr Rect upright[] = {{8, 684, 120, 26}, {322, 530, 120, 26}, {165, 74, 120, 26}, {8, 530, 120, 26}};
    static constexpr Rect wide[] = {{8, 346, 120, 26}, {672, 190, 120, 26}, {560, 5, 120, 24}, {12, 110, 120, 26}};
    return (portrait ? upright : wide)[position];
}

void Plates::Draw(Painter& painter) {
    const MahjongManager* hand = table.Hand();
    if (!hand) return;
    for (const PlayerBase* player : hand->AllPlayer()) {
        const engine::TextStyle style{.size = theme::sizeSmall, .colour = theme::nameFree, .across = engine::Align::Start, .wrap = false, .shrink = true, .plain = true};
        const Rect most = PlateArea(player->position, GetStage().IsPortrait()).Moved(Bounds().Corner());
        const float face = most.height + 4;
        const float width = std::min(most.width, face + 16 + engine::MeasureText(player->playerName, style).x);
        // Beside its seat, whatever the name's length.
        const float shift = player->position == 1 ? most.width - width : player->position == 2 && GetStage().IsPortrait() ? (most.width - width) / 2 : 0;
        const Rect area{most.x + shift, most.y, width, most.height};
        painter.Box({area.x, area.y, width, area.height}, {.top = theme::plate.top, .bottom = theme::plate.bottom, .radius = area.height / 2});
        painter.Image("icons/usericon_" + std::to_string(std::max(1, player->userIcon)), {area.x - 2, area.y - 2, face, face});
        painter.Text(player->playerName, {area.x + face + 4, area.y, area.width - face - 12, area.height},
                     style);
    }
}

void DoraPlate::Draw(Painter& painter) {
    const MahjongManager* hand = table.Hand();
    if (!hand) return;
    const MatchState& match = hand->match;
    const Rect all = Bounds();
    const float gap = 1.5f, margin = 5, width = (all.width - 2 * margin - 4 * gap) / 5, height = width * 1.35f;
    const bool ura = hand->KyokuEnd() && hand->Result().showUraDora;
    painter.Box({all.x, all.y, all.width, 2 * margin + height + (ura ? height + gap : 0)}, theme::plate);
    const auto row = [&](const rules::HaiList& tiles, float y) {
        for (std::size_t i = 0; i < 5; i++) {
            const bool shown = i < tiles.size();
            painter.Image(shown ? FrontSprite(*tiles[i]) : "tiles/front/back",
                          {all.x + margin + float(i) * (width + gap), y, width, height},
                          shown ? DoraTint(match, table.Store().saveData, *tiles[i]) : Colour{0.62f, 0.62f, 0.62f});
        }
    };
    row(match.doraHyoujiHaiList, all.y + margin);
    if (ura) row(match.uraDoraHyoujiHai, all.y + margin + height + gap);
}

}  // namespace table
