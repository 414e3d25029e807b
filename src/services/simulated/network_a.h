#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "services/simulated/ad_simulation.h"

// The simulated SDK of network A. Each advert is an object that serves once.
namespace services::network_a {

struct Adapter {
    std::string name;
    bool ready;
};
// Throws if the SDK does not start.
void Initialize(AdSimulation& simulation, std::function<void(const std::vector<Adapter>&)> complete);

struct BannerPlace {
    enum Position { Top = 0, Bottom = 1, TopRight = 3 };
    Position position = Bottom;
    std::optional<engine::Point> fixed{};  // from the screen's corner, in density-independent pixels
    bool operator==(const BannerPlace&) const = default;
};

class Ad : public engine::Tracked {
public:
    // Nothing is heard of it once it has gone.
    Ad(AdSimulation& simulation, AdFormat format, AdSimulation::Hear hear);
    ~Ad() { Hide(); }
    Ad(const Ad&) = delete;

    void Load();
    bool IsLoaded() const { return loaded; }
    bool CanShowAd() const { return loaded && !used; }
    void Show();

    // Of a banner.
    void Hide();
    void SetPosition(const BannerPlace& place);

private:
    AdSimulation& simulation;
    AdFormat format;
    AdSimulation::Hear hear;
    bool loaded = false, used = false, right = false;
    engine::Weak<engine::Object> banner;
};

}  // namespace services::network_a
