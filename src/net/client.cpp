#include "net/client.h"

#include <fmt/format.h>

#include "data/date_time.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "net/configuration.h"

namespace net {
namespace {

class FunctionTransport final : public Transport {
public:
    explicit FunctionTransport(std::function<Response(const Request&)> answer) : answer(std::move(answer)) {}
    void Send(const Request& request, Done done) override { done(answer(request)); }

private:
    std::function<Response(const Request&)> answer;
};

// Without the fields of the form: they hold the player's id.
void LogWebRequest(std::string_view url, int responseCode, engine::Clock::Date start, engine::Clock::Date end,
                   std::string_view error) {
    engine::LogError(fmt::format("{}\nResponseCode:{}\nContent-Type:{}\nError:{}\nTime:{:.3f}\nStart:{}\nEnd:{}", url,
                                 responseCode, formContentType, error,
                                 std::chrono::duration<double>(end - start).count(),
                                 data::ToText(data::ToDateTime(start)), data::ToText(data::ToDateTime(end))));
}

}  // namespace

void Client::SetTransport(std::unique_ptr<Transport> carrier) { transport = std::move(carrier); }

void Client::SetTransport(std::function<Response(const Request&)> answer) {
    std::string& domain = GetStage().Shared<Configuration>().url.mvc.domain;
    if (domain.empty()) domain = "http://localhost";
    SetTransport(std::make_unique<FunctionTransport>(std::move(answer)));
}

bool Client::IsReachable() const { return Reaches(GetStage().Shared<Configuration>().url.mvc.Domain()); }

bool Client::Reaches(const std::string& url) const { return transport && !url.empty() && transport->Reaches(url); }

void Client::Send(const Request& request, Transport::Done done) {
    const double asked = GetClock().Real();
    if (!Reaches(request.url)) {
        connectNum++;
        return Deliver({{.status = 0, .error = "インターネットに接続していません"}, std::move(done), asked});
    }
    transport->Send(request, [client = engine::Weak(*this), done = std::move(done), asked](Response response) {
        if (client) client->arrivals.push_back({std::move(response), done, asked});
    });
    connectNum++;
}

void Client::Call(api::Service service, std::string_view path, Form form, int timeout,
                  std::function<std::string(std::string_view)> read, std::function<void(const Response&)> finished) {
    const std::string address = GetStage().Shared<Configuration>().url.Address(service, path);
    Send({address, std::move(form), timeout},
         [this, address, path = std::string(path), start = GetClock().Now(), read, finished](const Response& response) {
             std::string problem = response.Failure();
             if (problem.empty()) problem = read(response.body);
             if (problem.empty()) {
                 succeeded.Send();  // first: who takes the reply for useless must not take it for news
             } else {
                 LogWebRequest(address.empty() ? path : address, response.status, start, GetClock().Now(), problem);
                 failed.Send(path, problem);
             }
             finished(response);
         });
}

void Client::OnFrame() {
    if (transport) transport->Poll();
    for (Arrival& arrival : std::exchange(arrivals, {})) Deliver(std::move(arrival));
}

void Client::Deliver(Arrival arrival) {
    const auto outer = std::exchange(handled, arrival.asked);
    if (arrival.done)
        engine::Guarded("A reply could not be handled", [&] { arrival.done(std::move(arrival.response)); });
    handled = outer;
    connectNum--;
}

}  // namespace net
