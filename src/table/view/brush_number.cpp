#include "table/view/brush_number.h"

#include <algorithm>
#include <string>

#include "engine/painter.h"

namespace table {

using namespace engine;

void BrushNumber::Draw(Painter& painter) {
    constexpr float Wide = 2 / 3.f, Step = 0.56f, Unit = 0.5f;  // of the height; a digit's picture has a margin
    const std::string digits = std::to_string(value);
    const Rect all = Bounds();
    const float length = Step * float(digits.size()) + Unit;
    const float high = std::min(all.height, all.width / length), top = all.Centre().y - high / 2;
    float x = all.Centre().x - length * high / 2;
    if (scale != Point{1, 1}) painter.Glide();
    for (const char digit : digits) {
        const float width = Wide * high;
        painter.Image(std::string("words/digits/") + digit, {x + (Step * high - width) / 2, top, width, high});
        x += Step * high;
    }
    painter.Image("words/digits/ten", {x, top + (0.97f - Unit) * high, Unit * high, Unit * high});
}

}  // namespace table
