// Plays a match without a display and saves what a player sees, upright and wide:
//     pictures FOLDER SEED MOMENT...
// A moment is a number of seconds, or one of those that Staged and Shows name. With "film" at its end, such
// as 12.5film, the picture tells how it goes on from there. With a size, such as late@1024x768, it is that of another
// window.
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <map>
#include <string>

#include "app/finger.h"
#include "app/scenes.h"
#include "engine/painter.h"
#include "support/frames.h"
#include "support/test_server.h"
#include "table/view/current_match.h"
#include "table/view/staged_table.h"
#include "ui/main_manager.h"
#include "usage.h"

namespace {

const std::map<std::string, const table::Staging*> Staged{
    {"crowded", &table::crowded},   {"three", &table::threeRiichi}, {"offer", &table::winOnOffer},
    {"waits", &table::waits},       {"chooser", &table::chooser},   {"draw", &table::draw},
    {"payments", &table::openHands}};

// What is to be seen, or what has just happened.
bool Shows(engine::Stage& stage, const std::string& moment) {
    engine::Object& scene = stage.Scene();
    const auto active = [&](const char* name) {
        const engine::Object* found = scene.Find(name);
        return found && found->IsActive();
    };
    const table::GameTable* view = scene.Get<table::GameTable>();
    const table::MahjongManager* hand = view ? view->Hand() : nullptr;
    if (moment == "title") return stage.CurrentScene() == ui::SceneName::Title;
    if (moment == "calls") return scene.Find("nakiButtons") && scene.Find("nakiButtons")->Children().size() > 2;
    if (moment == "result") return active("resultDialog");
    if (moment == "points") return active("pointChange");
    if (moment == "settlement") return active("ways");
    if (moment == "first") return hand && active("ways") && hand->Result().junban[0]->IsUser();
    if (!hand) return false;
    if (!view->IsDealt()) return false;
    if (moment == "deal") return true;
    if (moment == "win") return std::ranges::any_of(hand->AllPlayer(), &table::PlayerBase::IsOpen) && !hand->KyokuEnd();
    if (moment == "word") return !scene.Need("effects").Children().empty();
    if (moment == "won")
        return !scene.Need("effects").Children().empty() &&
               std::ranges::any_of(hand->AllPlayer(),
                                   [](const table::PlayerBase* player) { return player->BestTensuInfo() != nullptr; });
    if (moment == "ura") return hand->KyokuEnd() && hand->Result().showUraDora;
    if (moment == "turn")
        return hand->match.turn < 50 && hand->match.currentPlayer == &hand->User() && hand->User().tsumo;
    if (moment == "declare") return hand->User().ThisTurnReach();
    if (moment == "riichi") return std::ranges::any_of(hand->AllPlayer(), &table::PlayerBase::Tenbo1000);
    if (moment == "late") return hand->match.turn <= 2 && !hand->KyokuEnd();
    if (moment == "gyakuten") return hand->match.turn <= 30;
    if (moment == "melds")
        return std::ranges::any_of(hand->AllPlayer(),
                                   [](const table::PlayerBase* player) { return player->furo.size() > 2; });
    return false;
}

// What moves: the next 16 pictures, a fifteenth of a second apart, side by side.
void SaveFilm(const std::string& file, engine::Stage& stage, app::Finger& finger, bool portrait) {
    const int width = portrait ? 300 : 500, height = portrait ? 533 : 281, columns = portrait ? 8 : 4;
    engine::Pixmap film(width * columns, height * 16 / columns);
    engine::Painter painter;
    for (int i = 0; i < 16; i++) {
        Paint(stage, painter, width, height);
        for (int y = 0; y < height; y++)
            std::copy_n(painter.Frame().Row(y), width, film.Row(i / columns * height + y) + i % columns * width);
        for (int frame = 0; frame < 4; frame++) {
            finger.Act();
            stage.Step();
        }
    }
    film.SavePng(file);
}

void Save(const std::string& folder, std::uint64_t seed, std::string moment, int width, int height) {
    const bool portrait = height > width;
    const std::string file = folder + "/" + moment + (portrait ? "_p.png" : "_l.png");
    moment.resize(std::min(moment.size(), moment.find('@')));
    const bool film = moment.ends_with("film");
    if (film) moment.resize(moment.size() - 4);
    TestServer server;
    engine::Stage stage(std::make_unique<engine::Preferences>(), engine::Random(seed));
    stage.SetWindowSize(width, height);
    server.Connect(stage);
    stage.Shared<ui::MainManager>().Store().saveData.generateId = server.Register();
    stage.preferences->SetInt("ShopGuidanceSave", 0);  // or it would stand over the title
    app::AddScenes(stage);
    stage.Shared<table::CurrentMatch>().computer = table::Eager;
    app::Finger finger(stage);
    const double seconds = std::atof(moment.c_str());
    const auto staged = Staged.find(moment);
    const auto view = [&] { return stage.Scene().Get<table::GameTable>(); };
    const auto reached = [&] {
        if (staged != Staged.end()) return view() && view()->Hand() && staged->second->due(*view());
        return seconds > 0 ? stage.clock.Real() >= seconds : Shows(stage, moment);
    };
    stage.Step();
    for (long frames = 0; frames < 60 * 3600 && !reached(); frames++) {
        if (!finger.Press("play") && !finger.Press("again")) finger.Act();
        stage.Step();
    }
    if (!reached()) {
        std::printf("no picture of %s\n", moment.c_str());
        return;
    }
    for (int settle = 0; seconds == 0 && !film && settle < 20; settle++) stage.Step();
    if (finger.Press("takeReward")) {
        stage.Step(0.5);
        stage.Step(0.5);
    }
    table::Props props;
    if (staged != Staged.end()) {
        staged->second->arrange(*view(), props);
        for (int frame = 0; frame < 50; frame++) stage.Step();
    }
    if (moment == "gyakuten") {
        finger.Press("gyakuten");
        stage.Step(0.5);
        stage.Step(0.5);
    }
    if (film) return SaveFilm(file, stage, finger, portrait);
    engine::Painter painter;
    Paint(stage, painter, width, height).SavePng(file);
}

}  // namespace

int main(int count, char** arguments) {
    CheckUsage(count, arguments, 3, "pictures FOLDER SEED MOMENT...    pictures /tmp 7 calls late");
    const std::string folder = arguments[1];
    const std::uint64_t seed = std::strtoull(arguments[2], nullptr, 10);
    for (int i = 3; i < count; i++) {
        const char* size = std::strchr(arguments[i], '@');
        int width = 0, height = 0;
        if (size && std::sscanf(size, "@%dx%d", &width, &height) == 2) {
            Save(folder, seed, arguments[i], width, height);
        } else {
            Save(folder, seed, arguments[i], 900, 1600);
            Save(folder, seed, arguments[i], 1600, 900);
        }
    }
}
