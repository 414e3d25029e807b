#pragma once
#include <string>
#include <string_view>

#include "engine/object.h"

namespace ui {

// Short notices that come and go by themselves, up to three at a time; the newest stands lowest. They go with the
// scene that they are about.
//     stage.Shared<NoticeDialog>().SetUp("リーチするための点数が足りません")
class NoticeDialog : public engine::Component {
public:
    // False if it is not shown: without duplicateAllow, a text does not follow itself.
    bool SetUp(std::string_view text, bool duplicateAllow = true);

    static constexpr float OpeningTime = 2;  // real seconds: also when the game is paused
    static constexpr int ActiveMax = 3;

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    engine::Weak<engine::Object> root;
    std::string lastText;
};

}  // namespace ui
