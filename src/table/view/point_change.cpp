#include "table/view/point_change.h"

#include <algorithm>

#include "engine/animation.h"
#include "engine/layout.h"
#include "table/view/game.h"
#include "table/view/game_table.h"
#include "table/view/seat_plates.h"
#include "ui/buttons.h"
#include "ui/modal.h"
#include "ui/orientation.h"
#include "ui/theme.h"

namespace table {

using namespace engine;
namespace theme = ui::theme;

namespace {

Routine CountUp(Text& shown, int from, int to) {
    const auto show = [&](float t) {
        shown.text = std::to_string(t < 1 ? int(float(from) + float(to - from) * t) : to);
    };
    co_await TweenReal(1, show, ease::Linear);
}

void AddCard(Object& dialog, const HandResult& result, const HandResult::PointChange& row) {
    const TableSeat& player = *row.player;
    const BoxStyle look = theme::Framed(theme::menu, player.IsUser() ? theme::gold : theme::line);
    Column& card = dialog.Add<Object>("card", SeatNotePlace(player.position))
                       .Add<Column>(StackStyle(0, Padding::Sides(theme::gap), look), Align::Centre);
    Row &who = card.Add<Row>(theme::tight), &figures = card.Add<Row>(theme::tight);
    const auto rank = std::ranges::find(result.junban, row.player) - result.junban.begin() + 1;
    who.Add<Image>(Square(theme::margin), "words/rank_" + std::to_string(rank));
    const Colour nameColour = player.member.paid ? theme::namePaid : theme::namePoints;
    who.Add<Text>(Grow(), theme::small.In(nameColour).Left().Cut(), player.playerName);

    const Colour colour = row.change > 0 ? theme::gain : row.change < 0 ? theme::loss : theme::ivory;
    Text& points = figures.Add<Text>(Grow(), theme::number.OneLine().Left(), std::to_string(row.fromPoint));
    Text& change =
        figures.Add<Text>(theme::strong.In(colour).OneLine(), (row.change > 0 ? "+" : "") + std::to_string(row.change));
    points.name = "points";
    change.name = "change";
    points.Start(CountUp(points, row.fromPoint, player.Point()));
}

void AddWays(ui::Modal& dialog, GameTable& table, const Ways& ways) {
    // Where the large row of the hand was, or where the calls were.
    Object& room = dialog.Add<Object>(OnCanvas({12, 720, 426, 58}, {688, 172, 106, 192}));
    Stack& buttons = room.Add<Stack>(ByLayout(false, true), theme::gap, Align::End, ByLayout(Align::Fill));
    for (const Way& way : ways) {
        const ByLayout<Sizing> leading{Grow(), Grow().MostHeight(theme::rowHeight)}, aside = LeastHeight(theme::touch);
        Button& button = ui::AddButton(buttons, way.aside ? aside : leading, way.style, way.label);
        button.name = way.name;
        button.style.label.shrink = true;
        ui::SpareTheFinger(button);
        button.clicked.Subscribe(table, [&dialog, way] {
            if (!way.stays) dialog.CloseAtOnce();
            way.go();
        });
    }
}

// In landscape, an advert that stood above a win's result stays: the table would jump from one dialog to the next.
void HorizontalBannerChenge(Object& dialog, bool topRight) {
    if (topRight) dialog.Attach<ui::BannerNeighbour>(ui::BannerNeighbour::LeavesRoom);
}

}  // namespace

void ShowPointChange(GameTable& table, const HandResult& result, std::function<void()> next) {
    auto& dialog = table.Dialogs().Add<ui::Modal>("pointChange", theme::bare);
    dialog.touchable = false;  // nothing is veiled, so the header's buttons must work
    HorizontalBannerChenge(dialog, !result.winners.empty());
    for (const HandResult::PointChange& row : result.points) AddCard(dialog, result, row);
    AddWays(dialog, table, HandEndWays(table, result, std::move(next)));
    if (std::ranges::any_of(result.points, &HandResult::PointChange::change)) PlaySe(table, ui::Sound::point);
}

}  // namespace table
