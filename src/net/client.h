#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object.h"
#include "engine/signal.h"
#include "net/transport.h"
#include "wire/api.h"

namespace net {

// Seconds that a call may last, however slowly its reply trickles in: the player waits for it.
inline constexpr int defaultTimeout = 30;

// Keeps the requests that are under way, across scenes: stage.Shared<Client>()
// The functions of the server are called with net/post.h.
class Client : public engine::Component {
public:
    // Until it has one, nothing is within reach. Set it while no request is under way.
    void SetTransport(std::unique_ptr<Transport> carrier);
    // A function in the place of all servers. Where no address is configured, one is made up.
    void SetTransport(std::function<Response(const Request&)> answer);

    bool IsReachable() const;  // the game's server
    bool Reaches(const std::string& url) const;

    // `done` runs once: in a later frame, or at once with an error where the address is out of reach.
    void Send(const Request& request, Transport::Done done);
    // Requests whose callback has not yet returned.
    int ConnectNum() const { return connectNum; }
    // When the reply was asked for that is being handled, in real time; outside of any, now. Of two totals the one that
    // was asked for later is true, in whatever order they arrive.
    double AskedAt() const { return handled.value_or(GetClock().Real()); }

    // What Post does for every kind of record. `read` says what is wrong with a body, which is logged like every other
    // failure; `finished` follows in any case.
    void Call(api::Service service, std::string_view path, Form form, int timeout,
              std::function<std::string(std::string_view body)> read, std::function<void(const Response&)> finished);
    engine::Subject<> succeeded;                                 // such a call: the server can be reached
    engine::Subject<std::string_view, std::string_view> failed;  // its path, and what was wrong

protected:
    void OnFrame() override;

private:
    struct Arrival {
        Response response;
        Transport::Done done;
        double asked;
    };
    void Deliver(Arrival arrival);

    std::unique_ptr<Transport> transport;
    std::vector<Arrival> arrivals;
    int connectNum = 0;
    std::optional<double> handled;  // when it was asked for
};

// Starts the countdowns of a reply that has some.
template <class Reply>
void StampArrival(Reply& reply, const engine::Clock& clock) {
    if constexpr (requires { reply.restData; }) reply.restData = {clock.Uptime()};
}

}  // namespace net
