#pragma once

namespace engine {
class Object;
}

namespace app {

// What the title shows behind its buttons: the name of the game in a storm that carries tiles around it.
void AddTitlePicture(engine::Object& scene);

// Now and then light glides over a button: the one to press.
void AddGleam(engine::Object& button);

}  // namespace app
