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
        OpenSettings(scene).Back().clicked.Subscribe(view, [&view] { view.SettingsChanged(); });
    });
}

}  // namespace app
