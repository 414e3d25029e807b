#include "services/simulated/sdk_simulation.h"

#include <stdexcept>

#include "data/date_time.h"
#include "engine/stage.h"

namespace services {

// No link has led here, and the installation begins with the first start.
void SdkSimulation::OnCreated() { referrerMessage = ",0," + std::to_string(data::ToUnixTime(GetClock().Now())); }

void SdkSimulation::Write(const std::string& line) {
    engine::LogDebug("Simulated: " + line);
    written.Send(line);
}

void SdkSimulation::CheckDependencies(std::function<void(bool)> checked) {
    GetStage().mainQueue->Post([checked = std::move(checked), available = analyticsAvailable] { checked(available); });
}

void SdkSimulation::GetReferrer(std::function<void(const std::string&)> received) {
    if (!referrerMessage) throw std::runtime_error("The simulated bridge fails");
    Write("referrer");
    GetStage().mainQueue->Post([received = std::move(received), message = *referrerMessage] { received(message); });
}

engine::Routine SdkSimulation::ReviewFlow() {
    co_await engine::NextFrame();
    Write("review");
}

}  // namespace services
