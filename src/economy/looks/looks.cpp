#include "economy/looks/looks.h"

#include <fmt/format.h>

#include <algorithm>

#include "data/reading.h"
#include "data/store.h"
#include "engine/log.h"
#include "engine/version.h"
#include "ui/dialog.h"
#include "wire/owned_bits.h"

namespace economy {

using wire::IconCategory;
using wire::MstDegreeDto;
using wire::MstIconDto;

namespace {

bool IsReached(const std::string& ver) {
    return ver.empty() || engine::CompareVersion(engine::programVersion, ver) >= 0;
}

bool IsHave(const MstIconDto& icon, const wire::IconJson& list) {
    return wire::IsHave(icon.id, list.bitList) || icon.category == int(IconCategory::Free);
}

bool IsHave(const MstDegreeDto& degree, const wire::DegreeJson& list) {
    return wire::IsHave(degree.id, list.bitList) || (degree.category <= 0 && degree.buy <= 0);
}

std::optional<Lock> LockOf(const MstIconDto& icon, const wire::IconJson& list, const data::UserIconRecord& counters) {
    const auto category = IconCategory(icon.category);
    if (category == IconCategory::Free || category == IconCategory::BuyCoin || icon.need <= 0) return {};
    if (category == IconCategory::Special) {
        const auto first = std::ranges::find(list.iconList, icon.need, &MstIconDto::id);
        if (first != list.iconList.end() && IsHave(*first, list)) return {};
        return Lock{"以下のアイコンを入手する", "", Reward{RewardType::Icon, icon.need}};
    }
    using enum data::UserIconRecordType;
    const auto count = [&counters](data::UserIconRecordType type) { return counters.GetKey(type); };
    const std::pair<const char*, int> conditions[] = {
        {"フリー対局のランキングに\n%回ランクインする", list.oRankIn},
        {"月例会のランキングに\n%回ランクインする", list.gRankIn},
        {"通常対局を%回プレイする", count(NormalPlayCount)},
        {"フリー対局を%回プレイする", count(OnlinePlayCount)},
        {"月例会を%回プレイする", count(GetsureiKaiPlayCount)},
        {"満貫%回達成", count(ManganCount)},
        {"跳満%回達成", count(HanemanCount)},
        {"倍満%回達成", count(BaimanCount)},
        {"三倍満%回達成", count(SanbaimanCount)},
        {"役満%回達成", data::Sum(count(YakumanCount), data::Sum(count(KazoeKakumanCount), count(DoubleYakumanCount)))},
    };
    const std::size_t index = std::size_t(icon.category) - 1;
    if (index >= std::size(conditions)) return Lock{};
    const auto [text, progress] = conditions[index];
    if (progress >= icon.need) return {};
    return Lock{.condition = data::Replace(text, "%", std::to_string(icon.need)),
                .progress = fmt::format("<size=20>進行度</size> {0}/{1}", progress, icon.need),
                .share = float(progress) / float(icon.need)};
}

std::optional<Lock> LockOf(const MstDegreeDto& degree, const wire::DegreeJson& list) {
    if (degree.category == -1 || degree.category == 0) return {};
    if (degree.category == 1) {
        const auto first = std::ranges::find(list.degreeList, degree.need, &MstDegreeDto::id);
        if (first == list.degreeList.end())
            engine::LogWarning(fmt::format("unknown target MstDegree id={0} need={1}", degree.id, degree.need));
        else if (IsHave(*first, list))
            return {};
    }
    return Lock{"以下の称号を入手する", "", Reward{RewardType::Degree, degree.need}};
}

std::vector<Wearable> Arranged(std::vector<Wearable> looks, int worn, bool freeMode) {
    for (Wearable& look : looks)
        look.state = freeMode                   ? Wearable::Free
                     : look.item.amount == worn ? Wearable::Select
                     : look.owned               ? Wearable::Have
                     : look.lock                ? Wearable::Locked
                                                : Wearable::Buy;
    std::ranges::sort(looks, {}, [](const Wearable& look) { return std::pair(look.sort_id, look.item.amount); });
    return looks;
}

}  // namespace

std::vector<Wearable> ListIcons(const wire::IconJson& list, int tab, bool freeMode, const net::Balances& balances,
                                data::Store& store) {
    const RewardType currency = tab == wire::IconPointTab ? RewardType::IconPoint : RewardType::Coin;
    std::vector<Wearable> looks;
    for (const MstIconDto& icon : list.iconList) {
        if (icon.original != tab || !IsReached(icon.ver) || (freeMode && icon.free == 0)) continue;
        if (icon.category == int(IconCategory::BattlePassReward) && !IsHave(icon, list)) continue;
        looks.push_back({{RewardType::Icon, icon.id},
                         {currency, icon.buy},
                         icon.sort_id,
                         icon.color,
                         IsHave(icon, list),
                         icon.buy <= 0 || balances.Get(currency) >= icon.buy,
                         LockOf(icon, list, store.Icons())});
    }
    return Arranged(std::move(looks), store.saveData.UserIcon(), freeMode);
}

std::vector<Wearable> ListDegrees(const wire::DegreeJson& list, const net::Balances& balances,
                                  const data::Store& store) {
    std::vector<Wearable> looks;
    for (const MstDegreeDto& degree : list.degreeList) {
        if (!IsReached(degree.ver) || (degree.buy_type != 0 && !wire::IsHave(degree.id, list.bitList))) continue;
        looks.push_back({{RewardType::Degree, degree.id},
                         {RewardType::DegreePoint, degree.buy},
                         degree.sort_id,
                         degree.color,
                         IsHave(degree, list),
                         degree.buy <= 0 || balances.Get(RewardType::DegreePoint) >= degree.buy,
                         LockOf(degree, list)});
    }
    return Arranged(std::move(looks), store.saveData.userDegree, false);
}

bool IsIconFreeMode(const wire::IconJson& list, int tab) {
    bool hasPresent = false;
    for (const MstIconDto& icon : list.iconList) {
        if (icon.original != tab || !IsReached(icon.ver)) continue;
        if (icon.category != int(IconCategory::Free) && wire::IsHave(icon.id, list.bitList)) return false;
        hasPresent |= icon.free == 1;
    }
    return hasPresent;
}

int TooLittleOf(RewardType currency) { return currency == RewardType::IconPoint ? 4 : 3; }

const char* ResultErrorString(RewardType item, int result) {
    const bool icon = item == RewardType::Icon;
    if (result == AlreadyOwned) return "既に購入済みです。";
    if (result == TooLittleOf(RewardType::Coin)) return icon ? "コインが足りません!" : "称号ポイントが足りません!";
    if (result == TooLittleOf(RewardType::IconPoint) && icon) return "アイコンポイントが足りません!";
    return ui::ConnectionFailed;
}

void ShopSearch::Change(int type) {
    if (type < 0 || type >= Count) return;
    on.flip(std::size_t(type));
    if (type >= Have) on.reset(type == Have ? BuyAble : Have);
}

bool ShopSearch::Passes(const Wearable& look) const {
    const bool anyColour = !on[Dou] && !on[Gin] && !on[Kin] && !on[Dia];
    const bool colourChosen = look.color > Dou && look.color <= Dia + 1 && IsOn(look.color - 1);
    return (anyColour || colourChosen) && (!on[Have] || look.owned) &&
           (!on[BuyAble] || (!look.owned && !look.lock && look.affordable));
}

}  // namespace economy
