#pragma once

#include <optional>
#include <vector>

#include "economy/shop/catalogue.h"
#include "wire/sales.h"

// The server's offers for a limited time, and what they make of the shop's pages.
namespace economy {

inline constexpr int GradeEventId = -1, WeeklyChallengeEventId = -2;

struct Sale : wire::MstSaleDto {
    double saleTime = 0;  // its end, as an uptime

    double GetSaleRestTime(const engine::Actor& by) const { return saleTime - by.GetClock().Uptime(); }
    bool IsOver(const engine::Actor& by) const { return GetSaleRestTime(by) <= 0; }
};
Sale Convert(const wire::MstSaleGrade& offer, double saleTime);
Sale Convert(const wire::MstSaleWeeklyDto& offer, double now);
// Those of the tournament, of online play and of the weekly challenges that still run.
std::vector<Sale> GetAllMstSaleDto(const engine::Actor& by);

enum class OpenedSaleStatus { None, DialogOpened, ShopOpened };
OpenedSaleStatus IsOpenedSale(const engine::Actor& by, const Sale& sale);
void SetOpenedSale(const engine::Actor& by, const Sale& sale, OpenedSaleStatus status);
bool IsOpenedOfferDialog(const engine::Actor& by, const wire::MstSaleWeeklyDto& offer);
void ResetOfferDialogOpenFlag(const engine::Actor& by, const wire::MstSaleWeeklyDto& offer);

struct Pack {
    const ProductInfoQM* entry = nullptr;  // none: an empty slot
    std::optional<Sale> sale{};
};
// Those on sale first, and none while nothing is: nobody could buy them. Coins are on sale in the online home only.
std::vector<Pack> PacksOfPage(bool isTicket, bool inOnlineHome, const std::vector<Sale>& sales);
std::vector<Pack> PacksOfPage(const engine::Actor& by, bool isTicket);
std::vector<Pack> InTwoColumns(const std::vector<Pack>& tickets);  // east-only on the left, half game on the right

}  // namespace economy
