#include "records/figure_tile.h"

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

}  // namespace records
