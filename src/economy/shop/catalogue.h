#pragma once

#include <span>
#include <string_view>

#include "ui/dialog.h"

// What the shop shows. There is no store behind it, and nothing in it is sold.
namespace economy {

enum class ProductName { Unknown = -1, Coin, Ticket, Hanchan, BattlePass };

struct ProductInfoQM {
    enum Mark {
        Plain,
        Sale,      // listed only while an offer names it
        PiggyBank  // never listed
    };
    int id;
    ProductName kind;
    int volume;
    std::string_view sprite_name;  // for SpriteManager::GetText
    std::string_view description;  // a name, a blank, the volume
    Mark mark = Plain;

    bool IsSale() const { return mark == Sale; }
    bool IsTicket() const { return kind == ProductName::Ticket || kind == ProductName::Hanchan; }
};

std::span<const ProductInfoQM> ProductList();
const ProductInfoQM* FindProduct(int id);

// The answer to every button that would buy with money.
ui::Dialog& SayNothingIsSold(engine::Actor& by);

}  // namespace economy
