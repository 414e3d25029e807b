#include "services/ads/ad_pause.h"

#include "engine/stage.h"
#include "ui/orientation.h"
#include "ui/sound_manager.h"

namespace services {

constexpr double ForceMuteTimeMax = 120;

void AdPause::OnCreated() {
    GetStage().sceneLoaded.Subscribe(*this, [this](const auto&) {
        if (muteLimit) ForceMuteBgm(false);
    });
}

void AdPause::AdWait() { GetStage().Shared<ui::DeviceOrientationDetector>().SetForceStop(true); }

void AdPause::AdStart() { ForceMuteBgm(true); }

void AdPause::AdClose() {
    GetStage().Shared<ui::DeviceOrientationDetector>().SetForceStop(false);
    ForceMuteBgm(false);
}

void AdPause::ForceMuteBgm(bool force) {
    GetStage().Shared<ui::SoundManager>().ForceMuteBgm(force);
    muteLimit.Stop();
    if (force) muteLimit = Start(engine::AfterReal(ForceMuteTimeMax, [this] { ForceMuteBgm(false); }));
}

}  // namespace services
