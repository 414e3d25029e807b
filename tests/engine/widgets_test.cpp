/*
 * Puts each widget on a stage of 800 by 450 and uses it as a finger or a keyboard would. Clicks,
 * drags, keys and typed text go in through the stage, Step lets the frames pass, and the results
 * are read from the widget's fields or from subscribers that note what they were told. One test
 * paints the stage and counts pixels instead, to see what a field really shows.
 */
#include "engine/widgets.h"

#include <gtest/gtest.h>

#include "engine/animation.h"
#include "engine/stage.h"
#include "support/frames.h"

using namespace engine;

namespace {

// A stage in landscape: the middle is (400, 225).
struct Widgets : testing::Test {
    // At this size one pixel is one unit of the canvas, so the pointer and the places use the same
    // numbers.
    Widgets() { stage.SetWindowSize(800, 450); }
    // Takes the middle of a widget in canvas units and turns it into an offset from the middle of
    // the stage: (100, 100) becomes (-300, -125).
    static Place At(float x, float y, float w, float h) { return Both({x - 400, y - 225, w, h}); }
    // Moves in eight equal parts with a frame after each, so that widgets see a movement with a
    // speed and not a single jump.
    void Drag(Point from, Point to) {
        stage.PointerDown(from);
        for (int i = 1; i <= 8; i++) {
            stage.PointerMove(Mix(from, to, float(i) / 8));
            stage.Step();
        }
        stage.PointerUp(to);
    }
    Stage stage;
    // Has to stand after the stage, from which it is initialised.
    Object& scene = stage.Scene();
};

}  // namespace

TEST_F(Widgets, ButtonTellsOfTouches) {
    Button& button = scene.Add<Button>("b", At(100, 100, 30, 20), ButtonStyle{});
    std::string log;
    button.clicked.Subscribe(scene, [&] { log += "click "; });
    button.held.Subscribe(scene, [&](bool is) { log += is ? "down " : "up "; });
    stage.Click({100, 100});
    EXPECT_EQ(log, "down up click ");
    log.clear();
    stage.Click({120, 119});  // beside it, but a finger means it
    EXPECT_EQ(log, "down up click ");
    log.clear();
    // The button ends at x = 115 and y = 110. The click before was 5 and 9 units outside and still
    // counted; 8 units to the side are too many.
    stage.Click({123, 100});
    EXPECT_EQ(log, "");
    // Let go far away from the button, it comes up again without a click.
    Drag({100, 100}, {300, 300});
    EXPECT_EQ(log, "down up ");
    log.clear();
    button.interactable = false;
    stage.Click({100, 100});
    EXPECT_EQ(log, "");
    button.interactable = true;
    stage.PointerDown({100, 100});
    // A button that vanishes under the finger must not stay pressed.
    button.SetActive(false);
    EXPECT_FALSE(button.IsHeld());
}

TEST_F(Widgets, OneToggleOfAGroupIsOn) {
    // The group sits on the parent of the toggles, and that is what joins them.
    scene.Attach<ToggleGroup>();
    Toggle* toggles[3];
    for (int i = 0; i < 3; i++)
        toggles[i] = &scene.Add<Toggle>("t", At(100 + 60.f * float(i), 100, 50, 50), ButtonStyle{}, ButtonStyle{});
    toggles[0]->Add<Object>("mark").Attach<ToggleMark>();
    toggles[0]->on = true;
    // A value written straight into the toggle reaches its mark in the next frame, while a click
    // below changes the marks at once.
    stage.Step();
    EXPECT_TRUE(toggles[0]->Need("mark").IsActive());
    stage.Click({220, 100});
    EXPECT_TRUE(toggles[2]->on);
    EXPECT_FALSE(toggles[0]->on);
    EXPECT_FALSE(toggles[0]->Need("mark").IsActive());
    // A click on the toggle that is on must not leave the group without any.
    stage.Click({220, 100});
    EXPECT_TRUE(toggles[2]->on);
}

