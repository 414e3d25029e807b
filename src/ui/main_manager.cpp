#include "ui/main_manager.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdint>

#include "data/time_text.h"
#include "engine/scene_change.h"
#include "engine/stage.h"
#include "ui/buttons.h"
#include "ui/effects.h"
#include "ui/orientation.h"
#include "ui/sound_manager.h"

namespace ui {

data::Store& MainManager::Store() {
    if (!store)
        store.emplace(
            *GetStage().preferences, [&clock = GetClock()] { return data::ToDateTime(clock.Now()); }, dataFolder);
    return *store;
}

void MainManager::OnStart() {
    SetUpFrameRate();
    GetStage().Shared<DeviceOrientationDetector>();
    GetStage().Shared<TapAnimeController>();
    GetStage().unheardKey.Subscribe(*this, [this](engine::Key key) {
        if (key.code == engine::Key::Escape) BackKey::Press(GetStage());
    });
}

std::optional<data::DateTime> MainManager::ServerTime() const {
    if (!loginInfo) return {};
    return loginInfo->serverTime + std::chrono::seconds(std::int64_t(GetClock().Uptime() - loginInfo->at));
}

void MainManager::SetServerTime(data::DateTime now) { loginInfo = {now, GetClock().Uptime()}; }

void MainManager::SetUpFrameRate() { GetStage().framesPerSecond = Store().saveData.frameRate ? 60 : 30; }

void MainManager::ApplySettings() {
    auto& sound = GetStage().Shared<SoundManager>();
    sound.SetMuteSe(sound.MuteSe());
    sound.SetMuteBgm(sound.MuteBgm());
    SetUpFrameRate();
    GetStage().Shared<DeviceOrientationDetector>().OrientationUpdate();
}

void MainManager::WaitSceneChenge(data::SceneName scene, double gameSeconds) {
    auto& change = GetStage().Shared<engine::SceneChange>();
    GetStage().Scene().Start(engine::After(gameSeconds, [&change, scene] { change.FadeIn(scene); }));
}

std::string MainManager::GetRestTimeString(float restTime) {
    constexpr float Longest = 1e9f;  // the server's number may be any, and must fit an integer
    const auto days = std::int64_t(std::min(Longest, std::max(0.f, restTime))) / 86400;
    return days > 0 ? fmt::format("{}日", days) : data::ClockText(restTime);
}

data::Store& StoreOf(const engine::Actor& actor) { return actor.GetStage().Shared<MainManager>().Store(); }

}  // namespace ui
