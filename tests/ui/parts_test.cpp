#include <gtest/gtest.h>

#include "data/scene_name.h"
#include "engine/animation.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "support/frames.h"
#include "ui/buttons.h"
#include "ui/dropdown.h"
#include "ui/effects.h"
#include "ui/link_scroll_rect.h"
#include "ui/lists.h"
#include "ui/main_manager.h"
#include "ui/orientation.h"
#include "ui/pages.h"
#include "ui/setting_page.h"
#include "ui/setting_row.h"
#include "ui/text_filters.h"

namespace {

using namespace engine;

class Parts : public testing::Test {
protected:
    Stage stage;
    Object& scene = stage.Scene();

    void Run(double seconds) { RunFor(stage, seconds); }
    void Drag(Point from, Point to) {
        stage.PointerDown(from);
        for (int i = 1; i <= 20; i++) {
            stage.PointerMove(Mix(from, to, float(i) / 20));
            stage.Step();
        }
        stage.PointerUp(to);
    }
    void Touch(Object& object) {
        stage.Click(object.CanvasCentre());
        stage.Step();
    }
};

class Numbers : public ui::ItemControllerLimited {
public:
    Numbers() : ItemControllerLimited(44, 6) { topPadding = 10; }
    int made = 0, filled = 0;

protected:
    Object& MakeRow(Object& content) override {
        made++;
        return content.Add<Object>();
    }
    void OnUpdateItem(int index, Object& row) override {
        filled++;
        row.name = std::to_string(index);
    }
};

TEST_F(Parts, ALongListShowsTheEntriesInViewWithAFewRows) {
    auto& view = scene.Add<ScrollView>("list", Both({.width = 300, .height = 400}));
    auto& list = view.Attach<Numbers>();
    const auto shown = [&] {
        std::map<int, float> entries;
        for (const auto& row : view.Content().Children())
            if (row->IsActive())
                entries[std::stoi(row->name)] = row->CanvasPosition().y - view.ToCanvas()(view.Bounds().Corner()).y;
        return entries;
    };
    list.SetMax(10000);
    EXPECT_EQ(list.made, 9);
    for (const float to : {0.f, 130.f, 4000.f, 3990.f, 1e9f, 20.f}) {
        view.ScrollTo({0, to});
        stage.Step();
        const auto entries = shown();
        ASSERT_EQ(entries.size(), 9u);
        for (const auto& [index, y] : entries) EXPECT_NEAR(y, 10 + 50 * float(index) - view.Position().y, 0.01f);
        EXPECT_LE(entries.begin()->second, 10);
        EXPECT_GE(entries.rbegin()->second + 44, 400);
    }
    list.filled = 0;
    view.ScrollTo({0, 75});
    stage.Step();
    EXPECT_EQ(list.filled, 1);  // only the row that came into view
    list.SetMax(3);
    EXPECT_EQ(shown().size(), 3u);
    list.SetMax(0);
    EXPECT_TRUE(shown().empty());
    EXPECT_EQ(list.made, 9);
}

TEST_F(Parts, APoolUsesHiddenCopiesAgain) {
    auto& original = scene.Add<Text>("", Place{}, "x", TextStyle{});
    ui::ObjectPool<Text> pool(original, scene);
    Text &first = pool.GetObject(), &second = pool.GetObject();
    EXPECT_NE(&first, &second);
    pool.Clear();
    EXPECT_TRUE(pool.ActiveObjeList().empty());
    first.Destroy();
    EXPECT_EQ(&pool.GetObject(), &second);
}

TEST_F(Parts, PagesSnapAfterATenthOfTheirWidth) {
    auto& pages = scene.Add<ui::SnapScrollRect>(3);
    pages.place = Both({.width = 400, .height = 300});
    stage.Step();
    const auto after = [&](float way) {
        Drag({400, 200}, {400 + way, 200});
        Run(2);
        EXPECT_FLOAT_EQ(pages.Position().x, float(pages.Index()) * 400);
        return pages.Index();
    };
    EXPECT_EQ(after(-36), 0);
    EXPECT_EQ(after(-60), 1);
    EXPECT_EQ(after(-390), 2);
    EXPECT_EQ(after(-300), 2);
    EXPECT_EQ(after(60), 1);
    pages.ScrollToPage(9);
    EXPECT_EQ(pages.Index(), 2);

    auto& single = scene.Add<ui::SnapScrollRect>(1);
    stage.Step();
    Drag({400, 200}, {100, 200});
    Run(2);
    EXPECT_EQ(single.Index(), 0);
    EXPECT_EQ(single.Position().x, 0);
}

TEST_F(Parts, ALinkedListAlsoTurnsThePagesAroundIt) {
    auto& pages = scene.Add<ui::SnapScrollRect>(2, true);
    pages.place = Both({.width = 400, .height = 300});
    auto& list = pages.Page(0).Add<ui::LinkScrollRect>(Grow());
    list.Content().Add(Height(2000));
    const auto drag = [&] {
        stage.Step();
        Drag({400, 300}, {400, 200});
        Run(2);
    };
    drag();
    EXPECT_EQ(pages.Index(), 0);
    const float alone = list.Position().y;
    list.SnapScrollRectInitialize();
    drag();
    EXPECT_GT(list.Position().y, alone);
    EXPECT_EQ(pages.Position(), (Point{0, 300}));
}

TEST_F(Parts, AHelpOpensEachPageWhereItWasLeft) {
    ui::PagedTabs::Place left;
    const auto open = [&]() -> ui::PagedTabs& {
        auto& opened = scene.Add<ui::PagedTabs>(std::vector<std::string>{"a", "b"}, 5, &left);
        for (int tab = 0; tab < 2; tab++)
            for (int i = 0; i < 5; i++) opened.Tab(tab).Page(i).Add<Object>("", Both({.width = 100, .height = 2000}));
        stage.Step();
        return opened;
    };
    ui::PagedTabs& tabs = open();
    const auto label = [&] { return tabs.Tab(0).Need<Text>("pageText").text; };
    auto& view = tabs.Tab(0).Need<ScrollView>("list");
    view.ScrollToNormalised({0, 0.5f});
    stage.Step();
    tabs.Tab(0).ChangePage(-1);
    stage.Step();
    EXPECT_EQ(label(), "5/5");
    EXPECT_EQ(view.Normalised().y, 1);
    tabs.Tab(0).ChangePage(1);
    stage.Step();
    EXPECT_EQ(label(), "1/5");
    EXPECT_NEAR(view.Normalised().y, 0.5f, 0.01f);
    tabs.Open(1);
    stage.Step();
    EXPECT_FALSE(tabs.Tab(0).IsActive());
    EXPECT_NEAR(tabs.Tab(1).Need<ScrollView>("list").Normalised().y, 0.5f, 0.01f);
    stage.SetWindowSize(450, 800);
    stage.Step();
    EXPECT_NEAR(tabs.Tab(1).Need<ScrollView>("list").Normalised().y, 0.5f, 0.01f);
    tabs.Destroy();
    EXPECT_NEAR(open().Tab(1).Need<ScrollView>("list").Normalised().y, 0.5f, 0.01f) << "opened anew";
    scene.DestroyChildren();
}

TEST_F(Parts, AListKeepsItsPlaceWhenTheScreenTurns) {
    stage.SetWindowSize(450, 800);
    auto& view = scene.Add<ScrollView>("list", Both({.width = 400, .height = 400}));
    view.Content().Add(Fixed(2000, 3000));
    auto& keeper = view.Attach<ui::DeviceOrientationScroll>();
    stage.Step();
    view.ScrollToNormalised({0, 0.7f});
    stage.Step();
    stage.SetWindowSize(800, 450);
    stage.Step();
    EXPECT_NEAR(view.Normalised().x, 0.3f, 1e-4f);
    EXPECT_NEAR(keeper.VerticalPosition(), 0.7f, 1e-4f);
}

TEST_F(Parts, EffectsTellTheirEndOnce) {
    auto& object = scene.Add<Object>("effect", Place{});
    Object& root = object.Add<Object>("root");
    object.Attach<Animator>().Add("Show", 1, {});
    int ends = 0;
    auto& effect = object.Attach<ui::AnimationEffect>("Show");
    effect.EffectStart([&] { ends++; });
    Run(0.9);
    EXPECT_EQ(ends, 0);
    Run(0.2);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(object.IsActive());
    effect.Destroy();
    object.SetActive(true);

    auto& move = object.Attach<ui::MoveEffect>("Show", 0.2f, 0.5f);
    EXPECT_FALSE(root.IsActive());
    move.StartEffect({0, 0}, {90, 0}, [&] { ends++; });
    move.StartEffect([&] { ends += 100; });
    Run(0.15);
    EXPECT_EQ(object.offset.x, 0);
    Run(0.45);
    EXPECT_EQ(object.offset.x, 90);
    EXPECT_EQ(ends, 1);
    Run(0.5);
    EXPECT_EQ(ends, 2);
    move.StartEffect([&] { ends += 100; });
    ui::MoveEffect::CancelAll(stage);
    Run(2);
    EXPECT_EQ(ends, 2);
    EXPECT_FALSE(root.IsActive());

    auto& stamp = scene.Add<Object>("stamp");
    float look = -1;
    const auto pose = [&](Object&, float t) { look = t; };
    auto& animator = stamp.Attach<Animator>();
    animator.Add("On", 1, pose);
    animator.Add("Off", 1, pose);
    auto& toggle = stamp.Attach<ui::ToggleEffect>();
    toggle.On([&] { ends++; });
    toggle.Off([&] { ends += 100; });
    Run(1.1);
    EXPECT_TRUE(toggle.IsOn());
    EXPECT_EQ(ends, 3);
    toggle.Off([&] { ends += 100; });
    Run(0.5);
    toggle.ForceOn();
    Run(2);
    EXPECT_TRUE(toggle.IsOn());
    EXPECT_EQ(look, 1);
    toggle.ForceOff();
    EXPECT_EQ(look, 0);
    EXPECT_EQ(ends, 3);
}

TEST_F(Parts, ComposedJapaneseReachesTheFieldAndEmojiDoNot) {
    auto& field = scene.Add<InputField>("name", Both({.width = 200, .height = 40}), InputStyle{});
    field.Attach<ui::ValidateInputText>(5);
    Touch(field);
    stage.Composition("にほん", 3);
    EXPECT_EQ(field.GetText(), "");
    stage.Text("日本");
    stage.Text("a\U0001F600☆\u3099\n\u0085\u2028ー");
    EXPECT_EQ(field.GetText(), "日本aー");
    Run(2);
    stage.Text("☆");
    Run(2);
    EXPECT_TRUE(field.Need("refusal").IsActive());
    Run(2);
    EXPECT_FALSE(field.Need("refusal").IsActive());
    stage.Text("語長い");
    EXPECT_EQ(field.GetText(), "日本aー語");

    using ui::ValidateInputText;
    EXPECT_FALSE(ValidateInputText::IsDisplayableString(""));
    EXPECT_FALSE(ValidateInputText::IsDisplayableString("★"));
    EXPECT_FALSE(ValidateInputText::IsDisplayableString("\xff"));
    EXPECT_TRUE(ValidateInputText::IsDisplayableString("Abc 123 漢字かなカナ"));
    EXPECT_EQ(ui::WithoutBreaksAtSpaces("a b"), "a\u00a0b");
    EXPECT_EQ(ui::ConvertString::ConvertClick("牌をタップして、またタップ", data::Platform::Windows),
              "牌をクリックして、またクリック");
    EXPECT_EQ(ui::ConvertString::ConvertClick("牌をタップ"), "牌をタップ");
}

TEST_F(Parts, ATouchAnywhereOnARowTurnsItsSwitch) {
    auto& row = scene.Add<Column>().Add<ui::SettingRow>("効果音");
    auto& toggle = row.AddSwitch(false);
    stage.Step();
    Touch(toggle);
    EXPECT_TRUE(toggle.on);
    Touch(*row.All<Text>()[0]);
    EXPECT_FALSE(toggle.on);
    row.SetChangeable(false);
    Touch(row);
    EXPECT_FALSE(toggle.on);
}

TEST_F(Parts, ValuesAreChosenFromALongList) {
    std::vector<std::string> entries;
    for (int i = 0; i < 37; i++) entries.push_back("value " + std::to_string(i));
    auto& dropdown = scene.Add<Column>().Add<ui::Dropdown>(Width(200), entries, 30);
    stage.Step();
    const auto choose = [&](const std::string& wanted) {
        Run(0.3);
        for (Text* text : scene.All<Text>())
            if (text->text == wanted && text->Parent()->Parent()->name == "entry") return Touch(*text);
        FAIL() << wanted;
    };
    Touch(dropdown);
    choose("value 31");
    EXPECT_EQ(dropdown.value, 31);
    EXPECT_EQ(scene.Find("dropdownCover"), nullptr);
    Touch(dropdown);
    stage.Click({5, 5});
    EXPECT_EQ(scene.Find("dropdownCover"), nullptr);

    auto& back = scene.Add<Button>("back", Both({.x = 150, .width = 50, .height = 50}), ButtonStyle{});
    back.Attach<ui::BackKey>();
    int left = 0;
    back.clicked.Subscribe(back, [&] { left++; });
    stage.Shared<ui::MainManager>();
    Touch(dropdown);
    for (const int leaves : {0, 1}) {
        stage.Press({Key::Escape});
        stage.Step();
        EXPECT_EQ(scene.Find("dropdownCover"), nullptr);
        EXPECT_EQ(left, leaves);
    }

    int chosen = -1;
    ui::ChooseFromList(scene, "種類", entries, 0, [&](int index) { chosen = index; });
    choose("value 2");
    EXPECT_EQ(chosen, 2);
}

TEST_F(Parts, TheLayoutFollowsTheSettingAndHoldsWhileTheGameIsCovered) {
    stage.SetWindowSize(450, 800);
    auto& detector = stage.Shared<ui::DeviceOrientationDetector>();
    EXPECT_TRUE(stage.IsPortrait());
    std::pair<bool, bool> banner;
    detector.setAdBanner = [&](bool top, bool topRight) { banner = {top, topRight}; };
    detector.UpdateBanner();
    EXPECT_EQ(banner, std::pair(true, false));

    stage.Shared<ui::MainManager>().Store().settings.SetOrientation(data::OrientationType::fixedLandscape);
    detector.SetForceStop(true);
    detector.OrientationUpdate();
    EXPECT_TRUE(stage.IsPortrait());
    stage.Step(119);
    EXPECT_TRUE(detector.ForceStop());
    stage.Step(2);
    EXPECT_FALSE(stage.IsPortrait());
    EXPECT_EQ(banner, std::pair(false, true));
    Object& help = scene.Add<Object>("help");
    help.Attach<ui::BannerNeighbour>(ui::BannerNeighbour::NeedsWidth);
    EXPECT_EQ(banner, std::pair(false, false));
    help.Destroy();
    EXPECT_EQ(banner, std::pair(false, true));

    stage.AddScene(data::SceneName::Game, [](Object&) {});
    stage.Load(data::SceneName::Game);
    stage.Step();
    EXPECT_EQ(banner, std::pair(false, false));
    stage.Scene().Add<Object>("result").Attach<ui::BannerNeighbour>(ui::BannerNeighbour::LeavesRoom);
    EXPECT_EQ(banner, std::pair(false, true));
    detector.setAdBanner = nullptr;  // the stage outlives `banner`
}

}  // namespace
