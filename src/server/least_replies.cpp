#include "server/feature.h"
#include "server/season.h"
#include "wire/battle_pass.h"
#include "wire/challenges.h"
#include "wire/icons.h"
#include "wire/notices.h"
#include "wire/rankings.h"
#include "wire/replays.h"
#include "wire/tickets.h"

// Functions that keep nothing: each answers the least that its callers accept.
namespace server {
namespace {

// Season 0 says that there is no pass.
wire::BattlePassJson GetSeasonData(Call& call) {
    return {.userData = wire::BattlePassSeasonUserDataDto(),
            .battlePassSeasonData = wire::BattlePassSeasonDto{.endDateTimeSpan = Season::At(call.LocalNow()).rest}};
}

// A set without challenges.
template <class Record>
Record NoChallenges(Call&) {
    Record reply;
    reply.d.emplace();
    reply.restTime = std::chrono::days(1);
    return reply;
}

wire::CoinJson GetLoginBonus(Call&) { return {.icon = 1, .degree = 1}; }

}  // namespace

Feature LeastReplies() {
    using namespace api;
    constexpr Caller Anyone = Caller::Anyone;
    return {.functions = {
                {User::UpdateDefaultSetting},
                {User::UpdateTutorialProgress},
                {InstallReferrer::Register},
                {FeedBack::Send},

                {History::InsertKyokuResultNewNew},
                {History::InsertFrontErrorHistory},

                {Ad::InsertAdvertisingId, Anyone},

                {Online::SetMailAddress},

                {Coin::GetLoginBonus, GetLoginBonus},
                {BattlePass::GetSeasonData, GetSeasonData},
                {BattlePass::GetReward},
                {Online::GetOnlineBattlePassRanking},
                {Online::GetOnlineBattlePassRankingFirst},
                {DailyChallenge::GetDailyChallengeBattlePass, NoChallenges<wire::DailyChallengeBattlePassJson>},
                {DailyChallenge::ExchangeBattlePass},
                {DailyChallenge::ClearBattlePass},
                {DailyChallenge::GetWeeklyChallenge, NoChallenges<wire::WeeklyChallengeJson>},
                {DailyChallenge::ClearWeekly},
            }};
}

}  // namespace server
