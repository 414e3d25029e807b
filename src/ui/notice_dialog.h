#pragma once
#include <string>
#include <string_view>

#include "engine/object.h"
#include "engine/signal.h"

namespace ui {

// Short notices that come and go by themselves, up to three at a time; the newest stands lowest. They go with the
// scene that they are about.
//     stage.Shared<NoticeDialog>().SetUp("リーチするための点数が足りません")
class NoticeDialog : public engine::Component {
public:
    // False if it is not shown. Without duplicateAllow, a text does not follow itself.
    bool SetUp(std::string_view text, bool duplicateAllow = true);
    void Forget() { lastText.clear(); }  // the last text may be said anew

    // What the player has just done, one at a time. It stands over the heading, where it covers nothing that is needed
    // next, and stays when that is on another scene.
    void Confirm(std::string_view text);

    engine::Subject<bool&> mayShow;  // a listener keeps the screen quiet by setting it to false
    engine::Subject<std::string_view> shown;

    static constexpr float OpeningTime = 2;  // real seconds: also when the game is paused
    static constexpr int ActiveMax = 3;

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    engine::Weak<engine::Object> root, confirmation;
    std::string lastText;
};

}  // namespace ui
