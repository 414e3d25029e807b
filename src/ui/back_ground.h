#pragma once

#include <vector>

#include "engine/widgets.h"

namespace ui {

// The cloth that the player has chosen, over the whole window.
class BackGround : public engine::Image {
public:
    BackGround() : Image("backGround", engine::Place{}) {}
    void Draw(engine::Painter& painter) override;

protected:
    void OnShown() override { Choose(); }
    void OnFrame() override { Choose(); }

private:
    void Choose();
};

// A picture whose colour goes with the chosen cloth.
class BackGroundImage : public engine::Image {
public:
    BackGroundImage(std::string_view n, engine::Place p, std::vector<engine::Colour> byCloth,
                    std::string_view picture = "")
        : Image(n, p, picture), colors(std::move(byCloth)) {}

protected:
    void OnShown() override { Choose(); }
    void OnFrame() override { Choose(); }

private:
    void Choose();
    std::vector<engine::Colour> colors;
};

}  // namespace ui
