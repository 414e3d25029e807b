/*
 * Runs a stage by hand, without a window, and checks the order in which it calls its objects. The
 * fixture owns a stage and a string. A Diary attached to an object appends each call it gets to
 * that string, and the tests compare the text after they switch objects, move the pointer, load
 * scenes or let time pass with Step. Reading the string through Told() also empties it, so an
 * expectation covers just the calls since the last reading. The tests at the end need no stage:
 * they check random streams and the comparison of version numbers.
 */
#include "engine/stage.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <thread>

#include "engine/log.h"
#include "engine/scene_change.h"
#include "engine/version.h"

namespace engine {
namespace {

// Nowhere is never added to a stage and the builder of Broken throws, so that loading each of them
// fails in its own way.
enum class Scenes { Title, Game, Next, Broken, Nowhere };

// Writes down every call that it gets, after the name of its object.
class Diary final : public Component {
public:
    explicit Diary(std::string& t) : told(t) {}
    // Runs inside the call, after the entry is written. Whatever it sets off therefore stands
    // behind that entry in the text.
    std::function<void(const std::string&)> also;
    // The answer to an offered drag or wheel. A refused offer is not written down, so the expected
    // texts show takers only.
    bool takesDrags = false;

private:
    void Tell(const std::string& what) {
        told += GetObject().name + "." + what + " ";
        if (also) also(what);
    }
    void OnCreated() override { Tell("created"); }
    void OnShown() override { Tell("shown"); }
    void OnStart() override { Tell("start"); }
    void OnFrame() override { Tell("frame"); }
    void OnLateFrame() override { Tell("late"); }
    void OnHidden() override { Tell("hidden"); }
    void OnDestroyed() override { Tell("destroyed"); }
    void OnEnter(const Pointer&) override { Tell("enter"); }
    void OnPress(const Pointer&) override { Tell("press"); }
    void OnRelease(const Pointer& pointer) override { Tell(pointer.dragged ? "release after drag" : "release"); }
    void OnExit(const Pointer&) override { Tell("exit"); }
    void OnClick(const Pointer&) override { Tell("click"); }
    bool OnDragBegin(const Pointer&) override {
        if (takesDrags) Tell("dragBegin");
        return takesDrags;
    }
    void OnDragEnd(const Pointer&) override { Tell("dragEnd"); }
    bool OnWheel(const Pointer&, Point steps) override {
        if (takesDrags) Tell("wheel" + std::to_string(int(steps.y)));
        return takesDrags;
    }
    void OnText(std::string_view typed) override { Tell(std::string(typed)); }
    void OnFocus(bool has) override { Tell(has ? "focus" : "blur"); }

    // Belongs to the fixture and must outlive the diary.
    std::string& told;
};

struct StageTest : testing::Test {
    // Declared before the stage and so destroyed after it, because the diaries in the stage hold a
    // reference to it.
    std::string told;
    Stage stage;

