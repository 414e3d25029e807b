#include "guide/support/diagnosis.h"

#include <gtest/gtest.h>

#include "data/fresh_store.h"
#include "table/record/match_state.h"
#include "table/seat/ai_parameters.h"

namespace {

using namespace guide;

struct DiagnosisText : testing::Test, FreshStore {
    table::MatchState match;
    table::AIParameterTable computer;

    std::string Head(const OnlineFacts& facts = {}) {
        const std::string text = ToText({.match = match, .computer = computer, .store = store, .online = facts});
        return text.substr(0, text.find("Horizontal : 横"));
    }
};

TEST_F(DiagnosisText, TellsALocalHandAndEverySetting) {
    match.reproduction.startYamaHaiOriginalIDList = {3, 1, 2};
    match.debugSendString = "立直ボタンon\n";
    computer.UseExMode = true;
    store.saveData.muteSe = true;
    store.saveData.doraMark = true;
    store.saveData.gameBackGround = 3;
    store.settings.SetOrientation(data::OrientationType::fixedPortrait);
    EXPECT_EQ(ToText({match, computer, store, true, Assists{.autoAgari = true}}),
              match.reproduction.GetStringFormat() +
                  "\nOnlineMode:False\n立直ボタンon\n\nReproductionManageType: Record\nGetsureiKaiMode:False\n"
                  "ExMode:True\nAIUC:False\nHorizontal : 縦: 縦画面に固定\n"
                  "nakiSkip:False\nautoAgari:True\nautoTsumo:False\nマッチング中 : false\nbgm : true\nse : false\n"
                  "gameBgm : 0\nbg : 3\nnakiStayKawa : false\ndoraMark : true\ntsumoGiriMark : false\n"
                  "shantenDisplay : false\nsingleTapDahai : false\ngameEffect : false\nTapEffect : false\n"
                  "SelectHaiMark: false\nReachInfoButton: true\nAgariHaiBlock: true\nframeRate : 通常\nicon : 1");
}

TEST_F(DiagnosisText, BeginsAsTheKindOfMatchHasIt) {
    EXPECT_EQ(Head(), "ReproductionManageType: Record\nGetsureiKaiMode:False\nExMode:False\nAIUC:False\n");

    match.mode = data::MatchMode::Online;
    EXPECT_EQ(Head(), "OnlineGameManager.Client == null\nFriendOnlineMode:False\n\nsetting:\n");

    OnlineFacts facts{OnlineFacts::Client{}, {"東風"}, "0,1", "log", "3,4"};
    EXPECT_EQ(Head(facts),
              "OnlineGameManager.LastRoomID == null\nOnlineGameManager.Client.Id == 0\n"
              "OnlineGameManager.Client.UserIndex : 0\nvip:東風\nFriendOnlineMode:False\nlog\nsetting:3,4\n");

    match.friendOnlineMode = true;
    facts.client = {"room", 7, 2};
    EXPECT_EQ(Head(facts),
              "OnlineGameManager.LastRoomID : room\nOnlineGameManager.Client.Id : 7\n"
              "OnlineGameManager.Client.UserIndex : 2\nvip:東風\nFriendOnlineMode:True\ncustamRule:0,1\nlog\n"
              "setting:3,4\n");
}

}  // namespace
