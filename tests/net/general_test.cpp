#include "net/general.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include "data/save_data.h"
#include "engine/stage.h"
#include "engine/version.h"
#include "net/client.h"
#include "support/log_lines.h"
#include "wire/codec.h"
#include "wire/general.h"

namespace net {
namespace {

using Row = wire::GeneralDto;

struct Game {
    Game() {
        stage.Shared<Client>().SetTransport([this](const Request&) { return next; });
    }
    void Ask(wire::List<Row> rows) {
        next = {.body = wire::Encode(wire::GeneralJson{.generalList = std::move(rows)})};
        general.Load(stage.Scene(), [this](const GeneralSettings& loaded) { heard += "result" + loaded.Error + " "; });
    }
    void Load(wire::List<Row> rows) {
        Ask(std::move(rows));
        stage.Step();
    }
    void Listen() {
        general.OnLoaded(stage.Scene(), [this](const GeneralSettings&) { heard += "listener "; });
    }
    std::string Heard() { return std::exchange(heard, {}); }

    LogLines log;
    engine::Stage stage;
    General& general = stage.Shared<General>();
    const GeneralSettings& settings = general.Get();
    const FeatureSettings& features = general.Features();
    const engine::Preferences& stored = *stage.preferences;
    Response next;
    std::string heard;
};

std::string Words(const auto&... values) {
    const std::vector<std::string> words = {fmt::to_string(values)...};
    return fmt::to_string(fmt::join(words, " "));
}

std::string Texts(const FeatureSettings::RateTexts& texts) {
    return Words(texts.title, texts.message, texts.rateButton, texts.laterButton, texts.refuseButton);
}

std::string Schedule(const Game& game, const std::string& length) {
    const auto number = [&](const char* key) { return game.stored.GetInt(key + length); };
    return Words(number("AdStartIndexSave"), number("AdStartPercentSave"), number("AdStartIndexOnlineSave"),
                 number("AdStartPercentOnlineSave"), number("AdBannerPercentOnlineSave"),
                 game.stored.GetString("AdFormatNormalSave" + length),
                 game.stored.GetString("AdFormatOnlineSave" + length));
}

// Every slot holds something else; `on` is the number of the one integer that is 1.
Row Slots(int id, int on = 0) {
    const auto slot = [on](int number) { return number == on ? 1 : 10 + number; };
    return {id, slot(1), slot(2), slot(3), slot(4), slot(5), slot(6), "a", "b", "c", "d,,e", "f"};
}

const struct {
    std::vector<Row> rows;
    std::string (*look)(const Game&);
    const char* expected;
} cases[] = {
    {{Slots(1)},
     [](const Game& g) {
         const auto& p = g.features.updatePrompt;
         return Words(p.ServerAppVer, p.ServerAppMessage, p.ServerAppShow, p.ServerAppVerLower, p.ServerAppForce,
                      p.ShowStart);
     },
     "a b 11 13 14 true"},
    {{Slots(2, 5)},
     [](const Game& g) {
         const auto& s = g.settings;
         return Words(s.RateDialogShowCount, s.RateDialogShowWin, s.InAppReviewShowCount, s.InAppReviewShowRank,
                      s.IsInAppReviewAtode, s.IsInAppReview(), Texts(g.features.rateDialog));
     },
     "11 12 13 14 true true a b c d,,e f"},
    {{{.id = 2, .int3 = 5, .int5 = 2}},
     [](const Game& g) { return Words(g.settings.IsInAppReviewAtode, g.settings.IsInAppReview()); },
     "false false"},
    {{Slots(3)},
     [](const Game& g) {
         return Words(g.stored.GetInt("ServerUrlButtonUse2Save"), g.stored.GetString("ServerButtonTitleString2Save"),
                      g.stored.GetString("ServerButtonUrlString2Save"),
                      g.stored.GetString("ServerButtonTitleStringEN2Save"));
     },
     "11 a b c"},
    {{Slots(4, 2)},
     [](const Game& g) {
         const auto& computer = g.settings.computer.value();
         return Words(g.features.interstitialTimeOut, computer.UseExMode, computer.AIUsuallyChenged,
                      g.features.onlineTuning, computer.dahaiValues, g.features.vipInduction);
     },
     "11 true false a b f"},
    {{Slots(4), {.id = 4}},
     [](const Game& g) { return fmt::to_string(fmt::join(g.features.BanDeviceUniqueIdentifier, "|")); },
     "d||e"},
    {{Slots(6, 3)},
     [](const Game& g) {
         return Words(g.settings.DefectReportButtonActive, g.stored.GetInt("General.DefaultSettingActiveSave"),
                      g.features.VipBattlePassPointUpRate, g.features.PayGetListMonthLastDayNeedLevel,
                      g.features.battlePassInduction);
     },
     "false 1 14 15 a"},
    {{Slots(6, 1), Slots(7), Slots(8)},
     [](const Game& g) {
         return Words(g.settings.DefectReportButtonActive, g.stored.GetInt("adtvStartPercentSave"),
                      g.settings.TutorialRecommendActive);
     },
     "true 12 false"},
    {{Slots(9)},
     [](const Game& g) {
         return Words(g.settings.TitleRateDialogShowCount, Texts(g.features.titleRateDialog),
                      g.features.rateDialog.laterButton);
     },
     "11 a b c d,,e f あとで"},
    {{{.id = 10, .int1 = 2, .string1 = "earlier"}, Slots(10)},
     [](const Game& g) { return Words(g.settings.TitleGetsureiKaiType, g.settings.TitleGetsureiKaiString); },
     "11 a"},
    {{{.id = 11, .int1 = 1, .int2 = 2, .int3 = 1}},
     [](const Game& g) {
         const auto& f = g.features;
         return Words(f.VideoIcon_Title, f.VideoIcon_Game, f.VideoIcon_CoinShop, f.VideoIcon_TicketShop);
     },
     "true false true false"},
    {{Slots(18), Slots(19, 1)},
     [](const Game& g) { return Words(Schedule(g, "Tofu"), Schedule(g, "Hanso")); },
     "11 12 13 14 15 a b 1 12 13 14 15 a b"},
    {{Slots(20, 1), Slots(27, 1), Slots(28, 2)},
     [](const Game& g) {
         return Words(g.features.IsShowOfferWall, g.settings.IsShowAnalysisFrame, g.settings.IsSendErrorLog,
                      g.settings.IsRestrictGetSeason);
     },
     "true true false true"},
    {{Slots(-1), Slots(5), Slots(29)},
     [](const Game& g) { return Words(g.settings.ShowFlg, g.settings.RateDialogShowCount); },
     "true 3"},
};

TEST(General, EachRowSetsItsValues) {
    for (const auto& [rows, look, expected] : cases) {
        Game game;
        game.Load(rows);
        EXPECT_EQ(look(game), expected) << "row " << rows[0].id;
    }
}

TEST(General, TheMoveToAnotherDeviceIsOfferedUpToAVersion) {
    const std::pair<std::string_view, bool> bounds[] = {{engine::programVersion, true},
                                                        {"2.99.0", false},
                                                        {"", true},
                                                        {"1.0.0", false},
                                                        {"100.0.0", true},
                                                        {"x", true}};
    Game game;
    for (const auto& [bound, offered] : bounds) {
        game.Load({{.id = 4, .string3 = bound}});
        EXPECT_EQ(game.stored.GetInt("General.ShowInheritanceSave", -1), offered) << bound;
    }
}

TEST(General, ListenersHearEveryLoadAndLateOnesAnyEarlierReply) {
    Game game;
    game.next = {.status = 500};
    game.general.Load(game.stage.Scene(), [&](const GeneralSettings& loaded) { game.heard = loaded.Error; });
    game.stage.Step();
    game.Listen();
    EXPECT_EQ(game.Heard(), "通信エラー");

    game.Load({});
    EXPECT_EQ(game.Heard(), "result listener ");
    EXPECT_FALSE(game.settings.ShowFlg);
    game.Listen();
    EXPECT_EQ(game.Heard(), "listener ");
}

TEST(General, ALoadStartsFromTheDefaultsAndOnlyTheFirstReplyCounts) {
    Game game;
    game.Load({Slots(2), Slots(20, 1)});
    game.Ask({{.id = 9, .int1 = 7}});
    EXPECT_EQ(game.settings.RateDialogShowCount, 3);
    EXPECT_TRUE(game.features.IsShowOfferWall);

    game.Ask({{.id = 9, .int1 = 8}});
    game.stage.Scene().Destroy();
    game.Heard();
    game.stage.Step();
    EXPECT_EQ(game.settings.TitleRateDialogShowCount, 7);
    EXPECT_EQ(game.Heard(), "") << "whoever asked has gone";
}

}  // namespace
}  // namespace net
