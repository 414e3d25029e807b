#include "data/debug.h"

#include <gtest/gtest.h>

#include "data/fresh_store.h"

TEST(Debug, HoldsNoSwitchUntilSwitchedOn) {
    FreshStore fresh;
    data::Debug& debug = fresh.store.debug;
    debug.userUseAi = true;
    debug.SetAINakiRandamPar(50);
    debug.DebugLogPrint("lost");
    EXPECT_FALSE(debug.NotDataSend() || debug.UseDaiuchi());
    EXPECT_EQ(debug.AINakiRandamPar(), -1);
    EXPECT_TRUE(debug.logList.empty());
    debug.debugMode = true;
    EXPECT_TRUE(debug.NotDataSend() && debug.UseDaiuchi());
    EXPECT_EQ(debug.AINakiRandamPar(), 50);
}

TEST(Debug, ShortensLongEntriesByCharacters) {
    FreshStore fresh;
    data::Debug& debug = fresh.store.debug;
    debug.debugMode = true;
    std::string text;
    for (int i = 0; i < 2000; i++) text += "牌";
    debug.DebugLogPrint(text);
    debug.DebugLogPrint(text + "x");
    EXPECT_EQ(debug.logList, (std::vector{text, text + "\n・・・"}));
    EXPECT_EQ(debug.logPrintIndex, 1);
}
