#pragma once

#include <string>
#include <string_view>

#include "engine/object.h"

namespace table {
struct MatchState;
}

// Hits of the web analytics: each is one request to the configured host, sent at once and never again. Without a host
// none is made.
namespace services {

void LogScreen(engine::Stage& stage, std::string_view screenName);
void LogEvent(engine::Stage& stage, std::string_view eventName, std::string_view description);

std::string_view GameScreenName(const table::MatchState& match);

// Sends a screen hit when its object is shown.
class ScreenHit : public engine::Component {
public:
    explicit ScreenHit(std::string_view screen = "Title") : title(screen) {}

protected:
    void OnShown() override { LogScreen(GetStage(), title); }

private:
    std::string title;
};

// Sends an event hit: on a button with each click, on anything else when that is shown.
class EventHit : public engine::Component {
public:
    explicit EventHit(std::string_view name = "Click", std::string_view text = "")
        : eventName(name), description(text) {}

protected:
    void OnCreated() override;
    void OnShown() override;

private:
    std::string eventName, description;
};

}  // namespace services
