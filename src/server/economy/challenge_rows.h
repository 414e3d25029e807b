#pragma once

#include "data/challenge_type.h"
#include "wire/rewards.h"

// All challenges that we set. Their ids are stored, here and on the players' devices.
namespace server::challenge {

using enum data::DailyChallengeType;
using enum wire::RewardType;

// A set has one of each, in this order.
enum Effort { Easy, Fair, Lucky };

struct Row {
    int id;
    Effort effort;
    data::DailyChallengeType type;
    int count;
    wire::RewardType reward;
    int amount;
    int passPoints = 0;  // a weekly one pays these too
};

// What hardly anybody can bring about is a daily one, for only those can be changed.
inline constexpr Row DailyRows[] = {
    {1, Easy, PlayCount, 1, BattlePassRate, 15},
    {2, Easy, HoraCount, 2, BattlePassRate, 15},
    {3, Easy, HoraRonCount, 1, BattlePassRate, 15},
    {4, Easy, ReachCount, 2, BattlePassRate, 15},
    {5, Easy, HoraKoCount, 1, BattlePassRate, 15},
    {6, Easy, HoraRyanmenCount, 1, BattlePassRate, 15},
    {7, Easy, HoraReachCount, 1, BattlePassRate, 15},

    {11, Fair, SecondCount, 1, Coin, 60},
    {12, Fair, HoraTsumoCount, 1, Coin, 60},
    {13, Fair, HoraFuroCount, 2, Coin, 60},
    {14, Fair, HoraOyaCount, 1, Coin, 80},
    {15, Fair, DoraCount, 2, Coin, 80},
    {16, Fair, NoHoujuCount, 1, Coin, 80},
    {17, Fair, ContainAnkokuHoraCount, 1, Coin, 80},
    {18, Fair, HoraPenchanOrKanchanCount, 1, Coin, 80},
    {19, Fair, HoraTankiOrShanponCount, 1, Coin, 80},

    {21, Lucky, TopCount, 1, BattlePassRate, 30},
    {22, Lucky, HoraManganCount, 1, BattlePassRate, 30},
    {23, Lucky, KanCount, 1, BattlePassRate, 30},
    {24, Lucky, HoraKanchanCount, 1, Coin, 120},
    {25, Lucky, HoraShanponCount, 1, Coin, 120},
    {26, Lucky, HoraTankiCount, 1, Ticket, 1},
    {27, Lucky, HoraPenchanCount, 1, Ticket, 1},
    {28, Lucky, AkaDoraCount, 2, Ticket, 1},
    {29, Lucky, SameHoraSanbaimanCount, 1, Coin, 500},
    {30, Lucky, SameHoraYakumanCount, 1, Coin, 1000},
};

inline constexpr Row WeeklyRows[] = {
    {101, Easy, PlayCount, 7, Coin, 200, 30},
    {102, Easy, HoraCount, 10, Coin, 200, 30},
    {103, Easy, ReachCount, 10, Coin, 200, 30},

    {111, Fair, TopCount, 3, Coin, 300, 50},
    {112, Fair, HoraManganCount, 3, Coin, 300, 50},
    {113, Fair, HoraTsumoCount, 5, Coin, 300, 50},
    {114, Fair, Rensho2UpperCount, 2, Coin, 300, 50},

    {121, Lucky, RenshoCount, 2, Ticket, 2, 70},
    {122, Lucky, HoraHanemanCount, 1, Ticket, 1, 70},
    {123, Lucky, UpperPointShukyoku, 40000, Ticket, 1, 70},
    {124, Lucky, DoraCount, 4, Ticket, 1, 70},
};

}  // namespace server::challenge
