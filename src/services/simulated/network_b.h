#pragma once

#include <array>
#include <string_view>

#include "engine/signal.h"
#include "services/simulated/ad_simulation.h"

namespace services {

// The simulated SDK of network B. It holds one advert of each format, and tells everybody of all of them.
class NetworkB {
public:
    enum class BannerPosition { TopCenter = 1, TopRight = 2 };

    explicit NetworkB(AdSimulation& s) : simulation(s) {}
    NetworkB(const NetworkB&) = delete;

    void InitializeSdk(std::string_view sdkKey);
    bool IsInitialized() const { return state == State::Initialized; }
    engine::Subject<> initialized;

    void Load(AdFormat format);
    bool IsReady(AdFormat format) const { return ready[std::size_t(format)]; }
    void Show(AdFormat format);
    engine::Subject<AdFormat, AdSignal> signals;

    void HideBanner();
    void DestroyBanner();
    void UpdateBannerPosition(BannerPosition position);

private:
    enum class State { Off, Starting, Initialized };

    AdSimulation& simulation;
    State state = State::Off;
    std::array<bool, 3> ready{}, loading{};
    BannerPosition bannerPosition = BannerPosition::TopCenter;
    engine::Weak<engine::Object> banner;
};

}  // namespace services
