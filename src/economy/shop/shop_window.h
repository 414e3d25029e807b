#pragma once

#include "economy/wallet.h"
#include "engine/layout.h"
#include "ui/modal.h"
#include "ui/screen.h"

namespace economy {

// The four shops in one window, which covers its screen. One of them shows at a time.
class ShopWindow : public ui::Modal {
public:
    enum Page { Coins, Tickets, Icons, Degrees };
    enum Company { WithOthers, Alone };
    explicit ShopWindow(Company company = WithOthers);
    void Show(Page page);
    bool ShowsOtherShops() const { return doors->IsSwitchedOn(); }

private:
    void AddDoor(Page page);

    ui::Screen& screen;
    engine::Object* holder;
    engine::Stack* doors;
    std::vector<engine::Button*> buttons;
};

ShopWindow& OpenShop(const engine::Actor& by, ShopWindow::Page page);  // in the window that is open, if one is

// What each shop is made of: a card that says what the player has, and the goods below or beside it.
class ShopPage : public engine::Flow {
protected:
    ShopPage();
    // With `leadsToShop`, a press opens the page on which that kind is to be had.
    void AddBalance(engine::Object& parent, RewardType type, bool leadsToShop = false);

    engine::Column &card, &goods;
};

}  // namespace economy
