#pragma once

#include "engine/widgets.h"

namespace ui {

// The cloth that the player has chosen, over the whole screen.
class BackGround : public engine::Image {
public:
    BackGround() : Image("backGround", engine::Place{}) {}

protected:
    void OnShown() override { Choose(); }
    void OnFrame() override { Choose(); }

private:
    void Choose();
};

}  // namespace ui
