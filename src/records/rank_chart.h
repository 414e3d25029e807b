#pragma once

#include <vector>

#include "data/history.h"
#include "engine/object.h"

namespace records {

// The final points of some matches as bars, and their ranks as medals on a line. The bars grow one after the other.
class RankChart : public engine::Object {
public:
    void Show(std::vector<data::RecordGrapthData> oldestFirst);  // from the first bar on again

    // A match as far as it has come in.
    struct Bar {
        float progress;  // from 0 to 1: then its medal shows, and the line has reached the next one
        float fill;      // of the chart's height
        int point, rank;
    };
    std::vector<Bar> Bars() const;

    void Draw(engine::Painter& painter) override;

protected:
    void OnFrame() override { elapsed += GetClock().RealDelta(); }

private:
    engine::Rect Plot() const;
    engine::Rect Slot(std::size_t index) const;
    engine::Point Dot(std::size_t index) const;
    void DrawScales(engine::Painter& painter) const;
    void DrawBar(engine::Painter& painter, const Bar& bar, engine::Rect slot) const;
    void DrawRanks(engine::Painter& painter, const std::vector<Bar>& bars) const;

    std::vector<data::RecordGrapthData> matches;
    float elapsed = 0;
};

}  // namespace records
