#pragma once

#include <cmath>
#include <string>

#include "wire/hub_records.h"

namespace online {

// The user's clocks between two statuses of the server, which keeps the real ones. It decides nothing.
class LifeTimeGauge {
public:
    explicit LifeTimeGauge(int warnAt) : attentionTime(float(warnAt)) {}

    wire::LifeTimeSetting times{.DefaultUserHaveTime = 20};  // each hand's start data brings its own

    void SetValue(const wire::GameStatus& status, float usedTime = 0);
    void Update(float realSeconds);

    bool HasBegun() const { return init; }  // the player's first turn has come
    bool Active() const { return active; }  // it is the player's turn
    float ReserveLifeTime() const { return reserve; }
    bool Attention() const { return attention; }
    std::string GiftText() const;  // "+1.00", for a moment after the server has given time back

    // The bar, in seconds: the reserve that this turn may still use, and on top of it the free time.
    float UsableReserve() const;
    float ThisTurnLifeTime() const { return thisTurn; }
    float Max() const { return max; }

private:
    void CountDown(float elapsed);

    float attentionTime;
    float reserve = INFINITY;  // or the first status would look like a gift
    float thisTurn = 5, usedLifeTime = 0, max = 25;
    float gift = 0, giftShownFor = 0;
    bool oneTimeMin = false;  // the reserve was less than a turn may use
    bool init = false, active = false, attention = false;
};

}  // namespace online
