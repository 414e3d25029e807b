#pragma once

#include <vector>

#include "engine/weak.h"

namespace services {

enum class AdStatus { None, Loading, FailedToLoad, Loaded, Show };

// Whoever wants to hear of an advert.
class IAdEvent : public engine::Tracked {
public:
    virtual ~IAdEvent() = default;
    virtual void OnAdLoaded() {}
    virtual void OnAdFailedToLoad() {}
    virtual void OnAdOpening() {}
    virtual void OnAdClosed() {}
    virtual void OnAdLeavingApplication() {}
    virtual void OnAdRewarded() {}
};

using AdListeners = std::vector<engine::Weak<IAdEvent>>;

// Tells the last one first. Those that have gone are dropped, and one that fails does not stop the others.
void ExecuteEvent(AdListeners& listeners, void (IAdEvent::*event)());

// One format of one network. It outlives scenes, and so does its status.
class AdViewBase : public IAdEvent {
public:
    AdStatus Status() const { return status; }

    virtual void LoadAd(const AdListeners& listeners);  // they take the place of the earlier ones
    virtual void ShowAd(const AdListeners& more);
    virtual void CloseAd(const AdListeners& more);
    virtual void HideAd(const AdListeners& more);
    virtual bool IsInterstitialLoaded() const { return false; }
    virtual void SetAdPosition(bool /*horizontal*/) {}  // of a banner

    void OnAdLoaded() override;
    void OnAdFailedToLoad() override;
    void OnAdOpening() override;
    void OnAdClosed() override;
    void OnAdLeavingApplication() override;
    void OnAdRewarded() override;

protected:
    void SetStatus(AdStatus value) { status = value; }
    void MarkHidden();

private:
    void Add(const AdListeners& more);

    AdListeners iAdEventList;
    AdStatus status = AdStatus::None;
};

}  // namespace services
