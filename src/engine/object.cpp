#include "engine/object.h"

#include <algorithm>
#include <stdexcept>

#include "engine/log.h"
#include "engine/stage.h"

namespace engine {

Clock& Actor::GetClock() const { return stage->clock; }

Started Actor::Start(Routine routine) {
    const bool mayRun = active || (routinesSurviveHiding && stage && !destroyed);
    if (!mayRun) {
        LogWarning("A routine was not started, because its owner is hidden");
        return {};
    }
    if (!routines) routines = std::make_unique<Routines>(stage->clock);
    return routines->Start(std::move(routine));
}

void Actor::EndRoutines() {
    if (routines) routines->End();
}

void Actor::TellShown() {
    if (!active || shown) return;
    shown = true;
    Guarded("An object failed when shown", [this] { OnShown(); });
}

void Actor::TellHidden() {
    if (active || !shown) return;
    shown = false;
    Guarded("An object failed when hidden", [this] { OnHidden(); });
    if (!routinesSurviveHiding) EndRoutines();
}

void Actor::MarkDestroyed() {
    destroyed = true;
    EndReferences();
}

void Component::SetActive(bool value) {
    on = value;
    if (object) object->UpdateActive();
}

void Component::Destroy() {
    if (destroyed) return;
    MarkDestroyed();
    object->UpdateActive();
    EndRoutines();
    auto& siblings = object->components;
    const auto self = std::ranges::find(siblings, this, [](const auto& c) { return c.get(); });
    stage->destroyed.push_back(std::move(*self));
    siblings.erase(self);
}

Object::~Object() = default;

void Object::SetActive(bool value) {
    if (on != value) Invalidate();
    on = value;
    UpdateActive();
}

void Object::CollectChanges(std::vector<Actor*>& changed) {
    const bool now = on && !destroyed && stage && (!parent || parent->active);
    const bool differs = now != active;
    active = now;
    if (differs) changed.push_back(this);
    for (const auto& component : components) {
        const bool componentNow = active && component->on && !component->destroyed;
        if (componentNow == component->active) continue;
        component->active = componentNow;
        changed.push_back(component.get());
    }
    if (differs)
        for (const auto& child : children) child->CollectChanges(changed);
}

// Any call may switch others again, so each actor is asked once more before it is told.
void Object::UpdateActive() {
    std::vector<Actor*> changed;
    CollectChanges(changed);
    for (Actor* actor : changed) {
        if (!actor->active || actor->created) continue;
        actor->created = true;
        Guarded("An object could not be created", [actor] { actor->OnCreated(); });
    }
    for (Actor* actor : changed) actor->TellShown();
    for (Actor* actor : changed) actor->TellHidden();
}

Object& Object::Adopt(std::unique_ptr<Object> child) {
    Object& added = *child;
    added.parent = this;
    children.push_back(std::move(child));
    added.Invalidate();
    added.SetStage(stage);
    added.UpdateActive();
    return added;
}

Component& Object::Adopt(std::unique_ptr<Component> component) {
    Component& added = *component;
    added.object = this;
    added.stage = stage;
    components.push_back(std::move(component));
    UpdateActive();
    return added;
}

std::unique_ptr<Object> Object::Release(Object& child) {
    const auto found = children.begin() + std::ptrdiff_t(child.Order());
    auto released = std::move(*found);
    children.erase(found);
    child.parent = nullptr;
    child.arranged.reset();
    Invalidate();
    return released;
}

void Object::SetStage(Stage* newStage) {
    if (stage == newStage) return;
    ForEachActor([newStage](Actor& actor) { actor.stage = newStage; });
}

void Object::SetParent(Object& newParent) {
    for (const Object* above = &newParent; above; above = above->parent)
        if (above == this) return LogError("An object can't be moved below itself: " + name);
    if (parent == &newParent || !parent) return;
    newParent.Adopt(parent->Release(*this));
}

std::size_t Object::Order() const {
    const auto& siblings = parent->children;
    return std::size_t(std::ranges::find(siblings, this, [](const auto& c) { return c.get(); }) - siblings.begin());
}

void Object::SetOrder(std::size_t index) {
    auto& siblings = parent->children;
    const auto from = siblings.begin() + std::ptrdiff_t(Order());
    const auto to = siblings.begin() + std::ptrdiff_t(std::min(index, siblings.size() - 1));
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    Invalidate();
}

void Object::DestroyChildren() {
    while (!children.empty() && !destroyed) children.back()->Destroy();
}

void Object::Destroy() {
    if (destroyed) return;
    if (!stage) {
        if (parent) parent->Release(*this);
        return;
    }
    ForEachActor([](Actor& actor) { actor.MarkDestroyed(); });
    UpdateActive();
    ForEachActor([](Actor& actor) { actor.EndRoutines(); });
    stage->Bury(*this);
}

void Object::Destroy(double delay) {
    if (destroyed || !stage || !parent || delay <= 0) return Destroy();
    SetActive(false);
    name.clear();
    SetParent(stage->Scene());
    stage->Scene().Start(After(delay, [self = Weak(*this)] {
        if (self) self->Destroy();
    }));
}

Object* Object::Find(std::string_view wanted) const {
    for (const auto& child : children) {
        if (child->name == wanted) return child.get();
        if (Object* found = child->Find(wanted)) return found;
    }
    return nullptr;
}

void Object::Missing(std::string_view wanted) {
    throw std::logic_error("there is no object \"" + std::string(wanted) + "\" of the wanted type");
}

std::unique_ptr<Object> Object::CopyTree() const {
    if (!copy) {
        LogError("An object can't be copied: " + name);
        return std::make_unique<Object>(*this);
    }
    auto copied = copy(*this);
    for (const auto& component : components) {
        if (!component->copy) {
            LogError("A component can't be copied; its object: " + name);
            continue;
        }
        copied->components.push_back(component->copy(*component));
        copied->components.back()->object = copied.get();
    }
    for (const auto& child : children) {
        copied->children.push_back(child->CopyTree());
        copied->children.back()->parent = copied.get();
    }
    copied->OnCopied();
    for (const auto& component : copied->components) component->OnCopied();
    return copied;
}

Object& CloneObject(const Object& source, std::optional<bool> active, Object* parent) {
    auto copied = source.CopyTree();
    if (active) copied->on = *active;
    if (!parent) parent = source.parent ? source.parent : &source.stage->Scene();
    return parent->Adopt(std::move(copied));
}

void Object::SetSizing(ByLayout<Sizing> asks) {
    sizing = asks;
    arranged.reset();
    Invalidate();
}

void Object::Invalidate() {
    for (Object* object = this; object; object = object->parent) object->stale = true;
}

Extent Object::Wanted(float width) const {
    const Sizing& asks = CurrentSizing();
    width = std::max(std::min(width, asks.most.x), asks.least.x);
    Extent extent;
    if (asks.aspect > 0) {
        const float wide = std::min(width, asks.most.y * asks.aspect);
        extent = {{wide, wide / asks.aspect}, {0, wide / asks.aspect}};
    } else if (asks.least != asks.most) {
        extent = Measure(width);
    }
    extent.best.x = std::max(std::min(extent.best.x, width), extent.least.x);
    for (Point* size : {&extent.best, &extent.least})
        *size = {std::max(std::min(size->x, asks.most.x), asks.least.x),
                 std::max(std::min(size->y, asks.most.y), asks.least.y)};
    return extent;
}

Extent Object::Measure(float width) const {
    const auto larger = [](Point a, Point b) { return Point{std::max(a.x, b.x), std::max(a.y, b.y)}; };
    const Spot& own = IsPortrait() ? place.portrait : place.landscape;
    const Point size{own.stretch.x == 0 ? own.width : 0, own.stretch.y == 0 ? own.height : 0};
    Extent extent{size, size};
    for (const auto& child : children) {
        const Spot& spot = IsPortrait() ? child->place.portrait : child->place.landscape;
        if (!child->on || child->CurrentSizing().floats || spot.stretch != Point{1, 1}) continue;
        const Point margin{-spot.width, -spot.height};
        const Extent inside = child->Wanted(width - margin.x);
        extent = {larger(extent.best, inside.best + margin), larger(extent.least, inside.least + margin)};
    }
    return extent;
}

void Object::Put(Object& child, Rect where) {
    const Point pivot = (child.IsPortrait() ? child.place.portrait : child.place.landscape).pivot;
    const Point at = where.Corner() + pivot * where.Size();
    child.arranged = {at.x, at.y, where.width, where.height, {0, 0}, pivot};
}

void Object::NoticeChanges(bool portrait) {
    if (!on) return;
    const bool turned = std::exchange(laidPortrait, portrait) != portrait;
    if (NoticeChange() || turned) Invalidate();
    for (const auto& child : children) child->NoticeChanges(portrait);
}

void Object::ArrangeTree() {
    if (!on) return;
    if (const Point size = Size(); std::exchange(stale, false) || size != arrangedAt) {
        arrangedAt = size;
        Arrange();
    }
    for (const auto& child : children) child->ArrangeTree();
}

bool Object::IsPortrait() const { return stage && stage->IsPortrait(); }

const Spot& Object::CurrentSpot() const {
    return arranged ? *arranged : IsPortrait() ? place.portrait : place.landscape;
}

Point Object::Size() const {
    const Spot& spot = CurrentSpot();
    Point around;
    if (spot.stretch != Point{}) around = parent ? parent->Size() : stage ? stage->CanvasSize() : Point{};
    return Point{spot.width, spot.height} + spot.stretch * around;
}

Rect Object::Bounds() const {
    const Point size = Size(), corner = CurrentSpot().pivot * size * -1;
    return {corner.x, corner.y, size.x, size.y};
}

Transform Object::ToParent() const {
    const Spot& spot = CurrentSpot();
    const Rect around = parent ? parent->Bounds() : Rect{0, 0, Size().x, Size().y};
    const Point anchor = Point{around.x, around.y} + spot.anchor * around.Size();
    return Transform::Of(anchor + Point{spot.x, spot.y} + offset, scale, rotation);
}

Transform Object::ToCanvas() const { return parent ? parent->ToCanvas() * ToParent() : ToParent(); }

Rect Object::CanvasBounds() const {
    const Rect local = Bounds();
    const Transform toCanvas = ToCanvas();
    const Point from = toCanvas(local.Corner()), size = toCanvas({local.Right(), local.Bottom()}) - from;
    return {from.x, from.y, size.x, size.y};
}

float Object::CanvasAlpha() const { return alpha * (parent ? parent->CanvasAlpha() : 1); }

}  // namespace engine
