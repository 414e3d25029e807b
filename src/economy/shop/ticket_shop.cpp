#include "economy/shop/ticket_shop.h"

#include <algorithm>

#include "data/platform.h"
#include "economy/reward_view.h"
#include "economy/shop/offer_wall.h"
#include "economy/shop/pack_page.h"
#include "economy/shop/shop_window.h"
#include "engine/stage.h"

namespace economy {

using namespace engine;

static const char* FlagKey(bool isTicket) { return isTicket ? "ShopTicketFlagSave" : "ShopCoinFlagSave"; }

void OpenTicketShop(const Actor& by, bool isTicket, bool hideMainLayout) {
    if (!hideMainLayout)
        OpenShop(by, isTicket ? ShopWindow::Tickets : ShopWindow::Coins);
    else if (!data::FixHorizontalOrientation())
        ShopOf(by).CheckSales(isTicket);
}

bool TicketShopManager::HasNews(bool isTicket) const {
    const auto runs = [this](const Sale& sale) { return !sale.IsOver(*this); };
    return (!isTicket && std::ranges::any_of(flagSales, runs)) ||
           (GetStage().preferences->GetInt(FlagKey(isTicket)) == 1 && IsShowOfferWall(*this));
}

void TicketShopManager::CheckSales(bool isTicket) {
    if (!isTicket) flagSales.clear();
    bool shown = false;
    for (const Pack& pack : PacksOfPage(*this, isTicket)) {
        if (!pack.sale || pack.sale->jump < 0) continue;
        const OpenedSaleStatus status = IsOpenedSale(*this, *pack.sale);
        if (!isTicket && status != OpenedSaleStatus::ShopOpened) flagSales.push_back(*pack.sale);
        if (status != OpenedSaleStatus::None || std::exchange(shown, true)) continue;
        OpenSaleDialog(*this, pack);
        SetOpenedSale(*this, *pack.sale, OpenedSaleStatus::DialogOpened);
    }
}

void TicketShopManager::PageOpened(bool isTicket) {
    GetStage().preferences->SetInt(FlagKey(isTicket), 0);
    if (isTicket) return;
    for (const Sale& sale : std::exchange(flagSales, {})) SetOpenedSale(*this, sale, OpenedSaleStatus::ShopOpened);
}

void TicketShopManager::CheckGuidance() {
    constexpr const char* ShopGuidanceSave = "ShopGuidanceSave";
    Preferences& store = *GetStage().preferences;
    if (store.GetInt(ShopGuidanceSave, 1) != 1 || !IsShowOfferWall(*this) || data::FixHorizontalOrientation()) return;
    store.SetInt(ShopGuidanceSave, 0);
    for (const bool isTicket : {false, true}) store.SetInt(FlagKey(isTicket), 1);

    ui::Dialog& dialog = ui::OpenDialog(*this, "ショップのご案内");
    dialog.Content().Add<ShiningPicture>("rewards/coin_other", 96.f);
    dialog.Content().Add<Text>(ui::theme::body, "ショップの「無料報酬」から、\nコインやチケットの欠片を獲得できます。");
    dialog.AddCloseButton();
}

TicketShopManager& ShopOf(const Actor& inScene) {
    Object& scene = inScene.GetStage().Scene();
    auto* shop = scene.Get<TicketShopManager>();
    return shop ? *shop : scene.Attach<TicketShopManager>();
}

}  // namespace economy
