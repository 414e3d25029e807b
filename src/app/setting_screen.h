#pragma once

namespace engine {
class Object;
}
namespace ui {
class Screen;
}

namespace app {

// What the player can choose: rules, opponents, marks and aids, sound and picture. Each choice is kept at once.
void BuildSetting(engine::Object& scene);

// The same over a running match. Where others have set the rules, such as online, there are none to choose.
ui::Screen& OpenSettings(engine::Object& scene);

}  // namespace app
