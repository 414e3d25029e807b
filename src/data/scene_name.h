#pragma once

namespace data {

// All scenes. ui::GoTo leads to them.
enum class SceneName {
    None = -1,
    ATT,
    Title,
    Game,
    Setting,
    Record,
    TV,
    GetsureiKai,
    OnlineHome,
    Diary,
    Main,
    AccountRemove,
};

}  // namespace data
