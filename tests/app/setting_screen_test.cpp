#include "app/setting_screen.h"

#include <gtest/gtest.h>

#include "data/settings.h"
#include "engine/stage.h"
#include "table/record/match_state.h"
#include "ui/controls.h"
#include "ui/main_manager.h"
#include "ui/setting_page.h"
#include "ui/sound_manager.h"

namespace app {
namespace {

using namespace engine;
using rules::SettingType;

class SettingScreen : public testing::TestWithParam<bool> {
protected:
    SettingScreen() {
        stage.SetWindowSize(GetParam() ? 450 : 800, GetParam() ? 800 : 450);
        stage.AddScene("Setting", BuildSetting);
        stage.Load("Setting");
        Run(0.1);
    }
    void Run(double seconds) {
        for (double t = 0; t < seconds; t += 1 / 60.0) stage.Step();
    }
    void Touch(Object& object) {
        stage.Click(object.ToCanvas()(object.Bounds().Centre()));
        Run(0.4);
    }
    // Turns to the row's page and scrolls to the row, as a player does.
    ui::SettingRow& Show(std::string_view name) {
        const auto pages = stage.Scene().All<ui::SettingPage>();
        for (std::size_t i = 0; i < pages.size(); i++)
            if (auto* row = pages[i]->Find<ui::SettingRow>(name)) {
                Object& tabs = *stage.Scene().Need("tabs").Children()[i];
                Touch(tabs);
                pages[i]->ScrollTo({0, row->CurrentSpot().y - 60});
                Run(0.1);
                return *row;
            }
        throw std::runtime_error("no row " + std::string(name));
    }
    void Choose(ui::SettingRow& row, int index) {
        if (auto* bar = row.Find<ui::ChoiceBar>("choices")) return Touch(*bar->All<Toggle>()[std::size_t(index)]);
        Touch(row);
        if (Object* list = stage.Scene().Find("list")) {
            Toggle& entry = *list->All<Toggle>()[std::size_t(index)];
            list->Get<ScrollView>()->ScrollTo({0, entry.place.portrait.y - 50});
            Run(0.1);
            Touch(entry);
        }
    }

    Stage stage;
    data::Store& store = stage.Shared<ui::MainManager>().Store();
};

TEST_P(SettingScreen, EveryRuleChangesTheNextMatch) {
    for (int i = 0; i < rules::SettingTypeLength; i++) {
        const SettingType type{i};
        const data::Setting& setting = data::SettingOf(type);
        if (!setting.isShown) continue;
        SCOPED_TRACE(setting.name);
        ui::SettingRow& row = Show(setting.name);
        for (int round = 0; round < int(setting.values.size()); round++) {
            const int wanted = (store.settings.GetKey(type) + 1) % int(setting.values.size());
            Choose(row, wanted);
            table::MatchState match;
            match.Initialize(store, stage.random);
            EXPECT_EQ(match.settingValues[type], setting.values[std::size_t(wanted)]);
        }
    }
}

TEST_P(SettingScreen, OptionsAreKeptAtOnce) {
    data::SaveData& saved = store.saveData;
    const std::pair<const char*, data::Saved<bool> data::SaveData::*> options[] = {
        {"ドラ", &data::SaveData::doraMark},          {"ツモ切り", &data::SaveData::tsumoGiriMark},
        {"同じ牌", &data::SaveData::selectHaiMark},   {"鳴かれた牌", &data::SaveData::nakiHaiStayKawa},
        {"向聴数", &data::SaveData::shantenDisplay},  {"待ちの確認", &data::SaveData::reachInfoButton},
        {"当たり牌", &data::SaveData::agariHaiBlock}, {"対局の演出", &data::SaveData::gameEffect},
        {"触れた所の光", &data::SaveData::tapEffect},
    };
    for (const auto& [label, option] : options) {
        const bool before = saved.*option;
        ui::SettingRow& row = Show(label);
        Touch(row);
        EXPECT_NE(saved.*option, before) << label;
        Touch(row);
        EXPECT_EQ(saved.*option, before) << label;
    }
    Choose(Show("singleTapDahai"), 1);
    EXPECT_TRUE(saved.singleTapDahai);
    Choose(Show("frameRate"), 0);
    EXPECT_FALSE(saved.frameRate);
    EXPECT_EQ(stage.framesPerSecond, 30);
    Choose(Show("gameBackGround"), 3);
    EXPECT_EQ(saved.gameBackGround, 3);
    Choose(Show("orientation"), 1);
    EXPECT_EQ(store.settings.GetOrientation(), data::OrientationType::fixedPortrait);
    EXPECT_TRUE(stage.IsPortrait());
}

TEST_P(SettingScreen, TableMusicCanBeHeardAndStopped) {
    auto& sound = stage.Shared<ui::SoundManager>();
    Touch(Show("bgm"));
    EXPECT_TRUE(sound.MuteBgm());
    ui::SettingRow& row = Show("gameBGM");
    Touch(row.Need("preview"));
    EXPECT_FALSE(sound.MuteBgm());
    EXPECT_EQ(sound.Music().Clip(), "bgm");
    Choose(row, 1);
    EXPECT_EQ(sound.Music().Clip(), "bgm2");
    Touch(row.Need("preview"));
    EXPECT_EQ(sound.Music().Clip(), "title2");
    EXPECT_EQ(store.saveData.gameBGM, 1);
}

TEST_P(SettingScreen, EverythingGoesBackToItsDefault) {
    store.saveData.shantenDisplay = true;
    store.saveData.tsumoGiriMark = true;
    const std::string defaults = store.settings.GetInheritanceString();
    Choose(Show("BattleType"), 1);
    Touch(Show("se"));
    Touch(Show("ドラ"));
    Show("frameRate");
    Touch(stage.Scene().Need("initialize"));
    Touch(stage.Scene().Need("戻す"));
    Run(3);
    EXPECT_EQ(store.settings.GetInheritanceString(), defaults);
    EXPECT_FALSE(Show("BattleType").Need<ui::ChoiceBar>("choices").Chosen());
}

INSTANTIATE_TEST_SUITE_P(Layouts, SettingScreen, testing::Bool(),
                         [](const auto& info) { return info.param ? "Portrait" : "Landscape"; });

}  // namespace
}  // namespace app
