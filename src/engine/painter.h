#pragma once
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry.h"
#include "engine/pixmap.h"
#include "engine/style.h"

namespace engine {

// How much of an image shows, from 0 to 1, and the side that it grows from.
struct Fill {
    enum From { Left, Right, Top, Bottom };
    float amount = 1;
    From from = Left;
};

// Draws a frame. The calls only note what is to be seen; End compares that with the frame before and draws the
// places that changed. No window is needed: the finished frame is a pixmap that a window shows or a test looks at.
//
// Coordinates are those of the innermost space entered with Save and Move. At the start that is the canvas,
// (0, 0) at its top left.
class Painter {
public:
    explicit Painter(std::string assetFolder = "");  // empty: "assets" beside the program
    ~Painter();

    // width and height in real pixels; the canvas is fitted into them with even margins.
    void Begin(int width, int height, Point canvas);
    // Before anything is drawn: fits the canvas anew, together with so many units above it.
    void AddHeadroom(Point canvas, float headroom);
    void End();
    const Pixmap& Frame() const;
    struct Part {
        int x, y, w, h;
    };
    std::span<const Part> Changed() const;  // what the last End drew anew

    float PixelSize() const;    // in canvas units
    Rect Surroundings() const;  // the whole frame, canvas and margins; not in a space that is turned

    void Save();
    void Restore();
    void Move(const Transform& into);
    void Fade(float alpha);  // everything that follows, until Restore
    void Clip(Rect to);
    // Pictures and texts lie on whole pixels, which keeps them sharp. What follows may lie in between, until Restore: a
    // little softer, but a slow motion has no steps. And whatever grows or shrinks is stretched, not made anew.
    void Glide();
    // Pictures that follow are light, until Restore: they are soft, and only brighten what lies below. Not within a
    // kept layer.
    void Shine();
    // Nothing that follows is seen, until Restore. Its pictures and texts are made meanwhile, a few each frame, so that
    // the frame that shows them need not wait: ask until then.
    void Rehearse();

    // A named picture of the assets; an empty name draws nothing, an unknown one a placeholder.
    void Image(std::string_view sprite, Rect where, Colour tint = White, Fill fill = {});
    void Image(const Picture& picture, Rect where);  // pixels from elsewhere, stretched
    // The picture's outer edges of the given width keep their size, the rest is stretched.
    void NinePatch(std::string_view sprite, Rect where, float edge, Colour tint = White);
    // One without round corners that reaches an edge of the canvas goes on through the margin: grounds, bars, veils.
    void Box(Rect where, const BoxStyle& style);
    void Text(std::string_view text, Rect where, const TextStyle& style);
    void Polygon(std::span<const Point> points, Colour colour);
    void Line(std::span<const Point> points, float width, Colour colour, bool closed = false);
    // A picture seen in perspective; corners from the top left one clockwise.
    void Quad(std::string_view sprite, const Point (&corners)[4], Colour tint = White);
    // A convex area; with a blur it fades out around its edge.
    void Area(const Point (&corners)[4], Colour colour, float blur = 0);

    // What `draw` draws is kept in a picture of its own, as large as the frame. Worth it for what is costly to draw and
    // often lies under something that moves. The whole fades as one. Layers don't nest.
    class Layer {
    public:
        Layer();
        ~Layer();

    private:
        friend class Painter;
        std::unique_ptr<class Canvas> canvas;
    };
    void Keep(Layer& layer, const std::function<void()>& draw);

    // For whoever checks a screen: by how much each text is larger than its rectangle, and the size of its type.
    std::function<void(std::string_view text, Point excess, float size)> textDrawn;

private:
    struct Inside;
    std::unique_ptr<Inside> in;
};

}  // namespace engine
