#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "server/call.h"
#include "server/http.h"

namespace server {

class StoredAccounts;

// The stand-in for the game's server, without its network: it answers what the game asks and keeps what it asks for
// again. For one thread. What it does is listed in features.cpp.
class Server {
public:
    explicit Server(const std::string& file = Database::InMemory, Options chosen = {});
    ~Server();

    void Start(Time now);  // what is left to each start, such as deleting accounts
    Reply Answer(std::string_view path, std::string_view body, Time now);
    // A command with its arguments. Returns what it has to say, or throws what is wrong.
    std::string Run(std::span<const std::string_view> words, Time now);

    // Work on the stored state that no request asks for, as one transaction: the result of an online match.
    void With(Time now, const std::function<void(Call&)>& work) { Transact({}, now, work); }

    Hub& GetHub() { return *hub; }
    void Step(double seconds, Time now);  // of the online matches

    Options options;

private:
    void Transact(const Form& form, Time now, const std::function<void(Call&)>& work);

    Database database;
    Time steppedAt;
    std::unique_ptr<StoredAccounts> accounts;
    std::unique_ptr<Hub> hub;
};

}  // namespace server
