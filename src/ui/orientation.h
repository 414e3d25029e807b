#pragma once
#include <functional>

#include "engine/layout.h"
#include "engine/object.h"
#include "engine/stage.h"

namespace ui {

// Applies the player's orientation setting, and tells where an advert may stand:
// stage.Shared<DeviceOrientationDetector>() Which layout is in force, and when it changes, the stage knows.
class DeviceOrientationDetector : public engine::Component {
public:
    void OrientationUpdate();
    engine::Stage::Layout GetActiveOrientation() const;
    void AutoRotateLock();  // until the next OrientationUpdate

    // While something from outside covers the game, the layout stays as it is; two minutes at the most.
    void SetForceStop(bool stop);
    bool ForceStop() const { return forceStop; }
    static constexpr float ForceTimeMax = 120;

    // Whoever shows adverts plugs in here.
    std::function<void(bool top, bool topRight)> setAdBanner;
    void UpdateBanner();

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    friend class BannerNeighbour;
    bool forceStop = false;
    double forceFrom = 0;
    int neighbours[2] = {};  // shown now, by their kind
};

// On what decides about an advert in landscape while it is shown: there is none beside what needs the whole width, and
// in a match only beside what leaves room for it.
class BannerNeighbour : public engine::Component {
public:
    enum Kind { NeedsWidth, LeavesRoom };
    explicit BannerNeighbour(Kind k) : kind(k) {}

protected:
    void OnShown() override { Count(1); }
    void OnHidden() override { Count(-1); }

private:
    void Count(int more);
    Kind kind;
};

// A grid whose cells differ between the layouts.
// The game itself uses none: an engine::Grid takes them ByLayout.
class DeviceOrientationGridLayout : public engine::Grid {
public:
    struct GridLayoutSetting {
        engine::Point cellSize;
        float spacing = 0;
        int constraintCount = 1;  // columns; 0 as many as fit
        engine::Padding padding{};
    };
    // With `startAxisChange` the upright grid has that many rows, and is filled column by column.
    DeviceOrientationGridLayout(const GridLayoutSetting& vertical, const GridLayoutSetting& horizontal,
                                bool startAxisChange = false);
};

}  // namespace ui
