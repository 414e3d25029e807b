#pragma once

#include <functional>
#include <string_view>

#include "engine/object.h"

namespace services {

enum class AdFormat { Banner, Interstitial, Rewarded };

// What a network tells of an advert.
enum class AdSignal { Loaded, LoadFailed, Opened, FailedToOpen, Impression, Paid, Clicked, Rewarded, Closed };

// How the simulated networks behave. A test changes it at any moment.
struct AdScript {
    bool starts = true;
    int adapters = 3;  // how many the start of network A reports
    bool loads = true;
    bool opens = true;
    bool rewards = true;  // for a video that was watched to its end
    double delay = 1;     // real seconds until a start or a load is answered
    int videoSeconds = 5;
};

// No advertising network is ever asked: both are simulated, and show adverts of our own. This is what the two have in
// common, their script and the screen: stage.Shared<AdSimulation>()
class AdSimulation : public engine::Component {
public:
    using Hear = std::function<void(AdSignal)>;

    AdScript script;

    // Like the real ones it never answers within the call.
    void Answer(std::function<void()> answer);
    void AnswerAfterDelay(std::function<void()> answer);

    // Above the canvas, which makes way for it. It goes when it is destroyed.
    engine::Object& ShowBanner(std::string_view network, bool right, Hear hear);
    void ShowFullScreen(std::string_view network, AdFormat format, Hear hear);

private:
    Hear Queued(Hear hear);
    engine::Object& Banners();  // hidden while an advert has the whole screen

    engine::Weak<engine::Object> banners;
};

}  // namespace services
