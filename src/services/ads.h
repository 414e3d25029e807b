#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "engine/object.h"

namespace services {

class AdInterstitialLoadManager;
class AdLauncher;
class AdVideo;

// What the game asks of the adverts: stage.Shared<Ads>()
// Both networks are simulated, and nothing shows unless the server's list has a row for it.
class Ads : public engine::Component {
public:
    Ads();
    ~Ads() override;

    // Where this is false, no video is offered. The list that decides it is asked for at the start of the game.
    bool CanShowVideos() const;

    bool useAdVideo = false;  // set by a screen that offers a video: from then on one is kept loaded
    // Waits for a video behind the loading indicator, and plays it. `result` hears true for a reward, false if no video
    // came within five seconds, and nothing if it was closed early or another request took this one's place.
    // It is also called after its screen has gone: a watched video is to be paid.
    void ShowVideoRequest(std::function<void(bool)> result);

    // At the top, at the top right, or none. Layout and scene ask for it by themselves; a screen that needs the whole
    // width says so with a ui::BannerNeighbour.
    void SetAdBanner(bool top, bool topRight);
    void SetOfferWallShown(bool shown);  // no banner meanwhile

    // Whether the player holds any membership; plugged in by the economy. Members see no adverts in online play.
    std::function<bool()> isMember = [] { return false; };
    bool IsAdDelete() const;

    AdInterstitialLoadManager& Interstitials() { return *interstitials; }

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    struct BannerState {
        bool top, topRight, disp;
        bool operator==(const BannerState&) const = default;
    };
    bool IsOnlineMatch() const;
    engine::Routine ChangeBannerWait(BannerState state);
    engine::Routine ShowVideoWait(std::function<void(bool)> result);

    std::unique_ptr<AdLauncher> adBanner;
    std::unique_ptr<AdVideo> adVideo;
    std::unique_ptr<AdInterstitialLoadManager> interstitials;
    std::optional<BannerState> bannerState;
    engine::Started bannerRoutine, videoWait;
    bool offerWallShown = false;
};

}  // namespace services
