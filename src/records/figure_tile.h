#pragma once

#include <string_view>

#include "engine/widgets.h"

namespace records {

// A figure under its name. One that has nothing to tell yet is dimmed, so that the others stand out.
class FigureTile : public engine::Column {
public:
    explicit FigureTile(std::string_view label);
    FigureTile(const FigureTile&) = delete;

    void Show(std::string_view markedUp, bool tellsSomething);
    void ShowShare(float of1) { share = of1; }  // as a line along its lower edge
    void Draw(engine::Painter& painter) override;

private:
    engine::Text* value;
    float share = 0;
};

}  // namespace records
