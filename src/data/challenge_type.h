#pragma once

namespace data {

// The kinds of the daily and the weekly challenges, by the numbers that the server's rows name.
enum class DailyChallengeType {
    PlayCount = 1,
    TopCount,
    SecondCount,
    HoraCount,
    HoraRonCount,
    HoraTsumoCount,
    DoraCount,
    AkaDoraCount,
    RenshoCount,
    HoraReachCount,
    HoraFuroCount,
    HoraManganCount,
    HoraHanemanCount,
    SameHoraSanbaimanCount,
    SameHoraYakumanCount,
    HoraTankiCount,
    HoraPenchanCount,
    HoraKanchanCount,
    HoraShanponCount,
    HoraRyanmenCount,
    NoHoujuCount,
    HoraOyaCount,
    HoraKoCount,
    UpperPointShukyoku,
    ContainAnkokuHoraCount,
    ReachCount,
    KanCount,
    Rensho2UpperCount,
    HoraTankiOrShanponCount,
    HoraPenchanOrKanchanCount,
};

constexpr bool IsStreak(DailyChallengeType type) {
    return type == DailyChallengeType::RenshoCount || type == DailyChallengeType::Rensho2UpperCount;
}

}  // namespace data
