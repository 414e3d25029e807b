/*
 * Holds the fixed list of products, finds one of them by its id, and gives the one answer to a
 * wish to buy.
 */
#include "economy/shop/catalogue.h"

#include <algorithm>

#include "wire/rewards.h"

namespace economy {

std::span<const ProductInfoQM> ProductList() {
    using enum ProductName;
    using enum ProductInfoQM::Mark;
    namespace id = wire::product;
    // Static, so the span and the pointers from FindProduct stay valid as long as the program
    // runs. Ids must be unique, since a search stops at the first match. The prefix id:: is needed
    // because BattlePass and PiggyBank also name a kind and a mark here. A sale is a row of its
    // own that may borrow a picture: the 7,500 coins look like the 5,000.
    static constexpr ProductInfoQM products[] = {
        {1, Coin, 500, "pack_coin_1", "ひとつかみ 500枚"},
        {2, Coin, 1500, "pack_coin_2", "ひと山 1,500枚"},
        {3, Coin, 5000, "pack_coin_3", "福袋 5,000枚"},
        {4, Coin, 12000, "pack_coin_4", "千両箱 12,000枚"},
        {id::CoinSale, Coin, 7500, "pack_coin_3", "特盛福袋 7,500枚", Sale},
        {id::GradeSale, Coin, 18000, "pack_coin_4", "昇格祝い 18,000枚", Sale},
        {id::WeeklySale, Coin, 2500, "pack_coin_2", "週間達成祝い 2,500枚", Sale},
        {id::PiggyBank, Coin, 0, "piggy_bank", "貯金箱", PiggyBank},
        {21, Ticket, 1, "pack_ticket_1", "東風戦参加チケット 1枚"},
        {22, Ticket, 5, "pack_ticket_2", "東風戦参加チケット 5枚"},
        {23, Ticket, 12, "pack_ticket_3", "東風戦参加チケット 12枚"},
        {id::TicketSale, Ticket, 20, "pack_ticket_3", "東風戦参加チケット 20枚", Sale},
        {31, Hanchan, 1, "pack_hanchan_1", "半荘戦参加チケット 1枚"},
        {32, Hanchan, 5, "pack_hanchan_2", "半荘戦参加チケット 5枚"},
        {33, Hanchan, 12, "pack_hanchan_3", "半荘戦参加チケット 12枚"},
        {id::HanchanSale, Hanchan, 20, "pack_hanchan_3", "半荘戦参加チケット 20枚", Sale},
        {id::BattlePass, BattlePass, 1, "pack_pass", "嵐雀パス"},
        {id::BattlePassSale, BattlePass, 1, "pack_pass", "嵐雀パス", Sale},
    };
    return products;
}

// Gives null for an unknown id, so callers have to test the result.
const ProductInfoQM* FindProduct(int id) {
    const auto found = std::ranges::find(ProductList(), id, &ProductInfoQM::id);
    return found == ProductList().end() ? nullptr : &*found;
}

ui::Dialog& SayNothingIsSold(engine::Actor& by) {
    return ui::TempDialog::Open(by, "", "このゲームでは何も販売していません。");
}

}  // namespace economy
