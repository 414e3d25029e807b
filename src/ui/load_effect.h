#pragma once
#include "engine/object.h"

namespace ui {

// Something is under way: a ring of beads, of which one after the other lights up.
class Spinner : public engine::Object {
public:
    explicit Spinner(engine::Place p = {}) : Object("beads", p) {}
    void Draw(engine::Painter& painter) override;

protected:
    void OnShown() override;

private:
    int step = 0;
};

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
