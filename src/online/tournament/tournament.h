#pragma once

#include <functional>
#include <optional>
#include <string>

#include "data/features.h"
#include "engine/object.h"
#include "engine/routine.h"
#include "engine/signal.h"
#include "wire/tournament.h"

namespace online {

// What the game knows of the monthly tournament, for as long as it runs: stage.Shared<Tournament>()
// The tournament's screen follows what is written here without being told.
class Tournament : public engine::Component, public data::Tournament {
public:
    std::optional<wire::GetsureiKaiJson> GetsureiKaiJsonData;  // from the first good reply on
    wire::GetsureiKaiJsonData* Get(bool tofuMode);             // null until then
    const wire::GetsureiKaiJsonData* Get(bool tofuMode) const;

    double GetRestTime(bool tofuMode) const;  // seconds of that season; below 0 once it is over
    double SaleTime(bool tofuMode) const;     // when its offer ends, as an uptime; 0 without one
    bool RankingChenged() const;              // the first ten seasons knew two rankings and fewer figures

    void GetGetsureiKai(const std::function<void(bool success)>& result) override;  // false also if nothing runs
    bool IsHeld() const override { return GetsureiKaiJsonData.has_value(); }
    int EventId(bool tofuMode) const override;
    bool IsGameWaiting() const override;
    void CountWaitingGame(bool tofuMode) override;
    std::string GetRestTimeString() const override;

private:
    engine::Routine Load(std::function<void(bool)> result);

    double arrivedAt = 0;
};

// What the shops bring to the tournament's screen: stage.Shared<TournamentPlugs>()
class TournamentPlugs : public engine::Component {
public:
    engine::Subject<engine::Actor&> saleCheck;  // a state is held: the time to show an offer of tickets

    // Also when there is nothing to enter with.
    std::function<void(engine::Actor& screen)> openTicketShop = [](engine::Actor&) {};
    std::function<void(engine::Actor& screen)> openConvertDialog = [](engine::Actor&) {};
};

}  // namespace online
