#include "services/simulated/network_a.h"

#include <stdexcept>

namespace services::network_a {

constexpr std::string_view Name = "A";

void Initialize(AdSimulation& simulation, std::function<void(const std::vector<Adapter>&)> complete) {
    if (!simulation.script.starts) throw std::runtime_error("The simulated network does not start");
    simulation.AnswerAfterDelay([count = simulation.script.adapters, complete = std::move(complete)] {
        std::vector<Adapter> adapters;
        for (int i = 1; i <= count; i++) adapters.push_back({"Simulated" + std::to_string(i), true});
        complete(adapters);
    });
}

Ad::Ad(AdSimulation& s, AdFormat f, AdSimulation::Hear listener) : simulation(s), format(f) {
    hear = [self = engine::Weak(this), listener = std::move(listener)](AdSignal signal) {
        if (!self) return;
        self->loaded |= signal == AdSignal::Loaded;
        listener(signal);
    };
}

void Ad::Load() {
    simulation.AnswerAfterDelay(
        [&script = simulation.script, tell = hear] { tell(script.loads ? AdSignal::Loaded : AdSignal::LoadFailed); });
}

void Ad::Show() {
    if (!CanShowAd() || banner) return;
    if (format == AdFormat::Banner) {
        banner = simulation.ShowBanner(Name, right, hear);
    } else {
        used = true;
        simulation.ShowFullScreen(Name, format, hear);
    }
}

void Ad::Hide() {
    if (banner) banner->Destroy();
}

// A banner always lies at the canvas's upper edge, which is also what a fixed place asks for.
void Ad::SetPosition(const BannerPlace& place) {
    const bool toRight = place.position == BannerPlace::TopRight;
    if (std::exchange(right, toRight) == toRight || !banner) return;
    Hide();
    Show();
}

}  // namespace services::network_a
