#pragma once

namespace engine {
class Object;
}

namespace app {

// What the player can choose: rules, opponents, marks and aids, sound and picture. Each choice is kept at once.
void BuildSetting(engine::Object& scene);

// The same over a running match. Where others have set the rules, such as online, there are none to choose.
void OpenSettings(engine::Object& scene, bool withRules);

}  // namespace app
