#include <gtest/gtest.h>

#include <map>
#include <set>

#include "data/fresh_store.h"
#include "engine/random.h"

using rules::SettingType;

struct SettingsTest : testing::Test, FreshStore {};

TEST_F(SettingsTest, ReadsTheDefaultsOfAFreshInstall) {
    const data::SaveData& s = store.saveData;
    EXPECT_TRUE(s.haveTimeGauge && s.reachInfoButton && s.agariHaiBlock && s.frameRate);
    EXPECT_FALSE(s.doraMark || s.singleTapDahai || s.gameEffect || s.defaultSettingOpen);
    EXPECT_EQ(s.lastBattlePassSeasonId, -1);
    EXPECT_EQ(s.friendPlayerCountSetting, 2);
    EXPECT_EQ(s.onlineHomeScrollVerticalPosition, 1.0f);

    const std::map<SettingType, int> set = {{SettingType::BattleType, 1},       {SettingType::DefaultHavePoint, 27000},
                                            {SettingType::ShibariEncho, 30000}, {SettingType::AgariDome, 1},
                                            {SettingType::OyaNagare, 1},        {SettingType::Uma, 5},
                                            {SettingType::Kuitan, 1},           {SettingType::Uradora, 1},
                                            {SettingType::FuritenReach, 1}};
    for (int i = 0; i < rules::SettingTypeLength; i++) {
        const auto expected = set.find(SettingType(i));
        EXPECT_EQ(store.settings.GetNowType(SettingType(i)), expected == set.end() ? 0 : expected->second) << i;
    }
}

TEST_F(SettingsTest, OwnChoiceBeatsTheFirstRunChoice) {
    store.saveData.singleTapDahaiDefault = 1;
    store.saveData.orientationDefault = 1;
    EXPECT_TRUE(store.saveData.singleTapDahai);
    EXPECT_EQ(store.settings.GetOrientation(), data::OrientationType::fixedPortrait);
    store.saveData.singleTapDahai = false;
    EXPECT_FALSE(store.saveData.singleTapDahai);
}

TEST_F(SettingsTest, IgnoresWhatNoRowHolds) {
    preferences.SetInt("SettingDefaultHavePoint", 99);
    EXPECT_EQ(store.settings.GetNowType(SettingType::DefaultHavePoint), 27000);
    preferences.SetInt("HaveTimeGaugeSave", 2);
    EXPECT_FALSE(store.saveData.haveTimeGauge);
    const std::string before = store.settings.GetInheritanceString();
    store.settings.SetInheritanceString(std::to_string(rules::SettingTypeLength) +
                                        "ↂ1ↇ-1ↂ1ↇ1ↂ6ↇ0ↂxↇOrientationↂ3ↇnonsenseↇ0ↂ1ↂ1ↇ");
    EXPECT_EQ(store.settings.GetInheritanceString(), before);
}

TEST_F(SettingsTest, WritesAFreshInstallAsAText) {
    EXPECT_EQ(store.settings.GetInheritanceString(),
              "0ↂ0ↇ1ↂ2ↇ2ↂ1ↇ3ↂ1ↇ4ↂ0ↇ5ↂ1ↇ6ↂ0ↇ7ↂ1ↇ8ↂ0ↇ9ↂ1ↇ10ↂ1ↇ11ↂ0ↇ12ↂ1ↇ13ↂ1ↇ14ↂ1ↇ15ↂ1ↇ16ↂ0ↇ17ↂ0ↇ18ↂ0ↇ19ↂ0ↇ"
              "20ↂ1ↇ21ↂ1ↇ22ↂ1ↇ23ↂ1ↇ24ↂ1ↇ25ↂ1ↇ26ↂ1ↇ27ↂ1ↇ28ↂ1ↇ29ↂ1ↇ30ↂ1ↇ31ↂ1ↇ32ↂ1ↇ33ↂ1ↇ34ↂ1ↇ35ↂ1ↇ36ↂ0ↇ37ↂ1ↇ"
              "Seↂ0ↇBgmↂ0ↇNakiHaiStayKawaↂ0ↇDoraMarkↂ0ↇTsumoGiriMarkↂ0ↇShantenDisplayↂ0ↇSingleTapDahaiↂ0ↇ"
              "GameEffectↂ0ↇTapEffectↂ0ↇSelectHaiMarkↂ0ↇReachInfoButtonↂ1ↇAgariHaiBlockↂ1ↇ"
              "GBgmↂ0ↇGBackↂ0ↇSTDeↂ0ↇGBackDeↂ0ↇODeↂ0ↇFrameRateↂ1ↇOrientationↂ0");
}

