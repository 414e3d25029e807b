#pragma once

#include <string_view>

#include "engine/geometry.h"
#include "engine/object.h"

namespace engine {

// Changes scenes under a cover that fades in real time: stage.Shared<SceneChange>().FadeIn("Title")
class SceneChange final : public Component {
public:
    // The new scene starts under the closed cover, which then fades away. Takes the place of a change that runs.
    void FadeIn(std::string_view scene);
    // Covers the running scene first. Ignored while a change runs.
    void FadeInOut(std::string_view scene);
    bool IsRunning() const { return bool(change); }

    float speed = 1;  // how much of the cover comes or goes in a second
    Colour colour = Black;

private:
    Object& NewCover(float alpha);
    Routine Uncover(Object& cover);
    Routine CoverAndLoad(Object& cover, std::string scene);

    Weak<Object> current;
    Started change;
};

}  // namespace engine
