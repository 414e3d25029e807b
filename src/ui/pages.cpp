#include "ui/pages.h"

#include <algorithm>
#include <cmath>

#include "engine/layout.h"
#include "engine/stage.h"
#include "ui/controls.h"
#include "ui/screen.h"
#include "ui/theme.h"

namespace ui {

using namespace engine;

namespace {

// "previousPage" and "nextPage", at the ends of a bar.
template <class Turn>
void AddArrows(Object& bar, Turn turn) {
    const auto add = [&](const char* name, float side, const char* sign, int plus) {
        AddSignButton(bar, name, Both(Spot::At({side, 0.5f}, 0, 0, 44, 34)), sign).clicked.Subscribe(bar, [turn, plus] {
            turn(plus);
        });
    };
    add("previousPage", 0, "back", -1);
    add("nextPage", 1, "next", 1);
}

}  // namespace

// --- Snapping pages ---

SnapScrollRect::SnapScrollRect(std::string_view n, Place p, int pages)
    : ScrollView(n, p, true, false), hPageNum(std::max(1, pages)) {
    const float count = float(hPageNum);
    Content().place = Both(Spot::At({0, 0}, 0, 0, 0, 0, {count, 1}));
    for (int i = 0; i < hPageNum; i++)
        Content().Add<Object>("page",
                              Both({.anchor = {float(i) / count, 0}, .pivot = {0, 0}, .stretch = {1 / count, 1}}));
}

void SnapScrollRect::OnCreated() {
    GetStage().layoutChanged.Subscribe(*this, [this] { ScrollTo({Target(), 0}); });
}

void SnapScrollRect::ScrollToPage(int index, bool atOnce) {
    index = std::clamp(index, 0, hPageNum - 1);
    if (index != hIndex) {
        hIndex = index;
        pageChanged.Send(index);
    }
    if (atOnce) ScrollTo({Target(), 0});
}

void SnapScrollRect::OnDragEnd(const Pointer& pointer) {
    ScrollView::OnDragEnd(pointer);
    const float moved = Position().x / std::max(1.f, Size().x) - float(hIndex);
    ScrollToPage(hIndex + (moved >= scrollWeight ? 1 : moved <= -scrollWeight ? -1 : 0));
}

void SnapScrollRect::OnLateFrame() {
    if (IsDragged()) return ScrollView::OnLateFrame();
    const float rest = Target() - Position().x;
    if (rest == 0) return;
    const float part = std::min(1.f, smoothness * GetClock().GameDelta());
    ScrollTo({std::abs(rest) < 0.5f ? Target() : Position().x + rest * part, 0});
}

PageDots::PageDots(std::string_view n, Place p, SnapScrollRect& pages) : Object(n, p), view(pages) {
    AddArrows(*this, [this](int plus) { view.ScrollToPage(view.Index() + plus); });
}

void PageDots::OnFrame() {
    Need("previousPage").SetActive(view.Index() > 0);
    Need("nextPage").SetActive(view.Index() < view.Pages() - 1);
}

void PageDots::Draw(Painter& painter) {
    constexpr float Apart = 16;
    const Point middle = Bounds().Centre();
    for (int i = 0; i < view.Pages(); i++) {
        const bool now = i == view.Index();
        const float x = middle.x + (float(i) - float(view.Pages() - 1) / 2) * Apart, size = now ? 8 : 6;
        painter.Box({x - size / 2, middle.y - size / 2, size, size},
                    BoxStyle::Plain(now ? theme::gold : theme::faint, size / 2));
    }
}

// --- Texts of several pages ---

PageContents::PageContents(std::string_view n, Place p, int pages)
    : Object(n, p), normalizedPositionSave(std::size_t(std::max(1, pages)), 1.f) {
    constexpr float Below = 44;
    auto& view = Add<ScrollArea>("view", Both({.y = -Below / 2, .height = -Below, .stretch = {1, 1}}));
    for (std::size_t i = 0; i < normalizedPositionSave.size(); i++) {
        auto& one = view.Content().Add<Object>("page", Both(Spot::At({0, 0}, 0, 0, 0, 0, {1, 0})));
        one.Attach<Column>(theme::wide).fit = true;
    }
    auto& bar = Add<Object>("bar", Both(Spot::At({0.5f, 1}, 0, 0, 190, 36)));
    AddArrows(bar, [this](int plus) { ChangePage(plus); });
    bar.Add<Text>("pageText", Place{}, "", theme::strong);
    bar.SetActive(pages > 1);
}

Object& PageContents::Page(int index) { return *View().Content().Children()[std::size_t(index)]; }

void PageContents::OnCreated() {
    UpdatePage();
    GetStage().layoutChanged.Subscribe(*this, [this] { restore = true; });
}

void PageContents::Open() {
    SetActive(true);
    UpdatePage();
}

void PageContents::ChangePage(int plus) {
    SaveNormalizedPosition();
    const int count = int(normalizedPositionSave.size());
    page = ((page + plus) % count + count) % count;
    UpdatePage();
}

void PageContents::UpdatePage() {
    const int count = int(normalizedPositionSave.size());
    for (int i = 0; i < count; i++) Page(i).SetActive(i == page);
    Need<Text>("pageText").text = std::to_string(page + 1) + "/" + std::to_string(count);
    restore = true;
}

void PageContents::SaveNormalizedPosition() {
    normalizedPositionSave[std::size_t(page)] = std::clamp(View().Normalised().y, 0.f, 1.f);
}
void PageContents::SetNormalizedPosition() {
    View().ScrollToNormalised({0, normalizedPositionSave[std::size_t(page)]});
}

// The page's column has its height only once it has been laid out.
void PageContents::OnLateFrame() {
    Object& shown = Page(page);
    for (Paragraph* paragraph : shown.All<Paragraph>()) paragraph->Fit();
    shown.Get<Column>()->Arrange();
    Spot spot{.height = shown.Size().y, .anchor = {0, 0}, .pivot = {0, 0}, .stretch = {1, 0}};
    View().Content().place = Both(spot);
    if (std::exchange(restore, false))
        SetNormalizedPosition();
    else
        SaveNormalizedPosition();
}

PagedTabs::PagedTabs(std::string_view n, Place p, const std::vector<std::string>& labels, int pages) : Object(n, p) {
    constexpr float TabHeight = 40;
    auto& bar =
        Add<ChoiceBar>("tabs", Both(Spot::At({0.5f, 0}, 0, 0, 0, TabHeight, {1, 0})), labels, ChoiceBar::Values);
    for (std::size_t i = 0; i < labels.size(); i++) {
        auto& one = Add<PageContents>(
            labels[i], Both({.y = (TabHeight + theme::gap) / 2, .height = -TabHeight - theme::gap, .stretch = {1, 1}}),
            pages);
        one.SetActive(i == 0);
        contents.push_back(&one);
    }
    bar.changed.Subscribe(*this, [this](int index) { TabChenge(index); });
    bar.Choose(0);
}

void PagedTabs::Open(int newTab) {
    SetActive(true);
    Need<ChoiceBar>("tabs").Choose(newTab);
}

void PagedTabs::TabChenge(int newTab) {
    PageContents &from = Tab(tab), &to = Tab(newTab);
    to.page = from.page;
    to.normalizedPositionSave = from.normalizedPositionSave;
    tab = newTab;
    for (PageContents* one : contents) one->SetActive(one == &to);
    to.Open();
}

// --- Scroll positions ---

void ScrollRectPositionReset::OnShown() {
    if (auto* view = GetObject().Get<ScrollView>()) view->ScrollTo({});
}

void DeviceOrientationScroll::OnCreated() {
    GetStage().layoutChanged.Subscribe(*this, [this] { Turn(); });
    Turn();
}

void DeviceOrientationScroll::Turn() {
    auto& view = *GetObject().Get<ScrollView>();
    view.down = GetStage().IsPortrait();
    view.across = !view.down;
    turned = true;
}

void DeviceOrientationScroll::OnLateFrame() {
    auto& view = *GetObject().Get<ScrollView>();
    if (std::exchange(turned, false)) view.ScrollToNormalised({1 - position, position});
    position = std::clamp(view.down ? view.Normalised().y : 1 - view.Normalised().x, 0.f, 1.f);
}

}  // namespace ui
