#include "wire/multipliers.h"

#include "server/feature.h"
#include "server/online/booking.h"

// Every weekend players may raise their stake.
namespace server {
namespace {

std::optional<wire::MagnificationEventDto> RunningEvent(const Call& call) {
    constexpr std::chrono::days Weekend(2);
    const Stretch week = Stretch::Week(call.LocalNow());
    if (week.rest > Weekend) return {};
    return wire::MagnificationEventDto{week.number, week.rest};
}

void Announce(Call& call, wire::OnlineJson& reply) {
    reply.magnificationEvent = RunningEvent(call);
    if (reply.magnificationEvent)
        reply.mstMagnications = std::vector(std::begin(wire::DefaultMultipliers), std::end(wire::DefaultMultipliers));
}

// Only for a match that is paid with coins. A wish that can't be met leaves the plain stake.
void Raise(Call& call, const Entry& entry, Stake& stake) {
    const auto event = RunningEvent(call);
    if (!event || event->id != entry.magnificationId || stake.free || FreePlaysLeft(call, entry.gameType) > 0) return;
    for (const wire::MstMagnicationDto& row : wire::DefaultMultipliers)
        if (row.type == int(entry.gameType) && row.rate == entry.magnificationRate) {
            stake.cost = row.bet;
            stake.coins = {row.coin_1, row.coin_2, row.coin_3, row.coin_4};
            stake.magnificationRate = row.rate;
        }
}

}  // namespace

Feature Multipliers() { return {.shares = {.online = Announce, .stake = Raise}}; }

}  // namespace server
