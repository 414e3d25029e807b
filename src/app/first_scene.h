#pragma once

namespace engine {
class Object;
}

namespace app {

// A table with a few tiles, to see that the whole machine works.
void BuildFirstScene(engine::Object& scene);

}  // namespace app
