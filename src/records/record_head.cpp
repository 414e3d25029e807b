#include "records/record_head.h"

#include <algorithm>
#include <string_view>

#include "engine/widgets.h"
#include "ui/theme.h"

namespace records {

using namespace engine;
namespace theme = ui::theme;

namespace {

constexpr TextStyle leading = theme::largeFigure.Sized(40).MarkedUpFor(44).In(theme::gold);

// Each place has a piece as long as its share of all matches.
class PlacesBar : public Object {
public:
    PlacesBar() { SetSizing(Height(theme::signSmall)); }
    void Draw(Painter& painter) override {
        painter.Box(Bounds(), theme::gaugeTrack);
        Rect piece = Bounds().Grown(-theme::hair);
        const float whole = piece.width;
        for (std::size_t place = 0; place < shares.size(); place++) {
            piece.width = whole * shares[place];
            if (piece.width > 0) painter.Box(piece, BoxStyle::Plain(theme::ranks[place], theme::hair));
            piece.x += piece.width;
        }
    }

    std::vector<float> shares;
};

void AddFigure(Row& line, const RecordItem& item, const TextStyle& label, const TextStyle& figure) {
    Column& column = line.Add<Column>(Grow());
    column.name = item.name;
    column.Add<Text>(label.OneLine(), item.name);
    column.Add<Text>(item.isKnown ? figure : figure.In(theme::faint), item.GetValueString()).name = "value";
}

std::vector<RecordItem> Take(std::vector<RecordItem>& items, std::initializer_list<std::string_view> names) {
    const auto isMeant = [&](const RecordItem& item) { return std::ranges::find(names, item.name) != names.end(); };
    std::vector<RecordItem> taken;
    std::ranges::copy_if(items, std::back_inserter(taken), isMeant);
    std::erase_if(items, isMeant);
    return taken;
}

}  // namespace

void AddRecordHead(Object& page, std::vector<RecordItem>& items) {
    Stack& head =
        page.Add<Stack>(ByLayout(true, false), StackStyle(theme::wide, Padding::Even(theme::roomy), theme::panel),
                        Align::Start, ByLayout(Align::Fill, Align::Centre));
    Row& average = head.Add<Row>(Grow());
    for (const RecordItem& item : Take(items, {"平均順位"}))
        AddFigure(average, item, theme::body.In(theme::soft), leading);

    Column& bar = head.Add<Column>(Grow(3), theme::gap);
    auto& pieces = bar.Add<PlacesBar>();
    Row& legend = bar.Add<Row>(theme::tight);
    for (const RecordItem& item : Take(items, {"一位率", "二位率", "三位率", "四位率"})) {
        AddFigure(legend, item, theme::small.In(theme::ranks[pieces.shares.size()]), theme::smallFigure);
        pieces.shares.push_back(float(item.value / 100));
    }

    Row& rates = head.Add<Row>(Grow(2), theme::gap);
    for (const RecordItem& item : Take(items, {"和了率", "放銃率"}))
        AddFigure(rates, item, theme::body.In(theme::soft), theme::largeFigure);
}

}  // namespace records
