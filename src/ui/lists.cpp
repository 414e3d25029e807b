#include "ui/lists.h"

#include <cmath>

#include "engine/log.h"

namespace ui {

using namespace engine;

void ItemControllerLimited::SetMax(int entries) {
    max = std::max(0, entries);
    if (auto* view = GetObject().Get<ScrollView>()) view->ScrollTo({});
    Refresh();
}

void ItemControllerLimited::Refresh() {
    for (Row& row : rows) row.shows = -1;
    auto* view = GetObject().Get<ScrollView>();
    if (!view) return LogError("A long list needs a scroll view: " + GetObject().name);
    const float gap = max > 0 ? itemScale - height : 0, length = itemScale * float(max) - gap;
    view->Content().place = Both(Spot::At({0, 0}, 0, 0, 0, topPadding + length + bottomPadding, {1, 0}));
    if (IsActive()) Show();
}

// Entry i always stands in row i modulo the number of rows, so a row that stays in view is never filled twice.
void ItemControllerLimited::Show() {
    auto* view = GetObject().Get<ScrollView>();
    if (!view || itemScale <= 0) return;
    const int wanted = std::min(max, int(std::ceil(view->Size().y / itemScale)) + 1);
    while (int(rows.size()) < wanted) {
        rows.push_back({&MakeRow(view->Content()), -1});
        for (Row& row : rows) row.shows = -1;
    }
    const int first =
        std::clamp(int(std::floor((view->Position().y - topPadding) / itemScale)), 0, std::max(0, max - wanted));
    for (int i = 0; i < int(rows.size()); i++) {
        Row& row = rows[std::size_t(i)];
        const int count = int(rows.size()), shows = first + ((i - first) % count + count) % count;
        row.object->SetActive(shows < max);
        if (shows >= max || row.shows == shows) continue;
        row.shows = shows;
        row.object->place = Both(Spot::At({0.5f, 0}, 0, topPadding + itemScale * float(shows), 0, height, {1, 0}));
        OnUpdateItem(shows, *row.object);
    }
}

}  // namespace ui
