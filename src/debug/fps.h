#pragma once

#include "engine/widgets.h"

namespace debug {

// Frames in a second, told anew twice a second.
class FPS : public engine::Text {
public:
    FPS();

protected:
    void OnShown() override;
    void OnFrame() override;

private:
    int frameCount = 0;
    double prevTime = 0;
};

}  // namespace debug
