#include "economy/challenges/challenge_set.h"

#include <fmt/format.h>

#include <algorithm>

#include "data/reading.h"
#include "data/time_text.h"
#include "ui/main_manager.h"

namespace economy {

const PeriodTraits& TraitsOf(Period period) {
    static constexpr PeriodTraits traits[] = {
        {"デイリー", "デイリーミッション", &data::SaveData::dailyChallengeData, true,
         [](float rest) { return data::ClockText(rest); }},
        {"ウィークリー", "ウィークリーミッション", &data::SaveData::weeklyChallengeData, false,
         ui::MainManager::GetRestTimeString},
    };
    return traits[std::size_t(period)];
}

Reward Boosted(Reward reward, Period period) {
    if (TraitsOf(period).boostsAnyReward || reward.type == RewardType::BattlePassRate)
        reward.amount = data::Sum(reward.amount, reward.amount);
    return reward;
}

ChallengeSet::ChallengeSet(data::Saved<std::string>& progressText, Slots dealt, bool isNew, double endsAt)
    : stored(progressText), slots(std::move(dealt)), renewed(isNew), endTime(endsAt) {
    const auto records = ReadFrontData(renewed ? "" : stored.Get());
    Change([&records](Challenge& challenge) {
        const auto record = std::ranges::find(records, challenge.id, &DailyChallengeFrontData::id);
        if (record == records.end()) return;
        challenge.progress = record->progress;
        challenge.playCount = record->playCount;
    });
}

std::optional<std::size_t> ChallengeSet::SlotOf(int id) const {
    for (std::size_t slot = 0; slot < slots.size(); slot++)
        if (slots[slot] && slots[slot]->id == id) return slot;
    return {};
}

bool ChallengeSet::IsCompleteContaion() const {
    return std::ranges::any_of(slots, [](const auto& slot) { return slot && slot->IsClear(); });
}

bool ChallengeSet::IsAllClear() const {
    return std::ranges::all_of(slots, [](const auto& slot) { return !slot || slot->IsClear(); });
}

void ChallengeSet::Change(const std::function<void(Challenge&)>& each) {
    for (auto& slot : slots)
        if (slot) each(*slot);
    Save();
}

void ChallengeSet::Replace(int id, std::optional<Challenge> with) {
    if (const auto slot = SlotOf(id)) slots[*slot] = std::move(with);
    Save();
}

void ChallengeSet::Save() {
    std::vector<DailyChallengeFrontData> records;
    for (const auto& slot : slots)
        if (slot) records.push_back({slot->id, slot->progress, slot->playCount});
    stored = ToText(records);
}

}  // namespace economy