TEST_F(Widgets, SliderFollowsTheFingerInSteps) {
    Slider& slider =
        scene.Add<Slider>("s", At(200, 100, 124, 24), SliderStyle{}, 0.f, 10.f, 1.f);  // 100 units for the knob
    float saved = -1;
    slider.released.Subscribe(scene, [&](float v) { saved = v; });
    // The knob's way runs from 150 to 250, ten units to a step. At 204 that is 5.4, rounded to 5.
    // The finger may leave the slider downwards, as only its x matters.
    Drag({150, 100}, {204, 160});
    EXPECT_EQ(slider.value, 5);
    EXPECT_EQ(saved, 5);
    // Beyond either end the value stays at the limit.
    Drag({204, 100}, {700, 100});
    EXPECT_EQ(slider.value, 10);
    Drag({204, 100}, {0, 100});
    EXPECT_EQ(slider.value, 0);
}

TEST_F(Widgets, InputFieldTakesWhatIsTypedAndComposed) {
    InputField& field = scene.Add<InputField>("f", At(200, 100, 200, 30), InputStyle{}, "名前");
    std::string done, cancelled;
    field.done.Subscribe(scene, [&](std::string text) { done = text; });
    field.cancelled.Subscribe(scene, [&](std::string text) { cancelled = text; });
    field.allows = [](char32_t c) { return c != U'🀄'; };
    // Counted in characters and not in bytes.
    field.most = 6;
    stage.Click({200, 100});
    // Text that is still being composed is not part of the field's text yet.
    stage.Composition("まーじゃん", 3);
    EXPECT_EQ(field.GetText(), "");
    stage.Press({Key::Enter});  // belongs to the input method
    stage.Text("麻雀");
    stage.Text("🀄a\n");
    // The start of a three-byte character followed by far too many continuation bytes. Only the
    // sound beginning is checked afterwards, then the text is set anew.
    field.SetText(field.GetText() + "\xe9" + std::string(40, '\x80'));  // a saved name may be broken
    EXPECT_EQ(field.GetText().substr(0, 7), "麻雀a");
    field.SetText("麻雀a");
    EXPECT_EQ(field.GetText(), "麻雀a");
    stage.Press({Key::Backspace});
    stage.Press({Key::Left});
    stage.Text("x");
    EXPECT_EQ(field.GetText(), "麻x雀");
    stage.Press({Key::End});
    // Three characters are there already and six are allowed, so only "123" still fits.
    stage.Text("123456789");
    EXPECT_EQ(field.GetText(), "麻x雀123");
    stage.Press({Key::Enter});
    EXPECT_EQ(done, "麻x雀123");
    EXPECT_EQ(stage.Focus(), nullptr);

    field.Focus();
    stage.Press({Key::SelectAll});
    stage.Text("別");
    EXPECT_EQ(field.GetText(), "別");
    stage.Press({Key::SelectAll});
    stage.Press({Key::End});  // nothing is chosen any more
    stage.Text("々");
    EXPECT_EQ(field.GetText(), "別々");
    // Goes back to the text from when the field got the focus and tells that text to its
    // subscribers.
    stage.Press({Key::Escape});
    EXPECT_EQ(cancelled, "麻x雀123");
    EXPECT_EQ(field.GetText(), "麻x雀123");
    const Rect caret = field.CaretArea();
    EXPECT_TRUE((Rect{100, 85, 200, 30}.Contains(caret.Centre())));

    InputField& next = scene.Add<InputField>("next", At(200, 150, 200, 30), InputStyle{});
    field.Focus();
    // After the last field Tab returns to the first one.
    for (const Object* reached : {&next, &field}) {
        stage.Press({Key::Tab});
        EXPECT_EQ(stage.Focus(), reached);
    }
}

