#include "app/title/default_setting.h"

#include <algorithm>

#include "app/account/user.h"
#include "data/platform.h"
#include "engine/animation.h"
#include "ui/dialog.h"
#include "ui/main_manager.h"
#include "ui/scenes.h"
#include "ui/sprite_manager.h"

namespace app {
namespace {

using namespace engine;
using data::OrientationType;
namespace theme = ui::theme;

constexpr OrientationType orientationTypeIndex[] = {OrientationType::fixedPortrait, OrientationType::fixedLandscape,
                                                    OrientationType::deviceOrientation};
constexpr int Cloths = std::size(theme::cloths);
constexpr float PageHeight = 244, PictureHeight = 84;

// --- What the choices show ---

// Three tiles; the one that is touched stands out, with a ring for each tap.
void AddTaps(Object& picture, int taps) {
    for (int i = -1; i <= 1; i++)
        picture.Add<Image>("tile", Both({.x = float(i) * 44, .y = i ? 10.f : -4.f, .width = 42, .height = 56}),
                           ui::SpriteManager::HaiFront.Sangen(i < 0   ? 2
                                                              : i > 0 ? 3
                                                                      : 1));
    for (int i = 0; i < taps; i++) {
        const float size = 16 + 14 * float(i);
        picture.Add<Panel>("ring", Both({.y = -4, .width = size, .height = size}),
                           BoxStyle{.top = Clear,
                                    .bottom = Clear,
                                    .radius = size / 2,
                                    .border = 3,
                                    .borderColour = theme::fire.Faded(1 - 0.35f * float(i))});
    }
}

void AddScreen(Object& picture, bool portrait, float alpha = 1) {
    const Point size = portrait ? Point{42, 72} : Point{72, 42};
    auto& screen = picture.Add<Panel>("screen", Both({.width = size.x, .height = size.y}),
                                      BoxStyle{.top = theme::felt,
                                               .bottom = theme::felt,
                                               .radius = theme::cornerSmall,
                                               .border = 2,
                                               .borderColour = theme::soft});
    screen.alpha = alpha;
    screen.Add<Panel>("hand", Both(Spot::At({0.5f, 1}, 0, -6, -12, 6, {1, 0})), BoxStyle::Plain(theme::tileIvory, 1));
}

// The chosen one is lit.
class Choices : public Row {
public:
    explicit Choices(std::function<void(int)> onChoice)
        : Row(theme::gap, Align::Centre, Align::Fill), chosen(std::move(onChoice)) {}
    Choices(const Choices&) = delete;

    Button& AddChoice(std::string_view called) {
        Button& button = ui::AddButton(*this, Grow(), theme::entry);
        button.name = called;
        button.clicked.Subscribe(*this, [this, index = int(buttons.size())] { SetValue(index); });
        buttons.push_back(&button);
        return button;
    }
    // Returns the room for its picture.
    Object& AddCard(std::string_view label, std::string_view note) {
        Column& face =
            AddChoice(label).Add<Column>(StackStyle(theme::tight, Padding::Sides(theme::tight, theme::roomy)));
        Object& picture = face.Add(Height(PictureHeight));
        face.Add<Text>(theme::strong.OneLine(), label);
        face.Add<Text>(theme::small, note);
        return picture;
    }
    void SetValue(int index) {
        for (std::size_t i = 0; i < buttons.size(); i++)
            buttons[i]->style = int(i) == index ? theme::entryOn : theme::entry;
        chosen(index);
    }

private:
    std::function<void(int)> chosen;
    std::vector<Button*> buttons;
};

class DefaultSettingManager : public ui::Dialog {
public:
    explicit DefaultSettingManager(data::Store& of)
        : Dialog(""),
          store(of),
          singleTapDahai(store.saveData.singleTapDahaiDefault == 1),
          orientationType(store.settings.GetOrientationDefault()),
          gameBackGround(store.saveData.gameBackGroundDefault) {
        name = "defaultSetting";
        AddWords(AddPage("ようこそ"), "遊びやすいように、三つだけ教えてください。");
        AddDiscardQuestion(AddPage("牌の捨て方は？"));
        AddOrientationQuestion(AddPage("画面の向きは？"));
        AddClothQuestion(AddPage("卓の背景は？"));
        AddWords(AddPage("準備ができました"), "相手の強さも、あとから「設定」で変えられます。");

        Row& line = Content().Add<Row>(Height(theme::gap), theme::gap, Align::Centre);
        while (dots.size() + 2 < pages.size())
            dots.push_back(&line.Add<Panel>(Square(theme::gap), BoxStyle::Plain(White, theme::tight)));
        next = &AddFormButton("次へ", theme::primary);
        next->clicked.Subscribe(*this, [this] {
            if (page + 1 < pages.size())
                Start(ChangePage());
            else
                Finish();
        });
        ShowPage();
    }

private:
    Column& AddPage(std::string_view heading) {
        Column& all = Content().Add<Column>(Height(PageHeight), theme::roomy);
        pages.push_back(&all);
        all.Add<Text>(theme::heading, heading);
        return all.Add<Column>(Grow(), theme::roomy, Align::Centre);
    }

