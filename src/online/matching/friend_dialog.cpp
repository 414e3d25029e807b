#include "online/matching/friend_dialog.h"

#include <algorithm>

#include "data/player_name.h"
#include "data/settings.h"
#include "engine/stage.h"
#include "online/matching/rule_view.h"
#include "ui/choice_bar.h"
#include "ui/dialog.h"
#include "ui/main_manager.h"
#include "ui/text_filters.h"
#include "wire/hub_records.h"

namespace online {

using namespace engine;
using data::FriendGameSettingData;
using ui::ChoiceBar;
namespace theme = ui::theme;

namespace {

constexpr int PlayerCountSetting[] = {2, 3, 4};  // people, by choice
constexpr int FourPeople = 2;
constexpr float LabelWidth = 64;
constexpr ByLayout<Sizing> bothTabs{LeastHeight(360), LeastHeight(202)};  // or the tabs would move under the finger

const char* WarningCheck(const std::string& text) {
    return text.empty() ? "※未入力" : data::BanNameCheck(text) ? "" : "※使用不可の文字列あり";
}

InputField& AddField(Object& to, const char* name, const char* label) {
    Column& all = to.Add<Column>(theme::tight);
    Row& above = all.Add<Row>(theme::gap);
    above.Add<Text>(Grow(), theme::small.Left(), label);
    Text& warning = above.Add<Text>(theme::small.In(theme::loss).OneLine(), WarningCheck(""));
    InputField& field = all.Add<InputField>(theme::field, "10文字まで");
    field.name = name;
    field.Attach<ui::ValidateInputText>();
    field.changed.Subscribe(field, [&warning](const std::string& now) { warning.text = WarningCheck(now); });
    return field;
}

Row& AddLine(Object& to, const char* label) {
    Row& line = to.Add<Row>(theme::gap);
    line.Add<Text>(Width(LabelWidth), theme::small.Left(), label);
    return line;
}

// The choice is stored; a stored one that is none becomes the nearest.
ChoiceBar& AddStoredChoice(Object& to, const char* label, const std::vector<std::string>& values,
                           data::Saved<int>& saved) {
    auto& bar = AddLine(to, label).Add<ChoiceBar>(Grow(), values, ChoiceBar::Values);
    bar.changed.Subscribe(bar, [&saved](int index) { saved = index; });
    bar.Choose(std::clamp(saved.Get(), 0, bar.Count() - 1));
    return bar;
}

}  // namespace

class FriendGameDialog::Form : public ui::Dialog {
public:
    Form(FriendGameDialog& of, std::string_view error)
        : Dialog("友達対局", Broad), kept(of), saved(ui::SaveDataOf(of)) {
        name = "friendRoom";
        AddCloseSign();
        auto& tabs = Head().Add<ChoiceBar>(std::vector<std::string>{"部屋を作る", "部屋に入る"});
        Flow& halves = Content().Add<Flow>(bothTabs, theme::wide);
        AddNames(halves.Add<Column>(ByLayout(Sizing(), Width(280)), theme::gap), error);
        AddRules(halves.Add<Column>(ByLayout(Sizing(), Grow()), theme::gap));
        joinHelp =
            &halves.Add<Text>(Grow(), theme::body.In(theme::soft),
                              "部屋を作った人に、\n名前とあいことばを聞いてください。\nルールは、その人が決めます。");
        decide = &AddFormButton("", theme::primary);
        decide->name = "decide";
        decide->clicked.Subscribe(*this, [this] { Decide(); });
        roomName->entered.Subscribe(*this, [this] { passWord->Focus(); });
        tabs.changed.Subscribe(*this, [this](int index) { TabUpdate(TabType(index)); });
        tabs.Choose(int(kept.tab));
        closed.Subscribe(*this, [this] { Remember(); });
    }

protected:
    void OnStart() override {
        roomName->SetText(saved.friendRoomNameSave.Get());
        passWord->SetText(saved.friendPasswordSave.Get());
    }
    void OnFrame() override { decide->interactable = !HasWarning(); }

private:
    void AddNames(Column& to, std::string_view error) {
        roomName = &AddField(to, "roomName", "部屋の名前");
        passWord = &AddField(to, "passWord", "あいことば");
        if (error.empty()) return;
        to.Add<Row>(StackStyle(0, Padding::Even(theme::tight), theme::Framed(theme::tray, theme::warning)))
            .Add<Text>(Grow(), theme::small.In(theme::loss).Bold(), error);
    }

