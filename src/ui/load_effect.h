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

// The same for as long as it exists: a routine that ends with its screen leaves no cover behind.
class Loading {
public:
    explicit Loading(const engine::Actor& by);
    ~Loading();
    Loading(const Loading&) = delete;

private:
    engine::Weak<LoadEffect> effect;
};

}  // namespace ui
