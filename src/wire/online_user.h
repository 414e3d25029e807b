#pragma once

#include "wire/values.h"

// Whether and how a player may play online, and anybody's online profile.
namespace wire {

struct OnlineUserDto {
    int coin = 0;
    int ban = 0;                 // above 0: barred from online play
    int ban_name_check = 0;      // above 0: must choose another name
    Text vip_tonpuu_datetime_s;  // when the membership ends, to be shown as it is
    Text vip_hanchan_datetime_s;
    Text vip_sanma_datetime_s;

    void Keys(auto& keys) {
        keys(coin, ban, ban_name_check, vip_tonpuu_datetime_s, vip_hanchan_datetime_s, vip_sanma_datetime_s);
    }
};

// A new player's days of free play.
struct GamePlayDataDto {
    TimeSpan restPlayTime{};
    int freeDayMax = 0;

    void Keys(auto& keys) { keys(restPlayTime, freeDayMax); }
};

struct OnlineUserJson {
    Text error;
    std::optional<OnlineUserDto> onlineUserDto;
    List<GamePlayDataDto> onlinePlayData;  // its position is the game type

    // Not on the wire.
    RestData restData;

    void Keys(auto& keys) { keys(error, onlineUserDto, onlinePlayData); }
};

struct TblUserOnlineDto {
    int user_id = 0;
    Text name;
    int icon = 0;
    float rate = 0;
    int grade = 0;
    int kyoku = 0;
    int total_rank = 0;
    int total_kyoku = 0;
    int total_tensu = 0;
    int total_top = 0;
    int total_second = 0;
    int total_rentai = 0;
    int total_hora = 0;
    int total_hora_tensu = 0;
    int total_mangan = 0;
    int total_haneman = 0;
    int total_baiman = 0;
    int total_sanbaiman = 0;
    int total_kazoeyakuman = 0;
    int total_yakuman = 0;
    int total_hoju = 0;
    int total_reach = 0;
    int max_winning = 0;
    float average_top = 0;
    float average_rentai = 0;
    float average_rank = 0;
    float average_tensu = 0;
    float average_hora = 0;
    int total_battle_count = 0;
    int degree = 0;
    int paid_battlepass = 0;

    void Keys(auto& keys) {
        keys(user_id, name, icon, rate, grade, kyoku, total_rank, total_kyoku, total_tensu, total_top, total_second,
             total_rentai, total_hora, total_hora_tensu, total_mangan, total_haneman, total_baiman, total_sanbaiman,
             total_kazoeyakuman, total_yakuman, total_hoju, total_reach, max_winning, average_top, average_rentai,
             average_rank, average_tensu, average_hora, total_battle_count, degree, paid_battlepass);
    }
};

struct UserOnlineJson {
    Text error;
    std::optional<TblUserOnlineDto> userOnline = TblUserOnlineDto();

    // Not on the wire.
    List<int> rankInList = List<int>::Empty();

    void Keys(auto& keys) { keys(error, userOnline); }
};

enum class ManagerType { Master, Period, Version, Maintenance, TitleLabel, TitleButton };

// A switch of online play. What it means follows from its type and its position among the rows of that type.
struct ManagerDto {
    bool active = false;
    ManagerType type = ManagerType::Master;
    Text value;
    Text start_time;  // a time of day, "9:30" or "9:30:00"
    Text end_time;

    void Keys(auto& keys) { keys(active, type, value, start_time, end_time); }
};

struct ManagerJson {
    Text error;
    List<ManagerDto> managementList;
    int punishmentSec = 0;  // for so long the player may not join
    int delaySec = 0;       // the same, where there is no punishment

    void Keys(auto& keys) { keys(error, managementList, punishmentSec, delaySec); }
};

}  // namespace wire
