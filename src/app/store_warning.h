#pragma once

#include "engine/object.h"

namespace app {

// Tells the player that the saved data was lost or that nothing is being saved: each time that it begins, once.
class StoreWarning : public engine::Component {
public:
    bool startsAnew = false;  // this game ends for the next one, which has the saved data that this one could not read

protected:
    void OnFrame() override;

private:
    void Tell(bool& told, const char* title, const char* text);
    void OfferNewStart();

    bool lossTold = false, failureTold = false, newStartOffered = false;
    engine::Weak<engine::Object> shown;  // a scene that goes takes it along, unread
};

}  // namespace app
