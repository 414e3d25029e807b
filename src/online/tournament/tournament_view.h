#pragma once

#include <array>

#include "online/tournament/tournament.h"
#include "ui/screen.h"

namespace online {

class GetsureiKaiLayout;

// What the tournament's screen shows: how long the race still runs, and its two lengths.
class TournamentView : public ui::Screen {
public:
    explicit TournamentView(engine::Actor& screen);
    TournamentView(const TournamentView&) = delete;

    void Show(const Tournament& tournament);  // in every frame, once a state is held

    engine::Subject<bool> play;  // true: east only

private:
    void AddPoster(engine::Object& to);
    void AddDock(engine::Actor& screen);

    std::array<GetsureiKaiLayout*, 2> layouts{};
    engine::Text *durationText, *durationRemainingText;
};

}  // namespace online
