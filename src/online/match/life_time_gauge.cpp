#include "online/match/life_time_gauge.h"

#include <algorithm>

#include "data/number_text.h"

namespace online {

// Also for what is not a number.
static float Within(float seconds, float most) { return seconds > 0 && most > 0 ? std::min(seconds, most) : 0; }

void LifeTimeGauge::SetValue(const wire::GameStatus& status, float usedTime) {
    constexpr float leastGift = 0.5f, giftTime = 1.5f;
    if (status.reserveLifeTime - reserve > leastGift) {
        gift = status.reserveLifeTime - reserve;
        giftShownFor = giftTime;
    }
    thisTurn = Within(status.onePlayLifeTime, times.OnePlayTime);
    reserve = Within(status.reserveLifeTime, times.DefaultUserHaveTime);
    const float free = std::min(usedTime, thisTurn);
    thisTurn -= free;
    reserve = std::max(reserve - (usedTime - free), 0.0f);

    const bool wasActive = std::exchange(active, status.isMyTurn);
    if (!active) {
        thisTurn = 0;
    } else if (!wasActive) {
        init = true;
        usedLifeTime = 0;
        oneTimeMin = reserve < times.OnePlayUseHaveTime;
        max = std::min(reserve, times.OnePlayUseHaveTime) + times.OnePlayTime;
    }
}

void LifeTimeGauge::Update(float realSeconds) {
    giftShownFor -= realSeconds;
    attention = active && attentionTime > 0 &&
                (reserve + thisTurn <= attentionTime || times.OnePlayUseHaveTime - usedLifeTime <= attentionTime);
    if (active) CountDown(realSeconds);
}

void LifeTimeGauge::CountDown(float elapsed) {
    const float excess = elapsed - thisTurn;
    thisTurn = std::max(-excess, 0.0f);
    if (excess <= 0) return;
    usedLifeTime += excess;
    if (excess <= reserve && usedLifeTime < times.OnePlayUseHaveTime) reserve -= excess;
}

float LifeTimeGauge::UsableReserve() const {
    return oneTimeMin ? reserve : std::max(times.OnePlayUseHaveTime - usedLifeTime, 0.0f);
}

std::string LifeTimeGauge::GiftText() const { return giftShownFor > 0 ? "+" + data::TwoDecimals(gift) : ""; }

}  // namespace online
