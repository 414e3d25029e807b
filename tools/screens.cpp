// Saves a picture of every screen and dialog of the list in tests/screens/, upright (_p) and wide (_l), and says what
// is wrong with them:
//     screens FOLDER [NAME]      only those whose name begins so
#include "screens/screens.h"

#include <cstdio>
#include <filesystem>

#include "engine/painter.h"
#include "screens/faults.h"
#include "support/frames.h"
#include "usage.h"

int main(int count, char** arguments) {
    CheckUsage(count, arguments, 1, "screens FOLDER [NAME]    saves hundreds of pictures there");
    const std::filesystem::path folder = arguments[1];
    std::filesystem::create_directories(folder);
    const auto save = [&folder](engine::Stage& stage, const std::string& name) {
        const std::string file = name + (stage.IsPortrait() ? "_p.png" : "_l.png");
        const engine::Point size = stage.CanvasSize() * 1.6f;
        engine::Painter painter;
        Paint(stage, painter, int(size.x), int(size.y)).SavePng((folder / file).string());
        for (const std::string& fault : screens::Faults(stage)) std::printf("%s: %s\n", file.c_str(), fault.c_str());
    };
    for (const screens::Screen& screen : screens::All())
        if (screen.name.starts_with(count > 2 ? arguments[2] : ""))
            for (const bool portrait : {true, false}) screen.Walk(portrait, save);
}
