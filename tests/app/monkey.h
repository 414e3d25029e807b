#pragma once

#include <deque>
#include <map>
#include <span>

#include "app/program.h"
#include "engine/log.h"
#include "engine/painter.h"

namespace app {

// A server to which things happen.
struct FailingServer {
    enum State { Running, Stopped, Killed };
    virtual ~FailingServer() = default;
    virtual Launch Launching() = 0;
    virtual void Become(State state, Program& game) = 0;
    virtual bool HasHeard(std::string_view path) const = 0;
    virtual bool Explains(std::string_view /*error*/) const { return false; }
    virtual void Pass(double /*seconds*/, Program&) {}  // a frame of that length has run
};

// Does at random what a player can do to the game and the world to its server. Throws when an indicator stays, a
// hand stalls or the title is out of reach. An error in the log fails the test unless the monkey has caused it.
class Monkey {
public:
    Monkey(FailingServer& server, std::uint64_t seed);
    ~Monkey();
    void Play(int deeds);
    bool Follow(std::string_view errand);  // of a game that has been played; false if the screen is not reached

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
    void RunErrand();
    void Restart();
    void FailServer();
    void GoToTitle();

    bool Explains(std::string_view error) const;
    void Start();
    bool Take(std::string_view step);
    bool Seek(const std::function<bool()>& found);
    void PlayFor(int frames);
    void Become(FailingServer::State next);
    void Click(engine::Point at);
    void Touch(engine::Object& object);
    engine::Object* FindOneOf(std::span<const char* const> words);
    std::vector<engine::Object*> Touchables();
    std::string Name(engine::Object& object);
    engine::Point Anywhere();
    void Run(double seconds, double frame = 0.05);
    void Draw();
    void Note(const std::string& deed);
    bool OneIn(int count) { return dice.Range(0, count) == 0; }

    FailingServer& server;
    FailingServer::State state = FailingServer::Running;
    engine::Random dice;
    engine::Painter painter;
    std::optional<TestFolder> folder{std::in_place};
    std::optional<Program> game;
    std::map<std::string, int> taps;
    std::deque<std::string> trail;
    bool beganWithoutAccount = true;
    engine::LogSink outerLog;
    std::size_t nextErrand;
    double waited = 0;  // under an indicator
};

}  // namespace app
