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

static void AfterMatch(Object& layer, Column& offers, const wire::CoinJson& bonus, std::function<void()> closed) {
    const Weak dialog(ShowLoginBonus(layer, bonus));
    OfferDailyVideoCoin(offers, bonus, [dialog](int coin) {
        if (dialog) dialog->SetHaveCoin(coin);
    });
    if (!dialog) return closed();
    dialog->closed.Subscribe(layer, std::move(closed));
}

void PlugBonuses(Stage& stage) {
    auto& shell = stage.Shared<ui::Shell>();
    shell.titleLoading.Subscribe(shell, [](ui::Title& title) { GetLoginBonus(title); });
    stage.Shared<online::ResultPlugs>().loginBonus = AfterMatch;
    stage.Shared<online::HomePlugs>().openMagnificationHelp = OpenPayoutTable;
}

}  // namespace economy
