// What a seat may declare.
#include <algorithm>

#include "rules/hora.h"
#include "rules/reach_info.h"
#include "rules/ryukyoku.h"
#include "rules/shanten.h"
#include "table/seat/combinations.h"
#include "table/seat/table_seat.h"

namespace table {

using namespace rules;

bool TableSeat::CanFuritenReach() const { return table.match.settingValues.IsOn(SettingType::FuritenReach); }
bool TableSeat::IsKuikae() const { return table.match.Kuikae(); }

std::vector<NakiType> TableSeat::IsNaki_BeforeDaFHai(HaiData& hai) {
    MatchState& match = table.match;
    std::vector<NakiType> offered;
    HaiList all = teHai;
    all.push_back(&hai);
    const int shanten = GetBestShantenAll(all, furo);
    ShantenUpdate(shanten);
    if (shanten == -1) {
        const rules::Hora hora = IsHora(match, *this, teHai, &hai, AgariType::Tsumo);
        if (hora) {
            bestTensuInfo = std::make_shared<TensuInfo>(*hora.tensuInfo);
            offered.push_back(NakiType::TsumoAgari);
        } else if (IsUser() && *hora.error) {
            table.Toast(hora.error);
        }
    } else {
        if (auto unconnected = ShisanPuto(match, *this)) {
            bestTensuInfo = std::make_shared<TensuInfo>(std::move(*unconnected));
            offered.push_back(NakiType::TsumoAgari);
        }
        if (match.settingValues.IsOn(SettingType::Ryukyoku_KyushuKyuhai) && KyushuKyuhai(match, *this))
            offered.push_back(NakiType::KyushuKyuhai);
    }
    if (shanten <= 0 && IsUser())
        match.debugSendString += "shanten" + std::to_string(shanten) + " " + std::to_string(turnCount) + "\n";
    if (!reach && IsReach(shanten)) offered.push_back(NakiType::Reach);
    if (!match.DoraAble() || match.turn <= 0) return offered;
    if (reach) {
        if (IsAnkanInReach(hai)) offered.push_back(NakiType::AnKan);
        return offered;
    }
    if (!GetKaKanCombination(teHai, &hai, furo).empty()) offered.push_back(NakiType::KaKan);
    if (furo.size() <= 3 && !GetAnKanCombination(teHai, &hai, false).empty()) offered.push_back(NakiType::AnKan);
    return offered;
}

bool TableSeat::IsReach(int shanten) {
    const MatchState& match = table.match;
    if (shanten > 0 || !IsMenzen()) return false;
    if (!CanFuritenReach() && FuritenReachCheck(match, *this).empty()) return false;
    const char* refusal = nullptr;
    if (match.turn <= 3)  // also with three players, who at 3 would draw once more
        refusal = "自分のツモ番がないため\nリーチできません";
    else if (point < 1000 && match.settingValues.IsOn(SettingType::PointMinus))
        refusal = "リーチするための点数が足りません";
    if (refusal && IsUser()) table.Toast(refusal);
    return !refusal;
}

// The discards that leave the hand ready. Whoever sits here in a replay may hold back where the one who declared did
// not.
HaiList TableSeat::ReachDahai() const {
    return CanFuritenReach() || table.Replaying() ? GetReachMoveAble(GetAllTeHai(), furo)
                                                  : FuritenReachCheck(table.match, *this);
}

// In riichi a closed kan must not change how the hand can be read: the four tiles are a triplet and the drawn one in
// every ready reading, never part of a run or a single pair.
bool TableSeat::IsAnkanInReach(const HaiData& hai) const {
    if (furo.size() >= 4 || std::ranges::count(teHai, hai.id, &HaiData::id) != 3) return false;
    const auto readings = GetAllMentsuPaturn(teHai, furo, CombSearchType::Full, 0);
    return std::ranges::all_of(readings, [&](const MentsuCombination& reading) {
        if (reading.GetShanten() != 0) return true;
        int pairs = 0;
        const auto fits = [&](const Mentsu& meld) {
            if (std::ranges::none_of(meld.HaiList(), [&](const HaiData* tile) { return tile->id == hai.id; }))
                return true;
            pairs += meld.Is(MentsuType::Toitsu);
            return meld.Is(MentsuType::Kotsu) || meld.Is(MentsuType::Kantsu) || meld.Is(MentsuType::Toitsu);
        };
        return std::ranges::all_of(reading.mentsuList, fits) && std::ranges::all_of(reading.mentsuKouhoList, fits) &&
               pairs != 1;
    });
}

// Without those after which every tile left would be a forbidden swap.
MentsuList TableSeat::ChiCandidates(HaiData& hai) const {
    MentsuList found = GetChiCombination(teHai, hai, true);
    if (IsKuikae())
        std::erase_if(found, [&](const Mentsu& run) {
            const std::vector<int> forbidden = GetKuikaeFixHaiIds(hai, run);
            return std::ranges::all_of(teHai, [&](HaiData* tile) {
                return std::ranges::count(forbidden, tile->id) || std::ranges::count(run.HaiList(), tile);
            });
        });
    return found;
}

std::vector<NakiType> TableSeat::IsNaki_AfterDaHai(HaiData& hai, int who) {
    const MatchState& match = table.match;
    std::vector<NakiType> offered;
    if (reach || match.turn <= 0 || furo.size() >= 4) return offered;
    const char* refusal = nullptr;
    const auto same = std::ranges::count(teHai, hai.id, &HaiData::id);
    if (same >= 3 && match.DoraAble()) offered.push_back(NakiType::DaiMinKan);
    if (same >= 2) {
        if (!IsKuikae() || same < std::ssize(teHai))
            offered.push_back(NakiType::Pon);
        else
            refusal = "喰い替えで打牌できなくなるため、\nポンできません";
    }
    if (!match.IsSanmaMode() && who == 2 && !GetChiCombination(teHai, hai, false).empty()) {
        if (!ChiCandidates(hai).empty())
            offered.push_back(NakiType::Chi);
        else
            refusal = "喰い替えで打牌できなくなるため、\nチーできません";
    }
    if (refusal && IsUser() && !SkipsCalls()) table.Toast(refusal);
    return offered;
}

bool TableSeat::IsRon(HaiData& hai) {
    HaiList all = teHai;
    all.push_back(&hai);
    if (GetBestShantenAll(all, furo) >= 0) return false;  // counting is faster than judging
    const rules::Hora hora = IsHora(table.match, *this, teHai, &hai, AgariType::Ron);
    if (hora) {
        bestTensuInfo = std::make_shared<TensuInfo>(*hora.tensuInfo);
    } else if (*hora.error) {
        doujunFuritenFlag = true;
        if (reach) table.match.playLog.push_back({PlayLogType::RonReachImpossible, &hai, this});
        if (IsUser()) table.Toast(hora.error);
    }
    return bool(hora);
}

}  // namespace table
