#pragma once

#include <algorithm>
#include <chrono>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/stage.h"
#include "net/client.h"
#include "net/configuration.h"
#include "server/accounts.h"
#include "server/server.h"
#include "wire/account.h"
#include "wire/codec.h"

// The real server in the test's own process, without a socket, and all that can happen on the way to it.
// Any number of games can be connected; it must outlive them.
class TestServer {
    // Far from the end of a day or a month.
    server::Time lastHeard =
        std::chrono::sys_days(std::chrono::year(2026) / 1 / 15) + std::chrono::minutes(12 * 60 + 5);

public:
    explicit TestServer(const std::string& file = server::Database::InMemory, server::Options options = {})
        : real(file, Seeded(options)) {
        real.Start(Now());
    }

    // The game's clock is set to the server's, and from then on the server's runs as the game is stepped.
    void Connect(engine::Stage& stage) {
        stage.clock.SetNow(lastHeard);
        stage.Shared<net::Configuration>().url.mvc.domain = "http://server.test";
        stage.Shared<net::Client>().SetTransport(std::make_unique<Line>(*this, stage.clock));
    }
    server::Time Now() const { return lastHeard + ahead; }
    std::chrono::seconds ahead{};  // of the games' clocks: how a test lets days pass

    // A player whom no game has registered. Returns the id.
    std::string Register() {
        return wire::Decode<wire::UserJson>(real.Answer(api::User::Register.path, "", Now()).body)->user->generateId;
    }
    // Its stored state: With([](server::Call& call) { call.database.Run(...); })
    void With(const std::function<void(server::Call&)>& work) { real.With(Now(), work); }
    void As(const std::string& id, const std::function<void(server::Call&)>& work) {
        With([&](server::Call& call) {
            call.player = server::FindPlayer(call.database, id).value();
            work(call);
        });
    }
    std::string Run(const std::vector<std::string_view>& command) { return real.Run(command, Now()); }
    server::Server real;

    // What the games have sent, in order, whatever became of it.
    std::vector<net::Request> requests;
    template <class Reply>
    std::vector<net::Form> Sent(api::Call<Reply> call) const {
        std::vector<net::Form> forms;
        for (const net::Request& request : requests)
            if (request.Path() == call.path) forms.push_back(request.form);
        return forms;
    }

    // Instead of the server's answer, until Mend.
    using Answering = std::function<net::Response(const net::Request&)>;
    void Intercept(auto call, Answering answer) { scripts[call.path] = std::move(answer); }
    template <class Reply>
    void Script(api::Call<Reply> call, const std::type_identity_t<Reply>& reply) {
        Intercept(call, [body = wire::Encode(reply)](const net::Request&) { return net::Response{.body = body}; });
    }
    void Refuse(auto call) { Script(api::Call<>{call.path}, {.error = "refused"}); }
    // The server does its work, and half of its reply arrives.
    void Cut(auto call) {
        Intercept(call, [this](const net::Request& request) {
            net::Response response = Answer(request);
            response.body.resize(response.body.size() / 2);
            return response;
        });
    }
    // Requests wait on their way to the server, until Mend.
    void Hold(auto call) { held.insert(call.path); }
    void Mend(auto call) {
        scripts.erase(call.path);
        held.erase(call.path);
    }

    std::function<void()> sending = [] {};  // before each request goes out: the time to change any of these
    bool silent = false;                    // every request waits meanwhile
    bool down = false;                      // every connection is refused
    bool failing = false;                   // it does nothing, and answers with an error of its own
    bool lossy = false;                     // it does its work, and no reply arrives
    std::set<std::string> lost;             // the paths to which that has happened

    net::Response Answer(const net::Request& request) {
        const server::Reply reply = real.Answer(request.Path(), net::EncodeForm(request.form), Now());
        return {.status = reply.status, .body = reply.body};
    }
    // The same, or what a test has put in its place.
    net::Response Serve(const net::Request& request) {
        const auto script = scripts.find(request.Path());
        return script == scripts.end() ? Answer(request) : script->second(request);
    }

private:
    static server::Options Seeded(server::Options options) {
        if (options.dice == 0) options.dice = 1;
        return options;
    }
    void RunOnTo(server::Time time) {
        if (time <= lastHeard) return;
        const std::chrono::duration<double> passed = time - std::exchange(lastHeard, time);
        real.Step(passed.count(), Now());
    }

    // What still waits in it goes with its game.
    class Line : public net::Transport {
    public:
        Line(TestServer& to, const engine::Clock& ofGame) : server(to), clock(ofGame) {}
        void Send(const net::Request& request, Done done) override {
            server.requests.push_back(request);
            server.sending();
            Pass({request, std::move(done)});
        }
        void Poll() override {
            server.RunOnTo(clock.Now());
            for (Underway& one : std::exchange(waiting, {})) Pass(std::move(one));
        }

    private:
        struct Underway {
            net::Request request;
            Done done;
        };
        void Pass(Underway one) {
            const std::string_view path = one.request.Path();
            if (server.down) return one.done({.status = 0, .error = "connection refused"});
            if (server.failing) return one.done({.status = 500});
            if (server.silent || server.held.contains(path)) return waiting.push_back(std::move(one));
            const net::Response response = server.Serve(one.request);
            if (server.lossy) server.lost.emplace(path);
            one.done(server.lossy ? net::Response{.status = 0, .error = "connection reset"} : response);
        }

        TestServer& server;
        const engine::Clock& clock;
        std::vector<Underway> waiting;
    };

    std::map<std::string_view, Answering> scripts;
    std::set<std::string_view> held;
};
