/*
 * Decides whether a player who comes home from a match should be offered a membership or the pass.
 * SetShukyokuData notes the result when the match is settled, and OnlineHomeCheck uses that note
 * up and returns the offers that are due. How often and when each kind was last offered is kept in
 * the preferences, one record per kind, so the limits hold across restarts. SendInductionHistory
 * then reports to the server what became of an offer.
 */
#include "economy/shop/induction.h"

#include <fmt/format.h>

#include "data/reading.h"
#include "economy/membership/vip_util.h"
#include "economy/pass/held_pass.h"
#include "engine/version.h"
#include "net/balances.h"
#include "net/general.h"
#include "net/player.h"
#include "net/post.h"
#include "online/home/home.h"
#include "online/session.h"
#include "ui/main_manager.h"
#include "wire/sales.h"
#include "wire/string_format.h"

namespace economy {

using data::GameType;

namespace {

const char* KeyOf(InductionType type) {
    return type == InductionType::Vip ? "VipInductionDataSave" : "BattlePassInductionDataSave";
}

// Nothing stored and a text that cannot be read both end as an empty record, the latter with a
// warning. The count then starts again from 0.
wire::InductionData GetInductionData(const engine::Preferences& store, InductionType type) {
    const std::string text = store.GetString(KeyOf(type));
    if (text.empty()) return {};
    std::string problem;
    const auto record = wire::StringFormat::Deserialize<wire::InductionData>(text, &problem);
    if (!record) engine::LogWarning(fmt::format("{}: {}", KeyOf(type), problem));
    return wire::OrEmpty(record);
}

void SetInductionData(engine::Preferences& store, InductionType type, const wire::InductionData& record) {
    store.SetString(KeyOf(type), wire::StringFormat::Serialize(record));
    store.Flush();
}

}  // namespace

// The flag is read and cleared in one step, so a match played with coins is noted once. Without
// the flag, an earlier note that is still waiting stays as it is.
void InductionManager::SetShukyokuData(int rank, GameType gameType) {
    if (std::exchange(GetStage().Shared<online::HomePlugs>().LastPlayUseCoin, false))
        lastShukyokuData = {rank, gameType};
}

std::vector<Induction> InductionManager::OnlineHomeCheck() {
    constexpr int MostInASeason = 2;
    constexpr std::chrono::days Pause{7};

    const auto& season = online::HeldSeason(*this);
    if (!lastShukyokuData || !season) return {};
    // Taken out only once a season is held, so that an early check does not lose the note. From
    // here on it is used up, whatever the outcome.
    const auto [rank, gameType] = *std::exchange(lastShukyokuData, std::nullopt);
    const wire::OnlineJsonData* block = season->Get(gameType);
    const auto serverTime = GetStage().Shared<ui::MainManager>().ServerTime();
    if (!block || !serverTime) return {};
    const wire::UtcTime now(serverTime->time_since_epoch());

    std::vector<Induction> due;
    for (const InductionType type : {InductionType::Vip, InductionType::BattlePass}) {
        if (!Concerns(type, gameType)) continue;
        const wire::InductionData last = GetInductionData(*GetStage().preferences, type);
        // The count belongs to one event and starts at 0 when the id changes. The time of the last
        // offer is compared whatever the event, so the pause also holds across a change of season.
        const int count = last.eventId == block->eventId ? last.eventIdCount : 0;
        const std::optional<ConditionType> condition = ConditionFor(type, rank, gameType);
        // After an offer on the 10th, the 17th at the same hour is still too early, and any moment
        // later will do. Counts of 0 and 1 pass, 2 does not.
        if (last.lastOpenDataTime >= now - Pause || count >= MostInASeason || !condition) continue;
        // Written before the dialog opens, so an offer counts as shown as soon as it is returned.
        SetInductionData(*GetStage().preferences, type, {block->eventId, count + 1, now});
        due.push_back({type, *condition, gameType});
    }
    return due;
}

// Needs a held season, which OnlineHomeCheck has made sure of. The pass is offered while it is
// active and not paid for; a membership only to players whose present room has the id 4 and who
// have none for this game type.
bool InductionManager::Concerns(InductionType type, GameType gameType) const {
    if (type == InductionType::BattlePass) return PassOf(*this).IsActive() && !PassOf(*this).IsPaid();
    constexpr int FirstPaidRoom = 4;
    const wire::MstRoomDto* room = online::HeldSeason(*this)->GetNowRoom(gameType);
    return room && room->id == FirstPaidRoom && !VipUtil::IsVip(*this, gameType);
}

std::optional<ConditionType> InductionManager::ConditionFor(InductionType type, int rank, GameType gameType) const {
    constexpr int FewCoins = 100;
    const online::Season& season = *online::HeldSeason(*this);
    // An unknown balance is taken as 100, which is not below the limit, so it does not pass for a
    // shortage.
    const int coins = net::BalancesOf(*this).Get(wire::RewardType::Coin).value_or(FewCoins);
    // The position in this array becomes the ConditionType, so the order must match that enum.
    const bool holds[] = {coins < FewCoins && season.Get(gameType)->dailyTicket <= 0, rank <= 1, rank <= 2};

    const net::FeatureSettings& features = GetStage().Shared<net::General>().Features();
    const auto enabled = data::Split(type == InductionType::Vip ? features.vipInduction : features.battlePassInduction,
                                     ",", std::size(holds) + 1);
    // The setting is a list of switches, and the first that is on and holds wins. With 0,1,1 a
    // rank of 1 gives condition 1 and a rank of 2 gives condition 2. Entries missing from a short
    // list count as off.
    for (std::size_t i = 0; i < std::min(enabled.size(), std::size(holds)); i++)
        if (enabled[i] == "1" && holds[i]) return ConditionType(i);
    return {};
}

void SendInductionHistory(const engine::Actor& by, Induction prompt, InductionStep step) {
    engine::Stage& stage = by.GetStage();
    const bool vip = prompt.type == InductionType::Vip;
    net::Form form{{"generateId", net::PlayerId(by)}, {"ver", engine::programVersion}};
    if (vip) {
        const auto& season = stage.Shared<online::Session>().OnlineJsonData;
        // The report on a membership carries the player's rate, so without a season or this game
        // type nothing is sent. The one on the pass needs no rate and goes out regardless.
        if (!season || !season->Get(prompt.gameType)) return;
        form.emplace_back("rate", season->Get(prompt.gameType)->rate);
    }
    form.insert(form.end(), {{"hanchan", prompt.gameType}, {"type", prompt.condition}, {"action_num", step}});
    net::Post(stage, vip ? api::History::InsertOfferSubscription : api::History::InsertOfferBattlePass, form,
              [vip](auto reply) {
                  engine::LogDebug(fmt::format("Send{}InductionHistory {}", vip ? "Vip" : "BattlePass",
                                               reply ? "success" : "error"));
              });
}

}  // namespace economy
