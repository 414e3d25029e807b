#include "ui/orientation.h"

#include "engine/stage.h"
#include "ui/main_manager.h"

namespace ui {

using engine::Stage;

void DeviceOrientationDetector::OnCreated() {
    Stage& stage = GetStage();
    stage.layoutChanged.Subscribe(*this, [this] { UpdateBanner(); });
    stage.sceneLoaded.Subscribe(*this, [this](const std::string&) { SetForceStop(false), UpdateBanner(); });
    OrientationUpdate();
}

void DeviceOrientationDetector::OrientationUpdate() {
    if (forceStop) return;
    static constexpr Stage::Layout layouts[] = {Stage::Layout::ByWindow, Stage::Layout::Portrait,
                                                Stage::Layout::Landscape};
    const auto setting = StoreOf(*this).settings.GetOrientation();
    GetStage().ForceLayout(layouts[std::size_t(setting)]);
}

void DeviceOrientationDetector::SetForceStop(bool stop) {
    forceFrom = GetClock().Real();
    if (stop == forceStop) return;
    forceStop = stop;
    if (stop)
        GetStage().ForceLayout(GetStage().IsPortrait() ? Stage::Layout::Portrait : Stage::Layout::Landscape);
    else
        OrientationUpdate();
}

void DeviceOrientationDetector::OnFrame() {
    if (forceStop && GetClock().Real() - forceFrom >= ForceTimeMax) SetForceStop(false);
}

void DeviceOrientationDetector::UpdateBanner() {
    if (!setAdBanner) return;
    if (GetStage().IsPortrait()) return setAdBanner(true, false);
    const std::string& scene = GetStage().SceneName();
    const bool free = neighbours[BannerNeighbour::NeedsWidth] == 0 && scene != "Record" && scene != "Title";
    setAdBanner(false, free && (scene != "Game" || neighbours[BannerNeighbour::LeavesRoom] > 0));
}

void BannerNeighbour::Count(int more) {
    auto& detector = GetStage().Shared<DeviceOrientationDetector>();
    detector.neighbours[kind] += more;
    detector.UpdateBanner();
}

void DeviceOrientationGridLayout::Take() {
    const GridLayoutSetting& setting = GetStage().IsPortrait() ? vertical : horizontal;
    cell = setting.cellSize;
    spacing = setting.spacing;
    columns = setting.constraintCount;
    padding = setting.padding;
}
void DeviceOrientationGridLayout::OnCreated() { Take(), Grid::OnCreated(); }
void DeviceOrientationGridLayout::OnLateFrame() { Take(), Grid::OnLateFrame(); }

}  // namespace ui
