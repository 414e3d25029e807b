#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/widgets.h"

namespace ui {

// One of a few, side by side: tabs of a screen, or the values of a setting, in words or as pictures of the assets.
// They share the width evenly; values have at least what their words need.
class ChoiceBar : public engine::Row {
public:
    enum Look { Tabs, Values, Pictures };
    explicit ChoiceBar(const std::vector<std::string>& labels = {}, Look l = Tabs);
    ChoiceBar(const ChoiceBar&) = delete;

    engine::Toggle& AddChoice(std::string_view label);
    void AddChoice(std::string_view label, engine::Object& page);  // which shows only while it is chosen
    engine::Toggle& Choice(int index) { return *choices.at(std::size_t(index)); }
    int Count() const { return int(choices.size()); }
    void Choose(int index);
    int Chosen() const { return chosen; }
    engine::Subject<int> changed;  // also when it was chosen by the program

private:
    Look look;
    std::vector<engine::Toggle*> choices;
    int chosen = -1;
};

}  // namespace ui
