#pragma once

#include <memory>

#include "engine/signal.h"
#include "server/hub/certificates.h"

namespace server {

class Hub;

// Takes the players' streams on loopback. What arrives reaches the hub when the queue is run.
class HubListener {
public:
    // Port 0: any that is free. Throws if it is taken.
    HubListener(Hub& hub, std::shared_ptr<engine::MainQueue> queue, const Certificates& certificates, int port);
    ~HubListener();

    int Port() const { return port; }

private:
    class Service;
    std::unique_ptr<Service> service;
    int port = 0;
};

}  // namespace server
