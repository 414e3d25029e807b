#pragma once
#include <string>
#include <string_view>

#include "data/platform.h"
#include "engine/widgets.h"

namespace ui {

// On an input field: keeps its text short and free of what the game's type can't show, chiefly emoji. Whoever types one
// is told on the edge of the field.
class ValidateInputText : public engine::Component {
public:
    explicit ValidateInputText(int limit = 10) : characterLimit(limit) { routinesSurviveHiding = true; }
    int characterLimit;  // below 2 there is none

    static bool IsDisplayableString(std::string_view text);  // an empty one is not

protected:
    void OnCreated() override;

private:
    void TellRefusal();
    engine::Weak<engine::Object> notice;
    engine::Started telling;
};

namespace ConvertString {
// Instructions are written for fingers. The platforms that are fixed to landscape say "click"; ours is none of them.
std::string ConvertClick(std::string_view origin, data::Platform platform = data::currentPlatform);
}  // namespace ConvertString

// Its lines then break only where they say so.
std::string WithoutBreaksAtSpaces(std::string_view text);

}  // namespace ui
