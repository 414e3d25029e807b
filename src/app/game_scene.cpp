#include "app/scenes.h"
#include "app/setting_screen.h"
#include "table/view/game.h"
#include "table/view/game_table.h"
#include "table/view/table_header.h"
#include "ui/screen.h"

namespace app {

void BuildGame(engine::Object& scene) {
    table::GameTable& view = table::BuildGame(scene).Table();
    view.Header().settings.Subscribe(view, [&scene, &view] {
        ui::Screen& settings = OpenSettings(scene);
        settings.Back().clicked.Subscribe(view, [&view] { view.SettingsChanged(); });
        view.events.handStarts.Subscribe(settings, [&settings](const auto&) { settings.Destroy(); });
    });
}

}  // namespace app
