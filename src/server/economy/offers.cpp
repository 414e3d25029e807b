#include <algorithm>

#include "server/feature.h"
#include "server/online/booking.h"
#include "wire/online_home.h"
#include "wire/rewards.h"
#include "wire/tournament.h"

// The sales and the piggy bank. They urge to buy, so they come with the adverts only.
namespace server {
namespace {

constexpr const char* Tables = R"(
    CREATE TABLE IF NOT EXISTS piggy_banks(
        player INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE, season INTEGER, coins INTEGER);
    CREATE TABLE IF NOT EXISTS promotions(
        player INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE, grade INTEGER, ends INTEGER))";

constexpr int CoinsAGame = 100, Capacity = 1000;
constexpr std::chrono::seconds AfterPromotion = std::chrono::days(1);

int Saved(Call& call, int season) {
    return call.database
        .Value<int>("SELECT coins FROM piggy_banks WHERE player = ? AND season = ?", call.player, season)
        .value_or(0);
}

std::optional<wire::MstSaleGrade> GradeSale(Call& call) {
    const auto row = call.database.Row<int, std::int64_t>(
        "SELECT grade, ends FROM promotions WHERE player = ? AND ends > ?", call.player, call.Seconds());
    if (!row) return {};
    const auto [grade, ends] = *row;
    return wire::MstSaleGrade{.id = grade,
                              .jump = 1,
                              .title = "昇格記念セール",
                              .des = "千両箱が5割増量！",
                              .mst_product_id = wire::product::GradeSale,
                              .limit = std::chrono::seconds(ends - call.Seconds())};
}

void Offer(Call& call, wire::OnlineJson& reply) {
    if (!call.options.adverts) return;
    const Season season = call.RunningSeason();
    reply.sale = wire::MstSaleDto{.id = 1,
                                  .jump = 1,
                                  .title = "今月のセール",
                                  .des = "いつもの福袋が5割増量！",
                                  .mst_product_id = wire::product::CoinSale,
                                  .limit = season.rest,
                                  .eId = season.id};
    reply.sale_grade = GradeSale(call);
    reply.piggyBankDto = wire::TblUserPiggyBankDto{.coin = Saved(call, season.id),
                                                   .limit = season.rest,
                                                   .get_coin = CoinsAGame,
                                                   .max_coin = Capacity,
                                                   .mst_product_id = wire::product::PiggyBank};
}

void OfferTickets(Call& call, wire::GetsureiKaiJson& reply) {
    if (!call.options.adverts) return;
    // The game remembers an offer by its event and its id, and online play counts its events alike.
    const auto offer = [](wire::GetsureiKaiJsonData& kind, int id, const char* title, int product) {
        kind.sale = wire::MstSaleDto{.id = id,
                                     .jump = 1,
                                     .title = title,
                                     .des = "今月だけの増量パック！",
                                     .mst_product_id = product,
                                     .limit = kind.restTime,
                                     .eId = kind.eventId};
    };
    offer(reply.TofuData, 2, "東風戦セール", wire::product::TicketSale);
    offer(reply.HanchanData, 3, "半荘戦セール", wire::product::HanchanSale);
}

void FillPiggyBank(Call& call, BookedMatch& match) {
    const int before = Saved(call, match.season), now = std::min(before + CoinsAGame, Capacity);
    call.database.Run("REPLACE INTO piggy_banks VALUES(?, ?, ?)", call.player, match.season, now);
    match.piggyBank = wire::PiggyBankData{.coin = now, .prev_coin = before, .max = Capacity};
}

void AfterMatch(Call& call, BookedMatch& match) {
    if (!call.options.adverts) return;
    FillPiggyBank(call, match);
    if (match.result.grade > match.result.prevGrade)
        call.database.Run("REPLACE INTO promotions VALUES(?, ?, ?)", call.player, match.result.grade,
                          call.Seconds() + AfterPromotion.count());
}

}  // namespace

Feature Offers() {
    return {.tables = Tables,
            .transferred = {"piggy_banks", "promotions"},
            .functions = {{api::History::InsertOfferSubscription}, {api::History::InsertOfferBattlePass}},
            .shares = {.online = Offer, .tournament = OfferTickets, .matchBooked = AfterMatch}};
}

}  // namespace server
