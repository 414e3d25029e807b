// Shows every part of the screens in its states:
//     gallery            in a window
//     gallery FOLDER     as pictures of both layouts
#include <cstdio>
#include <filesystem>
#include <string>

#include "engine/layout.h"
#include "engine/painter.h"
#include "engine/sound.h"
#include "engine/stage.h"
#include "engine/window.h"
#include "ui/controls.h"
#include "ui/dialog.h"
#include "ui/effects.h"
#include "ui/lists.h"
#include "ui/load_effect.h"
#include "ui/main_manager.h"
#include "ui/notice_dialog.h"
#include "ui/orientation.h"
#include "ui/pages.h"
#include "ui/screen.h"
#include "ui/sprite_manager.h"
#include "ui/text_filters.h"
#include "ui/theme.h"

namespace {

using namespace engine;
using namespace ui;
namespace theme = ui::theme;

Object& AddGrid(Object& parent, float cellHeight) {
    auto& view = parent.Add<ScrollView>("rows", Place{});
    view.Content().place = Both(Spot::At({0, 0}, 0, 0, 0, 0, {1, 0}));
    view.Content()
        .Attach<DeviceOrientationGridLayout>(
            DeviceOrientationGridLayout::GridLayoutSetting{{426, cellHeight}, {6, 6}, 1},
            DeviceOrientationGridLayout::GridLayoutSetting{{376, cellHeight}, {8, 6}, 2})
        .fit = true;
    return view.Content();
}

void Settings(Object& page) {
    Object& rows = AddGrid(page, 50);
    rows.Add<SettingRow>("se", "効果音").AddSwitch(true);
    rows.Add<SettingRow>("bgm", "BGM").AddSwitch(false);
    for (const auto& [label, values] :
         {std::pair{"喰い断", std::vector<std::string>{"あり", "なし"}},
          std::pair{"和了の種類", std::vector<std::string>{"頭ハネ", "ダブロン", "トリロン流局"}},
          std::pair{"連荘", std::vector<std::string>{"聴牌連荘", "和了連荘", "連荘なし"}},
          std::pair{"とても長い名前の設定項目がここに入ります", std::vector<std::string>{"25000点持ち30000点返し"}}}) {
        auto& row = rows.Add<SettingRow>(label, label);
        row.SetValue(values.front());
        row.clicked.Subscribe(row, [&row, label, values] {
            ChooseFromList(row, label, values, 0,
                           [&row, values](int index) { row.SetValue(values[std::size_t(index)]); });
        });
    }
    auto& fixed = rows.Add<SettingRow>("fixed", "変更できない設定");
    fixed.AddSwitch(true);
    fixed.SetChangeable(false);
    auto& volume = rows.Add<SettingRow>("volume", "音量");
    volume.Slot()
        .Add<Slider>("slider", Both({.x = -6, .width = -20, .height = 36, .stretch = {1, 0}}), theme::slider)
        .value = 0.6f;
    auto& turn = rows.Add<SettingRow>("discard", "打牌");
    auto& bar = turn.Slot().Add<ChoiceBar>("choice", Both({.height = 38, .stretch = {1, 0}}),
                                           std::vector<std::string>{"2タップ", "1タップ"}, ChoiceBar::Values);
    bar.Choose(1);
    auto& cloth = rows.Add<SettingRow>("cloth", "卓の背景");
    cloth.Slot()
        .Add<ChoiceBar>("choice", Both({.height = 44, .stretch = {1, 0}}),
                        std::vector<std::string>{"tables/0", "tables/1", "tables/2", "tables/3"}, ChoiceBar::Pictures)
        .Choose(0);
    rows.Add<SettingRow>("name", "名前")
        .Slot()
        .Add<InputField>("field", Both({.height = 36, .stretch = {1, 0}}), theme::field, "10文字まで")
        .Attach<ValidateInputText>();
}

void Buttons(Object& page) {
    auto& column = page.Add<Object>("column");
    column.Attach<Column>(14.f);
    const auto row = [&](float height) -> Object& {
        auto& one = column.Add<Object>("row", Both({.height = height, .stretch = {1, 0}}));
        one.Attach<Row>(12.f);
        return one;
    };
    struct Look {
        const char* label;
        const ButtonStyle* style;
    };
    Object& first = row(46);
    for (const Look& look :
         {Look{"決定", &theme::primary}, Look{"キャンセル", &theme::button}, Look{"削除", &theme::win}})
        AddButton(first, look.label, Both({.width = 126, .height = 46}), look.label, *look.style);
    Object& second = row(46);
    AddButton(second, "call", Both({.width = 126, .height = 46}), "ポン", theme::call);
    AddButton(second, "off", Both({.width = 126, .height = 46}), "使用不可", theme::button).interactable = false;
    for (const char* sign : {"help", "replay"}) AddSignButton(second, sign, Both({.width = 44, .height = 44}), sign);
    Object& third = row(42);
    third.Add<Dropdown>("dropdown", Both({.width = 200, .height = 42}),
                        std::vector<std::string>{"お問い合わせの種類", "不具合", "ご意見", "その他"});
    third.Add<Switch>("on", Both({.width = 50, .height = 28})).on = true;
    third.Add<Switch>("off", Both({.width = 50, .height = 28}));
    Object& fourth = row(44);
    struct Say {
        const char* label;
        void (*what)(Object&);
    };
    for (const Say& say :
         {Say{"通知",
              [](Object& by) { by.GetStage().Shared<NoticeDialog>().SetUp("リーチするための点数が足りません"); }},
          Say{"確認",
              [](Object& by) {
                  Confirm(by, "データの削除", "戦績をすべて削除します。\nこの操作は取り消せません。", "削除する", {},
                          &theme::win);
              }},
          Say{"お知らせ", [](Object& by) { TempDialog::Open(by, "", "通信に失敗しました"); }},
          Say{"通信中", [](Object& by) {
                  by.GetStage().Shared<LoadEffect>().Show();
                  by.GetStage().Shared<LoadEffect>().Start(
                      AfterReal(2, [&stage = by.GetStage()] { stage.Shared<LoadEffect>().Close(); }));
              }}}) {
        Button& button = AddButton(fourth, say.label, Both({.width = 94, .height = 44}), say.label, theme::button);
        button.clicked.Subscribe(button, [&button, what = say.what] { what(button); });
    }
}

class Ranking : public ItemControllerLimited {
public:
    Ranking() : ItemControllerLimited(58) {}

protected:
    Object& MakeRow(Object& content) override {
        auto& row = content.Add<Panel>("row", Both({.height = 52, .pivot = {0.5f, 0}, .stretch = {1, 0}}), theme::row);
        row.Add<Text>("rank", Both({.x = 34, .width = 60, .height = 30, .anchor = {0, 0.5f}}), "", theme::number);
        row.Add<Image>("icon", Both({.x = 92, .width = 40, .height = 40, .anchor = {0, 0.5f}}));
        TextStyle name = theme::strong;
        name.across = Align::Start, name.plain = true;
        row.Add<Text>("name", Both(Spot::At({0, 0.5f}, 124, 0, -230, 30, {1, 0})), "", name);
        TextStyle points = theme::body;
        points.across = Align::End, points.colour = theme::gold;
        row.Add<Text>("points", Both(Spot::At({1, 0.5f}, -14, 0, 100, 30)), "", points);
        return row;
    }
    void OnUpdateItem(int index, Object& row) override {
        row.Need<Text>("rank").text = std::to_string(index + 1);
        row.Need<Image>("icon").sprite = SpriteManager::GetUserIconSprite(index % 34 + 1);
        row.Need<Text>("name").text = "<b>プレイヤー" + std::to_string(index + 1);
        row.Need<Text>("points").text = std::to_string(99000 - index * 7) + "点";
    }
};

void Lists(Object& page) {
    auto& view = page.Add<ScrollView>("ranking", Place{});
    view.Attach<Ranking>().SetMax(10000);
}

void Statistics(Object& page) {
    auto& pages = page.Add<SnapScrollRect>("pages", Both({.y = -20, .height = -40, .stretch = {1, 1}}), 3);
    for (int i = 0; i < 3; i++) {
        if (i == 2) {
            pages.Page(i).Add<EmptyState>("chart", "まだ記録がありません。\n対局すると、ここに表示されます。");
            break;
        }
        Object& rows = AddGrid(pages.Page(i), 38);
        for (const char* label : {"対局数", "和了率", "放銃率", "平均順位", "平均和了点", "一位率", "二位率", "三位率",
                                  "四位率", "流局率", "聴牌率", "副露回数", "最高得点", "最低得点"}) {
            auto& row = rows.Add<Panel>(label, Place{}, theme::row);
            TextStyle left = theme::body, right = theme::strong;
            left.across = Align::Start, right.across = Align::End;
            row.Add<Text>("label", Both(Spot::Full(14)), label, left);
            row.Add<Text>("value", Both(Spot::Full(14)), "24.31<size=11> ％</size>", right);
        }
    }
    page.Add<PageDots>("dots", Both(Spot::At({0.5f, 1}, 0, 0, 260, 34)), pages);
}

void Help(Object& page) {
    auto& tabs = page.Add<PagedTabs>("help", Place{}, std::vector<std::string>{"四人麻雀", "三人麻雀"}, 3);
    for (int tab = 0; tab < 2; tab++)
        for (int i = 0; i < 3; i++) {
            Object& one = tabs.Tab(tab).Page(i);
            one.Add<Paragraph>("heading", "段位について", theme::heading);
            TextStyle text = theme::body;
            text.across = Align::Start;
            for (int p = 0; p < 6; p++)
                one.Add<Paragraph>("text",
                                   "対局の結果に応じてポイントが増減し、一定のポイントに達すると昇級します。ポイントが"
                                   "足りなくなると降級することがあります。",
                                   text);
        }
}

constexpr std::pair<const char*, void (*)(Object&)> parts[] = {
    {"設定", Settings}, {"部品", Buttons}, {"一覧", Lists}, {"戦績", Statistics}, {"説明", Help}};

void BuildGallery(Object& scene) {
    SaveDataOf(scene).tapEffect = true;
    auto& screen = scene.Add<Screen>("部品一覧");
    screen.Back().clicked.Subscribe(screen, [&screen] { screen.GetStage().Quit(); });
    AddSignButton(screen.BarEnd(), "help", Both({.width = 44, .height = 38}), "help");
    std::vector<std::string> labels;
    for (const auto& [label, build] : parts) labels.push_back(label);
    auto& bar = screen.Body().Add<ChoiceBar>("tabs", Both(Spot::At({0.5f, 0}, 0, 0, 0, 40, {1, 0})), labels);
    for (const auto& [label, build] : parts) {
        auto& page =
            screen.Body().Add<Object>(std::string("page ") + label, Both({.y = 24, .height = -48, .stretch = {1, 1}}));
        build(page);
    }
    bar.changed.Subscribe(screen, [&screen](int chosen) {
        for (std::size_t i = 0; i < std::size(parts); i++)
            screen.Need(std::string("page ") + parts[i].first).SetActive(int(i) == chosen);
    });
    bar.Choose(0);
}

void SavePictures(Stage& stage, const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    Painter painter;
    const auto settle = [&](double seconds) {
        for (double t = 0; t < seconds; t += 1 / 60.0) stage.Step();
    };
    const auto save = [&](const std::string& name) {
        const Point size = stage.CanvasSize() * 2;
        painter.Begin(int(size.x), int(size.y), stage.CanvasSize());
        stage.Draw(painter);
        painter.End();
        painter.Frame().SavePng((folder / (name + ".png")).string());
    };
    for (const bool portrait : {true, false}) {
        const std::string shape = portrait ? "tall_" : "wide_";
        portrait ? stage.SetWindowSize(900, 1600) : stage.SetWindowSize(1600, 900);
        for (std::size_t i = 0; i < std::size(parts); i++) {
            stage.Scene().Need<ChoiceBar>("tabs").Choose(int(i));
            settle(1);
            save(shape + std::to_string(i));
        }
        const auto click = [&](const char* name) {
            const Object* dialog = stage.Scene().Find("dialog");
            stage.Click((dialog ? *dialog : stage.Scene()).Need(name).CanvasPosition());
            settle(0.4);
        };
        stage.Scene().Need<ChoiceBar>("tabs").Choose(1);
        settle(0.3);
        click("通知"), click("通知");
        save(shape + "notice");
        settle(3);
        click("確認");
        save(shape + "confirm");
        click("キャンセル");
        click("お知らせ");
        save(shape + "message");
        click("閉じる");
        click("dropdown");
        save(shape + "dropdown");
        stage.Click({5, stage.CanvasSize().y - 5});
        stage.Shared<LoadEffect>().Show();
        settle(0.5);
        save(shape + "loading");
        stage.Shared<LoadEffect>().Close();
        stage.Scene().Need<ChoiceBar>("tabs").Choose(0);
        settle(0.3);
        click("和了の種類");
        save(shape + "choose");
        click("閉じる");
    }
}

}  // namespace

int main(int count, char** arguments) try {
    Stage stage;
    stage.AddScene("Gallery", BuildGallery);
    stage.Load("Gallery");
    if (count > 1) {
        stage.Step();
        SavePictures(stage, arguments[1]);
        return 0;
    }
    const Speakers speakers;
    Window window(stage, "部品一覧", 1280, 720, "logo/icon");
    window.Run();
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
