#pragma once
#include <string_view>

#include "engine/widgets.h"
#include "ui/theme.h"

namespace ui {

// Lies in front of everything else on its parent, which it covers and keeps touches from. It fades in, closes once, and
// is destroyed then.
class Modal : public engine::Object {
public:
    explicit Modal(std::string_view n, const engine::BoxStyle& cover = engine::BoxStyle::Plain(theme::veil));
    Modal(const Modal&) = delete;

    void Close();        // takes no touch from now on, and fades away
    void CloseAtOnce();  // for one that shows what will be gone in the next frame
    bool IsClosing() const { return closing; }
    engine::Subject<> closed;

    void CloseOnTouch();  // a touch anywhere closes it, and so does the back key

protected:
    void OnCreated() override;
    void OnClick(const engine::Pointer&) override;
    virtual void Enter(float /*progress*/) {}

private:
    bool closing = false, closesOnTouch = false;
    engine::Started entering;
};

// For what opens by itself: a finger that was already on its way to what lies there touches nothing.
void SpareTheFinger(engine::Object& opened);
// For what can't be taken back: whoever goes on pressing at one spot has not read the question. The answer is dim, and
// takes no touch, until nobody has pressed for a second.
void TakeNoTouchUntilRead(engine::Button& answer);

// On a dialog that others open over, or on it as its children: it can't be seen meanwhile, so that no frame sticks out
// behind another.
class StepsAside : public engine::Component {
protected:
    void OnLateFrame() override;

private:
    float aside = 0;
};

const Modal* FrontDialog(const engine::Actor& in);  // the open one in front of all others in the running scene, or null
inline bool IsDialogOpen(const engine::Actor& in) { return FrontDialog(in); }

}  // namespace ui
