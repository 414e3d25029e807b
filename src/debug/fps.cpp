#include "debug/fps.h"

#include "engine/clock.h"
#include "ui/theme.h"

namespace debug {

FPS::FPS() : Text(ui::theme::small.In(ui::theme::good).Right()) { name = "fps"; }

void FPS::OnShown() {
    frameCount = 0;
    prevTime = GetClock().Real();
}

void FPS::OnFrame() {
    frameCount++;
    const double elapsed = GetClock().Real() - prevTime;
    if (elapsed < 0.5) return;
    text = std::to_string(int(frameCount / elapsed));
    OnShown();
}

}  // namespace debug
