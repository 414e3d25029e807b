#include "ui/lists.h"

#include <cmath>

#include "engine/log.h"
#include "engine/stage.h"

namespace ui {

using namespace engine;

// As if the list ran downwards, and back.
static Point Along(const ScrollView& view, Point p) { return view.down ? p : Point{p.y, p.x}; }

void ItemControllerLimited::SetMax(int entries) {
    max = std::max(0, entries);
    if (auto* view = GetObject().Get<ScrollView>()) view->ScrollTo({});
    Refresh();
}

void ItemControllerLimited::Refresh() {
    for (Row& row : rows) row.shows = -1;
    auto* view = GetObject().Get<ScrollView>();
    if (!view) return LogError("A long list needs a scroll view: " + GetObject().name);
    portrait = view->IsPortrait();
    const int across = columns.In(portrait), lines = (max + across - 1) / across;
    const float length = std::max(0.f, (heights.In(portrait) + gap) * float(lines) - gap);
    view->across = horizontal.In(portrait);
    view->down = !view->across;
    const float all = topPadding + length + bottomPadding;
    view->Content().SetSizing(view->down ? Height(all) : Width(all));
    if (IsActive()) Show();
}

void ItemControllerLimited::ScrollTo(int index) {
    auto& view = *GetObject().Get<ScrollView>();
    GetStage().LayOut();
    const int line = index / columns.In(portrait);
    const float middle = topPadding + (float(line) + 0.5f) * (heights.In(portrait) + gap);
    view.ScrollTo(Along(view, {0, middle - Along(view, view.Size()).y / 2}));
}

// Entry i always stands in row i modulo the number of rows, so a row that stays in view is never filled twice.
void ItemControllerLimited::Show() {
    auto* view = GetObject().Get<ScrollView>();
    if (!view) return;
    if (portrait != view->IsPortrait()) return Refresh();
    const int across = columns.In(portrait);
    const float height = heights.In(portrait), itemScale = height + gap;
    const int lines = int(std::ceil(Along(*view, view->Size()).y / itemScale)) + 1;
    while (int(rows.size()) < std::min(max, lines * across)) {
        rows.push_back({&MakeRow(view->Content()), -1});
        rows.back().object->SetSizing(Floating());
        for (Row& row : rows) row.shows = -1;
    }
    const int count = int(rows.size()), lastFirst = std::max(0, (max + across - 1) / across - lines);
    const int first =
        across * std::clamp(int(std::floor((Along(*view, view->Position()).y - topPadding) / itemScale)), 0, lastFirst);
    for (int i = 0; i < count; i++) {
        Row& row = rows[i];
        const int shows = first + ((i - first) % count + count) % count;
        row.object->SetActive(shows < max);
        if (shows >= max || row.shows == shows) continue;
        row.shows = shows;
        const int line = shows / across;
        const float share = 1 / float(across), side = across > 1 ? float(shows % across) / float(across - 1) : 0.5f;
        const float y = topPadding + itemScale * float(line);
        const Point at = Along(*view, {0, y}), size = Along(*view, {gap * (share - 1), height});
        row.object->place =
            Both(Spot::At(Along(*view, {side, 0}), at.x, at.y, size.x, size.y, Along(*view, {share, 0})));
        OnUpdateItem(shows, *row.object);
    }
}

}  // namespace ui
