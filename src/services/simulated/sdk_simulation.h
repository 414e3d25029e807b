#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/object.h"
#include "engine/signal.h"

namespace services {

// Stands in for the analytics and attribution SDKs, the store's referrer bridge and its review flow. Nothing leaves
// the machine: each call becomes a line of the debug log. stage.Shared<SdkSimulation>()
class SdkSimulation : public engine::Component {
public:
    bool analyticsAvailable = true;
    std::optional<std::string> referrerMessage;  // "referrer,click,begin"; none: the bridge fails
    engine::Subject<std::string> written;

    void CheckDependencies(std::function<void(bool available)> checked);
    void EnableCollection() { Write("analytics collects"); }
    void SetUserProperty(const std::string& key, const std::string& value) { Write("property " + key + "=" + value); }
    void SetUserId(const std::string& id) { Write("user " + id); }
    void LogEvent(std::string_view name) { Write("event " + std::string(name)); }

    void TrackAttribution(const std::string& token) { Write("attribution " + token); }

    void GetReferrer(std::function<void(const std::string& message)> received);  // throws if the bridge fails

    engine::Routine ReviewFlow();

protected:
    void OnCreated() override;

private:
    void Write(const std::string& line);
};

}  // namespace services
