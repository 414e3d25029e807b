#pragma once
#include <vector>

#include "engine/widgets.h"

namespace ui {

// A scroll view inside others, which it moves along with itself.
// The game itself uses none: a plain engine::ScrollView already leaves to the views around it what it can't scroll.
class LinkScrollRect : public engine::ScrollView {
public:
    explicit LinkScrollRect(bool acrossToo = false, bool downToo = true)
        : ScrollView("linked", {}, acrossToo, downToo) {}

    void SnapScrollRectInitialize();  // links it to every scroll view above it
    void SnapScrollRectClear();

    void OnPress(const engine::Pointer& pointer) override;
    bool OnDragBegin(const engine::Pointer& pointer) override;
    void OnDrag(const engine::Pointer& pointer) override;
    void OnDragEnd(const engine::Pointer& pointer) override;
    bool OnWheel(const engine::Pointer& pointer, engine::Point steps) override;

private:
    std::vector<ScrollView*> targetScrollRect;  // its ancestors, so they outlive it
};

}  // namespace ui
