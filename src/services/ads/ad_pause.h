#pragma once

#include "engine/object.h"

namespace services {

// While something from outside has the screen, the layout does not turn and the music is silent: until it closes, until
// a new scene, or for two minutes. stage.Shared<AdPause>()
class AdPause : public engine::Component {
public:
    void AdWait();   // holds the layout
    void AdStart();  // mutes the music
    void AdClose();  // ends both

protected:
    void OnCreated() override;

private:
    void ForceMuteBgm(bool force);
    engine::Started muteLimit;
};

}  // namespace services
