#include <future>
#include <string>

#include "app/resume_offer.h"
#include "app/scenes.h"
#include "app/title_picture.h"
#include "engine/layout.h"
#include "engine/stage.h"
#include "rules/shanten.h"
#include "table/view/current_match.h"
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
    void NormalStart() {
        Match().state.Initialize(Store(), GetStage().random);
        Store().diary.SaveStartDate(data::GameMode::CpuGame, Store().now());
        GoTo(SceneName::Game);
    }
    void RestartHalway() {
        if (app::RestartHalway(Match().state, Store()))
            GoTo(SceneName::Game);
        else
            GoTo(SceneName::Title);  // without the offer
    }
    void NonRestartHalway() {
        ui::Confirm(
            *this, "新しく対局する", notGetsureiNonRestart, "対局する",
            [this] {
                app::NonRestartHalway(Match().state, Store());
                NormalStart();
            },
            &theme::win);
    }
    void GoTo(SceneName scene) { ui::GoTo(*this, scene); }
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
    table::CurrentMatch& Match() { return GetStage().Shared<table::CurrentMatch>(); }
    data::Store& Store() { return ui::StoreOf(*this); }

    // The first hand of all would have to wait for the tables that count what it lacks.
    std::future<int> tables = std::async(std::launch::async, [] { return rules::GetBestShanten({}, {}); });
};

// --- Buttons ---

// Leads to another screen: a sign above its name.
Button& AddEntry(Object& row, const char* name, const char* label, const char* sign) {
    Button& entry = ui::AddButton(row, Fixed(84, 68), theme::signButton);
    entry.name = name;
    Column& face = entry.Add<Column>(theme::tight, Align::Centre);
    face.Add<Image>(Square(24), std::string("signs/") + sign, theme::gold);
    face.Add<Text>(theme::small.In(theme::ivory), label);
    return entry;
}

Button& AddLarge(Object& to, const char* name, const char* label, float height, const ButtonStyle& style) {
    Button& button = ui::AddButton(to, Fixed(280, height), style, label);
    button.name = name;
    button.style.label.size = height / 3;
    return button;
}

// What most players want next.
Button& AddMain(Object& to, const char* name, const char* label, float height) {
    Button& button = AddLarge(to, name, label, height, theme::primary);
    AddGleam(button);
    return button;
}

Button& AddResumeOffer(Object& menu, const std::string& interrupted) {
    auto& offer = menu.Add<Column>(Width(304), theme::well.On(theme::plate));
    offer.name = "resumeOffer";
    offer.Add<Text>(theme::small, "再開する対局");
    offer.Add<Text>(theme::strong.OneLine(), interrupted).name = "restartHalfwayInfo";
    return AddMain(offer, "resume", "再開する", 60);
}

}  // namespace

void BuildTitle(Object& scene) {
    AddTitlePicture(scene);
    auto& title = scene.Attach<Title>();
    scene.Attach<ui::PlaySound>(ui::Sound::title2);

    // The picture has the one half, the menu the other.
    Flow& halves = scene.Add<Flow>();
    halves.Add(Grow());
    Column& side = halves.Add<Column>(Grow(), StackStyle(theme::wide, Padding::Even(theme::margin)));
    Column& menu = side.Add<Column>(Grow(), theme::roomy, Align::Centre);
    const std::string interrupted = InterruptedMatch(ui::StoreOf(scene));
    if (interrupted.empty()) {
        AddMain(menu, "play", "対局する", 76).clicked.Subscribe(title, [&title] { title.NormalStart(); });
    } else {
        AddResumeOffer(menu, interrupted).clicked.Subscribe(title, [&title] { title.RestartHalway(); });
        AddLarge(menu, "play", "新しく対局する", 54, theme::button).clicked.Subscribe(title, [&title] {
            title.NonRestartHalway();
        });
    }

    Row& entries = side.Add<Row>(theme::roomy, Align::Centre);
    AddEntry(entries, "settings", "設定", "settings").clicked.Subscribe(title, [&title] {
        title.GoTo(SceneName::Setting);
    });
    Button& quit = AddEntry(entries, "quit", "終了", "close");
    quit.clicked.Subscribe(title, [&title] { title.Exit(); });
    quit.Attach<ui::BackKey>();
}

}  // namespace app
