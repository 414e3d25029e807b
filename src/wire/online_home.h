#pragma once

#include "wire/battle_pass.h"
#include "wire/sales.h"
#include "wire/tickets.h"
#include "wire/values.h"

// All that the online home shows, in one reply. Time spans are what was left when it was sent.
namespace wire {

struct MstGradeDto {
    int id = 0;
    int active = 0;
    int need = 0;  // grade points
    int p1 = 0;    // change of grade points by final rank
    int p2 = 0;
    int p3 = 0;
    int p4 = 0;

    // Not on the wire.
    Text name;

    void Keys(auto& keys) { keys(id, active, need, p1, p2, p3, p4); }
};

struct MstRoomDto {
    int id = 0;
    int active = 0;
    Text name;
    Text des;
    int rate = 0;  // conditions of entry
    int grade = 0;
    int need_coin = 0;
    int server_no = 0;  // of its hub
    int is_or = 0;      // 1: one of the two conditions is enough

    void Keys(auto& keys) { keys(id, active, name, des, rate, grade, need_coin, server_no, is_or); }
};

struct MstPlayIncentiveDto {
    int num = 0;
    int type = 0;
    int volume = 0;

    void Keys(auto& keys) { keys(num, type, volume); }
};

struct MstEventDto {
    int id = 0;
    int active = 0;
    int event_type = 0;
    int reward_number1 = 0;  // by rank
    int reward_number2 = 0;
    int reward_number3 = 0;
    int reward_number4 = 0;
    int reward_number5 = 0;
    int reward_join = 0;

    void Keys(auto& keys) {
        keys(id, active, event_type, reward_number1, reward_number2, reward_number3, reward_number4, reward_number5,
             reward_join);
    }
};

struct EventDto {
    std::optional<MstEventDto> nowEventDto;
    std::optional<MstEventDto> rewardEventDto;  // the one before
    TimeSpan end_timespan{};
    int reward_coin_value = 0;  // received for the one before

    void Keys(auto& keys) { keys(nowEventDto, rewardEventDto, end_timespan, reward_coin_value); }
};

struct MagnificationEventDto {
    int id = 0;  // above 0 while multipliers are offered
    TimeSpan magnificationEndTime{};

    void Keys(auto& keys) { keys(id, magnificationEndTime); }
};

struct MstMagnicationDto {
    int type = 0;  // the game type
    int bet = 0;
    int coin_1 = 0;  // paid by final rank
    int coin_2 = 0;
    int coin_3 = 0;
    int coin_4 = 0;
    int rate = 0;  // the multiplier in percent

    // Not on the wire.
    bool isDummyData = false;

    void Keys(auto& keys) { keys(type, bet, coin_1, coin_2, coin_3, coin_4, rate); }
};

// The last multipliers that came, as the device keeps them.
struct MstMagnificationDatas {
    List<MstMagnicationDto> list;

    void Keys(auto& keys) { keys(list); }
};

struct MstSubscriptionContinuationDto {
    int reward_num = 0;
    int reward_type = 0;
    int value = 0;

    void Keys(auto& keys) { keys(reward_num, reward_type, value); }
};

// The season of one game type. It is no array of its own: its keys lie among those of the reply.
struct OnlineJsonData {
    int eventId = 0;  // above 0 while a season runs
    TimeSpan restTime{};
    Text startDateTime;
    Text endDateTime;
    int kyoku = 0;
    int kyokuMin = 0;
    int dailyTicket = 0;
    int rate = 0;
    int grade = 0;
    List<MstGradeDto> mstGradeDtoList;
    List<MstRoomDto> mstRoomDtoList;
    int pt = -1;
    int lpt = -1;
    int lc = 0;
    List<MstPlayIncentiveDto> inceList;
    int getInce = 0;
    int vip = 0;  // travels apart from the others

    void SeasonKeys(auto& keys) {
        keys(eventId, restTime, startDateTime, endDateTime, kyoku, kyokuMin, dailyTicket, rate, grade, mstGradeDtoList,
             mstRoomDtoList, pt, lpt, lc, inceList, getInce);
    }
};

struct OnlineJson {
    Text error;
    int coin = 0;
    Text name;
    OnlineJsonData TofuData;
    OnlineJsonData HanchanData;
    OnlineJsonData HanchanSanmaData;
    std::optional<MstSaleDto> sale;
    int server_no = 0;         // above 0: the hub that still holds a match of the player
    int server_no_result = 0;  // above 0: the hub that holds an unread result
    int friendServerNo = 0;
    float daily_coin_video = 0;
    std::optional<TimeTicketDto> timeTicket;
    List<BattlePassRateGetDto> battlePassGetRates;
    std::optional<MagnificationEventDto> magnificationEvent;
    List<MstMagnicationDto> mstMagnications;
    List<int> vipBonusValue;
    std::optional<MstSaleBattlePassDto> sale_battlepass;
    std::optional<MstSaleGrade> sale_grade;
    std::optional<TblUserPiggyBankDto> piggyBankDto;
    List<MstSubscriptionContinuationDto> subscContinuation;
    List<MstSubscriptionContinuationDto> tonpuuSubscContinueRewrdList;
    List<MstSubscriptionContinuationDto> hanchanSubscContinueRewrdList;
    List<MstSubscriptionContinuationDto> sanmaSubscContinueRewrdList;
    std::optional<EventDto> mstEventDto;

    // Not on the wire.
    RestData restData;

    void Keys(auto& keys) {
        keys(error, coin, name);
        TofuData.SeasonKeys(keys);
        HanchanData.SeasonKeys(keys);
        keys(sale, server_no, server_no_result, friendServerNo, daily_coin_video, TofuData.vip, HanchanData.vip);
        HanchanSanmaData.SeasonKeys(keys);
        keys(HanchanSanmaData.vip, timeTicket, battlePassGetRates, magnificationEvent, mstMagnications, vipBonusValue,
             sale_battlepass, sale_grade, piggyBankDto, subscContinuation, tonpuuSubscContinueRewrdList,
             hanchanSubscContinueRewrdList, sanmaSubscContinueRewrdList, mstEventDto);
    }
};

}  // namespace wire
