#pragma once

#include "engine/widgets.h"

namespace ui {

// A column that scrolls. Where there is more to come, it fades away into what it lies on.
//     Stack& list = body.Add<ScrollArea>(Grow(), theme::gap).Content();
class ScrollArea : public engine::ScrollView {
public:
    explicit ScrollArea(const engine::StackStyle& ofContent = {});
    ScrollArea(const ScrollArea&) = delete;

protected:
    void OnLateFrame() override;

private:
    engine::Panel *above, *below;
};

}  // namespace ui
