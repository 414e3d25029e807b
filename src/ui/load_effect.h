#pragma once
#include "engine/object.h"

namespace ui {

// Shown over the screen while an answer is awaited; nothing else can be touched meanwhile.
//     stage.Shared<LoadEffect>().Show()
class LoadEffect : public engine::Component {
public:
    void Show();
    void Close();

private:
    engine::Weak<engine::Object> cover;
};

}  // namespace ui
