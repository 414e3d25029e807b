#include "table/view/table_middle.h"

#include <array>
#include <cmath>

#include "engine/painter.h"
#include "engine/stage.h"
#include "table/view/game_table.h"
#include "ui/sprite_manager.h"
#include "ui/theme.h"

namespace table {

using engine::Colour;
using engine::Painter;
using engine::Point;
using engine::Point3;
using engine::Rect;
namespace theme = ui::theme;

namespace {

// The middle as one seat sees it: how far it reaches to the right and towards the seat.
struct Side {
    Side(const engine::BoxTable& b, int p, bool portrait) : boxes(b), position(p), reach(CentreReach(portrait)) {
        if (position % 2 == 1) std::swap(reach.x, reach.y);
    }
    Point operator()(float x, float near) const {
        Point3 at{x, -near, 0};
        for (int i = 0; i < position; i++) at = {-at.y, at.x, 0};
        return boxes.Project(at);
    }
    std::array<Point, 4> Strip(float halfWidth, float far, float near) const {
        const Side& at = *this;
        return {at(-halfWidth, far), at(halfWidth, far), at(halfWidth, near), at(-halfWidth, near)};
    }
    const engine::BoxTable& boxes;
    int position;
    Point reach;
};

constexpr float Edge = 0.075f;  // of the frame around the middle, where the lights and the riichi sticks are

void Area(Painter& painter, const std::array<Point, 4>& c, Colour colour, float blur = 0) {
    painter.Area({c[0], c[1], c[2], c[3]}, colour, blur);
}

std::string TwoDigits(int count) { return (count < 10 ? "0" : "") + std::to_string(count); }

}  // namespace

TableMiddle::TableMiddle(GameTable& t)
    : BackGroundImage("middle", engine::Place{}, {theme::cloths, std::end(theme::cloths)}), table(t) {}

void TableMiddle::Draw(Painter& painter) {
    const Side front(table.Boxes(), 0, GetStage().IsPortrait());
    const auto [right, near] = front.reach;
    Area(painter, front.Strip(right, -near, near), theme::shade, 5);
    Area(painter, front.Strip(right, -near, near), tint);
    const auto well = front.Strip(right - Edge, Edge - near, near - Edge), storm = front.Strip(0.62f, -0.62f, 0.62f);
    Area(painter, well, theme::night);
    painter.Quad("effects/storm", {storm[0], storm[1], storm[2], storm[3]}, engine::White.Faded(0.07f));
    painter.Line(well, 1, theme::line, true);
    const MahjongManager* hand = table.Hand();
    if (!hand) return;
    for (const PlayerBase* player : hand->AllPlayer()) DrawSeat(painter, *hand, *player);
    DrawRound(painter, *hand);
}

void TableMiddle::DrawSeat(Painter& painter, const MahjongManager& hand, const PlayerBase& player) const {
    const Side at(table.Boxes(), player.position, GetStage().IsPortrait());
    const float outer = at.reach.y, inner = outer - Edge, width = at.reach.x - Edge;
    if (!hand.KyokuEnd() && hand.match.currentPlayer == &player) {
        const float pulse = 0.85f + 0.15f * float(std::sin(GetClock().Real() * 4));
        Area(painter, at.Strip(width, inner, outer), theme::gold.Faded(0.55f * pulse), 6);
        Area(painter, at.Strip(width, inner + 0.012f, outer - 0.012f), theme::gold.Faded(pulse));
    }
    if (player.tenbo1000) {
        const auto c = at.Strip(0.37f, inner + 0.01f, inner + 0.066f);
        painter.Quad("marks/stick_1000", {c[0], c[1], c[2], c[3]});
    }
    const bool side = player.position % 2 == 1;
    const Point middle = at(0, inner - (side ? 0.21f : 0.12f));
    const Rect wind = side ? Rect{middle.x - 8, middle.y - 19, 16, 16} : Rect{middle.x - 31, middle.y - 8, 16, 16};
    const Rect points = side ? Rect{middle.x - 20, middle.y - 1, 40, 17} : Rect{middle.x - 9, middle.y - 9, 54, 18};
    const bool dealer = player.fan == rules::Fan::Ton;
    painter.Box(wind, dealer ? theme::windDealer : theme::wind);
    painter.Text(GetName(player.fan), wind,
                 {.size = 12, .colour = dealer ? theme::ink : theme::ivory, .bold = true, .wrap = false});
    int shown = player.point;
    if (!table.PointsTold())
        for (const HandResult::PointChange& row : hand.Result().points)
            if (row.player == &player) shown = row.fromPoint;
    painter.Text(std::to_string(shown), points,
                 {.size = side ? 14.f : 16.f,
                  .colour = theme::ivory,
                  .bold = true,
                  .across = side ? engine::Align::Centre : engine::Align::Start,
                  .wrap = false,
                  .shrink = true});
}

void TableMiddle::DrawRound(Painter& painter, const MahjongManager& hand) const {
    const MatchState& match = hand.match;
    const bool over = hand.KyokuEnd();
    const HandResult& result = hand.Result();
    const int honba = over ? result.honba : match.honba, deposits = over ? result.kyotakuPoint : match.kyotakuPoint;
    const int left = table.IsDealt() ? match.turn : match.IsSanmaMode() ? 108 : 122;
    const std::string round =
        over ? rules::GetKyokuName(result.ba, result.kyoku) : rules::GetKyokuName(match.ba, match.kyoku);
    const Point middle = table.Boxes().Project({});
    painter.Text(round, {middle.x - 36, middle.y - 33, 72, 26},
                 {.font = engine::Font::Brush,
                  .size = 21,
                  .colour = theme::gold,
                  .wrap = false,
                  .shrink = true,
                  .outline = theme::gold,
                  .outlineWidth = 0.5f});
    painter.Text("残り<b><color=#f7f0de><size=14>" + std::to_string(left) + "</size></color></b>",
                 {middle.x - 26, middle.y - 7, 52, 22}, theme::tiny.OneLine().MarkedUp());
    const auto sticks = [&](const char* sprite, int count, float x) {
        painter.Image(sprite, {x, middle.y + 21.5f, 16, 2.4f}, count ? engine::White : engine::White.Faded(0.45f));
        painter.Text(TwoDigits(count), {x + 17, middle.y + 15, 16, 15},
                     {.size = 12, .colour = count ? theme::ivory : theme::faint, .bold = true, .wrap = false});
    };
    sticks("marks/stick_1000", deposits / 1000, middle.x - 35);
    sticks("marks/stick_100", honba, middle.x + 2);
}

// Where a seat's plate lies on the canvas.
static Rect PlateArea(int position, bool portrait) {
    static constexpr Rect upright[] = {{8, 607, 120, 26}, {306, 142, 136, 26}, {157, 60, 136, 26}, {8, 142, 136, 26}};
    static constexpr Rect wide[] = {{10, 338, 130, 34}, {654, 168, 138, 34}, {556, 6, 96, 26}, {10, 104, 130, 34}};
    return (portrait ? upright : wide)[position];
}

void Plates::Draw(Painter& painter) {
    const MahjongManager* hand = table.Hand();
    if (!hand) return;
    for (const PlayerBase* player : hand->AllPlayer()) {
        const Rect most = PlateArea(player->position, GetStage().IsPortrait()).Moved(Bounds().Corner());
        const engine::TextStyle style{.size = theme::sizeTiny + most.height / 12,
                                      .colour = theme::nameFree,
                                      .across = engine::Align::Start,
                                      .wrap = false,
                                      .shrink = true,
                                      .cut = true};
        const float face = most.height + 4;
        const float width = std::min(most.width, face + 16 + engine::MeasureText(player->playerName, style).x);
        // Beside its seat, whatever the name's length.
        const float shift = player->position == 1                              ? most.width - width
                            : player->position == 2 && GetStage().IsPortrait() ? (most.width - width) / 2
                                                                               : 0;
        const Rect area{most.x + shift, most.y, width, most.height};
        const bool turn = !hand->KyokuEnd() && hand->match.currentPlayer == player;
        painter.Box(area, {.top = theme::plate.top,
                           .bottom = theme::plate.bottom,
                           .radius = area.height / 2,
                           .border = 1.5f,
                           .borderColour = turn ? theme::gold : engine::Clear});
        painter.Image(ui::SpriteManager::GetUserIconSprite(player->userIcon), {area.x - 2, area.y - 2, face, face});
        painter.Text(player->playerName, {area.x + face + 4, area.y, area.width - face - 12, area.height}, style);
    }
}

void DoraPlate::OnFrame() {
    const MahjongManager* hand = table.Hand();
    const std::size_t now = hand ? hand->match.doraHyoujiHaiList.size() : 0;
    const float delta = GetClock().GameDelta();
    sinceKan = now == count ? sinceKan + delta : 0;
    sinceWin = hand && hand->KyokuEnd() && hand->Result().showUraDora ? sinceWin + delta : 0;
    count = now;
}

// Each tile lies on its face until its time comes.
void DoraPlate::DrawRow(Painter& painter, Rect plate, const rules::HaiList& tiles,
                        const std::array<float, 5>& since) const {
    constexpr float Gap = 1.5f, Margin = 5, TurnTime = 0.24f;
    const float width = (plate.width - 2 * Margin - 4 * Gap) / 5;
    painter.Box(plate, theme::plate);
    for (std::size_t i = 0; i < since.size(); i++) {
        const float turned = i < tiles.size() ? std::clamp(since[i] / TurnTime, 0.f, 1.f) : 0,
                    seen = std::abs(2 * turned - 1) * width;
        const bool face = turned > 0.5f;
        painter.Image(face ? FrontSprite(*tiles[i]) : ui::SpriteManager::HaiFront.Back(),
                      {plate.x + Margin + float(i) * (width + Gap) + (width - seen) / 2, plate.y + Margin, seen,
                       plate.height - 2 * Margin},
                      face ? table.Tint(*tiles[i]) : engine::White);
    }
}

void DoraPlate::Draw(Painter& painter) {
    const MahjongManager* hand = table.Hand();
    if (!hand) return;
    const MatchState& match = hand->match;
    const Rect all = Bounds();
    std::array<float, 5> since{};
    for (std::size_t i = 0; i < count; i++) since[i] = i + 1 == count ? sinceKan : 1;
    DrawRow(painter, all, match.doraHyoujiHaiList, since);
    if (hand->KyokuEnd() && hand->Result().showUraDora) {
        for (std::size_t i = 0; i < since.size(); i++) since[i] = sinceWin - 0.3f - 0.15f * float(i);
        DrawRow(painter, all.Moved(GetStage().IsPortrait() ? Point{all.width + 4, 0} : Point{0, all.height + 4}),
                match.uraDoraHyoujiHai, since);
    }
    if (!hand->KyokuEnd() && match.HanShibari() && match.honba >= 5) {
        const Rect mark{all.x, all.Bottom() + 5, 66, 20};
        painter.Box(mark, {.top = theme::warning.Faded(0.85f), .bottom = theme::warning.Faded(0.85f), .radius = 10});
        painter.Text("二翻縛り", mark, {.size = theme::sizeSmall, .colour = theme::ivory, .bold = true, .wrap = false});
    }
}

}  // namespace table
