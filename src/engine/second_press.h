#pragma once

#include <optional>
#include <string>

#include "engine/geometry.h"
#include "engine/weak.h"

namespace engine {

class Object;
class Stage;

// Many people click everything twice, and whoever sees nothing happen presses once more. Both mean what the first press
// has hit, never what that has brought up or uncovered in its place. Whoever goes on pressing there means it, and loses
// no more than one.
class SecondPress {
public:
    bool Strays(Stage& stage, Point at);  // asked once for each press: one that strays is to reach nothing
    void Released(const Stage& stage);

private:
    Point place;
    Weak<Object> pressed;                // there, the last time
    std::optional<std::string> button;   // the name of the last one that was pressed there
    double released = -1, counted = -1;  // the last press, and the last one that was not a double click's second
    bool lost = false;
};

}  // namespace engine
