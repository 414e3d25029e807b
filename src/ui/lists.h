#pragma once
#include <algorithm>
#include <functional>
#include <vector>

#include "engine/object.h"
#include "engine/widgets.h"
#include "ui/scroll_area.h"

namespace ui {

// A list of any length in a scroll view, drawn with the few rows that are seen: they are moved and filled anew as it
// scrolls. Attach it to the view, and derive from it to say what a row looks like and what it shows.
class ItemControllerLimited : public engine::Component {
public:
    explicit ItemControllerLimited(engine::ByLayout<float> rowHeight, float between = 0)
        : heights(rowHeight), gap(between) {}

    int Max() const { return max; }
    void SetMax(int entries);  // there are others now: the first one stands on top
    void Refresh();            // they are the same, but show something else
    void ScrollTo(int index);  // brings it to the middle
    float topPadding = 0, bottomPadding = 0;
    engine::ByLayout<int> columns = 1;
    engine::ByLayout<bool> horizontal = false;  // it runs to the right: heights are widths then, and columns rows

protected:
    virtual engine::Object& MakeRow(engine::Object& content) = 0;  // wherever it is placed
    virtual void OnUpdateItem(int itemCount, engine::Object& row) = 0;
    void OnCreated() override { Refresh(); }
    void OnLateFrame() override { Show(); }

private:
    struct Row {
        engine::Object* object;
        int shows;  // -1 nothing
    };
    void Show();
    engine::ByLayout<float> heights;
    float gap;
    int max = 0;
    bool portrait = false;
    std::vector<Row> rows;
};

// The same without a class of one's own. A `Line` is an object that builds itself and keeps its widgets.
//     auto& list = AddList<RankLine>(body, theme::rowHeight, theme::tight, [this](int i, RankLine& line) { ... });
//     list.SetMax(count);
template <std::derived_from<engine::Object> Line>
ItemControllerLimited& AddList(engine::Object& parent, engine::ByLayout<float> rowHeight, float gap,
                               std::function<void(int index, Line&)> fill) {
    struct List : ItemControllerLimited {
        using ItemControllerLimited::ItemControllerLimited;
        engine::Object& MakeRow(engine::Object& content) override { return content.Add<Line>(); }
        void OnUpdateItem(int index, engine::Object& line) override { show(index, static_cast<Line&>(line)); }
        std::function<void(int, Line&)> show;
    };
    List& list = parent.Add<ScrollArea>(engine::Grow()).template Attach<List>(rowHeight, gap);
    list.show = std::move(fill);
    return list;
}

// Copies of a template that are shown and hidden again instead of made and destroyed.
// The game itself uses none: its short lists are built anew, and AddList reuses the rows of long ones.
template <class T>
class ObjectPool {
public:
    ObjectPool(const T& source, engine::Object& parent) : original(source), content(parent) {}

    // A hidden copy, now shown, or a new one.
    T& GetObject() {
        std::erase_if(copies, [](const auto& copy) { return !copy; });
        for (const auto& copy : copies) {
            if (Node(*copy).IsSwitchedOn()) continue;
            Node(*copy).SetActive(true);
            return *copy;
        }
        T& copy = engine::Clone(original, true, &content);
        copies.push_back(&copy);
        return copy;
    }
    void Clear() {
        for (T* copy : ActiveObjeList()) Node(*copy).SetActive(false);
    }
    std::vector<T*> ActiveObjeList() const {
        std::vector<T*> shown;
        for (const auto& copy : copies)
            if (copy && Node(*copy).IsSwitchedOn()) shown.push_back(copy.Get());
        return shown;
    }

private:
    static engine::Object& Node(T& copy) {
        if constexpr (std::derived_from<T, engine::Component>)
            return copy.GetObject();
        else
            return copy;
    }
    const T& original;
    engine::Object& content;
    std::vector<engine::Weak<T>> copies;
};

}  // namespace ui