    static void AddWords(Column& to, std::string_view words) {
        to.Add<Image>(Fixed(250, 130), "logo/wordmark");
        to.Add<Text>(theme::body, words);
    }

    void AddDiscardQuestion(Column& to) {
        auto& choices = to.Add<Choices>([this](int choice) { singleTapDahai = choice == 1; });
        AddTaps(choices.AddCard("２回押す", "すばやく２回で捨てる\n押し間違えにくい"), 2);
        AddTaps(choices.AddCard("１回押す", "触れるとすぐ捨てる\nテンポよく打てる"), 1);
        choices.SetValue(singleTapDahai);
    }

    void AddOrientationQuestion(Column& to) {
        auto& choices = to.Add<Choices>([this](int choice) { orientationType = orientationTypeIndex[choice]; });
        AddScreen(choices.AddCard("縦画面", "いつも縦に"), true);
        AddScreen(choices.AddCard("横画面", "いつも横に"), false);
        Object& both = choices.AddCard("自動", "画面の形に\n合わせる");
        AddScreen(both, true, 0.5f);
        AddScreen(both, false);
        choices.SetValue(OrientationIndex());
    }

    void AddClothQuestion(Column& to) {
        const auto cloth = [](int number) { return ui::SpriteManager::GetBackGroundSprite(number, false); };
        Image& sampleBG = to.Add<Image>(Fixed(240, 135), cloth(gameBackGround));
        Row& hand = sampleBG.Add<Row>(theme::hair, Align::Centre);
        for (int i = 1; i <= 5; i++) hand.Add<Image>(Fixed(30, 40), ui::SpriteManager::HaiFront.Manzu(i));
        auto& choices = to.Add<Choices>(Height(theme::rowHeight - theme::gap), [this, &sampleBG, cloth](int choice) {
            gameBackGround = choice;
            sampleBG.sprite = cloth(choice);
        });
        for (int i = 0; i < Cloths; i++)
            choices.AddChoice(cloth(i)).Add<Image>("cloth", Both(Spot::Full(theme::tight)), cloth(i));
        choices.SetValue(gameBackGround);
    }

    int OrientationIndex() const {
        return int(std::ranges::find(orientationTypeIndex, orientationType) - orientationTypeIndex);
    }

    void ShowPage() {
        const bool isLast = page + 1 == pages.size();
        for (std::size_t i = 0; i < pages.size(); i++) pages[i]->SetActive(i == page);
        for (std::size_t i = 0; i < dots.size(); i++) {
            dots[i]->SetActive(page > 0 && !isLast);
            dots[i]->style.top = dots[i]->style.bottom = i + 1 == page ? theme::ivory : theme::faint;
        }
        if (isLast) next->name = next->label = "はじめる";
    }

    Routine ChangePage() {
        Frame().inert = true;
        co_await TweenReal(theme::quick, [this](float t) { pages[page]->alpha = 1 - t; });
        page++;
        ShowPage();
        co_await TweenReal(theme::eased, [this](float t) { pages[page]->alpha = t; });
        Frame().inert = false;
    }

    void Finish() {
        Frame().inert = true;
        data::SaveData& saved = store.saveData;
        saved.singleTapDahai = singleTapDahai;
        saved.singleTapDahaiDefault = singleTapDahai;
        store.settings.SetOrientation(orientationType);
        saved.orientationDefault = int(orientationType);
        saved.gameBackGround = gameBackGround;
        saved.gameBackGroundDefault = gameBackGround;
        saved.defaultSettingOpen = false;
        net::Tell(
            GetStage(), api::User::UpdateDefaultSetting,
            {User::Id(*this), {"tap", int(singleTapDahai)}, {"ori", OrientationIndex()}, {"color", gameBackGround}});
        GetStage().Shared<ui::MainManager>().ApplySettings();
        ui::GoTo(*this, ui::SceneName::Title);
    }

    data::Store& store;
    bool singleTapDahai;
    OrientationType orientationType;
    int gameBackGround;

    std::vector<Object*> pages;
    std::vector<Panel*> dots;
    std::size_t page = 0;
    Button* next;
};

}  // namespace

bool OpenDefaultSetting(Actor& by) {
    data::Store& store = ui::StoreOf(by);
    if (!store.saveData.defaultSettingActive || data::FixHorizontalOrientation()) return false;
    by.GetStage().Scene().Add<DefaultSettingManager>(store);
    return true;
}

}  // namespace app
