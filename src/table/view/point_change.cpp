#include "table/view/point_change.h"

#include <algorithm>

#include "engine/animation.h"
#include "engine/stage.h"
#include "table/view/game_table.h"
#include "ui/dialog.h"
#include "ui/sprite_manager.h"
#include "ui/theme.h"

namespace table {

using namespace engine;
namespace theme = ui::theme;

namespace {

std::string Signed(int change) { return (change > 0 ? "+" : "") + std::to_string(change); }

Routine CountUp(Weak<Text> shown, int from, int to) {
    co_await TweenReal(1, [=](float t) { if (shown) shown->text = std::to_string(t < 1 ? int(float(from) + float(to - from) * t) : to); },
                       ease::Linear);
}

}  // namespace

Place SeatCardPlace(int position, float height) {
    static constexpr Point upright[] = {{0, 150}, {112, 20}, {0, -110}, {-112, 20}}, wide[] = {{0, 98}, {230, -14}, {0, -126}, {-230, -14}};
    const auto spot = [height](Point at) { return Spot{.x = at.x, .y = at.y, .width = 196, .height = height}; };
    return {spot(upright[position]), spot(wide[position])};
}

void ShowPointChange(GameTable& table, const HandResult& result, std::function<void()> next) {
    Object& screen = table.GetObject().Need("dialogs").Add<Panel>("pointChange", Place{}, BoxStyle::Plain(theme::veil));
    screen.touchable = true;
    for (const HandResult::PointChange& row : result.points) {
        const PlayerBase& player = *row.player;
        const std::size_t rank = std::size_t(std::ranges::find(result.junban, row.player) - result.junban.begin());
        const Colour colour = row.change > 0 ? theme::gain : row.change < 0 ? theme::loss : theme::ivory;
        Panel& card = screen.Add<Panel>("card", SeatCardPlace(player.position, 84), player.IsUser() ? theme::dialog : theme::panel);
        const auto at = [](float x, float y, float width, float height) {
            return Both({.x = x, .y = y, .width = width, .height = height, .anchor = {0, 0}, .pivot = {0, 0}});
        };
        card.Add<Image>("rank", at(10, 10, 26, 26), "words/rank_" + std::to_string(rank + 1));
        card.Add<Text>("name", at(42, 10, 146, 26), player.playerName,
                       TextStyle{.size = theme::sizeBody, .colour = theme::namePoints, .across = Align::Start, .wrap = false, .shrink = true, .plain = true});
        Text& points = card.Add<Text>("points", at(10, 42, 84, 32), std::to_string(row.fromPoint),
                                      TextStyle{.size = 24, .colour = colour, .bold = true, .across = Align::Start, .wrap = false, .shrink = true});
        card.Add<Text>("change", at(104, 44, 82, 30), Signed(row.change),
                       TextStyle{.size = 17, .colour = colour, .bold = true, .across = Align::End, .wrap = false, .shrink = true});
        table.Start(CountUp(points, row.fromPoint, player.point));
    }
    Button& go = screen.Add<Button>("next", Place{{.y = 262, .width = 210, .height = 56}, {.y = 184, .width = 210, .height = 50}}, theme::primary,
                                    result.watched ? "戻る" : result.shukyoku ? "終局" : "次局へ");
    go.Attach<ui::ClickSound>();
    go.clicked.Subscribe(table, [&screen, next = std::move(next)] {
        if (screen.IsDestroyed()) return;
        screen.Destroy();
        next();
    });
    screen.Start(TweenReal(theme::eased, [&screen](float t) { screen.alpha = t; }));
}

}  // namespace table
