#pragma once

#include <span>
#include <vector>

#include "engine/widgets.h"
#include "guide/help/help_hai.h"
#include "guide/help/help_pages.h"

namespace guide {

// A picture on a piece of cloth, made of the game's own tiles and buttons. Its tiles are as large as the width allows;
// where they would be too small to read, it takes a second line.
class HelpFigure : public engine::Object {
public:
    explicit HelpFigure(std::span<const HelpPiece> pieces);
    explicit HelpFigure(const HelpHaiModels& example);
    void Draw(engine::Painter& painter) override;

protected:
    engine::Extent Measure(float width) const override;

private:
    struct Part {
        HelpPiece piece;
        std::vector<HelpHaiColumn> columns = {};
        float before = 0;  // the room to its left
        float wordWidth = 0, captionWidth = 0;

        engine::Point Size(float tile) const;
        float Width(float tile) const { return std::max(Size(tile).x, captionWidth); }
        void Draw(engine::Painter& painter, engine::Rect where, float tile) const;
    };
    struct Plan {
        float tile = 0, height = 0;
        std::vector<engine::Rect> places;  // of each part, without its caption
    };

    void AddPart(const HelpPiece& piece, std::vector<HelpHaiColumn> columns, float before);
    float TileWidth(float room) const;
    Plan LayOut(float width) const;

    std::vector<Part> parts;
    float largestTile;
};

}  // namespace guide