    void AddRules(Column& to) {
        ruleChoices = &to;
        auto& types =
            to.Add<ChoiceBar>(std::vector<std::string>{"東風戦", "半荘戦", "三麻戦", "カスタム"}, ChoiceBar::Values);
        ruleButton = &ui::AddButton(AddLine(to, "ルール"), Grow(), theme::signButton);
        ruleButton->clicked.Subscribe(*this, [this] { OpenSetting(); });
        playerCount =
            &AddStoredChoice(to, "集まる人数\n残りはCPU", {"2人", "3人", "4人"}, saved.friendPlayerCountSetting);
        timeRule = &AddStoredChoice(to, "持ち時間", {"ふつう", "ゆっくり"}, saved.friendTimeRuleSetting);
        types.changed.Subscribe(*this, [this](int index) { UpdateGameType(FriendGameType(index)); });
        types.Choose(std::clamp(saved.friendGameTypeSetting.Get(), 0, types.Count() - 1));
    }

    void TabUpdate(TabType chosen) {
        kept.tab = chosen;
        ruleChoices->SetActive(chosen == TabType::Create);
        joinHelp->SetActive(chosen == TabType::Join);
        decide->label = chosen == TabType::Create ? "作成する" : "入室する";
    }

    void UpdateGameType(FriendGameType type) {
        gameType = type;
        saved.friendGameTypeSetting = int(type);
        ruleButton->label = type == FriendGameType::Custam ? "ルールを設定する" : "ルールを見る";
        const bool sanma = type == FriendGameType::SanmaHanchan;
        if (sanma && playerCount->Chosen() == FourPeople) playerCount->Choose(FourPeople - 1);
        playerCount->Choice(FourPeople).SetActive(!sanma);
    }

    FriendGameSettingData ChosenRule() const {
        return gameType == FriendGameType::Custam ? kept.settingData
                                                  : FriendGameSettingData::Of(data::GameType(gameType));
    }

    void OpenSetting() {
        if (gameType != FriendGameType::Custam) return OpenFriendRules(*this, ChosenRule());
        OpenFriendRules(*this, ChosenRule(),
                        [&rule = kept.settingData](rules::SettingType type, int index) { rule.Change(type, index); });
    }

    bool HasWarning() const { return *WarningCheck(roomName->GetText()) || *WarningCheck(passWord->GetText()); }

    // Whoever joins learns the room's rule from the hub.
    void Decide() {
        if (HasWarning()) return;
        FriendGameSettingData rule = kept.tab == TabType::Create ? ChosenRule() : FriendGameSettingData();
        rule.create = kept.tab == TabType::Create;
        rule.roomName = roomName->GetText();
        rule.passWord = passWord->GetText();
        rule.cpuCount = wire::PlayerCount(rule.IsSanma()) - PlayerCountSetting[playerCount->Chosen()];
        rule.timeRule = timeRule->Chosen();
        Close();
        kept.decided.Send(rule);
    }

    void Remember() {
        saved.friendSettingRuleSave = kept.settingData.GetStringFormat();
        if (HasWarning()) return;
        saved.friendRoomNameSave = roomName->GetText();
        saved.friendPasswordSave = passWord->GetText();
    }

    FriendGameDialog& kept;
    data::SaveData& saved;
    InputField *roomName, *passWord;
    Object *ruleChoices, *joinHelp;
    FriendGameType gameType = FriendGameType::Tofu;
    ChoiceBar *playerCount, *timeRule;
    Button *ruleButton, *decide;
};

void FriendGameDialog::Open(std::string_view error) {
    constexpr auto Sanma = rules::SettingType::Sanma;
    settingData.SetStringFormat(ui::SaveDataOf(*this).friendSettingRuleSave.Get());
    settingData.Change(Sanma, data::SettingOf(Sanma).onlineDefault);  // a custom rule is always one for four
    GetObject().Add<Form>(*this, error);
}

}  // namespace online
