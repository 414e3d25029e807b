#pragma once

#include <array>
#include <functional>
#include <string_view>

#include "engine/widgets.h"
#include "ui/title.h"

namespace app {

// All that can be pressed on the title. One button invites, the entries stand ready around it.
class TitleMenu : public engine::Column {
public:
    TitleMenu();
    TitleMenu(const TitleMenu&) = delete;

    struct Entry {
        ui::Title::Look look;
        std::function<void()> pressed;
    };
    Entry& operator[](ui::Title::Entry entry) { return entries[entry]; }

    void ShowInterrupted(std::string_view match);  // empty: there is none
    engine::Subject<> play, resume;
    bool ticketsKnown = false;

private:
    void AddPlayButtons(engine::Object& side);

    std::array<Entry, ui::Title::Quit + 1> entries;
    engine::Object *fresh, *interrupted;
    engine::Text* restartHalfwayInfo;
};

}  // namespace app
