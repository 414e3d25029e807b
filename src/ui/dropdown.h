#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/widgets.h"

namespace ui {

// A list to choose from. It closes with the choice; `choose` is called unless its owner has gone.
class Dialog;
Dialog& ChooseFromList(engine::Actor& owner, std::string_view title, const std::vector<std::string>& entries, int now,
                       std::function<void(int)> choose);

// Shows its value and opens its list in place.
class Dropdown : public engine::Button {
public:
    explicit Dropdown(std::vector<std::string> entries, int now = 0);
    Dropdown(const Dropdown&) = delete;
    std::vector<std::string> options;
    engine::Value<int> value;
    engine::Subject<> chosen;  // by the player, also if it is the same
    void Open();
    void Close();

protected:
    void OnCreated() override;
    void OnHidden() override;

private:
    engine::Text* shown;
    engine::Weak<engine::Object> list;
};

}  // namespace ui
