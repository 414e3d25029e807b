#include <algorithm>

#include "server/feature.h"
#include "server/online/booking.h"
#include "server/season.h"
#include "wire/online_home.h"
#include "wire/rewards.h"
#include "wire/tournament.h"

// The season's sales and the piggy bank. They urge to buy, so they come with the adverts only.
namespace server {
namespace {

constexpr const char* Tables = R"(
    CREATE TABLE IF NOT EXISTS piggy_banks(
        player INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE, season INTEGER, coins INTEGER))";

constexpr int CoinsAGame = 100, Capacity = 1000;

int Saved(Call& call, int season) {
    return call.database
        .Value<int>("SELECT coins FROM piggy_banks WHERE player = ? AND season = ?", call.player, season)
        .value_or(0);
}

void Offer(Call& call, wire::OnlineJson& reply) {
    if (!call.options.adverts) return;
    const Season season = Season::At(call.LocalNow());
    reply.sale = wire::MstSaleDto{.id = 1,
                                  .jump = 1,
                                  .title = "今月のセール",
                                  .des = "いつもの福袋が5割増量！",
                                  .mst_product_id = wire::product::CoinSale,
                                  .limit = season.rest,
                                  .eId = season.id};
    reply.piggyBankDto = wire::TblUserPiggyBankDto{.coin = Saved(call, season.id),
                                                   .limit = season.rest,
                                                   .get_coin = CoinsAGame,
                                                   .max_coin = Capacity,
                                                   .mst_product_id = wire::product::PiggyBank};
}

void OfferTickets(Call& call, wire::GetsureiKaiJson& reply) {
    if (!call.options.adverts) return;
    // The game remembers an offer by its event and its id, and online play counts its events alike.
    reply.TofuData.sale = wire::MstSaleDto{.id = 2,
                                           .jump = 1,
                                           .title = "月例会セール",
                                           .des = "今月だけの増量パック！",
                                           .mst_product_id = wire::product::TicketSale,
                                           .limit = reply.TofuData.restTime,
                                           .eId = reply.TofuData.eventId};
}

void FillPiggyBank(Call& call, BookedMatch& match) {
    if (!call.options.adverts) return;
    const int before = Saved(call, match.season), now = std::min(before + CoinsAGame, Capacity);
    call.database.Run("REPLACE INTO piggy_banks VALUES(?, ?, ?)", call.player, match.season, now);
    match.piggyBank = wire::PiggyBankData{.coin = now, .prev_coin = before, .max = Capacity};
}

}  // namespace

Feature Offers() {
    return {.tables = Tables,
            .transferred = {"piggy_banks"},
            .functions = {{api::History::InsertOfferSubscription}, {api::History::InsertOfferBattlePass}},
            .shares = {.online = Offer, .tournament = OfferTickets, .matchBooked = FillPiggyBank}};
}

}  // namespace server
