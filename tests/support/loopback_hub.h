#pragma once

#include "engine/stage.h"
#include "online/hub/room.h"
#include "server/hub/hub_listener.h"
#include "support/folder.h"
#include "support/hub_echo.h"

// A hub of this process behind a real socket. It must outlive the games.
class LoopbackHub {
public:
    explicit LoopbackHub(server::Hub& hub) : listener(hub, arrivals, certificates, 0) {}

    void Connect(engine::Stage& stage, const std::string& authorityFile = "") {
        const std::string trusted = authorityFile.empty() ? certificates.authorityFile.string() : authorityFile;
        stage.Shared<online::Room>().dial = [this, trusted, queue = stage.mainQueue](const std::string&) {
            return echo.Dial("localhost", listener.Port(), trusted, queue);
        };
    }
    void Settle() { echo.Settle(); }

private:
    TestFolder folder;
    server::Certificates certificates = server::Certificates::In(folder / "");
    std::shared_ptr<engine::MainQueue> arrivals = std::make_shared<engine::MainQueue>();
    server::HubListener listener;
    HubEcho echo{[this] { arrivals->Run(); }};
};
