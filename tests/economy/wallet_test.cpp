#include "economy/wallet.h"

#include <gtest/gtest.h>

#include "economy/tickets/ticket_video.h"
#include "engine/stage.h"
#include "net/client.h"
#include "net/configuration.h"
#include "ui/main_manager.h"
#include "wire/codec.h"

namespace economy {
namespace {

struct SlowLine : net::Transport {
    explicit SlowLine(std::vector<Done>& requests) : waiting(requests) {}
    void Send(const net::Request&, Done done) override { waiting.push_back(std::move(done)); }

    std::vector<Done>& waiting;
};

TEST(Wallet, KeepsTheTotalsThatWereAskedForLast) {
    engine::Stage stage;
    std::vector<net::Transport::Done> requests;
    stage.Shared<net::Configuration>().url.mvc.domain = "http://server.test";
    stage.Shared<net::Client>().SetTransport(std::make_unique<SlowLine>(requests));
    stage.Shared<ui::MainManager>().Store().saveData.generateId = "me";
    Wallet& wallet = stage.Shared<Wallet>();
    const auto reply = [&](std::size_t request, int pieces, int coins) {
        requests[request]({.body = wire::Encode(wire::TicketJson{.ticketPiece = pieces, .coin = coins})});
        stage.Step();
        return std::tuple(wallet.Balance(RewardType::TicketPiece), wallet.Balance(RewardType::Coin));
    };
    for (int request = 0; request < 3; request++) {
        GetMstTicket(wallet, [](bool) {});
        stage.Step();
    }
    EXPECT_EQ(reply(1, 5, 40), std::tuple(5, 40));
    EXPECT_EQ(reply(0, 9, 90), std::tuple(5, 40));
    EXPECT_EQ(reply(2, 1, 10), std::tuple(1, 10));
}

}  // namespace
}  // namespace economy
