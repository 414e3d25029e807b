#include "ui/orientation.h"

#include "engine/stage.h"
#include "ui/main_manager.h"
#include "ui/scenes.h"

namespace ui {

using engine::Stage;

void DeviceOrientationDetector::OnCreated() {
    Stage& stage = GetStage();
    stage.layoutChanged.Subscribe(*this, [this] { UpdateBanner(); });
    stage.sceneLoaded.Subscribe(*this, [this](engine::SceneId) {
        SetForceStop(false);
        UpdateBanner();
    });
    OrientationUpdate();
}

void DeviceOrientationDetector::OrientationUpdate() {
    if (forceStop) return;
    static constexpr Stage::Layout layouts[] = {Stage::Layout::ByWindow, Stage::Layout::Portrait,
                                                Stage::Layout::Landscape};
    const auto setting = StoreOf(*this).settings.GetOrientation();
    GetStage().ForceLayout(layouts[std::size_t(setting)]);
}

Stage::Layout DeviceOrientationDetector::GetActiveOrientation() const {
    return GetStage().IsPortrait() ? Stage::Layout::Portrait : Stage::Layout::Landscape;
}

void DeviceOrientationDetector::AutoRotateLock() { GetStage().ForceLayout(GetActiveOrientation()); }

void DeviceOrientationDetector::SetForceStop(bool stop) {
    forceFrom = GetClock().Real();
    if (stop == forceStop) return;
    forceStop = stop;
    if (stop)
        AutoRotateLock();
    else
        OrientationUpdate();
}

void DeviceOrientationDetector::OnFrame() {
    if (forceStop && GetClock().Real() - forceFrom >= ForceTimeMax) SetForceStop(false);
}

void DeviceOrientationDetector::UpdateBanner() {
    if (!setAdBanner) return;
    if (GetStage().IsPortrait()) return setAdBanner(true, false);
    const SceneName scene = CurrentScene(*this);
    const bool free =
        neighbours[BannerNeighbour::NeedsWidth] == 0 && scene != SceneName::Record && scene != SceneName::Title;
    setAdBanner(false, free && (scene != SceneName::Game || neighbours[BannerNeighbour::LeavesRoom] > 0));
}

void BannerNeighbour::Count(int more) {
    auto& detector = GetStage().Shared<DeviceOrientationDetector>();
    detector.neighbours[kind] += more;
    detector.UpdateBanner();
}

DeviceOrientationGridLayout::DeviceOrientationGridLayout(const GridLayoutSetting& vertical,
                                                         const GridLayoutSetting& horizontal, bool startAxisChange)
    : Grid({Cells{vertical.constraintCount, vertical.cellSize, startAxisChange},
            Cells{horizontal.constraintCount, horizontal.cellSize}},
           engine::ByLayout<engine::StackStyle>({vertical.spacing, vertical.padding},
                                                {horizontal.spacing, horizontal.padding})) {}

}  // namespace ui
