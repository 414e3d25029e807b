#include "services/analytics.h"

#include "engine/stage.h"
#include "net/configuration.h"
#include "services/simulated/sdk_simulation.h"
#include "ui/main_manager.h"
#include "ui/shell.h"
#include "wire/digest.h"

namespace services {
namespace {

using namespace std::chrono_literals;

constexpr double LongestWait = 10;
constexpr std::string_view NotInitialized = "アナリティクスの初期化ができなかったよ";

// In the order of VideoEventType.
constexpr const char* videoEvents[] = {
    "mahjong_video_title",
    "mahjong_video_game_result",
    "mahjong_video_coin_shop",
    "mahjong_video_ticket_shop",
    "mahjong_video_daily_challenge",
    "mahjong_video_result_bonus",
    "mahjong_video_battlepass_point",
};
static_assert(std::size(videoEvents) == std::size_t(VideoEventType::BattlePassPoint) + 1);

}  // namespace

void Analytics::LogIn(const ui::Account& account) {
    auto& sdk = GetStage().Shared<SdkSimulation>();
    sdk.CheckDependencies([this, id = account.generateId](bool available) {
        if (available) return Begin(id);
        engine::LogError("Could not resolve all analytics dependencies: unavailable");
    });
    const auto& configuration = GetStage().Shared<net::Configuration>();
    if (account.registered) sdk.TrackAttribution(configuration.registerToken);
    sdk.TrackAttribution(configuration.loginToken);
}

void Analytics::Begin(const std::string& generateId) {
    auto& sdk = GetStage().Shared<SdkSimulation>();
    sdk.EnableCollection();
    sdk.SetUserProperty("sign_up_method", "Google");
    sdk.SetUserId(wire::Digest(generateId));  // the id itself is the account's only credential
    sdk.LogEvent("login");
    initialized = true;

    const std::string comeBack = "Login_8_24";
    if (ContinuousMeasurement(*GetStage().preferences, 8h, 24h, comeBack).Measure(ui::StoreOf(*this).now()))
        sdk.LogEvent(comeBack);
    SendPlayEvent(PlayEventType::LoginBonus);
    SendPlayEvent(PlayEventType::AfterDays);
}

void Analytics::SendPlayEvent(PlayEventType type) {
    const auto now = GetStage().Shared<ui::MainManager>().ServerTime();
    if (!now) return;
    if (const auto eventName = CountMilestone(*GetStage().preferences, type, *now)) Start(Send(*eventName));
}

engine::Routine Analytics::Send(std::string eventName) {
    const double limit = GetClock().Game() + LongestWait;
    co_await engine::Until([&] { return initialized || GetClock().Game() >= limit; });
    if (!initialized) co_return engine::LogError(NotInitialized);
    GetStage().Shared<SdkSimulation>().LogEvent(eventName);
    MarkSent(*GetStage().preferences, eventName);
}

void Analytics::SendVideoEvent(VideoEventType type) {
    if (!initialized) return engine::LogError(NotInitialized);
    GetStage().Shared<SdkSimulation>().LogEvent(videoEvents[std::size_t(type)]);
}

}  // namespace services