TEST_F(Widgets, InputFieldHoldsWhatItShowsOnceItLosesTheFocus) {
    InputField& field = scene.Add<InputField>("f", At(200, 100, 200, 30), InputStyle{});
    std::string done;
    field.done.Subscribe(scene, [&](std::string text) { done = text; });
    field.allows = [](char32_t c) { return c != U'☆'; };
    field.most = 4;
    field.SetText("古い");
    field.Focus();
    stage.Press({Key::SelectAll});
    stage.Composition("た", 1);
    stage.Text("た");
    stage.Composition("中☆さん", 0, 2);
    // Losing the focus takes over what is still being composed, after the same filter as typed
    // text: the star is dropped and the other three characters fill the field to its four.
    stage.Click({20, 20});
    EXPECT_EQ(done, "た中さん");
    stage.Click({200, 100});
    // There is no room left, so this composition is lost when the focus goes.
    stage.Composition("だ", 1);
    stage.Click({20, 20});
    EXPECT_EQ(field.GetText(), "た中さん") << "it is full";

    field.SetText("");
    field.Focus();
    stage.Composition("今日は晴れ", 3);
    const float beginning = field.CaretArea().x;
    // The last number marks two characters from the cursor on, and the caret area then lies
    // further right than with the cursor alone.
    stage.Composition("今日は晴れ", 3, 2);
    EXPECT_GT(field.CaretArea().x, beginning) << "the choices stand beside the part that they change";
}

TEST_F(Widgets, ScrollViewMovesWithinItsContent) {
    ScrollView& view = scene.Add<ScrollView>("v", At(200, 200, 100, 100));
    // The view shows 100 of 500 units, so the position runs from 0 to 400.
    view.Content().SetSizing(Fixed(100, 500));
    // The middle of the button is 50 right of and 25 below the content's corner at (150, 150),
    // which is (200, 175) on the stage.
    Button& inside = view.Content().Add<Button>(
        Floating(), "b", Both({.x = 50, .y = 25, .width = 80, .height = 40, .anchor = {0, 0}}), ButtonStyle{});
    int clicks = 0;
    inside.clicked.Subscribe(scene, [&] { clicks++; });
    EXPECT_EQ(view.Normalised().y, 1);
    stage.Click({200, 175});
    EXPECT_EQ(clicks, 1);

    Drag({200, 190}, {200, 160});  // from the button on: a drag is no click
    EXPECT_EQ(clicks, 1);
    EXPECT_GT(view.Position().y, 10);
    stage.PointerDown({200, 200});  // stops it
    stage.PointerUp({200, 200});
    const float at = view.Position().y;
    stage.Step();
    EXPECT_EQ(view.Position().y, at);

    // Pulled beyond its end it follows less and comes back.
    Drag({200, 160}, {200, 245});
    EXPECT_LT(view.Position().y, 0);
    EXPECT_GT(view.Position().y, -60);
    // Two seconds, enough for the content to be back at its edge exactly.
    for (int i = 0; i < 120; i++) stage.Step();
    EXPECT_EQ(view.Position().y, 0);

    // Normalised, the top is 1 and the bottom 0, the other way round than the position.
    view.ScrollToNormalised({0, 0});
    EXPECT_EQ(view.Position().y, 400);
    // One step of the wheel moves by 60 units, spread over several frames.
    stage.Wheel({200, 200}, {0, 1});
    for (int i = 0; i < 60; i++) stage.Step();
    EXPECT_NEAR(view.Position().y, 340, 0.01f);
    view.ScrollTo({0, 9999});
    EXPECT_EQ(view.Position().y, 400);
}

TEST_F(Widgets, DragAcrossIsLeftToTheOuterView) {
    ScrollView& outer = scene.Add<ScrollView>("outer", At(200, 200, 100, 100), true, false);
    outer.Content().SetSizing(Fixed(300, 100));
    // As wide as the outer content, so the inner view has nothing to scroll sideways.
    ScrollView& inner = outer.Content().Add<ScrollView>(
        Floating(), "inner", Both({.width = 300, .height = 100, .anchor = {0, 0}, .pivot = {0, 0}}));
    inner.Content().SetSizing(Fixed(300, 300));
    // 40 units across against 5 down: the direction decides which of the two views takes the drag.
    Drag({240, 200}, {200, 205});
    EXPECT_GT(outer.Position().x, 20);
    EXPECT_EQ(inner.Position().y, 0);
    Drag({200, 240}, {205, 200});
    EXPECT_GT(inner.Position().y, 20);
}

