#include "online/matching/rule_view.h"

#include "data/settings.h"
#include "engine/stage.h"
#include "online/session.h"
#include "ui/dialog.h"
#include "ui/labels.h"
#include "ui/setting_page.h"

namespace online {

using namespace engine;
using data::FriendGameSettingData;
using rules::SettingType;

namespace {

// The pages of the settings, without that of the computer players.
constexpr struct {
    int page;
    const char* heading;
} groups[] = {{0, "対局のルール"}, {4, "途中流局"}, {2, "ローカル役"}, {3, "ダブル役満"}};

// Online, nobody is paid for eight wins in a row.
std::vector<SettingType> SettingsOn(int page) {
    std::vector<SettingType> types = ui::RulesOn(page);
    std::erase(types, SettingType::Local_Parenchan);
    return types;
}

int IndexIn(const FriendGameSettingData& rule, SettingType type) { return rule.SettingVaules()[std::size_t(type)]; }

void AddFriendRules(ui::SettingPage& page, const FriendGameSettingData& rule, const RuleChange& change) {
    for (const auto& group : groups) {
        page.AddHeading(group.heading);
        for (const SettingType type : SettingsOn(group.page))
            page.AddRule(type, IndexIn(rule, type),
                         change ? std::function<void(int)>(std::bind_front(change, type)) : nullptr);
    }
}

ui::SettingPage& OpenPage(Actor& by, std::string_view title) {
    ui::Dialog& dialog = ui::OpenDialog(by, title, ui::Dialog::Full);
    dialog.AddCloseSign();
    return dialog.Content().Add<ui::SettingPage>(Grow());
}

}  // namespace

// Read from the very rules that the hub deals by.
void AddRankedRules(Object& column, bool sanma) {
    const auto rule = FriendGameSettingData::Of(sanma ? data::GameType::SanmaHanchan : data::GameType::Tonpu);
    Grid& rows = column.Add<Grid>(ByLayout(1, 2), ui::theme::tight);
    ui::AddHeading(rows, sanma ? "三人打ちのルール" : "四人打ちのルール");
    if (sanma) {
        ui::AddValueRow(rows, "使う牌", "二萬～八萬を除く");
        ui::AddValueRow(rows, "チー", "なし");
    }
    for (const auto& group : groups) {
        std::string inForce;
        for (const SettingType type : SettingsOn(group.page)) {
            const data::Setting& setting = data::SettingOf(type);
            const data::SettingValue& value = setting.values[std::size_t(IndexIn(rule, type))];
            if (group.page == 0)
                ui::AddValueRow(rows, setting.label,
                                type == SettingType::BattleType && !sanma ? "東風戦・半荘戦" : value.text);
            else if (value.value == rules::ON)
                inForce += (inForce.empty() ? "" : "・") + std::string(setting.label);
        }
        if (group.page != 0) ui::AddValueRow(rows, group.heading, inForce.empty() ? "なし" : inForce);
    }
}

void AddRulesInForce(ui::SettingPage& page, bool sanma) {
    const auto& rule = page.GetStage().Shared<Session>().CustamRule();
    if (rule) return AddFriendRules(page, *rule, {});
    page.Content().Children().front()->SetActive(false);
    AddRankedRules(page.Content(), sanma);
}

void OpenRulesInForce(Actor& by, bool sanma) { AddRulesInForce(OpenPage(by, "ルール"), sanma); }

void OpenFriendRules(Actor& by, const FriendGameSettingData& rule, RuleChange change) {
    AddFriendRules(OpenPage(by, change ? "ルールの設定" : "ルール"), rule, change);
}

}  // namespace online
