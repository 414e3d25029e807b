#include "ui/link_scroll_rect.h"

#include <string>

#include "engine/log.h"

namespace ui {

using namespace engine;

void LinkScrollRect::SnapScrollRectInitialize() {
    targetScrollRect.clear();
    for (Object* above = Parent(); above; above = above->Parent())
        if (auto* view = above->Get<ScrollView>()) targetScrollRect.push_back(view);
    LogDebug("value count" + std::to_string(targetScrollRect.size()));
}

void LinkScrollRect::SnapScrollRectClear() {
    targetScrollRect.clear();
    LogDebug("clear");
}

void LinkScrollRect::OnPress(const Pointer& pointer) {
    ScrollView::OnPress(pointer);
    for (ScrollView* view : targetScrollRect) view->OnPress(pointer);
}

// Each view follows only a drag in a direction that it scrolls.
bool LinkScrollRect::OnDragBegin(const Pointer& pointer) {
    bool taken = ScrollView::OnDragBegin(pointer);
    for (ScrollView* view : targetScrollRect) taken |= view->OnDragBegin(pointer);
    return taken;
}

void LinkScrollRect::OnDrag(const Pointer& pointer) {
    if (IsDragged()) ScrollView::OnDrag(pointer);
    for (ScrollView* view : targetScrollRect)
        if (view->IsDragged()) view->OnDrag(pointer);
}

void LinkScrollRect::OnDragEnd(const Pointer& pointer) {
    ScrollView::OnDragEnd(pointer);
    for (ScrollView* view : targetScrollRect)
        if (view->IsDragged()) view->OnDragEnd(pointer);
}

bool LinkScrollRect::OnWheel(const Pointer& pointer, Point steps) {
    bool taken = ScrollView::OnWheel(pointer, steps);
    for (ScrollView* view : targetScrollRect) taken |= view->OnWheel(pointer, steps);
    return taken;
}

}  // namespace ui