TEST_F(Widgets, ScrollViewSuitsATremblingHandAndATouchpad) {
    ScrollView& view = scene.Add<ScrollView>("v", At(200, 200, 100, 100), true, false);
    view.Content().SetSizing(Fixed(100, 100));
    int clicks = 0;
    view.Content().Add<Button>(Floating(), "b", Place{}, ButtonStyle{}).clicked.Subscribe(scene, [&] { clicks++; });
    for (const float width : {100, 500}) {  // with nothing to scroll, and with much
        view.Content().SetSizing(Fixed(width, 100));
        clicks = 0;
        // Twelve units to the side are still a click here, even where the content could scroll.
        Drag({200, 200}, {212, 205});
        EXPECT_EQ(clicks, 1);
        Drag({200, 200}, {180, 205});
        EXPECT_EQ(clicks, 1) << "a swipe presses nothing";
    }
    view.ScrollTo({});
    // The view only scrolls sideways, so the wheel's larger, vertical part moves it: 60 units,
    // where the 0.1 alone would give 6.
    stage.Wheel({200, 200}, {0.1f, -1});
    for (int i = 0; i < 60; i++) stage.Step();
    EXPECT_NEAR(view.Position().x, 60, 0.01f);
}

TEST_F(Widgets, AnimationsAlwaysEnd) {
    Object& object = scene.Add<Object>("o", Place{});
    Animator& animator = object.Attach<Animator>();
    std::string ended;
    animator.ended.Subscribe(scene, [&](std::string state) { ended += state + " "; });
    animator.Add("Open", 0.5, [](Object& o, float t) { o.alpha = t; });
    animator.Add("Loop", 0.5, [](Object& o, float t) { o.alpha = t; }, true);
    // Starting halfway applies the pose at once, before any frame.
    animator.Play("Open", 0.5f);
    EXPECT_EQ(object.alpha, 0.5f);
    for (int i = 0; i < 20; i++) stage.Step();
    EXPECT_EQ(object.alpha, 1);
    // An unknown state ends as well, so that nobody waits for it forever, but in the next frame
    // and not inside Play.
    animator.Play("nobody drew this");
    EXPECT_EQ(ended, "Open ");
    stage.Step();
    EXPECT_EQ(ended, "Open nobody drew this ");
    animator.Play("Loop");
    // 45 frames are 0.75 s, one and a half rounds. The time goes on counting rounds, while the
    // pose uses only the fraction.
    for (int i = 0; i < 45; i++) stage.Step();
    EXPECT_TRUE(animator.IsIn("Loop"));
    EXPECT_NEAR(animator.Time(), 1.5f, 0.01f);
    EXPECT_NEAR(object.alpha, 0.5f, 0.01f);

    std::vector<float> times;
    object.Start(Tween(0.1, [&](float t) { times.push_back(t); }, ease::Linear));
    for (int i = 0; i < 10; i++) stage.Step();
    EXPECT_EQ(times.front(), 0);
    EXPECT_EQ(times.back(), 1);
    // Once at the start and once for each of the six frames in 0.1 s; the last call gets exactly 1
    // and the remaining steps add none.
    EXPECT_EQ(times.size(), 7u);
}

// A copied widget looks and works like its template but is deaf to those who listen to that.
TEST_F(Widgets, CopiesAreWidgetsOfTheirOwn) {
    Toggle& one = scene.Add<Toggle>("t", At(100, 100, 50, 50), ButtonStyle{}, ButtonStyle{}, "題");
    one.Add<Text>("mark", Place{}, "✓", TextStyle{}).Attach<ToggleMark>();
    int clicks = 0;
    one.clicked.Subscribe(scene, [&] { clicks++; });
    stage.Step();
    Toggle& two = Clone(one);
    // The copy lies exactly over its template until it is moved, here to x = 200.
    two.offset = {100, 0};
    stage.Step();
    stage.Click({200, 100});
    EXPECT_TRUE(two.on);
    EXPECT_TRUE(two.Need("mark").IsActive());
    EXPECT_FALSE(one.on);
    EXPECT_EQ(two.label, "題");
    EXPECT_EQ(clicks, 0);
}