    Diary& Keep(Object& object) { return object.Attach<Diary>(told); }
    // Attaching the diary to an active object may already write calls, which is why tests empty
    // the string before the first touch.
    Object& Touchable(Object& parent, std::string_view name, Spot spot) {
        Object& object = parent.Add(name, Both(spot));
        object.touchable = true;
        Keep(object);
        return object;
    }
    std::string Told() { return std::exchange(told, {}); }
};

TEST_F(StageTest, CallsFollowTheEffectiveState) {
    Object& outer = stage.Scene().Add("outer");
    Object& inner = outer.Add("inner");
    inner.SetActive(false);
    // The object is off at this point, so not even its creation is told.
    Keep(inner);
    EXPECT_EQ(Told(), "");
    outer.SetActive(false);
    // Its own switch is on now but its parent's is off, and only both together count.
    inner.SetActive(true);
    EXPECT_EQ(Told(), "");
    // The creation was held back until the object first became active in effect.
    outer.SetActive(true);
    EXPECT_EQ(Told(), "inner.created inner.shown ");
    stage.Step();
    EXPECT_EQ(Told(), "inner.start inner.frame inner.late ");
    outer.SetActive(false);
    // A hidden object gets no frame calls, so the step adds nothing to the text.
    stage.Step();
    EXPECT_EQ(Told(), "inner.hidden ");
    outer.SetActive(true);
    inner.Get<Diary>()->SetActive(false);  // a component can be switched by itself
    EXPECT_EQ(Told(), "inner.shown inner.hidden ");
    stage.Step();
    // The diary is still switched off, so there is no second "hidden". The end itself is told in
    // the next step and not inside Destroy.
    outer.Destroy();
    EXPECT_EQ(Told(), "");
    stage.Step();
    EXPECT_EQ(Told(), "inner.destroyed ");
}

TEST_F(StageTest, SwitchingInsideACallIsToldOnce) {
    Object& group = stage.Scene().Add("group");
    group.SetActive(false);
    Object& first = group.Add("first");
    Object& second = group.Add("second");
    Keep(first).also = [&](const std::string& what) {
        if (what == "shown") second.SetActive(false);
    };
    Keep(second);
    // Both objects are told of their creation before either is told that it is shown. The first
    // one then switches the second off before its turn, and the second hears neither "shown" nor a
    // "hidden" without a "shown" before it.
    group.SetActive(true);
    EXPECT_EQ(Told(), "first.created second.created first.shown ");
}

TEST_F(StageTest, DestroyedInTheMiddleOfItsOwnFrame) {
    Object& object = stage.Scene().Add("object");
    Object& next = stage.Scene().Add("next");
    // Weak handles go empty as soon as Destroy is called, although the object itself stays until
    // the end of the step.
    const Weak<Object> weak = object, weakNext = next;
    Diary& diary = Keep(object);
    Keep(next);
    stage.Step();
    Told();
    diary.also = [&](const std::string& what) {
        if (what != "frame") return;
        // This one has not had its frame in this step yet and must not get it any more.
        next.Destroy();
        object.Destroy();
        EXPECT_FALSE(weak);
        EXPECT_EQ(object.name, "object");  // the memory is still there
    };
    stage.Step();
    // Each object is hidden within its own Destroy, while both ends are told later, in the order
    // of the Destroy calls. There are no late frames in between.
    EXPECT_EQ(Told(), "object.frame next.hidden object.hidden next.destroyed object.destroyed ");
    EXPECT_FALSE(weakNext);
    EXPECT_TRUE(stage.Scene().Children().empty());
}

TEST_F(StageTest, RoutinesEndWhenTheirOwnerIsHidden) {
    int ended = 0, survived = 0;
    Object& object = stage.Scene().Add("object");
    Object& lasting = stage.Scene().Add("lasting");
    lasting.routinesSurviveHiding = true;
    const Started first = object.Start(After(0.1, [&] { ended++; }));
    lasting.Start(After(0.1, [&] { survived++; }));
    // Hiding the scene hides both owners, which ends the first routine at once and leaves the
    // other one running.
    stage.Scene().SetActive(false);
    EXPECT_FALSE(first.Running());
    stage.Step(0.2);
    EXPECT_EQ(ended, 0);
    EXPECT_EQ(survived, 1);
    const Started late = lasting.Start(After(0.1, [&] { survived++; }));
    // Surviving the hiding does not mean surviving the owner: its destruction ends the routine.
    lasting.Destroy();
    EXPECT_FALSE(late.Running());
}

TEST_F(StageTest, CloneCopiesTheTreeBesideItsSource) {
    struct Counter : Component {
        int value = 0;
        Object* label = nullptr;
        // The copied pointer would still lead to the label of the source, so the copy looks up its
        // own.
        void OnCopied() override { label = &GetObject().Need("label"); }
    };
    Object& source = stage.Scene().Add("row", Both({10, 20, 100, 40}));
    source.SetActive(false);
    source.rotation = 30;
    Object& label = source.Add("label");
    auto& counter = source.Attach<Counter>();
    counter.value = 7;
    counter.label = &label;
    Keep(label);

    // The source is off and the copy is on, so the calls can only come from the diary in the copy.
    // Passing a component copies its whole object and gives back the matching component.
    Counter& copy = Clone(counter, true);
    EXPECT_EQ(Told(), "label.created label.shown ");
    EXPECT_EQ(copy.value, 7);
    EXPECT_EQ(copy.label, copy.GetObject().Children()[0].get());
    EXPECT_EQ(copy.GetObject().name, "row");
    EXPECT_EQ(copy.GetObject().rotation, 30);
    EXPECT_EQ(copy.GetObject().Parent(), &stage.Scene());
    EXPECT_EQ(Clone(source, {}, &copy.GetObject()).Parent(), &copy.GetObject());
    EXPECT_FALSE(source.IsActive());
}

TEST_F(StageTest, OrderAndSearch) {
    for (const char* name : {"a", "b", "c"}) stage.Scene().Add(name);
    const auto order = [&] {
        std::string names;
        for (const auto& child : stage.Scene().Children()) names += child->name;
        return names;
    };
    Object& a = stage.Scene().Need("a");
    // The front is the end of the list, since later children lie above earlier ones: "abc" becomes
    // "bca".
    a.MoveToFront();
    EXPECT_EQ(order(), "bca");
    // The number is the place in the list after the move, counted from 0.
    a.SetOrder(1);
    EXPECT_EQ(order(), "bac");
    stage.Scene().Need("c").MoveToBack();
    EXPECT_EQ(order(), "cba");
    a.SetParent(stage.Scene().Need("b"));
    EXPECT_EQ(order(), "cb");
    // The search goes deeper than the direct children, as "a" is inside "b" by now.
    EXPECT_EQ(stage.Scene().Find("a"), &a);
    EXPECT_EQ(stage.Scene().Find("d"), nullptr);
    EXPECT_THROW(stage.Scene().Need("d"), std::logic_error);
    // The three objects and the scene itself.
    EXPECT_EQ(stage.Scene().All<Object>().size(), 4u);
}

TEST_F(StageTest, PlacesFollowTheLayout) {
    Object& panel = stage.Scene().Add(
        "panel", Place{.portrait = {0, 40, 380, 240}, .landscape = {-10, 0, 200, 100, {1, 0.5f}, {1, 0.5f}}});
    Object& corner = panel.Add("corner", Both({5, 5, 10, 10, {0, 0}, {0, 0}}));
    Object& filled = panel.Add("filled", Both(Spot::Full(10)));
    int changes = 0;
    const Subscription subscription = stage.layoutChanged.Subscribe([&] { changes++; });

    // The canvas is 800 by 450 here. The anchor is the middle of the right edge, (800, 225), and
    // the offset of -10 leads to 790.
    EXPECT_EQ(panel.CanvasPosition(), (Point{790, 225}));
    // The panel's top left corner is at (790 - 200, 225 - 50) = (590, 175), and the corner lies 5
    // further in both directions.
    EXPECT_EQ(corner.CanvasPosition(), (Point{595, 180}));
    EXPECT_EQ(filled.Size(), (Point{180, 80}));
    panel.scale = {2, 2};  // around its pivot, the right edge
    // The corner is (-195, -45) from the pivot at (790, 225). Doubled, that is (-390, -90), which
    // gives (400, 135).
    EXPECT_EQ(corner.CanvasPosition(), (Point{400, 135}));
    panel.scale = {1, 1};
    panel.offset = {0, -5};
    EXPECT_EQ(corner.CanvasPosition(), (Point{595, 175}));

    // Upright, the canvas is 450 by 800. The panel's place is then (225, 400 + 40), and its own
    // offset of -5 still applies, hence 435.
    stage.SetWindowSize(1080, 2400);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(panel.CanvasPosition(), (Point{225, 435}));
    // The scale is 1080 / 450 = 2.4, so the canvas takes 1920 of the 2400 pixels and leaves 240
    // above and below.
    EXPECT_EQ(stage.Viewport(), (Rect{0, 240, 1080, 1920}));
    EXPECT_EQ(stage.ToCanvas({540, 240}), (Point{225, 0}));
    stage.headroom = 50;
    // The headroom takes 50 * 2.4 = 120 pixels. Half of the remaining 360 is added to it, so the
    // canvas begins at 300, and points above it have a negative y.
    EXPECT_EQ(stage.Viewport(), (Rect{0, 300, 1080, 1920}));
    EXPECT_EQ(stage.ToCanvas({540, 180}), (Point{225, -50}));
    stage.ForceLayout(Stage::Layout::Landscape);
    EXPECT_FALSE(stage.IsPortrait());
    // A window without any size must not count as another layout: the second change came from
    // ForceLayout.
    stage.SetWindowSize(0, 0);
    EXPECT_EQ(changes, 2);
}

TEST_F(StageTest, ARestingFingerStaysOnItsObjectWhileOthersAreDestroyed) {
    Object& lower = Touchable(stage.Scene(), "lower", Spot::Full());
    Object& gone = Touchable(lower, "gone", {0, 0, 80, 80});
    Object& tile = Touchable(lower, "tile", {0, 0, 50, 50});
    stage.PointerDown({400, 225});
    gone.Destroy();
    stage.Step();
    // The topmost object comes first, so the child stands before its parent.
    EXPECT_EQ(stage.GetPointer().under, (std::vector<Object*>{&tile, &lower}));
}

TEST_F(StageTest, OneTouch) {
    Object& lower = Touchable(stage.Scene(), "lower", Spot::Full());
    Object& tile = Touchable(lower, "tile", {0, 0, 50, 50});
    Object& label = tile.Add("label");  // does not take touches
    Told();
    stage.PointerMove({400, 225});  // a mouse without its button
    EXPECT_EQ(Told(), "");
    stage.PointerDown({400, 225});
    // The list holds everything touchable under the finger, although only the topmost object is
    // told of the touch.
    EXPECT_EQ(stage.GetPointer().under, (std::vector<Object*>{&tile, &lower}));
    EXPECT_TRUE(stage.PointerWentDown());
    // Two units of movement are still a click, and the click comes last, after the exit.
    stage.PointerUp({402, 225});
    EXPECT_EQ(Told(), "tile.enter tile.press tile.release tile.exit tile.click ");

    stage.PointerDown({400, 225});
    // The tile ends at x = 425, so the finger is over the lower object now. The release still goes
    // to the object that was pressed, and neither of them gets a click.
    stage.PointerMove({500, 225});
    stage.PointerUp({500, 225});
    EXPECT_EQ(Told(), "tile.enter tile.press tile.exit lower.enter tile.release after drag lower.exit ");

    // An inert object lets touches through to what lies below it.
    tile.inert = true;
    stage.Click({400, 225});
    EXPECT_EQ(Told(), "lower.enter lower.press lower.release lower.exit lower.click ");
    tile.inert = false;

    stage.PointerDown({400, 225});
    // A cancelled touch is released and left like any other but never becomes a click.
    stage.PointerCancel();
    EXPECT_EQ(Told(), "tile.enter tile.press tile.release tile.exit ");

    // An object that goes off during its release gets "hidden" in place of the exit and the click.
    tile.Get<Diary>()->also = [&](const std::string& what) {
        if (what == "release") tile.SetActive(false);
    };
    stage.Click({400, 225});
    EXPECT_EQ(Told(), "tile.enter tile.press tile.release tile.hidden ");
    EXPECT_FALSE(label.IsActive());
}

TEST_F(StageTest, DragsGoToWhoeverTakesThem) {
    Object& list = Touchable(stage.Scene(), "list", {0, 0, 200, 200});
    list.Get<Diary>()->takesDrags = true;
    list.clips = true;
    Object& row = Touchable(list, "row", {0, 0, 100, 400});
    Told();
    stage.PointerDown({400, 225});
    // Five units are too few to begin a drag.
    stage.PointerMove({400, 230});
    EXPECT_EQ(Told(), "row.enter row.press ");
    // The row is asked first and refuses, so the offer goes up to its parent. A row in a list can
    // be pressed this way and the list still moves.
    stage.PointerMove({400, 250});
    stage.PointerUp({400, 250});
    EXPECT_EQ(Told(), "list.dragBegin row.release after drag list.dragEnd row.exit ");  // no click
    stage.Wheel({400, 225}, {0, -1});
    EXPECT_EQ(Told(), "list.wheel-1 ");
    // The row reaches from y = 25 to 425, but the list cuts it off at 325, for touches as well.
    stage.Click({400, 400});  // in the row, but outside of the list
    EXPECT_EQ(Told(), "");
    // An object that takes the drag itself and still has the finger over it at the end gets its
    // click, unlike above, where the list had taken the drag.
    row.Get<Diary>()->takesDrags = true;
    stage.PointerDown({400, 225});
    stage.PointerMove({400, 250});
    stage.PointerUp({400, 250});
    EXPECT_EQ(Told(), "row.enter row.press row.dragBegin row.release after drag row.dragEnd row.exit row.click ");
}

TEST_F(StageTest, TextGoesToTheFocus) {
    Object& field = Touchable(stage.Scene(), "field", {0, 0, 100, 20});
    Told();
    stage.Text("lost");
    stage.SetFocus(&field);
    stage.Text("東");
    EXPECT_EQ(Told(), "field.focus field.東 ");
    // A click beside the field, which begins at (350, 215), takes the focus away.
    stage.Click({5, 5});
    EXPECT_EQ(Told(), "field.blur ");
    stage.SetFocus(&field);
    field.SetActive(false);
    EXPECT_EQ(stage.Focus(), nullptr);
}

TEST_F(StageTest, ScenesReplaceEachOther) {
    int built = 0;
    stage.AddScene(Scenes::Game, [&](Object& scene) {
        built++;
        Object& first = scene.Add("first");
        Keep(first).also = [&](const std::string& what) {
            // "last" is added after this diary is attached, so the check holds only if no object
            // is told anything before the builder is done.
            if (what == "created") EXPECT_TRUE(stage.Scene().Find("last"));  // all of the scene is there
        };
        scene.Add("last");
    });
    stage.AddScene(Scenes::Broken, [](Object&) { throw std::runtime_error("no"); });
    Object& kept = stage.Scene().Add("kept");
    // What hangs below Lasting() is not part of a scene and stays when the scene is replaced.
    kept.SetParent(stage.Lasting());
    int late = 0;

    stage.Load(Scenes::Game);
    // Load only notes the wish. The change happens at the end of the next step, so code that calls
    // it can go on using its own scene.
    EXPECT_EQ(built, 0);
    stage.Step();
    EXPECT_EQ(stage.CurrentScene(), Scenes::Game);
    EXPECT_EQ(Told(), "first.created first.shown ");
    stage.Scene().Start(After(0.01, [&] { late++; }));
    const Weak<Object> old = stage.Scene();
    stage.Load(Scenes::Game);  // the running scene once more
    // The old scene still gets its full frame, then it is hidden and destroyed, and only then is
    // the new one told of its creation.
    stage.Step(0);
    EXPECT_EQ(built, 2);
    EXPECT_EQ(Told(), "first.start first.frame first.late first.hidden first.destroyed first.created first.shown ");
    EXPECT_FALSE(old);
    // A step is 1/60 s unless told otherwise, longer than the 0.01 s of the routine, which would
    // have run by now if it had outlived its scene.
    stage.Step();
    EXPECT_EQ(late, 0);

    // Keeps what the two failing loads may log out of the test's output.
    SetLogSink([](Level, std::string_view) {});
    // An unknown scene leaves the running one in place, whereas a scene whose builder throws
    // becomes the current one all the same.
    stage.Load(Scenes::Nowhere);
    stage.Step();
    EXPECT_EQ(stage.CurrentScene(), Scenes::Game);
    stage.Load(Scenes::Broken);
    stage.Step();
    EXPECT_EQ(stage.CurrentScene(), Scenes::Broken);
    SetLogSink({});
    EXPECT_EQ(stage.Lasting().Find("kept"), &kept);
    EXPECT_TRUE(kept.IsActive());
    stage.Load(Scenes::Game);
    stage.Step();
    EXPECT_TRUE(stage.Scene().Find("last"));
}

// Whatever a routine or a component does at its end, the scene that goes and the next one stand it.
TEST_F(StageTest, TheEndOfASceneMayStillAddToIt) {
    stage.AddScene(Scenes::Next, [](Object& scene) { scene.Add("new"); });
    // Taken before the change, so this stays a reference to the old scene, while stage.Scene() is
    // asked anew in the diary below.
    Object& scene = stage.Scene();
    Object& owner = scene.Add("owner");
    Keep(owner).also = [this](const std::string& what) {
        if (what == "destroyed") stage.Scene().Add("late");
    };
    // Without this the routine would already end when the scene is hidden and not when it is
    // destroyed.
    owner.routinesSurviveHiding = true;
    // The scene is a parameter and not a capture: parameters are kept with the coroutine, but
    // captures would vanish with the lambda at the end of this statement.
    owner.Start([](Object& parent) -> Routine {
        // Serves as a scope guard. A shared_ptr calls its deleter even for a null pointer, here
        // when the waiting routine is torn down.
        const std::shared_ptr<void> last(nullptr, [&](void*) {
            for (int i = 0; i < 20; i++) parent.Add("late");
        });
        co_await Seconds(1);
    }(scene));
    stage.Load(Scenes::Next);
    stage.Step();
    EXPECT_EQ(stage.CurrentScene(), Scenes::Next);
    // Neither the twenty objects of the routine nor the one from the diary has got into the new
    // scene.
    EXPECT_EQ(stage.Scene().Children().size(), 1u);
    EXPECT_TRUE(stage.Scene().Find("new"));
}

TEST_F(StageTest, ScenesChangeUnderACover) {
    for (const Scenes name : {Scenes::Title, Scenes::Game}) stage.AddScene(name, [](Object&) {});
    auto& change = stage.Shared<SceneChange>();
    // Gives the opacity of the cover in percent, or -1 if there is none, and checks that there are
    // never two.
    const auto cover = [&] {
        const auto& above = stage.Lasting().Children();
        EXPECT_LE(above.size(), 1u);
        return above.empty() ? -1 : std::round(above[0]->alpha * 100);
    };

    change.FadeIn(Scenes::Title);
    EXPECT_EQ(cover(), 100);
    stage.Step(0.25);
    EXPECT_EQ(stage.CurrentScene(), Scenes::Title);
    // A quarter of a second takes off a quarter, so the whole fade lasts one second.
    EXPECT_EQ(cover(), 75);
    change.FadeInOut(Scenes::Game);  // refused
    stage.Step(0.25);
    change.FadeIn(Scenes::Game);  // takes over
    EXPECT_EQ(cover(), 100);
    // Thirty thirtieths make up the second. The small addition keeps rounding errors from leaving
    // the sum just short of it, which would need one more frame.
    for (int frame = 0; frame < 30; frame++) {
        EXPECT_TRUE(change.IsRunning());
        stage.Step(1 / 30.0 + 1e-6);
    }
    EXPECT_EQ(stage.CurrentScene(), Scenes::Game);
    EXPECT_FALSE(change.IsRunning());
    EXPECT_EQ(cover(), -1);

    stage.clock.scale = 0;  // a pause of the game does not stop it
    change.FadeInOut(Scenes::Title);
    stage.Step(0.5);
    EXPECT_EQ(cover(), 50);
    EXPECT_EQ(stage.CurrentScene(), Scenes::Game);
    stage.Step(2);
    EXPECT_EQ(stage.CurrentScene(), Scenes::Title);
    stage.Step(0);
    // This time is not taken off the cover. Otherwise a scene that is slow to start would appear
    // without any fade.
    stage.Step(1);  // the new scene's first frame took long
    EXPECT_EQ(cover(), 100);
    stage.Step(1);
    EXPECT_FALSE(change.IsRunning());
}

TEST_F(StageTest, QuitWaitsForRunningWorkButNotLong) {
    std::string order;
    Object& owner = stage.Lasting();
    stage.inBackground.Subscribe(owner, [&](bool now) { order += now ? "background " : "foreground "; });
    std::shared_ptr<void> work;
    stage.quitting.Subscribe(owner, [&] {
        order += "quit";
        // The stage waits for as long as somebody holds this pointer, so letting go of it is the
        // sign that the work is done.
        work = stage.DelayQuit();
    });
    stage.Quit();
    EXPECT_EQ(order, "foreground background quit");
    EXPECT_FALSE(stage.HasQuit());
    work.reset();
    EXPECT_TRUE(stage.HasQuit());
    work = stage.DelayQuit();
    stage.Step(1);
    EXPECT_FALSE(stage.HasQuit());
    // After 2.1 seconds in all the stage stops waiting, although the work is still held.
    stage.Step(1.1);
    EXPECT_TRUE(stage.HasQuit());
}

TEST_F(StageTest, WorkFromOtherThreadsRunsInTheNextFrame) {
    int sum = 0;
    {
        // The threads join at the end of this block, so everything is posted before the sum is
        // checked. The sum needs no lock because the posted functions run in Step, on this thread.
        std::vector<std::jthread> threads;
        for (int thread = 0; thread < 4; thread++)
            threads.emplace_back([queue = stage.mainQueue, &sum] {
                for (int i = 0; i < 1000; i++) queue->Post([&sum] { sum++; });
            });
    }
    EXPECT_EQ(sum, 0);
    stage.Step();
    EXPECT_EQ(sum, 4000);
}

TEST(Random, StreamsDependOnTheirSeedNameAndNumberOnly) {
    Random game(5), again(5);
    // Drawing a number moves this generator on but must not change what is derived from it.
    again.Next();
    Random wall = game.Derive("wall", 3), same = again.Derive("wall", 3);
    const auto first = wall.Next();
    EXPECT_EQ(first, same.Next());
    // Differs from the first stream in the number, the name and the seed, one at a time.
    for (Random other : {game.Derive("wall", 4), game.Derive("seat", 3), Random(6).Derive("wall", 3)})
        EXPECT_NE(other.Next(), first);
}

TEST(Random, RangesAreEvenAndNeverFail) {
    Random dice(1);
    int counts[6] = {};
    // The upper end is excluded, so the index runs from 0 to 5.
    for (int i = 0; i < 60000; i++) counts[dice.Range(1, 7) - 1]++;
    for (const int count : counts) EXPECT_NEAR(count, 10000, 500);
    // An empty or reversed range gives its lower end instead of failing.
    EXPECT_EQ(dice.Range(4, 4), 4);
    EXPECT_EQ(dice.Range(9, 4), 9);
    for (int i = 0; i < 1000; i++) {
        const float value = dice.Value();
        EXPECT_TRUE(value >= 0 && value < 1);
        // The width of this range does not fit into an int, so a plain subtraction would overflow.
        EXPECT_LT(dice.Range(-2147483647 - 1, 2147483647), 2147483647);
    }
}

TEST(Version, Compares) {
    // The result is 1, 0 or -1, or -2 if a part is not a number. Parts compare as numbers, so 1.10
    // is above 1.9, and with equal beginnings the longer version is greater.
    const struct {
        const char *target, *compare;
        int result;
    } cases[] = {
        {"1.10", "1.9", 1}, {"1.2", "1.2.0", -1}, {"1.2", "1.2", 0}, {"1.a", "1.0", -2},    {"", "1.0", -1},
        {"1", "", 1},       {"", "", 0},          {"2.0", "10", -1}, {"1..2", "1.0.2", -2}, {"3.0.0", "3.0", 1},
    };
    for (const auto& [target, compare, result] : cases)
        EXPECT_EQ(CompareVersion(target, compare), result) << target << " against " << compare;
}

}  // namespace
}  // namespace engine
