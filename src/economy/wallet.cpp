#include "economy/wallet.h"

#include <algorithm>

#include "data/reading.h"
#include "economy/tickets/ticket_video.h"
#include "engine/stage.h"
#include "net/client.h"
#include "online/session.h"
#include "online/tournament/tournament.h"
#include "ui/main_manager.h"
#include "wire/owned_bits.h"

namespace economy {

using enum RewardType;

Wallet::Wallet() : ticketRecord(*this, [this](auto done) { GetMstTicket(*this, std::move(done)); }) {}

void Wallet::OnCreated() {
    GetStage().sceneLoaded.Subscribe(*this, [this](engine::SceneId) { ForgetLists(); });
}

std::optional<int> Wallet::Balance(RewardType type) const {
    const data::SaveData& saved = ui::SaveDataOf(*this);
    const data::Tournament& tournament = *ui::StoreOf(*this).features.tournament;
    if (type == Coin && saved.IsCoin()) return saved.Coin();
    if (type == IconPoint) return saved.iconPoint;
    if (type == DegreePoint) return saved.degreePoint;
    if (type == TicketPiece && TicketJson) return TicketJson->ticketPiece;
    if ((type == Ticket || type == HanchanTicket) && tournament.IsHeld()) return tournament.Tickets(type == Ticket);
    return {};
}

// False for a reply that a newer one has overtaken. The coins are looked after by data::SaveData in the same way.
bool Wallet::IsNewsOfPieces() {
    const double asked = GetStage().Shared<net::Client>().AskedAt();
    if (asked < piecesAsked) return false;
    piecesAsked = asked;
    return true;
}

int Wallet::Keep(const wire::TicketJson& record) {
    if (!IsNewsOfPieces()) return std::max(record.getTicket, 0);
    const std::int64_t gained =
        TicketJson ? std::int64_t(record.ticketPiece) - TicketJson->ticketPiece : record.getTicket;
    TicketJson = record;
    Replace(Coin, record.coin);
    return int(std::clamp<std::int64_t>(gained, 0, std::numeric_limits<int>::max()));
}

void Wallet::Replace(RewardType type, int total) {
    data::SaveData& saved = ui::SaveDataOf(*this);
    if (type == Coin) saved.SetCoin(total, GetStage().Shared<net::Client>().AskedAt());
    if (type == IconPoint) saved.iconPoint = total;
    if (type == DegreePoint) saved.degreePoint = total;
    if (type == TicketPiece && TicketJson && IsNewsOfPieces()) TicketJson->ticketPiece = total;
    if (type == Ticket || type == HanchanTicket)
        if (auto* block = GetStage().Shared<online::Tournament>().Get(type == Ticket)) block->ticket = total;
}

bool Wallet::Grant(Reward reward, std::initializer_list<RewardType> kinds) {
    const auto [type, amount] = reward;
    if (std::ranges::find(kinds, type) == kinds.end()) return false;
    if (const auto balance = Balance(type)) Replace(type, data::Sum(*balance, amount));
    if (type == Icon && iconJson) wire::AddId(amount, iconJson->bitList);
    if (type == Degree && degreeJson) wire::AddId(amount, degreeJson->bitList);
    if (type == FreeTimeTicket || type == RPUpTimeTicket) ExtendTimeTicket(type, amount);
    return true;
}

void Wallet::Spend(RewardType type, int price) { Grant({type, -std::max(price, 0)}, {type}); }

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
