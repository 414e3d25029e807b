#pragma once

#include "economy/looks/looks.h"
#include "engine/layout.h"
#include "engine/widgets.h"

namespace economy {

// What it costs, or that it costs nothing.
void AddPrice(engine::Object& row, const Wearable& look, const engine::TextStyle& style);

// An icon or a title in the list of its shop.
class LookCell : public engine::Button {
public:
    LookCell();
    LookCell(const LookCell&) = delete;
    void SetInfo(const Wearable& look, std::function<void()> onPress);

protected:
    void Clicked() override { pressed(); }

private:
    engine::Image *picture, *padlock;
    engine::Row* caption;
    std::function<void()> pressed;
};

engine::Colour RankColour(int color);  // 1 bronze to 4 diamond

// The player's own title, wherever it is placed.
class DegreeImage : public engine::Image {
protected:
    void OnCreated() override { OnFrame(); }
    void OnFrame() override;

private:
    int shown = -1;
};

}  // namespace economy
