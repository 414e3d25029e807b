#pragma once

namespace ui {
class Title;
}

namespace debug {

// The developer's buttons of the title, in a dialog.
void OpenTitleTools(ui::Title& title);

}  // namespace debug
