#include "services/ads/ad_view.h"

#include "engine/log.h"

namespace services {

void ExecuteEvent(AdListeners& listeners, void (IAdEvent::*event)()) {
    std::erase_if(listeners, [](const auto& listener) { return !listener; });
    const AdListeners lastFirst(listeners.rbegin(), listeners.rend());  // a listener may change the list
    for (const auto& listener : lastFirst)
        if (listener) engine::Guarded("An advert's listener failed", [&] { (*listener.*event)(); });
}

void AdViewBase::Add(const AdListeners& more) { iAdEventList.insert(iAdEventList.end(), more.begin(), more.end()); }

void AdViewBase::LoadAd(const AdListeners& listeners) {
    status = AdStatus::Loading;
    iAdEventList = listeners;
}

void AdViewBase::ShowAd(const AdListeners& more) {
    status = AdStatus::Show;
    Add(more);
}

void AdViewBase::CloseAd(const AdListeners& more) {
    Add(more);
    OnAdClosed();
    iAdEventList.clear();
}

void AdViewBase::HideAd(const AdListeners& more) { Add(more); }

void AdViewBase::MarkHidden() {
    if (status == AdStatus::Show) status = AdStatus::Loaded;
}

void AdViewBase::OnAdLoaded() {
    status = AdStatus::Loaded;
    ExecuteEvent(iAdEventList, &IAdEvent::OnAdLoaded);
}

void AdViewBase::OnAdFailedToLoad() {
    status = AdStatus::FailedToLoad;
    ExecuteEvent(iAdEventList, &IAdEvent::OnAdFailedToLoad);
}

void AdViewBase::OnAdClosed() {
    status = AdStatus::None;
    ExecuteEvent(iAdEventList, &IAdEvent::OnAdClosed);
}

void AdViewBase::OnAdOpening() { ExecuteEvent(iAdEventList, &IAdEvent::OnAdOpening); }
void AdViewBase::OnAdLeavingApplication() { ExecuteEvent(iAdEventList, &IAdEvent::OnAdLeavingApplication); }
void AdViewBase::OnAdRewarded() { ExecuteEvent(iAdEventList, &IAdEvent::OnAdRewarded); }

}  // namespace services
