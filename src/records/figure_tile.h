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

private:
    engine::Text* value;
};

}  // namespace records
