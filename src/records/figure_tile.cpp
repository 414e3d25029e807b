#include "records/figure_tile.h"

#include <algorithm>

#include "ui/theme.h"

namespace records {

using namespace engine;
namespace theme = ui::theme;

FigureTile::FigureTile(std::string_view label)
    : Column({0, {theme::roomy, theme::tight, theme::roomy, theme::gap}, theme::row}) {
    name = label;
    Add<Text>(theme::body.In(theme::soft).Left().OneLine(), label);
    value = &Add<Text>(theme::largeFigure.Right());
    value->name = "value";
}

void FigureTile::Show(std::string_view markedUp, bool tellsSomething) {
    value->text = markedUp;
    value->style.colour = tellsSomething ? theme::ivory : theme::faint;
}

void FigureTile::Draw(Painter& painter) {
    Column::Draw(painter);
    if (share <= 0) return;
    constexpr float thickness = 2 * theme::hair;
    const Rect inside = Bounds().Grown(-theme::cornerSmall);
    const Rect track{Bounds().x + style.padding.left, inside.Bottom() - thickness, Size().x - style.padding.Size().x,
                     thickness};
    painter.Box(track, BoxStyle::Plain(theme::night.Faded(0.5f)));
    painter.Box({track.x, track.y, track.width * std::min(share, 1.f), thickness}, BoxStyle::Plain(theme::gold));
}

}  // namespace records
