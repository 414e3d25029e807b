#include "services/simulated/network_b.h"

namespace services {

constexpr std::string_view Name = "B";

void NetworkB::InitializeSdk(std::string_view /*sdkKey*/) {
    if (state != State::Off || !simulation.script.starts) return;
    state = State::Starting;
    simulation.AnswerAfterDelay([this] {
        state = State::Initialized;
        initialized.Send();
    });
}

void NetworkB::Load(AdFormat format) {
    const auto slot = std::size_t(format);
    if (std::exchange(loading[slot], true)) return;  // one answer serves all who ask meanwhile
    simulation.AnswerAfterDelay([this, format, slot] {
        if (!std::exchange(loading[slot], false)) return;
        ready[slot] = simulation.script.loads;
        signals.Send(format, ready[slot] ? AdSignal::Loaded : AdSignal::LoadFailed);
    });
}

void NetworkB::Show(AdFormat format) {
    if (!IsReady(format)) return;
    const auto hear = [this, format](AdSignal signal) { signals.Send(format, signal); };
    if (format != AdFormat::Banner) {
        ready[std::size_t(format)] = false;
        simulation.ShowFullScreen(Name, format, hear);
    } else if (!banner) {
        banner = simulation.ShowBanner(Name, bannerPosition == BannerPosition::TopRight, hear);
    }
}

void NetworkB::HideBanner() {
    if (banner) banner->Destroy();
}

void NetworkB::DestroyBanner() {
    HideBanner();
    ready[std::size_t(AdFormat::Banner)] = loading[std::size_t(AdFormat::Banner)] = false;
}

void NetworkB::UpdateBannerPosition(BannerPosition position) {
    if (std::exchange(bannerPosition, position) == position || !banner) return;
    HideBanner();
    Show(AdFormat::Banner);
}

}  // namespace services
