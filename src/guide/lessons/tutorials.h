#pragma once

#include "engine/object.h"

namespace guide {

// What outlasts the scene of a lesson: stage.Shared<Tutorials>()
class Tutorials : public engine::Component {
public:
    // From any screen but the table. `fromSettings`: its end leads back to the list there.
    void TutorialStart(int id, bool fromSettings);
    bool SetUpMatch(int id);  // false, and nothing has changed, if its record cannot be read
    void UpdateTutorialProgress(int progress);
    void SkipTutorialProgress();

    int TutorialID() const { return tutorialID; }
    bool CallSettingMode() const { return callSettingMode; }
    bool openTutorialListManager = false;  // the settings open with the list

private:
    int tutorialID = 0;
    bool callSettingMode = false;
};

}  // namespace guide
