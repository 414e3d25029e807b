#pragma once

#include "server/online/booking.h"
#include "support/test_server.h"

namespace server {

// The first player of a server that has no other, without a game.
struct TestPlayer {
    explicit TestPlayer(Options options = {}) : server(Database::InMemory, options) {}

    void As(const std::function<void(Call&)>& work) { server.As(id, work); }

    template <class Record>
    Record Ask(api::Call<Record> call, const std::string& fields = "") {
        return *wire::Decode<Record>(server.real.Answer(call.path, "generateId=" + id + fields, server.Now()).body);
    }

    // A ranked match, as the hub would book it.
    wire::OnlineResultJson Book(const Entry& entry, const Standing& standing) {
        std::string result;
        As([&](Call& call) { result = BookEnd(call, entry, BookStart(call, entry), standing).result; });
        return *wire::OnlineResultJson::ConvertJson(result);
    }

    TestServer server;
    std::string id = server.Register();
};

}  // namespace server
