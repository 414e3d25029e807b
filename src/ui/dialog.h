#pragma once
#include <functional>
#include <string_view>

#include "engine/widgets.h"
#include "ui/controls.h"

namespace ui {

// A window in front of everything else on its parent, which is veiled and takes no touches. It is as large as its
// content needs, and destroyed when it is closed.
//     Dialog& dialog = scene.Add<Dialog>("名前の変更", Point{360, 120});
//     dialog.Content().Add<...>
//     dialog.AddButton("変更する", theme::primary, *this, [this] { ... });
class Dialog : public engine::Object {
public:
    Dialog(std::string_view title, engine::Point portraitContent, engine::Point landscapeContent);
    Dialog(std::string_view title, engine::Point content) : Dialog(title, content, content) {}
    Dialog(const Dialog&) = delete;

    engine::Object& Content() { return *content; }
    // Closes the dialog and then calls `clicked`, unless its owner has gone.
    engine::Button& AddButton(std::string_view label, const engine::ButtonStyle& style);
    engine::Button& AddButton(std::string_view label, const engine::ButtonStyle& style, engine::Actor& owner,
                              std::function<void()> clicked);
    // Whoever hears its click closes the dialog, or leaves it open because something in it is still wrong.
    engine::Button& AddFormButton(std::string_view label, const engine::ButtonStyle& style);
    void Close();
    engine::Subject<> closed;

protected:
    void OnCreated() override;

private:
    engine::Panel* frame;
    engine::Object *content, *buttons = nullptr;
    bool closing = false;
};

// Tells something. `closeAction` runs when the player has read it, unless its owner has gone.
namespace TempDialog {
Dialog& Open(engine::Actor& owner, std::string_view title, std::string_view text,
             std::function<void()> closeAction = {});
}

// Asks before something is done.
Dialog& Confirm(engine::Actor& owner, std::string_view title, std::string_view text, std::string_view yes,
                std::function<void()> action, const engine::ButtonStyle* look = nullptr);

}  // namespace ui
