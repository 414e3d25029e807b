#pragma once

#include "wire/sales.h"
#include "wire/values.h"

// The monthly tournament. Its rankings are in wire/rankings.h.
namespace wire {

// The season of one match length. It is no array of its own: its keys lie among those of the reply.
struct GetsureiKaiJsonData {
    int eventId = 0;
    TimeSpan restTime{};
    int ticket = 0;
    int dailyTicket = 0;
    Text startDateTime;
    Text endDateTime;
    int kyokuMin = 0;
    int getTicket = 0;
    int pt = -1;
    int lpt = -1;
    int lc = 0;
    std::optional<MstSaleDto> sale;

    void SeasonKeys(auto& keys) {
        keys(eventId, restTime, ticket, dailyTicket, startDateTime, endDateTime, kyokuMin, getTicket, pt, lpt, lc,
             sale);
    }
};

struct GetsureiKaiJson {
    Text error;
    GetsureiKaiJsonData TofuData;
    GetsureiKaiJsonData HanchanData;
    int ban = 0;
    int ban_name_check = 0;

    void Keys(auto& keys) {
        keys(error);
        TofuData.SeasonKeys(keys);
        HanchanData.SeasonKeys(keys);
        keys(ban, ban_name_check);
    }
};

struct TblUserGetsureiKaiDto {
    int user_id = 0;
    int rank = 0;
    int kyoku = 0;
    int total_rank = 0;
    int total_kyoku = 0;
    int total_tensu = 0;
    int total_top = 0;
    int total_hora = 0;
    int total_hoju = 0;
    int total_reach = 0;
    int total_second = 0;
    int total_battle_count = 0;
    int total_hora_tensu = 0;
    int total_mangan = 0;
    int total_haneman = 0;
    int total_baiman = 0;
    int total_sanbaiman = 0;
    int total_kazoeyakuman = 0;
    int total_yakuman = 0;
    int max_winning = 0;
    float average_top = 0;
    float average_rentai = 0;
    float average_rank = 0;
    float average_tensu = 0;
    float average_hora = 0;

    void Keys(auto& keys) {
        keys(user_id, rank, kyoku, total_rank, total_kyoku, total_tensu, total_top, total_hora, total_hoju, total_reach,
             total_second, total_battle_count, total_hora_tensu, total_mangan, total_haneman, total_baiman,
             total_sanbaiman, total_kazoeyakuman, total_yakuman, max_winning, average_top, average_rentai, average_rank,
             average_tensu, average_hora);
    }
};

struct UserGetsureiKaiJson {
    Text error;
    std::optional<TblUserGetsureiKaiDto> userGetsureiKai = TblUserGetsureiKaiDto();
    int rate = 0;
    int grade = 0;
    List<int> rankInList = List<int>::Empty();

    void Keys(auto& keys) { keys(error, userGetsureiKai, rate, grade, rankInList); }
};

struct OneKyokuRankJson {
    Text error;
    float a_rank = 0;
    float a_tensu = 0;
    float m_rank = 0;
    float m_tensu = 0;

    void Keys(auto& keys) { keys(error, a_rank, a_tensu, m_rank, m_tensu); }
};

}  // namespace wire
