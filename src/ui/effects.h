#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/animation.h"
#include "engine/object.h"
#include "engine/signal.h"

// Behaviours for objects with an animator: they decide when its states are played, and what happens at the end.
// The game itself uses none but TapAnimeController: it moves things with engine::Tween.
namespace ui {

// Shows its object, plays a state once, hides the object again and tells.
class AnimationEffect : public engine::Component {
public:
    explicit AnimationEffect(std::string_view state = "") : stateName(state) {}
    std::string stateName;
    void EffectStart(std::function<void()> end = {}) { Play(stateName, 0, std::move(end)); }
    void Play(std::string_view state, float normalizedTime, std::function<void()> end = {});

protected:
    void OnFrame() override;

private:
    std::function<void()> endAction;
};

// Shows the first child of its object, plays a state and moves the object meanwhile, if wanted.
class MoveEffect : public engine::Component {
public:
    MoveEffect(std::string_view state, float startTime, float finishTime)
        : stateName(state), moveStartTime(startTime), moveFinishTime(finishTime) {
        routinesSurviveHiding = true;
    }
    std::string stateName;
    float moveStartTime, moveFinishTime;  // seconds from the start of the effect

    // Ignored while it is moving. The points say how far away from its place the object begins and ends.
    void StartEffect(std::function<void()> finish = {}) { StartEffect(At(), At(), std::move(finish)); }
    void StartEffect(engine::Point start, engine::Point goal, std::function<void()> finish = {});
    void Cancel();  // nothing is told then
    static void CancelAll(engine::Stage& stage);
    bool IsMoving() const { return bool(running); }

protected:
    void OnCreated() override;

private:
    engine::Point At() const { return GetObject().offset; }
    void ShowRoot(bool show);
    engine::Routine Move(engine::Point start, engine::Point goal, std::function<void()> finish);
    engine::Started running;
};

// Turns a picture on and off with the animator's states "On" and "Off". The look when off is the beginning of "On".
class ToggleEffect : public engine::Component {
public:
    ToggleEffect() { routinesSurviveHiding = true; }
    void On(std::function<void()> finish = {}) { Turn(true, std::move(finish)); }
    void Off(std::function<void()> finish = {}) { Turn(false, std::move(finish)); }
    void ForceOn() { Force(true); }
    void ForceOff() { Force(false); }
    bool IsOn() const { return isOn; }
    bool IsMoving() const { return bool(running); }

protected:
    void OnCreated() override;

private:
    void Turn(bool to, std::function<void()> finish);
    void Force(bool to);
    bool isOn = false;
    engine::Started running;
};

// A ring of light under each touch, if the player wants it: stage.Shared<TapAnimeController>()
class TapAnimeController : public engine::Component {
protected:
    void OnFrame() override;
};

// Moves something under one parent while its own object is shown, and under another while that is hidden.
class ChengeParentFromTargetObjeActove : public engine::Component {
public:
    engine::Weak<engine::Object> target, activeParent, disableParent;

protected:
    void OnShown() override { MoveUnder(activeParent.Get()); }
    void OnHidden() override { MoveUnder(disableParent.Get()); }

private:
    void MoveUnder(engine::Object* parent);
};

// Wanders around its place, one turn every `speed` seconds.
class Wiggle : public engine::Component {
public:
    Wiggle(engine::Point halfRange, float secondsPerTurn) : distance(halfRange), speed(secondsPerTurn) {}
    engine::Point distance;
    float speed;

protected:
    void OnCreated() override { home = GetObject().offset; }
    void OnShown() override { Start(Wander()); }

private:
    engine::Routine Wander();
    engine::Point home;
};

}  // namespace ui
