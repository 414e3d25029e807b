#pragma once

#include "wire/values.h"

// Tickets and coins, and the ways to get them for free.
namespace wire {

struct MstVideoTicketDto {
    int place = 0;
    int type = 0;
    int volume = 0;
    int percent = 0;

    void Keys(auto& keys) { keys(place, type, volume, percent); }
};

struct TicketJson {
    Text error;
    float restTime = 0;
    float restTimeCoinShop = 0;
    float restTimeTicketShop = 0;
    int ticketPiece = 0;
    int getTicket = 0;
    int needPiece = 0;
    int needPieceHan = 0;
    int coin = 0;
    int getCoin = 0;
    List<MstVideoTicketDto> mstVideoTicketDto = List<MstVideoTicketDto>::Empty();

    void Keys(auto& keys) {
        keys(error, restTime, restTimeCoinShop, restTimeTicketShop, ticketPiece, getTicket, needPiece, needPieceHan,
             coin, getCoin, mstVideoTicketDto);
    }
};

struct ConvertTicketJson {
    Text error;
    int c = 0;
    int t = 0;
    int tP = 0;
    int nP = 0;

    void Keys(auto& keys) { keys(error, c, t, tP, nP); }
};

struct TimeTicketDto {
    TimeSpan battleFreeEndTime{};
    TimeSpan rpUpEndTime{};

    void Keys(auto& keys) { keys(battleFreeEndTime, rpUpEndTime); }
};

struct LoginBonusDto {
    int id = 0;
    int volume = 0;

    void Keys(auto& keys) { keys(id, volume); }
};

// The login bonus.
struct CoinJson {
    Text error;
    List<LoginBonusDto> loginBonusList = List<LoginBonusDto>::Empty();
    std::optional<LoginBonusDto> todayBonus;
    int loginCount = 0;
    int icon = 0;
    int coin = 0;
    int shareRest = 0;  // of the reward for a post on a social network
    int shareCoin = 0;
    int degree = 0;

    // Not on the wire.
    int bonus = 0;

    void Keys(auto& keys) {
        keys(error, loginBonusList, todayBonus, loginCount, icon, coin, shareRest, shareCoin, degree);
    }
};

struct OfferwallAddPointJson {
    Text error;
    int getTicketPiece = 0;
    int getCoin = 0;
    int nowTicketPiece = 0;
    int nowCoin = 0;

    void Keys(auto& keys) { keys(error, getTicketPiece, getCoin, nowTicketPiece, nowCoin); }
};

}  // namespace wire
