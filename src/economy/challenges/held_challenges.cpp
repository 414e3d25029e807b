#include "economy/challenges/held_challenges.h"

#include <algorithm>

#include "data/reading.h"
#include "economy/pass/held_pass.h"
#include "economy/reward_view.h"
#include "net/player.h"
#include "net/post.h"
#include "ui/main_manager.h"
#include "ui/shell.h"

namespace economy {
namespace {

namespace calls = api::DailyChallenge;
using data::DailyChallengeType;

constexpr int MstIdMax = 31;

Challenge Checked(Challenge challenge) {
    const auto unknown = [](Reward reward) { return RewardName(reward.type).empty(); };
    if (std::erase_if(challenge.rewards, unknown) > 0 || challenge.GetTitle().empty())
        engine::LogInfo("The kind or a reward of challenge " + std::to_string(challenge.id) + " is unknown");
    return challenge;
}

Challenge ChallengeOf(const wire::MstDailyChallengeDtoSmall& row) {
    return Checked({row.id, DailyChallengeType(row.ct), row.cn, {{RewardType(row.rt), row.rn}}});
}

Challenge ChallengeOf(const wire::MstWeeklyChallengeDtoSmall& row) {
    const Reward first{RewardType(row.rt), row.rn}, second{RewardType(row.rt_2), row.rn_2};
    return Checked({row.id, DailyChallengeType(row.ct), row.cn, {first, second}});
}

DailyChanges ChangesOf(const wire::DailyChallengeBattlePassJson& reply) {
    if (!reply.d) return {};
    return {reply.d->e, reply.dailyFreeChangeMax, reply.dailyVideoChangeMax};
}

}  // namespace

void HeldChallenges::OnCreated() {
    ui::StoreOf(*this).features.challenges = this;
    // What is held would be stored over the progress that has just come.
    GetStage().Shared<ui::Shell>().restored.Subscribe(*this, [this] {
        for (auto& set : sets) set.reset();
    });
}

// --- Calls

void HeldChallenges::Accept(Period period, const auto& reply) {
    const auto set = wire::OrEmpty(reply.d);
    const int ids[ChallengeCount] = {set.c1, set.c2, set.c3};
    ChallengeSet::Slots slots;
    for (std::size_t slot = 0; slot < ChallengeCount; slot++) {
        const auto row = std::ranges::find(reply.m, ids[slot], [](const auto& one) { return one.id; });
        if (row != reply.m.end()) slots[slot] = ChallengeOf(*row);
    }
    Held(period).emplace(ui::SaveDataOf(*this).*TraitsOf(period).stored, std::move(slots), reply.f == 1,
                         GetClock().Uptime() + wire::TotalSeconds(reply.restTime));
}

void HeldChallenges::Load(std::function<void(bool)> finish) {
    const net::Form form = net::PlayerForm(*this, {{"mstId", MstIdMax}});
    const auto acceptWeekly = [this, finish](const std::optional<wire::WeeklyChallengeJson>& reply) {
        if (!reply) return finish(false);
        Accept(Period::Weekly, *reply);
        weeklyOffer = wire::OrEmpty(reply->ud).mstSaleWeeklyDto;
        finish(true);
    };
    net::Post(*this, calls::GetDailyChallengeBattlePass, form, [=, this](const auto& reply) {
        if (!reply) return finish(false);
        Accept(Period::Daily, *reply);
        changes = ChangesOf(*reply);
        net::Post(*this, calls::GetWeeklyChallenge, form, acceptWeekly);
    });
}

void HeldChallenges::Exchange(int id, bool useVideo, Changed finish) {
    auto& daily = Held(Period::Daily);
    const auto slot = daily ? daily->SlotOf(id) : std::nullopt;
    if (!slot) return finish({});
    const net::Form form =
        net::PlayerForm(*this, {{"c_no", *slot + 1}, {"mstId", MstIdMax}, {"use_video", int(useVideo)}});
    net::Post(*this, calls::ExchangeBattlePass, form, [=, this, &daily](const auto& reply) {
        if (!reply || !reply->e || !daily) return finish({});
        daily->Replace(id, ChallengeOf(*reply->e));
        if (reply->d) changes.used = reply->d->e;
        finish(ChangesOf(*reply));
    });
}

void HeldChallenges::Clear(Period period, int id, Paid finish) {
    const auto slot = Of(period) ? Of(period)->SlotOf(id) : std::nullopt;
    if (!slot) return finish({});
    const Challenge claimed = *Of(period)->GetSlots()[*slot];
    const net::Form form = net::PlayerForm(*this, {{"c_no", *slot + 1}, {"c_num", claimed.playCount}});
    const auto lost = [this, finish] {
        GetStage().Shared<HeldPass>().GetSeasonTime.reset();  // the server may have paid its points all the same
        finish({});
    };
    if (period == Period::Daily)
        return net::Post(*this, calls::ClearBattlePass, form, [=, this](const auto& reply) {
            if (!reply || !reply->ud) return lost();
            finish(Pay(period, claimed, reply->rpUp > 0, reply->ud));
        });
    net::Post(*this, calls::ClearWeekly, form, [=, this](const auto& reply) {
        if (!reply || !reply->ud) return lost();
        weeklyOffer = reply->ud->mstSaleWeeklyDto;
        finish(Pay(period, claimed, reply->rpUp > 0, reply->ud->battlePassData));
    });
}

std::vector<Reward> HeldChallenges::Pay(Period period, const Challenge& claimed, bool boosted,
                                        const std::optional<wire::BattlePassSeasonUserDataDto>& passState) {
    if (auto& set = Held(period)) set->Replace(claimed.id, {});
    auto& pass = GetStage().Shared<HeldPass>();
    pass.SetUserData(passState);
    auto& tickets = ui::SaveDataOf(*this).getsureiKaiTicket;
    std::vector<Reward> paid = claimed.rewards;
    for (Reward& reward : paid) {
        if (boosted) reward = Boosted(reward, period);
        WalletOf(*this).Grant(reward, {RewardType::Coin, RewardType::Ticket});
        if (reward.type == RewardType::Ticket) tickets = data::Sum(tickets, reward.amount);
        if (reward.type == RewardType::BattlePassRate && passState && pass.IsActive())
            pass.pointsGained.Send(reward.amount);
    }
    return paid;
}

// --- Progress

void HeldChallenges::ChangeAll(const std::function<void(Challenge&)>& each) {
    for (auto& set : sets)
        if (set) set->Change(each);
}

void HeldChallenges::MatchStarts(bool lastWasAbandoned) {
    ChangeAll([](Challenge& challenge) { challenge.playCount = data::Sum(challenge.playCount, 1); });
    if (lastWasAbandoned) Restart([](int type, int) { return IsStreak(DailyChallengeType(type)); });
}

void HeldChallenges::Advance(const std::function<bool(int, int)>& accepts) {
    ChangeAll([&accepts](Challenge& challenge) {
        if (accepts(int(challenge.challengeType), challenge.number))
            challenge.progress = data::Sum(challenge.progress, 1);
    });
}

void HeldChallenges::Restart(const std::function<bool(int, int)>& accepts) {
    ChangeAll([&accepts](Challenge& challenge) {
        if (!challenge.IsClear() && accepts(int(challenge.challengeType), challenge.number)) challenge.progress = 0;
    });
}

void HeldChallenges::FinishWeekly() {
    if (auto& weekly = Held(Period::Weekly))
        weekly->Change([](Challenge& challenge) { challenge.progress = challenge.ProgressMax(); });
}

}  // namespace economy