TEST_F(Widgets, InputFieldShowsWhatIsAtTheCaretOfAHugePaste) {
    InputField& field = scene.Add<InputField>("f", At(200, 100, 200, 30), InputStyle{});
    // The background must be one flat colour, because every pixel that differs from it counts as
    // ink.
    field.style.focused = BoxStyle::Plain(Colour::Hex(0));
    Painter painter;
    // Compares the inside of the field with one pixel near its upper left corner, which has to be
    // free of text.
    const auto inked = [&] {
        const Pixmap& frame = Paint(stage, painter, 800, 450);
        int count = 0;
        for (int y = 85; y < 115; y++)
            count += int(std::ranges::count(frame.Row(y) + 110, frame.Row(y) + 290, frame.Row(86)[110]));
        return 180 * 30 - count;
    };
    field.Focus();
    stage.Text("8888");
    const int few = inked();
    stage.Text(std::string(2400, '8'));
    // The text is far wider than the field. Whether the caret is at its end or at its start, the
    // room must be filled with digits.
    EXPECT_GT(inked(), 3 * few);
    stage.Press({Key::Home});
    EXPECT_GT(inked(), 3 * few);
}

TEST_F(Widgets, InputFieldOfSeveralLinesWrapsBreaksAndFollowsItsCaret) {
    // Five characters wide and two lines high.
    InputField& field = scene.Add<InputField>("f", At(200, 100, 105, 68), InputStyle{});
    field.lines = 2;
    const auto press = [this](std::initializer_list<Key::Code> keys) {
        for (const Key::Code key : keys) stage.Press({key});
    };
    const auto caretIsSeen = [&] { return field.CanvasBounds().Contains(field.CaretArea().Centre()); };
    stage.Click({200, 100});
    stage.Text("一二三四五六七八");
    press({Key::Enter});
    // A Windows line break becomes a single one.
    stage.Text("甲\r\n乙");
    EXPECT_EQ(field.GetText(), "一二三四五六七八\n甲\n乙");
    EXPECT_TRUE(caretIsSeen());

    // On screen the rows are 一二三四五, 六七八, 甲 and 乙. Two rows up, the caret is after 六 and Delete
    // takes 七. Then it is after 一, where another Up changes nothing, and Backspace takes 一.
    press({Key::Up, Key::Up, Key::Delete, Key::Up, Key::Up, Key::Backspace});
    EXPECT_EQ(field.GetText(), "二三四五六八\n甲\n乙");
    EXPECT_TRUE(caretIsSeen());
    // From the start of the second row End goes behind 八, where Delete joins the lines. Home leads
    // back to the start of the row on screen, not of the whole line, and Delete takes 八.
    press({Key::Down, Key::End, Key::Delete, Key::Home, Key::Delete});
    EXPECT_EQ(field.GetText(), "二三四五六甲\n乙");

    // Pulls the text up until its last row shows, so that the click behind 乙 sets the caret there.
    Drag({200, 125}, {200, 20});
    stage.Click({240, 112});
    stage.Text("丙");
    // With several lines Escape keeps what was written and only gives up the focus, unlike in a
    // field of one line.
    press({Key::Escape});
    EXPECT_EQ(field.GetText(), "二三四五六甲\n乙丙");
    EXPECT_EQ(stage.Focus(), nullptr);

    field.SetText("");
    field.Focus();
    const float line = field.CaretArea().height;
    // Seven characters need two rows of five, so the area covers both, wherever the cursor is.
    for (const auto& [cursor, marked] : {std::pair{7, 0}, {0, 2}}) {
        stage.Composition("いろはにほへと", cursor, marked);
        EXPECT_FLOAT_EQ(field.CaretArea().height, 2 * line) << "the choices would hide what else is being composed";
    }
}
