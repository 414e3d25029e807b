#include "economy/bonus/plug.h"

#include "economy/bonus/login_bonus.h"
#include "economy/bonus/payout_table.h"
#include "economy/tickets/daily_video.h"
#include "engine/stage.h"
#include "online/home/home.h"
#include "online/match/result_plugs.h"
#include "ui/shell.h"
#include "ui/title.h"

namespace economy {

using namespace engine;

static void AfterMatch(Object& layer, const wire::CoinJson& bonus) {
    LoginBonusDialog* dialog = ShowLoginBonus(layer, bonus);
    if (!dialog) return;
    OfferDailyVideoCoin(dialog->Buttons(), bonus, [dialog](int coin) { dialog->SetHaveCoin(coin); });
}

void PlugBonuses(Stage& stage) {
    auto& shell = stage.Shared<ui::Shell>();
    shell.titleLoading.Subscribe(shell, [](ui::Title& title) { GetLoginBonus(title); });
    stage.Shared<online::ResultPlugs>().loginBonus = AfterMatch;
    stage.Shared<online::HomePlugs>().openMagnificationHelp = OpenPayoutTable;
}

}  // namespace economy
