/*
 * Checks the rules behind the shops: ownership bits, grants, timed tickets, the listing and
 * filtering of icons and titles, packs on sale, and the texts and rewards shown to the player. The
 * Shops fixture gives tests one stage whose store, wallet and balances are shared, so a counter or
 * balance set in a test is what the listing code then reads. Listings are compared as short
 * strings of ids and state letters.
 */
#include <gtest/gtest.h>

#include "data/time_text.h"
#include "economy/looks/looks.h"
#include "economy/membership/vip_rewards.h"
#include "economy/shop/sales.h"
#include "economy/tickets/ticket_video.h"
#include "engine/stage.h"
#include "online/session.h"
#include "support/log_lines.h"
#include "ui/main_manager.h"
#include "wire/owned_bits.h"

namespace economy {
namespace {

using enum RewardType;

struct Shops : testing::Test {
    engine::Stage stage;
    data::Store& store = stage.Shared<ui::MainManager>().Store();
    Wallet& wallet = stage.Shared<Wallet>();
    net::Balances& balances = stage.Shared<net::Balances>();
};

// Each id with a letter for its state: Selected, Had, to Buy, Locked, Free.
std::string Told(const std::vector<Wearable>& looks) {
    std::string text;
    // The state is used as an index, so the letters must keep the order of its values.
    for (const Wearable& look : looks) text += std::to_string(look.item.amount) + "SHBLF"[look.state];
    return text;
}

TEST(OwnedBits, ReachTheSignAndTheNextNumberButNeverGrowTheList) {
    // Two words hold ids 1 to 64, with id 1 in the lowest bit. Id 32 is the sign bit, so the first
    // word becomes the minimum int plus 1, and id 33 opens the second word. The ids -1, 0 and 65
    // have no place and are ignored.
    std::vector<int> bits(2);
    for (const int id : {-1, 0, 1, 32, 33, 65}) wire::AddId(id, bits);
    EXPECT_EQ(bits, (std::vector{std::numeric_limits<int>::min() + 1, 1}));
    for (int id = -1; id < 70; id++) EXPECT_EQ(wire::IsHave(id, bits), id == 1 || id == 32 || id == 33) << id;
}

TEST_F(Shops, AGrantAddsOnlyWhatItsCallerMayGrantAndNeverOverflows) {
    // With no total known yet, adding would present 5 as the whole balance, so it stays unset.
    wallet.Grant({Coin, 5}, {Coin});
    EXPECT_EQ(balances.Get(Coin), std::nullopt) << "the next total will have it";
    balances.Replace(Coin, 2'000'000'000);
    // Coins are not among the kinds this caller may grant, so the call reports false and the
    // balance is untouched.
    EXPECT_FALSE(wallet.Grant({Coin, 5}, {Ticket}));
    EXPECT_EQ(balances.Get(Coin), 2'000'000'000);
    wallet.Grant({Coin, 2'000'000'000}, {Coin});
    EXPECT_EQ(balances.Get(Coin), std::numeric_limits<int>::max());
}

TEST_F(Shops, ATimedTicketRunsFromItsGrantOrFromTheEndOfTheOneBefore) {
    auto& session = stage.Shared<online::Session>();
    session.Accept({.timeTicket = wire::TimeTicketDto{std::chrono::seconds(10)}});
    // At 100 seconds the old ticket, which ended at 10, is over, so the new one runs to 100 +
    // 3600. At 200 that one is still running, so the next hour is added to its end, giving 7300.
    for (const double end : {100 + 3600, 100 + 7200}) {
        stage.clock.Miss(100);
        wallet.Grant({FreeTimeTicket, 3600}, {FreeTimeTicket});
        EXPECT_EQ(wire::TotalSeconds(session.OnlineJsonData->timeTicket->battleFreeEndTime), end);
    }
}

TEST_F(Shops, IconsAreListedByTabVersionAndLock) {
    wire::IconJson list{.iconList = {{.id = 1, .category = -1},
                                     {.id = 2, .sort_id = 9, .buy = 10, .free = 1},
                                     {.id = 3, .category = 11, .need = 2},
                                     {.id = 4, .category = 10, .need = 3},
                                     {.id = 5, .category = 12},
                                     {.id = 6, .ver = "99.0.0"},
                                     {.id = 7, .category = 2, .need = 2},
                                     {.id = 8, .category = 99, .need = 1},
                                     {.id = 9, .original = 1}},
                        .bitList = {0},
                        .gRankIn = 1};
    using enum data::UserIconRecordType;
    for (const auto counter : {YakumanCount, KazoeKakumanCount}) store.Icons().SetKey(counter, 1);
    const std::vector<Wearable> looks = ListIcons(list, 0, false, balances, store);
    // Icon 2 comes last because of its sort_id, and 6 is hidden by the version it asks for. In
    // category 11 need is the id of another icon, so 3 waits for 2. In category 10 it is a count:
    // one of each counter set above makes 2 of 3. Icon 8 has an unknown category and stays locked.
    ASSERT_EQ(Told(looks), "1S3L4L7L8L2B");
    EXPECT_EQ(looks[1].lock->first, (Reward{Icon, 2}));
    EXPECT_EQ(looks[2].lock->condition + looks[2].lock->progress, "役満3回達成<size=20>進行度</size> 2/3");
    EXPECT_EQ(looks[3].lock->condition, "月例会のランキングに\n2回ランクインする");
    EXPECT_TRUE(IsIconFreeMode(list));
    EXPECT_EQ(Told(ListIcons(list, 0, true, balances, store)), "2F");

    store.Icons().SetKey(DoubleYakumanCount, 1);
    list.gRankIn = 2;
    for (const int id : {2, 5}) wire::AddId(id, list.bitList);
    // Owning 2 opens 3, the additional counter completes the three for 4, and a second ranking
    // opens 7. Free mode ends here too, because the free icon 2 is now owned.
    EXPECT_EQ(Told(ListIcons(list, 0, false, balances, store)), "1S3B4B5H7B8L2H");
    EXPECT_FALSE(IsIconFreeMode(list));
    EXPECT_EQ(Told(ListIcons({}, 0, false, balances, store)), "");
}

TEST_F(Shops, TitlesAreListedByTheirChainsAndNarrowedByTheFilter) {
    const wire::DegreeJson list{.degreeList = {{.id = 1, .color = 1},
                                               {.id = 2, .buy = 50, .category = 1, .need = 1, .color = 1},
                                               {.id = 3, .buy = 50, .category = 1, .need = 2, .color = 2},
                                               {.id = 4, .buy = 51, .color = 4},
                                               {.id = 5, .buy_type = 1, .buy = 1, .color = 3},
                                               {.id = 6, .buy_type = 1, .buy = 1, .color = 3},
                                               {.id = 7, .category = 1, .need = 70},
                                               {.id = 8, .category = 2, .need = 1}},
                                .bitList = {1 << 5}};
    // Exactly the price of title 2 and one short of title 4. Both are listed as for sale, but the
    // BuyAble filter lets through just the one that can be paid for.
    balances.Replace(DegreePoint, 50);
    const LogLines log;
    using enum ShopSearch::SearchType;
    // Colours combine, so Dou and Dia show both. BuyAble takes the place of Have, and pressing
    // Have twice switches it off again. In the last case that leaves no filter, since 6 and -1 are
    // not buttons and change nothing. Title 5 is missing throughout: it has buy_type 1 and is not
    // owned, unlike 6.
    const std::pair<std::vector<int>, const char*> cases[] = {
        {{}, "1S2B3L4B6H7L8L"},  {{Dou, Dia}, "1S2B4B"}, {{Have}, "1S6H"},
        {{Have, BuyAble}, "2B"}, {{Kin, BuyAble}, ""},   {{BuyAble, Have, Have, 6, -1}, "1S2B3L4B6H7L8L"}};
    for (const auto& [presses, shown] : cases) {
        ShopSearch search;
        for (const int button : presses) search.Change(button);
        std::vector<Wearable> looks = ListDegrees(list, balances, store);
        std::erase_if(looks, [&](const Wearable& look) { return !search.Passes(look); });
        EXPECT_EQ(Told(looks), shown);
    }
    EXPECT_TRUE(log.Holds("unknown target MstDegree id=7 need=70"));
}

TEST(Packs, ThoseOnSaleComeFirstWhileAnOfferNamesThem) {
    const auto ids = [](const std::vector<Pack>& packs) {
        std::vector<int> all;
        for (const Pack& pack : packs) all.push_back(pack.entry ? pack.entry->id : 0);
        return all;
    };
    std::vector<Sale> sales;
    for (const int product : {wire::product::CoinSale, wire::product::CoinSale, wire::product::PiggyBank,
                              wire::product::TicketSale, 999, 0})
        sales.push_back({{.id = int(sales.size()), .mst_product_id = product}});
    // Two offers name the coin sale, yet it is listed once and carries the first of them, id 0.
    // Offers for other products add nothing to this page.
    EXPECT_EQ(ids(PacksOfPage(false, true, sales)), (std::vector{11, 1, 2, 3, 4}));
    EXPECT_EQ(PacksOfPage(false, true, sales)[0].sale->id, 0);
    EXPECT_EQ(ids(PacksOfPage(false, false, sales)), (std::vector{1, 2, 3, 4}));
    EXPECT_EQ(ids(InTwoColumns(PacksOfPage(true, false, sales))), (std::vector{24, 31, 21, 32, 22, 33, 23}));
    // Products from 21 go left and those from 31 right. A pack without an entry, shown as 0, fills
    // the empty right cell so that 23 still starts a row; the last row needs no filler.
    EXPECT_EQ(ids(InTwoColumns({{FindProduct(21)}, {FindProduct(22)}, {FindProduct(23)}, {FindProduct(31)}})),
              (std::vector{21, 31, 22, 0, 23}));
}

TEST_F(Shops, OffersOfGradesAndWeeksAreRememberedApart) {
    SetOpenedSale(wallet, Convert(wire::MstSaleGrade{.id = 7}, 0), OpenedSaleStatus::ShopOpened);
    // A grade's offer is stored under negated ids, so it cannot be mistaken for the ordinary offer
    // that also has id 7.
    EXPECT_EQ(stage.preferences->GetInt("OpenedSaleKey_-1_-7"), 2);
    EXPECT_FALSE(IsOpenedOfferDialog(wallet, {.id = 7}));
}

TEST(Videos, SayWhatTheyGiveAndWhen) {
    const wire::TicketJson record{.mstVideoTicketDto = {{1, 0, 9, 0}, {1, 0, 3, 1}, {1, 1, 10, 1}, {3, 0, 5, 0}}};
    // Rows ending in 0 do not count, so the 9 is passed over for 3 pieces and 10 coins. The ticket
    // shop has no row that counts and gets the sentence without a number.
    EXPECT_EQ(VideoMessage(record, VideoPlace::Normal),
              "動画を再生することで\nチケットの欠片3枚とコイン10枚を獲得することができます。");
    EXPECT_EQ(VideoMessage(record, VideoPlace::TicketShop),
              "動画を再生することで\nチケットの欠片を獲得することができます。");
    EXPECT_EQ(data::ClockText(25 * 3600 + 61), "25:01:01");
    // Hours go past 24 but start again at 60, so 61 hours read as 01.
    EXPECT_EQ(data::ClockText(61 * 3600), "01:00:00");
}

// With two renewals the first stamp is done, the second is the current one and the rest are blank;
// six renewals fill all four.
TEST(RenewalCard, StampsUpToTheRenewalAndAddsTheBonusToTheCoins) {
    for (const auto& [renewal, stamps] : {std::pair{0, "----"}, {2, "O*--"}, {6, "OOOO"}})
        for (int stamp = 0; stamp < 4; stamp++)
            EXPECT_EQ("-*O"[int(StateOfStamp(stamp, renewal))], stamps[stamp]) << renewal;
    const wire::List<wire::MstSubscriptionContinuationDto> table{{1, int(Ticket), 2}, {1, int(Coin), 100}};
    // Renewal 0 matches the table rows numbered 1, and their 100 coins join the 50 in one entry.
    // Renewal 1 has no row and gives the 50 alone, while an empty table gives nothing, not even
    // those.
    EXPECT_EQ(CreateRewardList(0, 50, table), (std::vector<Reward>{{Ticket, 2}, {Coin, 150}}));
    EXPECT_EQ(CreateRewardList(1, 50, table), (std::vector<Reward>{{Coin, 50}}));
    EXPECT_TRUE(CreateRewardList(0, 50, {}).empty());
}

}  // namespace
}  // namespace economy
