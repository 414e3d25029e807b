#pragma once

#include <filesystem>
#include <functional>

#include "engine/object.h"
#include "engine/pixmap.h"
#include "engine/signal.h"

namespace app {

// The part of a frame that the canvas takes, less these fractions of its height.
engine::Pixmap Capture(const engine::Pixmap& frame, bool portrait, float cutTop = 0, float cutUnder = 0);

// Saves what the player sees when the key for it is pressed: stage.Shared<ScreenShotManager>()
class ScreenShotManager : public engine::Component {
public:
    std::filesystem::path picturesFolder;  // without one, pictures lie beside the saved data
    void SimpleCapture();                  // of the next frame that is drawn

    std::function<void()> deleteObjectAction;   // once the file is there
    std::function<void()> finishCaptureAction;  // after that, and only once

protected:
    void OnCreated() override;

private:
    void Save(const engine::Pixmap& picture);
    engine::Subscription awaited;
};

}  // namespace app
