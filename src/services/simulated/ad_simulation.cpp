#include "services/simulated/ad_simulation.h"

#include "engine/stage.h"
#include "services/simulated/advert_screens.h"

namespace services {

using namespace engine;

void AdSimulation::Answer(std::function<void()> answer) { GetStage().mainQueue->Post(std::move(answer)); }

void AdSimulation::AnswerAfterDelay(std::function<void()> answer) {
    Start(AfterReal(script.delay, [this, answer = std::move(answer)] { Answer(answer); }));
}

AdSimulation::Hear AdSimulation::Queued(Hear hear) {
    return [this, hear = std::move(hear)](AdSignal signal) { Answer([hear, signal] { hear(signal); }); };
}

Object& AdSimulation::ShowBanner(std::string_view network, bool right, Hear hear) {
    hear = Queued(hear);
    hear(AdSignal::Impression);
    hear(AdSignal::Paid);
    return AddBannerAdvert(Banners(), network, right, [hear] { hear(AdSignal::Clicked); });
}

void AdSimulation::ShowFullScreen(std::string_view network, AdFormat format, Hear hear) {
    hear = Queued(hear);
    if (!script.opens) return hear(AdSignal::FailedToOpen);
    for (const AdSignal signal : {AdSignal::Opened, AdSignal::Impression, AdSignal::Paid}) hear(signal);
    Banners().SetActive(false);
    const auto closed = [this, hear](bool watched) {
        Banners().SetActive(true);
        if (watched && script.rewards) hear(AdSignal::Rewarded);
        hear(AdSignal::Closed);
    };
    if (format == AdFormat::Rewarded)
        AddVideoAdvert(GetObject(), network, script.videoSeconds, closed);
    else
        AddFullScreenAdvert(GetObject(), network, [closed] { closed(false); });
}

Object& AdSimulation::Banners() {
    if (!banners) banners = GetObject().Add();
    return *banners;
}

}  // namespace services
