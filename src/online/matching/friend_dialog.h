#pragma once

#include <string_view>

#include "data/friend_rule.h"
#include "engine/object.h"
#include "engine/signal.h"

namespace online {

// Makes a friend room, or names one to join. What was chosen last is there again when it opens.
class FriendGameDialog : public engine::Component {
public:
    void Open(std::string_view error = "");  // why the last try has failed

    engine::Subject<const data::FriendGameSettingData&> decided;

private:
    class Form;
    enum class TabType { Create, Join };
    enum class FriendGameType { Tofu, Hanchan, SanmaHanchan, Custam };

    TabType tab = TabType::Create;
    data::FriendGameSettingData settingData;  // the custom rule
};

}  // namespace online
