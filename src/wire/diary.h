#pragma once

#include "wire/rankings.h"
#include "wire/values.h"

// What the server knows for the statistics and the diary.
namespace wire {

// Online statistics, as the texts in which statistics are transferred.
struct RecordJson {
    Text error;
    Text record;
    Text record_sanma;

    void Keys(auto& keys) { keys(error, record, record_sanma); }
};

struct CreateDiaryJson {
    Text error;
    Text getsureiKaiFirstDateTime;
    Text getsureiKaiHanchanFirstDateTime;
    Text freeGameFirstDateTime;
    Text freeGameHanchanFirstDateTime;
    Text freeGameSanmaHanchanFirstDateTime;

    void Keys(auto& keys) {
        keys(error, getsureiKaiFirstDateTime, getsureiKaiHanchanFirstDateTime, freeGameFirstDateTime,
             freeGameHanchanFirstDateTime, freeGameSanmaHanchanFirstDateTime);
    }
};

// One page for each event that was asked for.
struct SpecialRankingJson {
    Text error;
    List<GetsureiKaiRankingJson> getsureiKai = List<GetsureiKaiRankingJson>::Empty();
    List<GetsureiKaiRankingJson> getsureiKaiHanchan = List<GetsureiKaiRankingJson>::Empty();
    List<OnlineRankingJson> onlineRanking = List<OnlineRankingJson>::Empty();
    List<OnlineRankingJson> onlineRankingHanchan = List<OnlineRankingJson>::Empty();
    List<OnlineRankingJson> onlineRankingSanmaHanchan = List<OnlineRankingJson>::Empty();

    void Keys(auto& keys) {
        keys(error, getsureiKai, getsureiKaiHanchan, onlineRanking, onlineRankingHanchan, onlineRankingSanmaHanchan);
    }
};

}  // namespace wire
