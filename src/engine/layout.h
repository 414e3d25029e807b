#pragma once
#include "engine/object.h"
#include "engine/typeface.h"

// Components that give the switched-on children of their object their places, every frame. Pivots are honoured; offset,
// scale and rotation remain free for effects.
namespace engine {

struct Padding {
    float left = 0, top = 0, right = 0, bottom = 0;
};

class Arrangement : public Component {
public:
    Padding padding;
    Point spacing;
    bool fit = false;  // its object takes the size that the children need
    void Arrange();    // at once, for whoever needs the places in this frame

protected:
    void OnCreated() override { Arrange(); }
    void OnLateFrame() override { Arrange(); }
    // Places the children and says what room they take without the padding.
    virtual Point Place(const std::vector<Object*>& children, Point room) = 0;
    void Put(Object& child, Point corner) const;
};

// One after the other, to the right or downwards.
class Row : public Arrangement {
public:
    explicit Row(float gap = 0, Align childrenAlong = Align::Centre, Align childrenAcross = Align::Centre)
        : along(childrenAlong), across(childrenAcross) {
        spacing = {gap, gap};
    }
    Align along, across;

protected:
    explicit Row(bool down, float gap, Align a, Align b) : Row(gap, a, b) { downwards = down; }
    Point Place(const std::vector<Object*>& children, Point room) override;

private:
    bool downwards = false;
};
class Column : public Row {
public:
    explicit Column(float gap = 0, Align childrenAlong = Align::Start, Align childrenAcross = Align::Centre)
        : Row(true, gap, childrenAlong, childrenAcross) {}
};

// Cells of one size, as many in a row as fit or as `columns` says; with `rows` they fill columns of that length first.
class Grid : public Arrangement {
public:
    explicit Grid(Point cellSize, Point gaps = {}, int fixedColumns = 0) : cell(cellSize), columns(fixedColumns) {
        spacing = gaps;
    }
    Point cell;
    int columns = 0, rows = 0;

protected:
    Point Place(const std::vector<Object*>& children, Point room) override;
};

// Keeps its object as large as the text on it: an engine::Text or a button's label.
class FitText : public Component {
public:
    explicit FitText(Point around = {}, float mostWidth = 0) : margin(around), most(mostWidth) {}
    Point margin;
    float most;  // lines break here; 0 lets them be any length

protected:
    void OnCreated() override { Fit(); }
    void OnLateFrame() override { Fit(); }

private:
    void Fit();
};

}  // namespace engine
