#include "economy/wallet.h"

#include <algorithm>

#include "economy/tickets/ticket_video.h"
#include "engine/stage.h"
#include "net/balances.h"
#include "online/session.h"
#include "wire/owned_bits.h"

namespace economy {

using enum RewardType;

Wallet::Wallet() : ticketRecord(*this, [this](auto done) { GetMstTicket(*this, std::move(done)); }) {}

void Wallet::OnCreated() {
    GetStage().sceneLoaded.Subscribe(*this, [this](engine::SceneId) { ForgetLists(); });
}

void Wallet::Keep(const wire::TicketJson& record) {
    TicketJson = record;
    net::BalancesOf(*this).Replace(TicketPiece, record.ticketPiece);
    net::BalancesOf(*this).Replace(Coin, record.coin);
}

bool Wallet::Grant(Reward reward, std::initializer_list<RewardType> kinds) {
    const auto [type, amount] = reward;
    if (std::ranges::find(kinds, type) == kinds.end()) return false;
    net::BalancesOf(*this).Add(type, amount);
    if (type == Icon && iconJson) wire::AddId(amount, iconJson->bitList);
    if (type == Degree && degreeJson) wire::AddId(amount, degreeJson->bitList);
    if (type == FreeTimeTicket || type == RPUpTimeTicket) ExtendTimeTicket(type, amount);
    return true;
}

// Its span counts from the arrival of the online state, and one that has run out swallows nothing of the grant.
void Wallet::ExtendTimeTicket(RewardType type, int seconds) {
    auto& season = online::HeldSeason(*this);
    if (!season) return;
    wire::TimeTicketDto& tickets = season->timeTicket ? *season->timeTicket : season->timeTicket.emplace();
    wire::TimeSpan& span = type == FreeTimeTicket ? tickets.battleFreeEndTime : tickets.rpUpEndTime;
    constexpr double Longest = 1e10;  // well within what a span can hold
    const double end = std::max(wire::TotalSeconds(span), season->restData.Span(GetClock().Uptime())) + seconds;
    span = std::chrono::round<wire::TimeSpan>(std::chrono::duration<double>(std::min(end, Longest)));
}

Wallet& WalletOf(const engine::Actor& actor) { return actor.GetStage().Shared<Wallet>(); }

}  // namespace economy
