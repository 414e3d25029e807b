#pragma once

#include <array>

#include "engine/widgets.h"
#include "table/seat/player.h"

namespace table {

// Three switches that let the table decide for the user. They lie folded away behind a tab, and are off at every hand.
class AssistPanel : public engine::Object {
public:
    AssistPanel();

    void Sits(Player& user);
    void UpdateLayout();  // shows the switches as the seat has them
    void Change();        // folds the panel out or in
    bool IsOpen() const { return isUIOpen; }

private:
    engine::Weak<Player> player;
    engine::Object* drawer;
    std::array<engine::Button*, 3> switches{};
    struct Face {
        engine::Image* image;
        engine::Text* text;
    };
    std::array<Face, 3> faces{};
    engine::Button* tab;
    engine::Started moving;
    bool isUIOpen = false;
};

}  // namespace table
