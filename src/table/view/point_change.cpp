#include "table/view/point_change.h"

#include <algorithm>

#include "engine/animation.h"
#include "table/view/game.h"
#include "table/view/game_table.h"
#include "ui/buttons.h"
#include "ui/theme.h"

namespace table {

using namespace engine;
namespace theme = ui::theme;

namespace {

Routine CountUp(Weak<Text> shown, int from, int to) {
    const auto show = [&](float t) {
        if (shown) shown->text = std::to_string(t < 1 ? int(float(from) + float(to - from) * t) : to);
    };
    co_await TweenReal(1, show, ease::Linear);
}

}  // namespace

Place SeatCardPlace(int position, float height) {
    // Over the rivers: the hands, opened after a draw, stay in sight.
    static constexpr Point upright[] = {{0, 132}, {101, 12}, {0, -108}, {-101, 12}},
                           wide[] = {{0, 98}, {98, -14}, {0, -126}, {-98, -14}};
    const auto spot = [height](Point at) { return Spot{.x = at.x, .y = at.y, .width = 192, .height = height}; };
    return {spot(upright[position]), spot(wide[position])};
}

void ShowPointChange(GameTable& table, const HandResult& result, std::function<void()> next) {
    Object& screen = table.Dialogs().Add<Panel>("pointChange", Place{}, BoxStyle::Plain(theme::veil.Faded(0.6f)));
    screen.touchable = true;
    for (const HandResult::PointChange& row : result.points) {
        const PlayerBase& player = *row.player;
        Panel& card = screen.Add<Panel>("card", SeatCardPlace(player.position, 84),
                                        player.IsUser() ? theme::dialog : theme::panel);
        const auto rank = std::ranges::find(result.junban, row.player) - result.junban.begin() + 1;
        card.Add<Image>("rank", Both(Spot::At({0, 0}, 10, 10, 26, 26)), "words/rank_" + std::to_string(rank));
        constexpr TextStyle line{.size = theme::sizeBody, .wrap = false, .shrink = true};
        card.Add<Text>("name", Both(Spot::At({0, 0}, 42, 10, -52, 26, {1, 0})), player.playerName,
                       line.In(theme::namePoints).Left().Cut());
        const Colour colour = row.change > 0 ? theme::gain : row.change < 0 ? theme::loss : theme::ivory;
        const TextStyle number = line.In(colour).With(&TextStyle::bold, true);
        Text& points = card.Add<Text>("points", Both(Spot::At({0, 1}, 10, -10, 92, 32)), std::to_string(row.fromPoint),
                                      number.Left().With(&TextStyle::size, 24.f));
        card.Add<Text>("change", Both(Spot::At({1, 1}, -10, -10, 88, 30)),
                       (row.change > 0 ? "+" : "") + std::to_string(row.change),
                       number.Right().With(&TextStyle::size, 17.f));
        table.Start(CountUp(points, row.fromPoint, player.point));
    }
    Ways ways = HandEndWays(table, result, std::move(next));
    for (float up = 0; !ways.empty(); up += 60, ways.pop_back()) {
        const Way& way = ways.back();
        const Place place{{.y = 214 + up, .width = 192, .height = 54},
                          {.x = 312, .y = 122 - up, .width = 150, .height = 54}};
        ui::AddButton(screen, way.name, place, way.label, way.style).clicked.Subscribe(table, [&screen, way] {
            if (screen.IsDestroyed()) return;
            if (!way.stays) screen.Destroy();
            way.go();
        });
    }
    if (std::ranges::any_of(result.points, &HandResult::PointChange::change)) PlaySe(table, ui::Sound::point);
    screen.Start(TweenReal(theme::eased, [&screen](float t) { screen.alpha = t; }));
}

}  // namespace table
