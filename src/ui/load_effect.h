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

// Lies over the screen while an answer is awaited; nothing else can be touched meanwhile. It comes into sight only
// when the wait can be felt: a quick answer would make the screen flash.
//     stage.Shared<LoadEffect>().Show()
class LoadEffect : public engine::Component {
public:
    void Show();
    void Close();
    bool IsShown() const { return shown || scopes > 0; }

protected:
    void OnFrame() override;

private:
    friend class Loading;
    void Update();

    engine::Weak<engine::Object> cover;
    bool shown = false;
    int scopes = 0;
    float waited = 0;
};

// The same for as long as it exists: a routine that ends with its screen leaves no cover behind. Of several
// waits at a time, the last one takes it away.
class Loading {
public:
    explicit Loading(const engine::Actor& by);
    ~Loading();
    Loading(const Loading&) = delete;

private:
    engine::Weak<LoadEffect> effect;
};

// Waits under it for a task or, as engine::Called does, for a callback.
//     const auto reply = co_await WhileLoading(*this, net::Ask(GetStage(), api::News::GetNews));
//     const bool known = co_await WhileLoading<bool>(*this, [this](auto done) { GetOnline(*this, done); });
template <class Result>
engine::Task<Result> WhileLoading(const engine::Actor& by, engine::Task<Result> task) {
    const Loading loading(by);
    co_return co_await task;
}
template <class Result>
engine::Task<Result> WhileLoading(const engine::Actor& by, auto start) {
    const Loading loading(by);
    co_return co_await engine::Called<Result>(std::move(start));
}

}  // namespace ui