TEST_F(SettingsTest, TravelToAnotherDevice) {
    store.settings.SetKey(SettingType::DefaultHavePoint, 5);
    store.saveData.muteBgm = true;
    store.saveData.doraMark = true;
    store.saveData.frameRate = false;
    store.saveData.gameBackGround = 3;
    store.saveData.gameBackGroundDefault = 2;
    store.settings.SetOrientation(data::OrientationType::fixedLandscape);
    FreshStore other;
    other.store.settings.SetInheritanceString(store.settings.GetInheritanceString());
    EXPECT_EQ(other.store.settings.GetNowType(SettingType::DefaultHavePoint), 30000);
    EXPECT_EQ(other.store.settings.GetInheritanceString(), store.settings.GetInheritanceString());
}

TEST_F(SettingsTest, ResetTakesEveryChangeBack) {
    const std::string_view sign = "ↂ";
    std::string changed = store.settings.GetInheritanceString();
    for (std::size_t at = changed.find(sign); at != changed.npos; at = changed.find(sign, at + 1)) {
        char& value = changed[at + sign.size()];
        const bool firstRunChoice = std::string_view(changed).substr(0, at).ends_with("De");
        if (!firstRunChoice) value = value == '0' ? '1' : '0';
    }
    store.settings.SetInheritanceString(changed);
    EXPECT_EQ(store.settings.GetInheritanceString(), changed);

    FreshStore fresh;
    fresh.store.saveData.tsumoGiriMark = true;  // a reset shows what helps
    fresh.store.saveData.shantenDisplay = true;
    store.settings.InitializeSetting();
    EXPECT_EQ(store.settings.GetInheritanceString(), fresh.store.settings.GetInheritanceString());
}

TEST_F(SettingsTest, ResetKeepsTheFirstRunChoices) {
    store.saveData.gameEffectDefault = 1;
    store.saveData.gameBackGroundDefault = 4;
    store.saveData.gameBackGround = 1;
    store.saveData.muteSe = true;
    store.settings.SetKey(SettingType::Uradora, 1);
    store.settings.InitializeSetting();
    EXPECT_EQ(store.settings.GetNowType(SettingType::Uradora), rules::ON);
    EXPECT_TRUE(store.saveData.gameEffect && store.saveData.shantenDisplay && store.saveData.tsumoGiriMark);
    EXPECT_FALSE(store.saveData.muteSe);
    EXPECT_EQ(store.saveData.gameBackGround, 4);
}

TEST_F(SettingsTest, RoundsTheScrollPositionHalfToEven) {
    for (const auto& [set, kept] : {std::pair{0.6f, 1.0f}, {0.5f, 0.0f}, {0.4f, 0.0f}}) {
        store.saveData.onlineHomeScrollVerticalPosition = set;
        EXPECT_EQ(store.saveData.onlineHomeScrollVerticalPosition, kept);
    }
}

TEST_F(SettingsTest, EachOpponentHasAnIconOfItsOwn) {
    engine::Random random(1);
    store.saveData.SetUserIcon(7);
    for (int round = 0; round < 200; round++) {
        store.saveData.SetAiIconSave(4, random);
        std::set<int> icons{7};
        for (int i = 0; i < 4; i++) icons.insert(store.saveData.GetAiIconSave(i));
        ASSERT_EQ(icons.size(), 5u);
        ASSERT_TRUE(*icons.begin() >= 1 && *icons.rbegin() <= 34);
    }
    EXPECT_EQ(store.saveData.GetAiIconSave(4), 0);
}
