#pragma once

#include <deque>
#include <map>

#include "app/program.h"
#include "engine/painter.h"

namespace app {

// A server to which things happen.
struct Weather {
    enum State { Running, Stopped, Killed };
    virtual ~Weather() = default;
    virtual Launch Launching() = 0;
    virtual void Become(State state, Program& game) = 0;
    virtual void Pass(double /*seconds*/, Program&) {}  // a frame of that length has run
};

// Does at random what a player can do to the game and the world to its server. Throws when an indicator stays, a
// hand stalls or the title is out of reach.
class Monkey {
public:
    Monkey(Weather& server, std::uint64_t seed);
    void Play(int deeds);

    bool aloud = false;         // prints each deed before it is done
    std::string Trail() const;  // the last ones

private:
    void Tap();
    void TapTwice();
    void TapAnywhere();
    void Drag();
    void Back();
    void Turn();
    void Hide();
    void Wait();
    void PlayOn();
    void Restart();
    void ChangeWeather();
    void GoToTitle();

    void Start();
    void Become(Weather::State next);
    void Touch(engine::Object& object);
    std::vector<engine::Object*> Touchables();
    std::string Name(engine::Object& object);
    engine::Point Anywhere();
    void Run(double seconds, double frame = 0.05);
    void Draw();
    void Note(const std::string& deed);
    bool OneIn(int count) { return dice.Range(0, count) == 0; }

    Weather& weather;
    Weather::State state = Weather::Running;
    engine::Random dice;
    engine::Painter painter;
    std::optional<TestFolder> folder{std::in_place};
    std::optional<Program> game;
    std::map<std::string, int> taps;
    std::deque<std::string> trail;
    double waited = 0;  // under an indicator
};

}  // namespace app
