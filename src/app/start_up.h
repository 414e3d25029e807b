#pragma once

#include "engine/object.h"

// The two scenes before the title. Neither shows anything.
namespace app {

void BuildATT(engine::Object& scene);   // where a platform would ask for consent to tracking
void BuildMain(engine::Object& scene);  // starts everything, and waits for nothing

// What the game says before the platform asks for that consent. Ours never does.
struct ConsentTexts {
    const char *title, *message, *button;
};
ConsentTexts ConsentTextsIn(std::string_view language);

}  // namespace app
