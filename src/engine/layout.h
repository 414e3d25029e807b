#pragma once
#include <vector>

#include "engine/object.h"
#include "engine/style.h"

// Objects that give their switched-on children places and sizes. A nest of any depth is right in its first frame, and
// is arranged again only when something in it has changed. Offset, scale and rotation remain free for effects.
namespace engine {

// Children one after the other. Each gets what it needs; those that grow share the rest. Where room is short, texts
// break their lines and scroll views show less.
class Stack : public Object {
public:
    Stack(ByLayout<bool> runsDown, const StackStyle& s, Align childrenAlong, ByLayout<Align> childrenAcross)
        : style(s), downwards(runsDown), along(childrenAlong), across(childrenAcross) {}
    void Draw(Painter& painter) override;

    // Who changes more than the look after the first frame calls Invalidate.
    StackStyle style;
    ByLayout<bool> downwards;
    Align along;
    ByLayout<Align> across;

protected:
    Extent Measure(float width) const override;
    void Arrange() override;

private:
    struct Cell;
    std::vector<Cell> Cells(float width) const;
};

class Row : public Stack {
public:
    explicit Row(const StackStyle& s = {}, Align childrenAlong = Align::Start, Align childrenAcross = Align::Centre)
        : Stack(false, s, childrenAlong, childrenAcross) {}
};

class Column : public Stack {
public:
    explicit Column(const StackStyle& s = {}, Align childrenAlong = Align::Start, Align childrenAcross = Align::Fill)
        : Stack(true, s, childrenAlong, childrenAcross) {}
};

// A column when upright, a row when wide.
class Flow : public Stack {
public:
    explicit Flow(const StackStyle& s = {}, Align childrenAlong = Align::Start, Align childrenAcross = Align::Fill)
        : Stack({true, false}, s, childrenAlong, childrenAcross) {}
};

// Lines of cells that share the width evenly. A line is as high as its highest cell.
//     page.Add<Grid>(ByLayout(1, 2), theme::gap)         one column upright, two wide
//     page.Add<Grid>(Grid::Cells{.size = {56, 56}}, theme::gap)    as many as fit
class Grid : public Object {
public:
    struct Cells {
        int count = 0;            // in a line; 0: as many of that size as fit
        Point size{};             // 0: an even share of the width, the height of the content
        bool downFirst = false;   // `count` cells fill a column, and the columns go on to the right
        bool linesTouch = false;  // the gap only parts the columns
    };
    Grid(ByLayout<Cells> c, ByLayout<StackStyle> s) : cells(c), style(s) {}
    Grid(ByLayout<Cells> c, const StackStyle& s) : Grid(c, ByLayout(s)) {}
    Grid(ByLayout<int> columns, const StackStyle& s)
        : Grid({Cells{.count = columns.portrait}, Cells{.count = columns.landscape}}, s) {}
    void Draw(Painter& painter) override;

protected:
    Extent Measure(float width) const override;
    void Arrange() override;

private:
    std::vector<std::pair<Object*, Rect>> Places(float width) const;
    ByLayout<Cells> cells;
    ByLayout<StackStyle> style;
};

}  // namespace engine
