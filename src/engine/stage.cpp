#include "engine/stage.h"

#include <algorithm>

#include "engine/log.h"

namespace engine {
namespace {

constexpr float dragThreshold = 15;  // a hand that trembles less still presses
constexpr double longestQuit = 2;

}  // namespace

Stage::Stage(std::unique_ptr<Preferences> saved, Random dice)
    : random(dice), preferences(std::move(saved)), scene(NewRoot("scene")), lasting(NewRoot("lasting")) {
    scene->SetActive(true);
    lasting->SetActive(true);
}

Stage::~Stage() {
    scene->Destroy();
    lasting->Destroy();
    FreeDestroyed();
    preferences->Save();
}

std::unique_ptr<Object> Stage::NewRoot(std::string_view name) {
    auto root = std::make_unique<Object>(name);
    root->on = false;
    root->stage = this;
    return root;
}

void Stage::Update(double seconds) {
    clock.Advance(seconds);
    mainQueue->Run();
    const std::vector<Actor*> actors = ActiveActors();
    for (Actor* actor : actors) {
        if (!actor->active || actor->started) continue;
        actor->started = true;
        Guarded("An object failed at its start", [actor] { actor->OnStart(); });
    }
    for (Actor* actor : actors)
        if (actor->active && actor->started) Guarded("An object failed in its frame", [actor] { actor->OnFrame(); });
    clock.Resume();
    LayOut();
    for (Actor* actor : ActiveActors())
        if (actor->started) Guarded("An object failed late in its frame", [actor] { actor->OnLateFrame(); });
    LayOut();
}

void Stage::LayOut() {
    for (Object* root : {scene.get(), lasting.get()}) {
        root->NoticeChanges(portrait);
        root->ArrangeTree();
    }
}

void Stage::Finish() {
    wentDown = false;
    FreeDestroyed();
    preferences->Save();
    if (pendingScene == SceneId()) return;
    preferences->Tidy();
    while (pendingScene != SceneId()) LoadPending();  // one that only leads to the next takes no frame
}

// Destroyed actors keep their memory until the end of the frame, so the list stays good whatever its calls do.
std::vector<Actor*> Stage::ActiveActors() {
    std::vector<Actor*> actors;
    actors.reserve(actorCount);
    const auto add = [&](Actor& actor) {
        if (actor.active) actors.push_back(&actor);
    };
    scene->ForEachActor(add);
    lasting->ForEachActor(add);
    actorCount = actors.size();
    return actors;
}

void Stage::AddScene(SceneId id, Builder build) { builders.insert_or_assign(id, build); }

void Stage::Load(SceneId id) {
    if (HasScene(id))
        pendingScene = id;
    else
        LogError("There is no scene " + std::to_string(id.Number()));
}

void Stage::LoadPending() {
    currentScene = std::exchange(pendingScene, {});
    scene->Destroy();
    FreeDestroyed();
    scene = NewRoot("scene");
    Guarded("Scene " + std::to_string(currentScene.Number()) + " could not be built",
            [this] { builders.at(currentScene)(*scene); });
    scene->SetActive(true);
    sceneLoaded.Send(currentScene);
    LayOut();
}

void Stage::Bury(Object& object) {
    if (object.parent) return destroyed.push_back(object.parent->Release(object));
    // Whoever asks for the scene while it goes gets an empty one.
    std::unique_ptr<Object>& root = &object == scene.get() ? scene : lasting;
    destroyed.push_back(std::exchange(root, NewRoot(root->name)));
}

void Stage::FreeDestroyed() {
    while (!destroyed.empty()) {
        const auto going = std::exchange(destroyed, {});
        // Only what has gone: a finger that rests on something else is still on it when it lifts.
        std::erase_if(pointer.under, [](const Object* object) { return !object->active; });
        const auto tell = [](Actor& actor) {
            if (actor.created) Guarded("An object failed when destroyed", [&actor] { actor.OnDestroyed(); });
        };
        for (const auto& actor : going) {
            if (auto* object = dynamic_cast<Object*>(actor.get()))
                object->ForEachActor(tell);
            else
                tell(*actor);
        }
    }
}

void Stage::SetWindowSize(int width, int height) {
    windowWidth = std::max(width, 1);
    windowHeight = std::max(height, 1);
    UpdateLayout();
}

void Stage::ForceLayout(Layout layout) {
    forced = layout;
    UpdateLayout();
}

void Stage::UpdateLayout() {
    const bool wanted = forced == Layout::ByWindow ? windowHeight > windowWidth : forced == Layout::Portrait;
    if (std::exchange(portrait, wanted) != wanted) layoutChanged.Send();
}

Rect Stage::Viewport() const {
    const Point window = WindowSize(), whole = CanvasSize() + Point{0, headroom};
    Rect part = AspectFit(window, whole);
    const float above = part.height * headroom / whole.y;
    part.y += above;
    part.height -= above;
    return {std::round(part.x * window.x), std::round(part.y * window.y), std::round(part.width * window.x),
            std::round(part.height * window.y)};
}

Point Stage::ToCanvas(Point windowPixel) const {
    const Rect view = Viewport();
    return (windowPixel - Point{view.x, view.y}) * (CanvasSize().x / view.width);
}

// Calls an object and its components. What the call destroys keeps its memory until the end of the frame.
template <class Call>
void Stage::Tell(Object* object, const Call& call) {
    if (!object) return;
    std::vector<Actor*> hearers{object};
    for (const auto& component : object->components) hearers.push_back(component.get());
    for (Actor* actor : hearers)
        if (actor->active && call(*actor)) return;
}

template <class... Args>
void Stage::Tell(Object* object, void (Actor::*call)(Args...), const std::type_identity_t<Args>&... args) {
    Tell(object, [&](Actor& actor) {
        Guarded("An input event failed", [&] { (actor.*call)(args...); });
        return false;
    });
}

// Asks upwards from an object until one takes the event.
template <class Call>
Actor* Stage::Offer(Object* object, const Call& call) {
    Actor* taker = nullptr;
    for (; object && !taker; object = object->parent)
        Tell(object, [&](Actor& actor) {
            Guarded("An input event failed", [&] {
                if (call(actor)) taker = &actor;
            });
            return taker != nullptr;
        });
    return taker;
}

void Stage::FindUnder(Object& object, Point inParent, std::vector<Object*>& found) {
    if (!object.active || object.inert || object.scale.x == 0 || object.scale.y == 0) return;
    const Point local = object.ToParent().Inverse()(inParent);
    if (object.clips && !object.Bounds().Contains(local)) return;
    for (auto child = object.children.rbegin(); child != object.children.rend(); ++child)
        FindUnder(**child, local, found);
    if (object.touchable && object.Hit(local)) found.push_back(&object);
}

std::vector<Object*> Stage::Under(Point at) {
    std::vector<Object*> found;
    FindUnder(*lasting, at, found);
    FindUnder(*scene, at, found);
    return found;
}

Object* Stage::TouchableAt(Point at) {
    const std::vector<Object*> found = Under(at);
    return found.empty() ? nullptr : found.front();
}

void Stage::MovePointer(Point at) {
    pointer.position = at;
    pointer.under = Under(at);
}

void Stage::Enter(Object* object) {
    if (entered == object) return;
    Tell(entered.Get(), &Actor::OnExit, pointer);
    entered = object;
    Tell(object, &Actor::OnEnter, pointer);
}

void Stage::PointerDown(Point at) {
    if (down) return;
    down = wentDown = true;
    pointer.start = pointer.position = at;
    pointer.dragged = false;
    LayOut();  // what the last touch has opened may not have had a frame yet
    MovePointer(at);
    Object* top = pointer.under.empty() ? nullptr : pointer.under.front();
    pressed = top;
    if (focus && focus != top) SetFocus(nullptr);
    Enter(top);
    Tell(pressed.Get(), &Actor::OnPress, pointer);
}

void Stage::PointerMove(Point at) {
    if (!down) return;
    MovePointer(at);
    Enter(pointer.under.empty() ? nullptr : pointer.under.front());
    if (!pointer.dragged && (at - pointer.start).Length() > dragThreshold) {
        pointer.dragged = true;
        Actor* taker = Offer(pressed.Get(), [this](Actor& actor) { return actor.OnDragBegin(pointer); });
        dragging = taker;
    }
    if (Actor* actor = dragging.Get()) Guarded("A drag failed", [&] { actor->OnDrag(pointer); });
}

void Stage::PointerUp(Point at) {
    if (!down) return;
    if (at != pointer.position) PointerMove(at);
    EndTouch(true);
}

void Stage::PointerCancel() {
    if (down) EndTouch(false);
}

void Stage::EndTouch(bool mayClick) {
    down = false;
    Object* target = pressed.Get();
    const auto takes = [&](const Actor* actor) {
        const auto* component = dynamic_cast<const Component*>(actor);
        return (component ? &component->GetObject() : dynamic_cast<const Object*>(actor)) == target;
    };
    const bool clicks = mayClick && target && entered == target && (!dragging || takes(dragging.Get()));
    Tell(target, &Actor::OnRelease, pointer);
    if (Actor* actor = dragging.Get()) Guarded("A drag failed", [&] { actor->OnDragEnd(pointer); });
    Enter(nullptr);
    if (clicks) Tell(pressed.Get(), &Actor::OnClick, pointer);
    pressed = nullptr;
    dragging = nullptr;
}

void Stage::Wheel(Point at, Point steps) {
    MovePointer(at);
    if (pointer.under.empty()) return;
    Offer(pointer.under.front(), [&](Actor& actor) { return actor.OnWheel(pointer, steps); });
}

void Stage::SetFocus(Object* object) {
    if (focus == object) return;
    Object* before = focus.Get();
    focus = object;
    Tell(before, &Actor::OnFocus, false);
    Tell(object, &Actor::OnFocus, true);
}

Object* Stage::Focus() const { return focus && focus->IsActive() ? focus.Get() : nullptr; }

void Stage::Text(std::string_view typed) { Tell(Focus(), &Actor::OnText, typed); }

void Stage::Composition(std::string_view text, int cursor, int marked) {
    Tell(Focus(), &Actor::OnComposition, text, cursor, marked);
}

void Stage::Press(Key key) {
    if (Object* object = Focus(); object && key.code != Key::Screenshot)
        Tell(object, &Actor::OnKey, key);
    else
        unheardKey.Send(key);
}

void Stage::Quit() {
    if (quitAt >= 0) return;
    quitAt = clock.Real();
    inBackground = true;
    quitting.Send();
}

bool Stage::HasQuit() const {
    return quitAt >= 0 && (quitDelay.use_count() == 1 || clock.Real() >= quitAt + longestQuit);
}

}  // namespace engine
