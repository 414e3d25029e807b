#pragma once

#include <set>

#include "net/client.h"
#include "net/http_transport.h"
#include "online/hub/room.h"
#include "support/hub_echo.h"
#include "support/server_process.h"

// The server's own process behind its real sockets, on the clock of the game that is stepped: no frame ends before
// the server has reached its time and everything has arrived. So no load of the machine can run a time-out down.
// It serves one game at a time, and must outlive it.
class LedServer {
public:
    void Connect(engine::Stage& stage) {
        stage.clock.SetNow(now);
        const net::Configuration& configuration = Configure(stage, printed);
        stage.Shared<net::Client>().SetTransport(std::make_unique<Line>(*this, stage.clock));
        stage.Shared<online::Room>().dial = [&, queue = stage.mainQueue](const std::string& host) {
            hosts.insert(host);
            return hub.Dial(host, configuration.hubPort, configuration.hubAuthority, queue);
        };
    }

    TestFolder folder;
    ServerProcess process{folder, {"--led", "--dice=1"}};
    std::set<std::string> hosts;  // to which anything was sent
    std::multiset<std::string> paths;

private:
    std::string Turn() {
        const auto since = std::chrono::floor<std::chrono::milliseconds>(now.time_since_epoch());
        return process.Ask(std::to_string(since.count()) + "\n");
    }

    class Line : public net::Transport {
    public:
        Line(LedServer& to, const engine::Clock& ofGame) : server(to), clock(ofGame) {}
        void Send(const net::Request& request, Done done) override {
            const std::size_t host = request.url.find("//") + 2;
            server.hosts.insert(request.url.substr(host, request.url.find_first_of(":/", host) - host));
            server.paths.emplace(request.Path());
            net::Request patient = request;
            patient.timeout = 0;
            underway++;
            http->Send(patient, [this, done](net::Response response) { underway--, done(std::move(response)); });
        }
        void Poll() override {
            const bool due = clock.Now() - server.now >= std::chrono::milliseconds(90);
            if (underway == 0 && !(server.hub.InUse() && due)) return;
            server.now = clock.Now();
            server.Turn();
            server.hub.Settle();
            while (underway > 0) http->Poll(), server.Turn();
        }

    private:
        LedServer& server;
        const engine::Clock& clock;
        std::unique_ptr<net::Transport> http = net::MakeHttpTransport({.connectSeconds = 600, .silentSeconds = 600});
        int underway = 0;
    };

    // Far from the end of a month, in every time zone.
    engine::Clock::Date now =
        std::chrono::sys_days(std::chrono::year(2026) / 1 / 15) + std::chrono::minutes(12 * 60 + 5);
    std::string printed = Turn();
    HubEcho hub{[this] { Turn(); }};
};
