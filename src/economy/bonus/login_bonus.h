#pragma once

#include "ui/dialog.h"
#include "wire/tickets.h"

namespace economy {

// Today's present, and where it lies in the cycle of days.
class LoginBonusDialog : public ui::Dialog {
public:
    LoginBonusDialog(const wire::CoinJson& bonus, const wire::LoginBonusDto& today);
    void SetHaveCoin(int coin);

private:
    engine::Text* haveCoinText;
};

// Takes the place of an earlier one. Null for a record that grants nothing.
LoginBonusDialog* ShowLoginBonus(engine::Object& layer, const wire::CoinJson& bonus);

// Asks for it. The reply also tells the player's icon, title and coins.
void GetLoginBonus(engine::Actor& screen);

}  // namespace economy
