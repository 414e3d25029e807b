/*
 * Lets services run without a network: each request is recorded and then answered from a table by
 * its path, and what the SDK simulation writes is collected as lines. Tests set replies or
 * configuration, call a service, let frames pass with Wait and read the two lists.
 */
#pragma once

#include <gtest/gtest.h>

#include <map>

#include "engine/stage.h"
#include "net/client.h"
#include "net/configuration.h"
#include "services/device.h"
#include "services/simulated/sdk_simulation.h"
#include "support/expected_error.h"
#include "ui/main_manager.h"
#include "wire/codec.h"
#include "wire/values.h"

namespace services {

// A stage without screens, whose server says "done" to whatever it has no other reply for.
struct Rig {
    explicit Rig(const engine::Preferences& saved = {})
        : stage(std::make_unique<engine::Preferences>(saved), engine::Random(1)) {
        stage.Shared<Device>().language = "Japanese";
        stage.Shared<net::Client>().SetTransport([this](const net::Request& request) {
            requests.push_back(request);
            const auto found = replies.find(request.Path());
            if (found != replies.end()) return found->second;
            return net::Response{.body = wire::Encode(wire::MessagePackObjectBase())};
        });
        sdk.written.Subscribe(sdk, [this](const std::string& line) { sdkLines.push_back(line); });
    }
    void Wait(double seconds) {
        for (int frame = 0; frame < int(seconds * 50); frame++) stage.Step(0.02);
    }

    std::vector<net::Request> requests;
    // The keys are views, so the text of a path has to outlive its entry here.
    std::map<std::string_view, net::Response> replies;
    std::vector<std::string> sdkLines;
    // Declared after the lists because its transport and subscription write to them: the stage is
    // made last and destroyed first.
    engine::Stage stage;
    SdkSimulation& sdk = stage.Shared<SdkSimulation>();
    net::Configuration& configuration = stage.Shared<net::Configuration>();
    data::Store& store = stage.Shared<ui::MainManager>().Store();
};

inline data::DateTime At(std::string_view text) { return data::ReadDateTime(text).value(); }

}  // namespace services
