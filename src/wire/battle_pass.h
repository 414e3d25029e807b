#pragma once

#include "wire/values.h"

// The season pass.
namespace wire {

struct BattlePassSeasonUserDataDto {
    int season_id = 0;  // 0 or less: there is no season
    int rate = 0;       // pass points
    int paid = 0;

    void Keys(auto& keys) { keys(season_id, rate, paid); }
};

struct BattlePassRewardDto {
    int id = 0;
    int season_id = 0;
    int paid = 0;  // above 0: on the paid track
    int get_level = 0;
    int item_type = 0;  // reward type
    int item_volume = 0;

    void Keys(auto& keys) { keys(id, season_id, paid, get_level, item_type, item_volume); }
};

// A reward that has been taken.
struct BattlePassGetRewardDto {
    int reward_id = 0;

    void Keys(auto& keys) { keys(reward_id); }
};

struct BattlePassMstLevelDto {
    int season_id = 0;
    int battlepass_level = 0;
    int reach_rate = 0;  // the pass points that it takes
    int additional = 0;  // above 0: beyond the regular levels

    void Keys(auto& keys) { keys(season_id, battlepass_level, reach_rate, additional); }
};

struct BattlePassSeasonDto {
    int id = 0;
    Text name;
    Text endDateTime;  // to be shown as it is
    TimeSpan endDateTimeSpan{};
    List<Text> names;
    int continuation_reward = 0;  // pass points for buying the pass again

    void Keys(auto& keys) { keys(id, name, endDateTime, endDateTimeSpan, names, continuation_reward); }
};

enum class BattlePassRateGetType { Join = 1, Win, Winning, DailyChallenge, Paid, ContinuePass };

// Pass points gained from one cause.
struct BattlePassRateGetDto {
    BattlePassRateGetType type{};
    int get_rate = 0;

    void Keys(auto& keys) { keys(type, get_rate); }
};

struct BattlePassJson {
    Text error;
    std::optional<BattlePassSeasonUserDataDto> userData;
    List<BattlePassRewardDto> battlePassRewardList;
    List<BattlePassGetRewardDto> battlePassGetRewardList;
    List<BattlePassMstLevelDto> battlePassMstLevelList;
    std::optional<BattlePassSeasonDto> battlePassSeasonData;
    List<BattlePassRewardDto> getOldSeasonReward;
    List<BattlePassRewardDto> getOldSeasonRewardAdditional;
    float videoMagnification = 1.2f;

    // Not on the wire.
    RestData restData;

    void Keys(auto& keys) {
        keys(error, userData, battlePassRewardList, battlePassGetRewardList, battlePassMstLevelList,
             battlePassSeasonData, getOldSeasonReward, getOldSeasonRewardAdditional, videoMagnification);
    }
};

struct BattlePassRewardJson {
    Text error;
    std::optional<BattlePassRewardDto> getReward;

    void Keys(auto& keys) { keys(error, getReward); }
};

struct BattlePassUserJson {
    Text error;
    std::optional<BattlePassSeasonUserDataDto> userData;

    void Keys(auto& keys) { keys(error, userData); }
};

}  // namespace wire
