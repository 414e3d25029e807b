#include "server/feature.h"
#include "server/season.h"
#include "wire/battle_pass.h"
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

                {BattlePass::GetSeasonData, GetSeasonData},
                {BattlePass::GetReward},
                {Online::GetOnlineBattlePassRanking},
                {Online::GetOnlineBattlePassRankingFirst},
            }};
}

}  // namespace server
