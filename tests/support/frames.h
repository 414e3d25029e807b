#pragma once

#include "engine/painter.h"
#include "engine/stage.h"

inline void RunFor(engine::Stage& stage, double seconds) {
    for (double t = 0; t < seconds; t += 1 / 60.0) stage.Step();
}

// What a window of so many pixels would show now.
inline const engine::Pixmap& Paint(engine::Stage& stage, engine::Painter& painter, int width, int height) {
    painter.Begin(width, height, stage.CanvasSize());
    stage.Draw(painter);
    painter.End();
    return painter.Frame();
}

// All that a frame costs in a window, but for showing it.
inline void StepAndPaint(engine::Stage& stage, engine::Painter& painter, int width, int height) {
    stage.Update(1 / 60.0);
    Paint(stage, painter, width, height);
    stage.Finish();
}
