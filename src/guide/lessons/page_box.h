#pragma once

#include <span>

#include "engine/widgets.h"

namespace guide {

// Shows one page of a lesson, how far the lesson is, and what goes on from here. It takes no touch.
class PageBox : public engine::Panel {
public:
    PageBox();
    void Show(int tutorialID, int page);  // again after the window has turned
    // Stays as near to its usual place as it can without covering any of these.
    void Avoid(std::span<const engine::Rect> areas);

private:
    void AddWords(const std::string& text, std::string_view tile);
    void AddFoot(int tutorialID, int page);
    engine::Point size, home;  // its centre when nothing is in the way
    bool placed = false;
};

}  // namespace guide
