#include "app/monkey.h"

#include <cmath>
#include <cstdio>

#include "app/monkey_errands.h"
#include "app/online.h"
#include "app/pupil.h"
#include "data/reading.h"

namespace app {
namespace {

using engine::Object;
using engine::Point;

constexpr double LongestWait = 70;  // seconds: longer than any time-out of the game
constexpr const char* Typed[] = {
    "すずめ", "つばめ", "へや", "7", " ", "<b>%s{}'\";", "とてもとてもとても長い名前の雀士🀄"};
constexpr const char* WaysOut[] = {"閉じる",   "close",    "あとで",     "スキップ",   "スキップする",
                                   "次へ",     "はじめる", "やめる",     "席を離れる", "対局をやめる",
                                   "中断する", "toTitle",  "キャンセル", "back",       "leave"};
constexpr const char* Obstacles[] = {"閉じる",     "close",    "受け取る", "closeShop", "name",    "決定",
                                     "再開しない", "卓に戻る", "あとで",   "次へ",      "はじめる"};
// What the game is meant to log when its calls are lost or late.
constexpr const char* LineErrors[] = {"ResponseCode:0", "通信エラー", "通信失敗",
                                      "アナリティクスの初期化ができなかったよ",  // after a login without an answer
                                      "Restore = True"};  // a table was sought on the way back to the player's own

std::string WordsOn(Object& object) {
    if (const auto* button = dynamic_cast<engine::Button*>(&object); button && !button->label.empty())
        return button->label;
    for (const engine::Text* text : object.All<engine::Text>())
        if (text->IsActive()) return text->text.substr(0, text->text.find_first_of("0123456789\n"));
    return "";
}

}  // namespace

Monkey::Monkey(FailingServer& server, std::uint64_t seed)
    : server(server), dice(seed), nextErrand(std::size_t(dice.Range(0, 1000))) {
    outerLog = engine::SetLogSink([this](engine::Level level, std::string_view line) {
        if (level != engine::Level::Error || !Explains(line)) outerLog(level, line);
    });
}

Monkey::~Monkey() {
    game.reset();
    engine::SetLogSink(outerLog);
}

void Monkey::Play(int deeds) {
    static constexpr std::pair<void (Monkey::*)(), int> odds[] = {
        {&Monkey::Tap, 400},     {&Monkey::TapTwice, 40}, {&Monkey::TapAnywhere, 30}, {&Monkey::Drag, 25},
        {&Monkey::Back, 25},     {&Monkey::Turn, 15},     {&Monkey::Hide, 4},         {&Monkey::Wait, 12},
        {&Monkey::PlayOn, 40},   {&Monkey::Restart, 3},   {&Monkey::FailServer, 6},   {&Monkey::GoToTitle, 4},
        {&Monkey::RunErrand, 14}};
    std::vector<void (Monkey::*)()> lots;
    for (const auto& [deed, count] : odds) lots.insert(lots.end(), std::size_t(count), deed);
    Start();
    for (int done = 0; done < deeds; done++) {
        (this->*lots[dice.Range(0, int(lots.size()))])();
        Run(OneIn(4) ? dice.Range(0.f, 0.15f) : dice.Range(0.3f, 0.8f));
        if (OneIn(6)) Draw();
        if (state != FailingServer::Running && OneIn(12)) Become(FailingServer::Running);
    }
    GoToTitle();
}

bool Monkey::Follow(std::string_view errand) {
    GoToTitle();
    Note("errand: " + std::string(errand));
    for (data::Pieces steps(errand, " "); const auto step = steps.Next(); Run(0.4))
        if (!Take(*step)) return false;
    Note("arrived");
    return true;
}

// --- The deeds

// What has seldom been touched is preferred: that leads through all screens.
void Monkey::Tap() {
    const std::vector<Object*> all = Touchables();
    Object* chosen = nullptr;
    float best = -1;
    for (Object* one : all) {
        const auto known = taps.find(Name(*one));
        const float lot = dice.Value() / std::sqrt(1.f + float(known == taps.end() ? 0 : known->second));
        if (lot > best) {
            best = lot;
            chosen = one;
        }
    }
    if (chosen) Touch(*chosen);
}

void Monkey::TapTwice() {
    Tap();
    Run(dice.Range(0.f, 0.1f));
    Note("again");
    Click(game->stage.GetPointer().position);
}

void Monkey::TapAnywhere() {
    Note("anywhere");
    Click(Anywhere());
}

void Monkey::Drag() {
    Note("drag");
    game->stage.Wheel(Anywhere(), {0, dice.Range(-5.f, 5.f)});
    game->stage.PointerDown(Anywhere());
    for (int moves = dice.Range(1, 5); moves > 0; moves--) {
        game->stage.PointerMove(Anywhere());
        if (OneIn(12)) {
            if (OneIn(2))
                Turn();
            else
                Back();
        }
        Run(dice.Range(0.f, 0.3f));
    }
    if (OneIn(8))
        game->stage.PointerCancel();
    else
        game->stage.PointerUp(Anywhere());
}

void Monkey::Back() {
    Note("back key");
    game->stage.Press({engine::Key::Escape});
}

void Monkey::Turn() {
    Note("turn");
    const Point size = game->stage.WindowSize();
    game->stage.SetWindowSize(int(size.y), int(size.x));
}

void Monkey::Hide() {
    Note("background");
    game->stage.inBackground = true;
    Run(dice.Range(0.f, 3.f));
    game->stage.inBackground = false;
}

void Monkey::Wait() {
    Note("wait");
    Run(dice.Range(1.f, 15.f), 0.1);
}

// Chance alone would seldom begin a match, and never see its end.
void Monkey::PlayOn() {
    Note("play on");
    for (const char* way : {"online", "play0", "CPU戦で待つ", "tofuPlay"})
        if (!OneIn(3) && game->finger.Press(way)) Run(1);
    PlayFor(OneIn(4) ? 6000 : dice.Range(20, 600));
}

// Leads to what lies many touches deep, and goes on at random from there.
void Monkey::RunErrand() { Follow(errands[nextErrand++ % std::size(errands)]); }

void Monkey::Restart() {
    game->killed = OneIn(2);
    Note(game->killed ? "kill the game" : "close the game");
    Start();
}

void Monkey::FailServer() { Become(OneIn(2) ? FailingServer::Stopped : FailingServer::Killed); }

// By the usual ways out where there is one, else by whatever can be touched.
void Monkey::GoToTitle() {
    Note("to the title");
    Become(FailingServer::Running);
    for (int tries = 0; tries < 300; tries++) {
        if (game->stage.CurrentScene() == SceneName::Title && sight::FindReachable(game->stage, "records")) return;
        // The debug panel keeps a table that has failed, for the developer to look at.
        const online::OnlineGameManager* table = ManagerOf(*game);
        if (table && !table->errorActive && !table->GetShown().onlineErrorText.empty()) Restart();
        Object* way = FindOneOf(WaysOut);
        if (way)
            Touch(*way);
        else if (OneIn(2))
            Back();
        else
            Tap();
        Run(0.6);
    }
    throw std::runtime_error("The title is out of reach");
}

// --- Their means

bool Monkey::Explains(std::string_view error) const {
    const auto holds = [error](const char* words) { return error.find(words) != error.npos; };
    if (holds("unknown player") && (beganWithoutAccount || server.HasHeard(api::User::UpdateUserDeleteRequest.path)))
        return true;
    return std::ranges::any_of(LineErrors, holds) || server.Explains(error);
}

void Monkey::Start() {
    // A deleted account locks its game for good.
    const bool locked = game && game->stage.CurrentScene() == SceneName::AccountRemove;
    game.reset();
    if (locked) folder.emplace();
    Launch launch = server.Launching();
    launch.portrait = OneIn(2);
    launch.newcomer = true;
    launch.toTitle = false;
    game.emplace(*folder, launch);
    game->finger.click = [this](Point at) { Click(at); };
    beganWithoutAccount = game->Id().empty();
    game->stage.random = dice.Derive("game", dice.Next());
    server.Become(state, *game);
    waited = 0;
}

bool Monkey::Take(std::string_view step) {
    if (step == "(lesson)") return Seek([this] { return Pupil(*game).Shown(); }) && Pupil(*game).GoTo();
    if (step == "(table)") return Seek([this] { return game->Hand(); });
    if (step == "(result)") return Seek([this] { return game->Shows("onlineResult"); });
    return Seek([&] {
        Object* found = sight::FindReachable(game->stage, step);
        if (found) Touch(*found);
        return found;
    });
}

// Clears away what stands in the way meanwhile.
bool Monkey::Seek(const std::function<bool()>& found) {
    for (int tries = 1; tries <= 120; tries++, Run(0.3)) {
        if (game->stage.Shared<engine::SceneChange>().IsRunning()) continue;
        if (found()) return true;
        if (tries % 3 != 0) continue;
        Object* obstacle = FindOneOf(Obstacles);
        if (obstacle)
            Touch(*obstacle);
        else
            PlayFor(36'000);
    }
    return false;
}

void Monkey::PlayFor(int frames) {
    int action = -1;
    for (double since = 0; frames > 0 && game->Hand(); frames--) {
        Run(0.1, 0.1);
        if (!game->Shows("nakiButtons")) game->finger.Press("hiddonButton");      // they may be hidden
        if (since > 5 && game->Shows("debugPanel")) game->finger.Press("close");  // open, it lies over them
        game->finger.Act();
        const int reached = game->current.state.reproduction.paifuIndex;
        since = std::exchange(action, reached) == reached ? since + 0.1 : 0;
        if (since < 10 || !game->Hand()) continue;
        const bool covered = !sight::FindReachable(game->stage, "leave") || game->Shows("page");
        if (covered || game->Hand()->KyokuEnd() || state != FailingServer::Running) return;
        if (since > LongestWait) throw std::runtime_error("The hand does not go on");
    }
}

void Monkey::Become(FailingServer::State next) {
    static constexpr const char* names[] = {"the server runs", "the server is stopped", "the server is killed"};
    if (std::exchange(state, next) == next) return;
    Note(names[next]);
    server.Become(next, *game);
}

// A finger rests, and what it has met may go meanwhile.
void Monkey::Click(Point at) {
    game->stage.PointerDown(at);
    for (int frames = dice.Range(0, 7); frames > 0; frames--) game->stage.Step();
    game->stage.PointerUp(at);
}

void Monkey::Touch(Object& object) {
    const std::string name = Name(object);
    Note(name);
    taps[name]++;
    game->finger.Touch(&object);
    if (!game->stage.Focus()) return;
    if (!OneIn(4)) game->stage.Press({engine::Key::SelectAll});
    game->stage.Text(Typed[dice.Range(0, int(std::size(Typed)))]);
    if (OneIn(3)) game->stage.Press({engine::Key::Enter});
}

// Mostly the first: always to take it could lead in a circle.
Object* Monkey::FindOneOf(std::span<const char* const> words) {
    for (const char* word : words)
        if (Object* found = OneIn(6) ? nullptr : sight::FindReachable(game->stage, word)) return found;
    return nullptr;
}

std::vector<Object*> Monkey::Touchables() {
    engine::Stage& stage = game->stage;
    stage.LayOut();
    std::vector<Object*> found;
    for (Object* root : {&stage.Scene(), &stage.Lasting()})
        for (Object* one : root->All<Object>()) {
            if (!one->touchable || !one->IsActive() || dynamic_cast<engine::ScrollView*>(one)) continue;
            const Point at = one->CanvasCentre();
            if (sight::OnCanvas(stage, at) && stage.TouchableAt(at) == one) found.push_back(one);
        }
    return found;
}

std::string Monkey::Name(Object& object) {
    return std::to_string(game->stage.CurrentScene().Number()) + " " + object.name + " " + WordsOn(object);
}

Point Monkey::Anywhere() {
    const Point size = game->stage.CanvasSize();
    return {dice.Range(0.f, size.x), dice.Range(0.f, size.y)};
}

void Monkey::Run(double seconds, double frame) {
    for (; seconds > frame / 2; seconds -= frame) {
        engine::Stage& stage = game->stage;
        stage.Step(frame);
        server.Pass(frame, *game);
        const Object* indicator = stage.Lasting().Find("loading");
        const bool covered = (indicator && indicator->IsActive()) || stage.Shared<engine::SceneChange>().IsRunning();
        waited = covered && state != FailingServer::Stopped ? waited + frame : 0;
        if (waited > LongestWait) throw std::runtime_error("An indicator stays");
        if (stage.HasQuit()) {
            Note("start again");
            Start();
        }
    }
}

void Monkey::Draw() {
    engine::Stage& stage = game->stage;
    const Point size = stage.CanvasSize();
    stage.Update(0);
    painter.Begin(int(size.x / 2), int(size.y / 2), size);
    stage.Draw(painter);
    painter.End();
    stage.Finish();
}

void Monkey::Note(const std::string& deed) {
    if (aloud) std::fprintf(stderr, "%.1f %s\n", game->stage.clock.Real(), deed.c_str());
    trail.push_back(deed);
    if (trail.size() > 20) trail.pop_front();
}

std::string Monkey::Trail() const {
    std::string text;
    for (const std::string& deed : trail) text += deed + "; ";
    return text;
}

}  // namespace app
