#include <cmath>
#include <string>

#include "app/resume_offer.h"
#include "app/scenes.h"
#include "engine/animation.h"
#include "engine/layout.h"
#include "engine/scene_change.h"
#include "engine/stage.h"
#include "table/view/current_match.h"
#include "ui/back_ground.h"
#include "ui/dialog.h"
#include "ui/main_manager.h"
#include "ui/sound_manager.h"
#include "ui/theme.h"

namespace app {
namespace {

using namespace engine;
namespace theme = ui::theme;

constexpr const char* notGetsureiNonRestart =
    "保存していた対局データは削除され、\n再開することができなくなります。\nよろしいですか？";

class Title : public Component {
public:
    void NormalPlay(bool interrupted) {
        if (!interrupted) return NormalStart();
        ui::Confirm(
            *this, "新しく対局する", notGetsureiNonRestart, "対局する",
            [this] {
                NonRestartHalway(Match().state, Store());
                NormalStart();
            },
            &theme::win);
    }
    void RestartHalway() {
        if (app::RestartHalway(Match().state, Store()))
            GoTo("Game");
        else
            GoTo("Title");  // without the offer
    }
    void GoTo(std::string_view scene) { GetStage().Shared<SceneChange>().FadeInOut(scene); }
    void Exit() {
        ui::Confirm(*this, "", "ゲームを終了しますか？", "終了する", [this] { GetStage().Quit(); });
    }

protected:
    // No match is running any more, not even a replay.
    void OnCreated() override {
        Match().state = table::MatchState();
        Match().state.reproductionManageType = table::ReproductionManageType::None;
        data::Settings& settings = Store().settings;
        if (settings.GetKey(rules::SettingType::FuritenAgari) != 1)
            settings.SetKey(rules::SettingType::FuritenAgari, 1);
    }

private:
    void NormalStart() {
        Match().state.Initialize(Store(), GetStage().random);
        Store().diary.SaveStartDate(data::GameMode::CpuGame, Store().now());
        GoTo("Game");
    }
    table::CurrentMatch& Match() { return GetStage().Shared<table::CurrentMatch>(); }
    data::Store& Store() { return GetStage().Shared<ui::MainManager>().Store(); }
};

// --- The living background ---

// Falls from above, swaying and turning, again and again.
class Petal : public Image {
public:
    explicit Petal(float s) : Image("petal", {}, "effects/petal", Colour::Hex(0xf7a8b8, 0.3f + 0.4f * s)), seed(s) {
        const float size = 8 + 9 * s;
        place = Both(Spot::At({0, 0}, 0, 0, size, size));
        glides = true;
    }

protected:
    void OnFrame() override {
        const Point canvas = GetStage().CanvasSize();
        const float time = float(GetClock().Real()) * (0.7f + 0.5f * seed) + seed * 400;
        const float way = canvas.y + 60, fallen = std::fmod(time * 26, way);
        const float column = std::fmod(seed * 7.31f + std::floor(time * 26 / way) * 0.618f, 1.f);
        offset = {column * (canvas.x + 80) - 40 + 26 * std::sin(time * 0.8f) - fallen * 0.12f, fallen - 30};
        rotation = 50 * std::sin(time * 0.9f) + 200 * seed;
        scale = {0.55f + 0.45f * std::cos(time * 1.3f), 1};
    }

private:
    float seed;
};

// Comes by now and then.
class Sparrow : public Image {
public:
    Sparrow() : Image("sparrow", Both(Spot::At({0, 0}, 0, 0, 46, 34)), "logo/sparrow") { glides = true; }

protected:
    void OnFrame() override {
        constexpr float Every = 24, Flight = 7, First = 3;
        const float time = std::fmod(float(GetClock().Real()) + Every - First, Every), part = time / Flight;
        const Point canvas = GetStage().CanvasSize();
        const float beat = std::sin(time * 9);
        alpha = part < 1 ? 1 : 0;
        offset = {Mix(canvas.x + 60, -60, part), canvas.y * (0.1f - 0.06f * std::sin(part * 3)) + 3 * beat + 10};
        rotation = 4 * beat;
        scale.y = 1 - 0.12f * beat;
    }
};

// --- Buttons ---

// Leads to another screen: a sign above its name.
Button& AddEntry(Object& row, const char* name, const char* label, const char* sign) {
    Button& entry = ui::AddButton(row, name, Both({.width = 84, .height = 68}), "", theme::signButton);
    entry.Add<Image>("sign", Both(Spot::At({0.5f, 0}, 0, 11, 24, 24)), std::string("signs/") + sign, theme::gold);
    entry.Add<Text>("label", Both(Spot::At({0.5f, 1}, 0, -7, 84, 20)), label, theme::small).style.colour = theme::ivory;
    return entry;
}

Button& AddLarge(Object& column, const char* name, const char* label, float height, const ButtonStyle& style) {
    Button& button = ui::AddButton(column, name, Both({.width = 280, .height = height}), label, style);
    button.style.label.size = height / 3;
    return button;
}

}  // namespace

void BuildTitle(Object& scene) {
    scene.Add<ui::BackGround>();
    for (int i = 0; i < 9; i++) scene.Add<Petal>(std::fmod(float(i) * 0.618f, 1.f));
    scene.Add<Sparrow>();
    scene.Add<Image>(
        "logo", Place{{.y = -185, .width = 410, .height = 213}, {.x = -190, .y = -10, .width = 400, .height = 208}},
        "logo/wordmark");

    auto& title = scene.Attach<Title>();
    scene.Attach<ui::PlaySound>(ui::Sound::title2, true);
    const std::string interrupted = InterruptedMatch(scene.GetStage().Shared<ui::MainManager>().Store());

    auto& menu = scene.Add<Object>(
        "menu", Place{{.y = 85, .width = 300, .height = 240}, {.x = 200, .y = -40, .width = 300, .height = 240}});
    menu.Attach<Column>(14.f, Align::Centre);
    if (!interrupted.empty()) {
        auto& offer = menu.Add<Panel>("resumeOffer", Both({.width = 300, .height = 126}), theme::plate);
        offer.Add<Text>("restartHalfwayInfo", Both(Spot::At({0.5f, 0}, 0, 8, -16, 42, {1, 0})),
                        "<color=#a8beb6><size=12>再開する対局</size></color>\n" + interrupted, theme::strong);
        Button& resume =
            ui::AddButton(offer, "resume", Both(Spot::At({0.5f, 1}, 0, -10, 280, 58)), "再開する", theme::primary);
        resume.style.label.size = 21;
        resume.clicked.Subscribe(title, [&title] { title.RestartHalway(); });
    }
    const bool first = interrupted.empty();
    AddLarge(menu, "play", first ? "対局する" : "新しく対局する", first ? 76 : 54,
             first ? theme::primary : theme::button)
        .clicked.Subscribe(title, [&title, first] { title.NormalPlay(!first); });

    auto& entries = scene.Add<Object>(
        "entries", Place{Spot::At({0.5f, 1}, 0, -70, 420, 68), {.x = 200, .y = 140, .width = 340, .height = 68}});
    entries.Attach<Row>(12.f);
    AddEntry(entries, "settings", "設定", "settings").clicked.Subscribe(title, [&title] { title.GoTo("Setting"); });
    AddEntry(entries, "quit", "終了", "close").clicked.Subscribe(title, [&title] { title.Exit(); });
}

}  // namespace app
