#include "economy/shop/sales.h"

#include <fmt/format.h>

#include <algorithm>

#include "economy/challenges/held_challenges.h"
#include "engine/stage.h"
#include "online/session.h"
#include "online/tournament/tournament.h"
#include "ui/scenes.h"

namespace economy {

namespace {

int Negated(int id) { return int(0u - unsigned(id)); }

wire::Text FirstOf(const wire::List<wire::Text>& texts) { return texts.empty() ? wire::Text() : texts.front(); }

std::string KeyOf(const Sale& sale) { return fmt::format("OpenedSaleKey_{}_{}", sale.eId, sale.id); }

}  // namespace

Sale Convert(const wire::MstSaleGrade& offer, double saleTime) {
    return {{Negated(offer.id), offer.jump, offer.title, offer.des, offer.mst_product_id, offer.limit, GradeEventId},
            saleTime};
}

Sale Convert(const wire::MstSaleWeeklyDto& offer, double now) {
    return {{Negated(offer.id), 0, FirstOf(offer.titles), FirstOf(offer.deses), offer.mst_product_id, offer.limit,
             WeeklyChallengeEventId},
            now + wire::TotalSeconds(offer.limit)};
}

std::vector<Sale> GetAllMstSaleDto(const engine::Actor& by) {
    engine::Stage& stage = by.GetStage();
    std::vector<Sale> sales;
    const auto& tournament = stage.Shared<online::Tournament>();
    for (const bool tofuMode : {true, false})
        if (const auto* block = tournament.Get(tofuMode); block && block->sale)
            sales.push_back({*block->sale, tournament.SaleTime(tofuMode)});
    if (const auto& season = stage.Shared<online::Session>().OnlineJsonData) {
        if (season->sale) sales.push_back({*season->sale, season->SaleTime()});
        if (season->sale_grade) sales.push_back(Convert(*season->sale_grade, season->GradeSaleTime()));
    }
    if (const auto weekly = stage.Shared<HeldChallenges>().WeeklyOffer())
        sales.push_back(Convert(*weekly, stage.clock.Uptime()));
    std::erase_if(sales, [&by](const Sale& sale) { return sale.IsOver(by); });
    return sales;
}

OpenedSaleStatus IsOpenedSale(const engine::Actor& by, const Sale& sale) {
    return OpenedSaleStatus(by.GetStage().preferences->GetInt(KeyOf(sale)));
}

void SetOpenedSale(const engine::Actor& by, const Sale& sale, OpenedSaleStatus status) {
    by.GetStage().preferences->SetInt(KeyOf(sale), int(status));
}

bool IsOpenedOfferDialog(const engine::Actor& by, const wire::MstSaleWeeklyDto& offer) {
    return IsOpenedSale(by, Convert(offer, 0)) != OpenedSaleStatus::None;
}

void ResetOfferDialogOpenFlag(const engine::Actor& by, const wire::MstSaleWeeklyDto& offer) {
    SetOpenedSale(by, Convert(offer, 0), OpenedSaleStatus::None);
}

std::vector<Pack> PacksOfPage(bool isTicket, bool inOnlineHome, const std::vector<Sale>& sales) {
    std::vector<Pack> packs;
    if (sales.empty()) return packs;
    for (const ProductInfoQM& entry : ProductList()) {
        if (!(isTicket ? entry.IsTicket() : entry.kind == ProductName::Coin)) continue;
        const auto sale = std::ranges::find(sales, entry.id, &Sale::mst_product_id);
        if (entry.mark == ProductInfoQM::Plain) packs.push_back({&entry});
        if (entry.IsSale() && sale != sales.end() && (isTicket || inOnlineHome)) packs.push_back({&entry, *sale});
    }
    std::ranges::sort(packs, {}, [](const Pack& pack) { return std::pair(!pack.sale, pack.entry->id); });
    return packs;
}

std::vector<Pack> PacksOfPage(const engine::Actor& by, bool isTicket) {
    return PacksOfPage(isTicket, ui::CurrentScene(by) == ui::SceneName::OnlineHome, GetAllMstSaleDto(by));
}

std::vector<Pack> InTwoColumns(const std::vector<Pack>& tickets) {
    std::vector<Pack> slots;
    std::size_t next[] = {0, 1};
    for (const Pack& pack : tickets) {
        std::size_t& slot = next[pack.entry->kind == ProductName::Hanchan];
        slots.resize(std::max(slots.size(), slot + 1));
        slots[slot] = pack;
        slot += 2;
    }
    return slots;
}

}  // namespace economy
