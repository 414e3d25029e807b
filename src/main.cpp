#include <algorithm>
#include <cstdio>
#include <exception>
#include <iostream>
#include <span>
#include <string>
#include <string_view>

#include "app/scenes.h"
#include "app/screen_shot.h"
#include "engine/files.h"
#include "engine/links.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "engine/sound.h"
#include "engine/stage.h"
#include "engine/window.h"
#include "net/client.h"
#include "net/configuration.h"
#include "net/http_transport.h"
#include "online/hub/reachability.h"
#include "online/hub/room.h"
#include "ui/main_manager.h"

int main(int count, char** arguments) try {
    std::span<const char* const> options(arguments + 1, arguments + count);
    if (std::ranges::count(options, std::string_view("--help"))) {
        std::printf("game [OPTION...]\n\n%s", net::Configuration::Help().c_str());
        return 0;
    }
    const std::string name = "麻雀嵐雀";
    engine::NameProgram(name, "ranjaku");
    const std::string folder = engine::DataFolder("ranjaku");
    engine::OpenedPreferences saved = engine::OpenPreferences(folder + "/preferences.db");
    if (!saved.notice.empty()) std::fprintf(stderr, "%s\n", saved.notice.c_str());
    if (!saved.preferences) return 1;
    const engine::Speakers speakers;
    engine::Stage stage(std::move(saved.preferences));
    stage.Shared<ui::MainManager>().dataFolder = folder;
    engine::Window window(stage, name, 1280, 720, "logo/icon");
    auto& configuration = stage.Shared<net::Configuration>();
    configuration.ReadFile(folder + "/configuration.txt");
    // With "-" a server of its own has started meanwhile. It prints its options once it listens, and nothing if it
    // can't.
    if (!options.empty() && options.front() == std::string_view("-")) {
        std::string printed;
        if (!std::getline(std::cin, printed)) std::fputs("The game starts without a server.\n", stderr);
        configuration.ReadOptions(printed);
        options = options.subspan(1);
    }
    configuration.ReadOptions(options);
    if (configuration.developer) engine::SetLogLevel(engine::Level::Debug);
    stage.Shared<net::Client>().SetTransport(net::MakeHttpTransport());
    stage.Shared<engine::Links>().opener = "xdg-open";
    stage.Shared<app::ScreenShotManager>().picturesFolder = engine::UserPicturesFolder();
    app::AddScenes(stage);
    stage.Shared<online::Room>().reachability = [](const std::string& host) { return online::ReachabilityOf(host); };
    stage.Finish();  // so that the first frame shows the title
    window.Run();
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
