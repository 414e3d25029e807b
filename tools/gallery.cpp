// Shows every part of the screens in its states:
//     gallery            in a window
//     gallery FOLDER     as pictures of both layouts
#include <cstdio>
#include <filesystem>
#include <string>

#include "data/user_icon_record.h"
#include "engine/layout.h"
#include "engine/painter.h"
#include "engine/sound.h"
#include "engine/stage.h"
#include "engine/window.h"
#include "support/frames.h"
#include "ui/buttons.h"
#include "ui/dialog.h"
#include "ui/dropdown.h"
#include "ui/effects.h"
#include "ui/labels.h"
#include "ui/line_renderer.h"
#include "ui/lists.h"
#include "ui/load_effect.h"
#include "ui/main_manager.h"
#include "ui/notice_dialog.h"
#include "ui/orientation.h"
#include "ui/pages.h"
#include "ui/screen.h"
#include "ui/setting_page.h"
#include "ui/sound_manager.h"
#include "ui/sprite_manager.h"
#include "ui/text_filters.h"
#include "ui/theme.h"
#include "usage.h"

namespace {

using namespace engine;
using namespace ui;
namespace theme = ui::theme;

void Settings(SettingPage& page) {
    page.AddHeading("音", "すぐに変わります");
    page.AddRow("se", "効果音").AddSwitch(true);
    page.AddRow("bgm", "BGM", "対局中の音楽").AddSwitch(false);
    page.AddRow("volume", "音量").Slot().Add<Slider>(theme::slider).value = 0.6f;
    page.AddRow("discard", "打牌").AddChoices({"2回押す", "1回押す"}, 1);
    page.AddHeading("対局のルール");
    // The empty handler passes a chosen rule on to nothing. SavePictures finds the first of these
    // rows by the name DefaultHavePoint.
    for (const rules::SettingType type : {rules::SettingType::DefaultHavePoint, rules::SettingType::Daburon})
        page.AddRule(type, 0, [](int) {});
    // Name and value are both long, which shows how a row divides its width between them.
    page.AddRow("long", "とても長い名前の設定項目がここに入ります").SetValue("25000点持ち30000点返し");
    auto& fixed = page.AddRow("fixed", "変更できない設定");
    fixed.AddSwitch(true);
    fixed.SetChangeable(false);
    page.AddHeading("見た目");
    page.AddTallRow("cloth", "卓の背景")
        .AddChoices({"tables/0", "tables/1", "tables/2", "tables/3"}, 0, ChoiceBar::Pictures);
    page.AddRow("icon", "アイコン").Slot().Add<IconImage>(Square(theme::touch));
}

// The name that is typed goes nowhere: a filled field merely closes the dialog, and an empty one
// leaves it open.
void AskForName(Actor& by) {
    auto& dialog = OpenDialog(by, "名前の変更");
    auto& field = dialog.Content().Add<InputField>(theme::field, "10文字まで");
    field.Attach<ValidateInputText>();
    dialog.AddCloseButton("キャンセル");
    // Capturing by reference holds because the field lives in the dialog, to which the
    // subscription is tied as well.
    dialog.AddFormButton("変更する", theme::primary).clicked.Subscribe(dialog, [&dialog, &field] {
        if (!field.GetText().empty()) dialog.Close();
    });
    // Typing reaches the field at once; SavePictures sends its text without clicking the field
    // first.
    field.Focus();
}

// The labels double as names: SavePictures finds 通知, 確認, お知らせ, 長文 and 入力 by them, so a label
// changed here has to be changed there too.
void Buttons(Object& page) {
    const auto addRow = [&page]() -> Object& { return page.Add<Row>(theme::roomy, Align::Centre); };
    // click is a plain function pointer, so the lambdas passed for it cannot capture; they receive
    // the button and reach the stage through it. With the default, null, nothing is subscribed.
    const auto add = [](Object& row, const char* label, const ButtonStyle& style,
                        void (*click)(Object&) = {}) -> Button& {
        Button& button = AddButton(row, Width(126), style, label);
        // click is copied into the handler, because the parameter is gone by the time of a touch.
        if (click) button.clicked.Subscribe(button, [&button, click] { click(button); });
        return button;
    };
    Object& looks = addRow();
    add(looks, "決定", theme::primary);
    add(looks, "キャンセル", theme::button);
    add(looks, "削除", theme::win);
    Object& more = addRow();
    add(more, "ポン", theme::call);
    add(more, "使用不可", theme::button).interactable = false;
    for (const char* sign : {"help", "replay"}) AddSignButton(more, sign);
    Object& choices = addRow();
    choices.Add<Dropdown>(Width(200), std::vector<std::string>{"お問い合わせの種類", "不具合", "ご意見", "その他"});
    choices.Add<Switch>(true);
    choices.Add<Switch>(false);

    Object& telling = addRow();
    add(telling, "通知", theme::button,
        [](Object& by) { by.GetStage().Shared<NoticeDialog>().SetUp("リーチするための点数が足りません"); });
    add(telling, "お知らせ", theme::button, [](Object& by) { TempDialog::Open(by, "", "通信に失敗しました"); });
    add(telling, "通信中", theme::button, [](Object& by) {
        // Show and Close must pair up, since the cover keeps touches away in between. The delay is
        // started on the shared LoadEffect and not on the button, so the Close does not depend on
        // the button.
        auto& loading = by.GetStage().Shared<LoadEffect>();
        loading.Show();
        loading.Start(AfterReal(2, [&loading] { loading.Close(); }));
    });
    Object& asking = addRow();
    add(asking, "確認", theme::button, [](Object& by) {
        // The callback is empty, so confirming deletes nothing.
        ConfirmIrreversible(by, "データの削除", "戦績をすべて削除します。\nこの操作は取り消せません。", "削除する", {});
    });
    add(asking, "入力", theme::button, [](Object& by) { AskForName(by); });
    add(asking, "長文", theme::button, [](Object& by) {
        std::string text;
        for (int i = 1; i <= 24; i++) text += "第" + std::to_string(i) + "条　対局は最後まで打ち切ってください。\n";
        TempDialog::Open(by, "利用規約", text);
    });
}

// The base Row exists before the members, and each initialiser adds a child to it, so the order of
// declaration is the order in the row: rank, icon, player, points. The player's name takes the
// width that the others leave.
struct RankLine : Row {
    RankLine() : Row(theme::listRow) {}
    Text& rank = Add<Text>(Width(60), theme::number);
    Image& icon = Add<Image>(Square(36));
    Text& player = Add<Text>(Grow(), theme::strong.Left().Cut());
    Text& points = Add<Text>(theme::body.In(theme::gold));
};

void Lists(Object& page) {
    // Rewrites all four parts from the index alone, so nothing from an earlier index can remain in
    // a line.
    AddList<RankLine>(page, 52, theme::tight, [](int index, RankLine& line) {
        line.rank.text = std::to_string(index + 1);
        // The remainder keeps the number between 1 and IconCount: index 0 gives 1, and so does
        // index IconCount.
        line.icon.sprite = SpriteManager::GetUserIconSprite(index % data::IconCount + 1);
        line.player.text = "<b>プレイヤー" + std::to_string(index + 1) + "</b>";
        // Stays positive to the end: the last index, 9999, has 29007.
        line.points.text = std::to_string(99000 - index * 7) + "点";
    }).SetMax(10000);
}

void AddValues(Object& page) {
    Grid& rows = page.Add<ScrollArea>(Grow()).Content().Add<Grid>(ByLayout(1, 2), theme::tight);
    AddHeading(rows, "今月", "１日から");
    Row& card = rows.Add<Row>(WholeLine(), theme::card);
    card.Add<Badge>("NEW", theme::warning);
    card.Add<Badge>("初段", theme::gold);
    card.Add<Gauge>(Grow(), 0.6f).label = "120 / 200";
    AddAttentionMark(AddButton(card, theme::primary, "受け取る"));
    // The sample value holds a size tag for its percent sign, so markUp has to be on for these
    // rows.
    for (const char* label : {"対局数", "和了率", "放銃率", "平均順位", "平均和了点", "一位率", "二位率", "三位率",
                              "四位率", "流局率", "聴牌率", "副露回数", "最高得点", "最低得点"})
        AddValueRow(rows, label, "24.31<size=11> ％</size>").style.markUp = true;
}

void AddCourse(Object& page) {
    constexpr float Step = 38, Rank = 44;
    auto& chart = page.Add<Panel>(Fixed(400, 190), theme::panel);
    for (int rank = 0; rank < 4; rank++) {
        // Subtracting 1.5 centres the four ranks: y is -66, -22, 22 and 66. The points below use
        // the same formula and so fall on the lines.
        const float y = (float(rank) - 1.5f) * Rank;
        chart.Add<Panel>("rank", Both({.y = y, .width = 380, .height = 1}), BoxStyle::Plain(theme::line));
    }
    auto& line = chart.Add<UILineRenderer>("line", Place{});
    line.color = theme::gold;
    line.width = 2;
    // The size before push_back is the index of the new point, so x runs from -171 to 171 in steps
    // of 38, within the 380 of the rank lines.
    for (const int rank : {2, 1, 0, 3, 1, 1, 0, 0, 2, 0})
        line.points.push_back({(float(line.points.size()) - 4.5f) * Step, (float(rank) - 1.5f) * Rank});
}

// SavePictures scrolls to these pages by number, so course has to stay page 1 and the empty state
// page 2.
void Statistics(Object& page) {
    auto& pages = page.Add<SnapScrollRect>(Grow(), 3);
    AddValues(pages.Page(0));
    AddCourse(pages.Page(1));
    pages.Page(2).Add<EmptyState>("chart", "まだ記録がありません。\n対局すると、ここに表示されます。");
    page.Add<PageDots>(pages);
}

void Help(Object& page) {
    auto& tabs = page.Add<PagedTabs>(std::vector<std::string>{"四人麻雀", "三人麻雀"}, 3);
    for (int tab = 0; tab < 2; tab++)
        for (int i = 0; i < 3; i++) {
            Object& one = tabs.Tab(tab).Page(i);
            one.Add<Text>(theme::heading, "段位について");
            for (int p = 0; p < 6; p++)
                one.Add<Text>(theme::body.Left(),
                              "対局の結果に応じてポイントが増減し、一定のポイントに達すると昇格します。ポイントが"
                              "足りなくなると降格することがあります。");
        }
}

void Pictures(Object& page) {
    Stack& all = page.Add<ScrollArea>(Grow(), StackStyle(theme::wide, Padding::Even(theme::tight))).Content();
    const auto grid = [&all](Point cell) -> Object& { return all.Add<Grid>(Grid::Cells{.size = cell}, theme::gap); };
    Object& icons = grid({46, 46});
    for (int i = 1; i <= data::IconCount; i++) {
        auto& icon = icons.Add<Image>("icon", Place{}, SpriteManager::GetUserIconSprite(i));
        // Only the first twelve icons get a frame: 1 to 6 with false and 7 to 12 with true, which
        // shows both variants.
        if (i <= 12) icon.Add<Image>("frame", Both(Spot::Full(-3)), SpriteManager::GetIconFrame(i > 6));
    }
    Object& words = grid({96, 48});
    // GetText gives an empty name for a word it does not know, so a misspelt one raises no error
    // here.
    for (const char* word : {"ron", "tsumo", "reach", "chi", "pon", "kan", "toncha", "nancha", "shacha", "peicha"})
        words.Add<Image>(word, Place{}, SpriteManager::GetText(word));
    Object& results = grid({138, 34});
    for (const char* word : {"ryukyoku", "tenpai", "noten", "mangan", "haneman", "baiman", "sanbaiman", "yakuman",
                             "kazoeyakuman", "daburuyakuman", "tx_nagasimangan", "tx_yoninri-ti"})
        results.Add<Image>(word, Place{}, SpriteManager::GetText(word));
}

// A touch plays them.
void Motions(Object& page) {
    auto& row = page.Add<Row>(theme::roomy, Align::Centre);
    // Builds a labelled button around a picture and returns the picture, not the button. An extra
    // object named moving lies between them, so either can be animated without disturbing the
    // label.
    const auto add = [&row](const char* name, const char* sprite) -> Object& {
        auto& button = AddButton(row, name, Both({.width = 92, .height = 92}), "", theme::signButton);
        button.Add<Text>("label", Both(Spot::At({0.5f, 1}, 0, -4, 92, 18)), name, theme::small);
        return button.Add<Object>("moving").Add<Image>("picture", Both({.y = -8, .width = 62, .height = 62}), sprite);
    };
    // Looks the button up by the name given to add, so it works only after that call.
    const auto clicked = [&row](const char* name) -> Subject<>& { return row.Need<Button>(name).clicked; };

    Object& stamp = add("判子", "words/rank_1");
    auto& look = stamp.Attach<Animator>();
    // Shrinks the stamp from double to normal size while alpha rises from 0.2 to 1; halfway it has
    // 1.5 times its size and alpha 0.6. Off ends at 0.2, the same value that is set below for the
    // start, so the faint state looks the same before and after.
    look.Add("On", 0.25, [](Object& o, float t) {
        o.scale = Point{1, 1} * Mix(2, 1, t);
        o.alpha = 0.2f + 0.8f * t;
    });
    look.Add("Off", 0.25, [](Object& o, float t) { o.alpha = 1 - 0.8f * t; });
    auto& toggle = stamp.Attach<ToggleEffect>();
    stamp.alpha = 0.2f;
    clicked("判子").Subscribe(toggle, [&toggle] {
        if (toggle.IsOn())
            toggle.Off();
        else
            toggle.On();
    });

    // Takes the object around the picture, so the picture keeps its own offset of -8 inside it.
    Object& moving = *add("移動", "logo/sparrow").Parent();
    // Opaque for three quarters of the time, then fading to nothing: t of 0.9 gives 0.4. Without
    // min, alpha would start at 4.
    moving.Attach<Animator>().Add("Show", 0.6, [](Object& o, float t) { o.alpha = std::min(1.f, 4 * (1 - t)); });
    auto& move = moving.Attach<MoveEffect>("Show", 0.1f, 0.5f);
    clicked("移動").Subscribe(move, [&move] { move.StartEffect({-60, 0}, {60, 0}); });

    Object& once = add("一度", "effects/burst");
    once.Attach<Animator>().Add("Show", 0.5, [](Object& o, float t) {
        o.rotation = 90 * t;
        o.alpha = 1 - t;
    });
    auto& effect = once.Attach<AnimationEffect>("Show");
    clicked("一度").Subscribe(row, [&effect] { effect.EffectStart(); });

    add("揺れ", "effects/feather").Attach<Wiggle>(Point{12, 12}, 1.6f);

    auto& sounds = page.Add<Grid>(Grid::Cells{.size = {100, 44}}, theme::tight);
    // Relies on the sounds being numbered from 0 to bgm2 without a gap.
    for (int i = 0; i <= ui::Sound::bgm2; i++) {
        const auto name = ui::Sound::Name(i);
        auto& button = sounds.Add<Button>(ui::Sound::Text(name), Place{}, theme::signButton, ui::Sound::Text(name));
        button.style.label = theme::strong.In(ui::Sound::IsMusic(name) ? theme::gold : theme::ivory);
        auto& sound = button.Attach<PlaySound>(name, false);
        button.clicked.Subscribe(sound, [&sound] { sound.Play(); });
    }
}

// The order of the pages matters, because SavePictures picks tabs by number: 0 is Settings, 1
// Buttons and 3 Statistics.
void BuildGallery(Object& scene) {
    SaveDataOf(scene).tapEffect = true;
    auto& screen = scene.Add<Screen>("ギャラリー");
    screen.Back().clicked.Subscribe(screen, [&screen] { screen.GetStage().Quit(); });
    AddSignButton(screen.BarEnd(), "help");
    Settings(screen.AddPage<SettingPage>("設定"));
    constexpr std::pair<const char*, void (*)(Object&)> parts[] = {
        {"部品", Buttons}, {"一覧", Lists}, {"戦績", Statistics}, {"説明", Help}, {"絵", Pictures}, {"動き", Motions}};
    for (const auto& [label, build] : parts) build(screen.AddPage<Column>(label, theme::roomy));
}

// Plays one script twice in the same stage, once for each layout. State carries over from picture
// to picture, so whatever a step opens must be closed before the next one looks for its button.
void SavePictures(Stage& stage, const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    Painter painter;
    const auto settle = [&](double seconds) { RunFor(stage, seconds); };
    // save reads this by reference, so setting it once per layout changes the names that follow,
    // such as tall_0.png and wide_notice.png.
    std::string shape;
    const auto save = [&](const std::string& name) {
        settle(0.5);
        const Point size = stage.CanvasSize() * 2;
        Paint(stage, painter, int(size.x), int(size.y)).SavePng((folder / (shape + name + ".png")).string());
    };
    const auto click = [&](const char* name) {
        // With a dialog open, the name is sought inside it alone. This matters for キャンセル, which is
        // also a sample button on the page below.
        const Object* dialog = stage.Scene().Find("dialog");
        stage.Click((dialog ? *dialog : stage.Scene()).Need(name).CanvasCentre());
        settle(0.3);
    };
    for (const bool portrait : {true, false}) {
        shape = portrait ? "tall_" : "wide_";
        if (portrait)
            stage.SetWindowSize(900, 1600);
        else
            stage.SetWindowSize(1600, 900);
        auto& tabs = stage.Scene().Need<ChoiceBar>("tabs");
        for (std::size_t i = 0; i < tabs.Children().size(); i++) {
            tabs.Choose(int(i));
            save(std::to_string(i));
        }
        tabs.Choose(3);
        auto& pages = stage.Scene().Need<SnapScrollRect>("pages");
        pages.ScrollToPage(1, true);
        save("course");
        pages.ScrollToPage(2, true);
        save("empty");
        // Without this, the second layout would save tab 3 with the empty page in view.
        pages.ScrollToPage(0, true);
        tabs.Choose(0);
        click("DefaultHavePoint");
        save("choose");
        click("閉じる");
        tabs.Choose(1);
        click("通知");
        click("通知");
        save("notice");
        // Longer than the two real seconds that a notice stays, so none is left in the next
        // picture.
        settle(3);
        click("確認");
        save("confirm");
        click("キャンセル");
        click("お知らせ");
        save("message");
        click("閉じる");
        click("長文");
        save("long");
        click("閉じる");
        click("dropdown");
        save("dropdown");
        // The list has no closing button to name, so a click near a corner of the canvas puts it
        // away.
        stage.Click({5, stage.CanvasSize().y - 5});
        click("入力");
        stage.Text("雀☆");
        // Text enters finished characters and Composition ones still being composed, so the
        // picture shows both.
        stage.Composition("たろう", 3);
        save("typing");
        stage.Text("");
        click("キャンセル");
        stage.Shared<LoadEffect>().Show();
        save("loading");
        // Left open, the cover would keep the clicks of the next layout from the buttons.
        stage.Shared<LoadEffect>().Close();
    }
}

}  // namespace

// The try covers the whole body, so an exception while loading, painting or running the window
// ends as a message on stderr and exit code 1.
int main(int count, char** arguments) try {
    CheckUsage(count, arguments, 0, "gallery [FOLDER]    saves pictures there, or opens a window");
    Stage stage;
    stage.AddScene(SceneName::Main, BuildGallery);
    stage.Load(SceneName::Main);
    if (count > 1) {
        // Load takes effect with a Step; before it SavePictures would find no tabs.
        stage.Step();
        SavePictures(stage, arguments[1]);
        return 0;
    }
    // Made after the branch above, so saving pictures opens neither sound nor window. As they are
    // declared before the window, the speakers outlive it.
    const Speakers speakers;
    Window window(stage, "ギャラリー", 1280, 720, "logo/icon");
    window.Run();
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
