#pragma once

#include "engine/object.h"
#include "engine/preferences.h"

namespace app {

// Tells the player, once, that the saved data was lost or that nothing is being saved.
class StoreWarning : public engine::Component {
protected:
    void OnFrame() override;

private:
    using Trouble = engine::Preferences::Trouble;
    Trouble read = Trouble::None;
    engine::Weak<engine::Object> shown;  // a scene that goes takes it along, unread
};

}  // namespace app
