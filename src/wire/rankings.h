#pragma once

#include "wire/values.h"

// Pages of the rankings. Rows come in the order of their ranks; `myRank` is 0 or less for a player without one.
namespace wire {

struct MstPickUpRankingDto {
    int event_id = 0;
    int mode = 0;
    int pick_up = 0;  // the type of ranking that counts for the rewards

    void Keys(auto& keys) { keys(event_id, mode, pick_up); }
};

struct MstPickUpRankingRewardSmall {
    int r = 0;   // the worst rank that gets it
    int rt = 0;  // reward type
    int rn = 0;  // amount

    void Keys(auto& keys) { keys(r, rt, rn); }
};

struct UserData {
    int np = -1;
    int gt = -1;
    int rp = -1;
    int t = -1;
    int c = -1;

    void Keys(auto& keys) { keys(np, gt, rp, t, c); }
};

struct MstPickUpRankingRewardJson {
    List<MstPickUpRankingRewardSmall> prl = List<MstPickUpRankingRewardSmall>::Empty();  // best rank first
    std::optional<MstPickUpRankingRewardSmall> pr;                                       // what the player has won
    std::optional<UserData> ud;

    void Keys(auto& keys) { keys(prl, pr, ud); }
};

struct OnlineRankingDto {
    int userId = 0;
    Text name;
    int icon = 0;
    float rate = 0;
    int grade = 0;
    int kyoku = 0;
    int winning = 0;  // the longest run of wins
    int total_top = 0;
    int total_tensu = 0;
    int total_mangan = 0;
    int total_haneman = 0;
    int total_baiman = 0;
    int total_sanbaiman = 0;
    int total_kazoeyakuman = 0;
    int total_yakuman = 0;
    float average_top = 0;
    float average_rentai = 0;
    float average_tensu = 0;
    float average_rank = 0;
    float average_hora = 0;
    int degree = 0;
    int paid_battlepass = 0;
    int hoju = 0;
    float average_hoju = 0;

    void Keys(auto& keys) {
        keys(userId, name, icon, rate, grade, kyoku, winning, total_top, total_tensu, total_mangan, total_haneman,
             total_baiman, total_sanbaiman, total_kazoeyakuman, total_yakuman, average_top, average_rentai,
             average_tensu, average_rank, average_hora, degree, paid_battlepass, hoju, average_hoju);
    }
};

struct OnlineRankingJson {
    using RankingDto = OnlineRankingDto;

    Text error;
    List<RankingDto> rankingDtoList = List<RankingDto>::Empty();
    std::optional<RankingDto> myRankingDto = RankingDto();
    int myRank = 0;
    std::optional<MstPickUpRankingRewardJson> pr = MstPickUpRankingRewardJson();
    std::optional<MstPickUpRankingDto> mstPickUpRankingDto;

    void Keys(auto& keys) { keys(error, rankingDtoList, myRankingDto, myRank, pr, mstPickUpRankingDto); }
};

struct OnlineBattlePassRankingFirstJson {
    Text error;
    List<OnlineRankingDto> rankingDtoList = List<OnlineRankingDto>::Empty();
    TimeSpan rankingCreateTimer = std::chrono::hours(120);  // until there is a ranking

    void Keys(auto& keys) { keys(error, rankingDtoList, rankingCreateTimer); }
};

struct EventRankingDto {
    int get_point = 0;
    Text name;
    int icon = 0;
    int degree = 0;
    int ranking_number = 0;
    int paid_battlepass = 0;

    void Keys(auto& keys) { keys(get_point, name, icon, degree, ranking_number, paid_battlepass); }
};

struct EventRankingJson {
    Text error;
    List<EventRankingDto> ranking_list = List<EventRankingDto>::Empty();
    std::optional<EventRankingDto> my_data;

    void Keys(auto& keys) { keys(error, ranking_list, my_data); }
};

struct GetsureiKaiRankingDto {
    int userId = 0;
    Text name;
    int icon = 0;
    float rankAverage = 0;
    int kyoku = 0;
    int totalTensu = 0;
    int winning = 0;
    int total_top = 0;
    int total_mangan = 0;
    int total_haneman = 0;
    int total_baiman = 0;
    int total_sanbaiman = 0;
    int total_kazoeyakuman = 0;
    int total_yakuman = 0;
    float average_top = 0;
    float average_rentai = 0;
    float average_tensu = 0;
    float average_hora = 0;
    int degree = 0;

    void Keys(auto& keys) {
        keys(userId, name, icon, rankAverage, kyoku, totalTensu, winning, total_top, total_mangan, total_haneman,
             total_baiman, total_sanbaiman, total_kazoeyakuman, total_yakuman, average_top, average_rentai,
             average_tensu, average_hora, degree);
    }
};

struct GetsureiKaiRankingJson {
    using RankingDto = GetsureiKaiRankingDto;

    Text error;
    List<RankingDto> rankingDtoList = List<RankingDto>::Empty();
    std::optional<RankingDto> myRankingDto = RankingDto();
    int myRank = 0;
    std::optional<MstPickUpRankingRewardJson> pr = MstPickUpRankingRewardJson();
    std::optional<MstPickUpRankingDto> mstPickUpRankingDto;

    void Keys(auto& keys) { keys(error, rankingDtoList, myRankingDto, myRank, pr, mstPickUpRankingDto); }
};

struct DebugRankingListDto {
    List<GetsureiKaiRankingDto> rankingDtoList;

    void Keys(auto& keys) { keys(rankingDtoList); }
};

struct DebugGetsureikaiCheckJson {
    Text error;
    int isRankingNumber = 0;
    int myRank = 0;
    List<int> iconRankingBugList = List<int>::Empty();
    List<DebugRankingListDto> rankingDtoList = List<DebugRankingListDto>::Empty();

    void Keys(auto& keys) { keys(error, isRankingNumber, myRank, iconRankingBugList, rankingDtoList); }
};

}  // namespace wire
