#pragma once

#include <map>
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
    LedServer() { Run(); }

    void Connect(engine::Stage& stage) {
        stage.clock.SetNow(now);
        const net::Configuration& configuration = Configure(stage, printed);
        stage.Shared<net::Client>().SetTransport(std::make_unique<Line>(*this, stage.clock));
        stage.Shared<online::Room>().dial = [&, queue = stage.mainQueue](const std::string& host) {
            hosts.insert(host);
            return hub.Dial(host, configuration.hubPort, configuration.hubAuthority, queue);
        };
    }

    // Lets it go on, or starts it anew over the same data and ports.
    void Run() {
        if (std::exchange(stopped, false)) process->Signal(SIGCONT);
        if (process) return;
        process.emplace(folder, std::vector<std::string>{"--led", "--dice=1", "--port=" + httpPort.Number(),
                                                         "--hub-port=" + hubPort.Number()});
        printed = Turn();
    }
    void Stop() {
        Run();
        process->Signal(SIGSTOP);
        stopped = true;
    }
    void Kill() {
        process.reset();
        stopped = false;
    }

    TestFolder folder;
    std::optional<ServerProcess> process;
    std::set<std::string> hosts;  // to which anything was sent
    std::multiset<std::string> paths;

private:
    std::string Turn() {
        const auto since = std::chrono::floor<std::chrono::milliseconds>(now.time_since_epoch());
        return process ? process->Ask(std::to_string(since.count()) + "\n") : "";
    }

    class Line : public net::Transport {
    public:
        Line(LedServer& to, const engine::Clock& ofGame) : server(to), clock(ofGame) {}
        void Send(const net::Request& request, Done done) override {
            const std::size_t host = request.url.find("//") + 2;
            server.hosts.insert(request.url.substr(host, request.url.find_first_of(":/", host) - host));
            server.paths.emplace(request.Path());
            const int patience = request.timeout > 0 ? request.timeout : net::HttpOptions().silentSeconds;
            underway[++sent] = {clock.Real() + patience, std::move(done)};
            net::Request patient = request;
            patient.timeout = 0;
            http->Send(patient, [this, number = sent](net::Response response) {
                if (const auto one = underway.extract(number).mapped(); one.done) one.done(std::move(response));
            });
        }
        void Poll() override {
            const bool due = clock.Now() - server.now >= std::chrono::milliseconds(90);
            if (underway.empty() && !(server.hub.InUse() && due)) return;
            server.now = clock.Now();
            if (server.stopped) {
                http->Poll();
                return RunTimeOutsDown();
            }
            using State = online::Channel::State;
            server.Turn();
            server.hub.Settle(server.process ? State::Ready : State::TransientFailure);
            while (!underway.empty()) {
                http->Poll();
                server.Turn();
            }
        }

    private:
        struct Underway {
            double limit;
            Done done;  // none once the game has given up
        };
        // The library would count them in real time.
        void RunTimeOutsDown() {
            for (auto& [number, one] : underway)
                if (one.done && one.limit < clock.Real())
                    std::exchange(one.done, {})({.status = 0, .error = "timeout"});
        }

        LedServer& server;
        const engine::Clock& clock;
        std::map<int, Underway> underway;
        int sent = 0;
        std::unique_ptr<net::Transport> http = net::MakeHttpTransport({.connectSeconds = 600, .silentSeconds = 600});
    };

    // Far from the end of a month, in every time zone.
    engine::Clock::Date now =
        std::chrono::sys_days(std::chrono::year(2026) / 1 / 15) + std::chrono::minutes(12 * 60 + 5);
    KeptPort httpPort, hubPort;
    std::string printed;
    bool stopped = false;
    HubEcho hub{[this] { Turn(); }};
};
