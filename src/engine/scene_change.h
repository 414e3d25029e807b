#pragma once

#include "engine/geometry.h"
#include "engine/object.h"
#include "engine/scene_id.h"

namespace engine {

// Changes scenes under a cover that fades in real time: stage.Shared<SceneChange>().FadeIn(scene)
class SceneChange final : public Component {
public:
    // The new scene starts under the closed cover, which then fades away. Takes the place of a change that runs.
    void FadeIn(SceneId scene);
    // Covers the running scene first. Ignored while a change runs.
    void FadeInOut(SceneId scene);
    // A scene is built within a frame, so there is nothing to load meanwhile.
    void FadeInAsync(SceneId scene) { FadeIn(scene); }
    void FadeInOutAsync(SceneId scene) { FadeInOut(scene); }
    bool IsRunning() const { return bool(change); }

    float speed = 1;  // how much of the cover comes or goes in a second
    Colour colour = Black;

private:
    Object& NewCover(float alpha);
    Routine Uncover(Object& cover);
    Routine CoverAndLoad(Object& cover, SceneId scene);

    Weak<Object> current;
    Started change;
};

}  // namespace engine
