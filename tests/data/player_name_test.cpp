#include "data/player_name.h"

#include <gtest/gtest.h>

namespace data {
namespace {

TEST(PlayerName, NeedsMoreThanBlanksAndNothingThatIsReserved) {
    for (const char* name : {"すずめ", "Cpu", "ＣＰＵ", "山田\u3000太郎", " a ", "\x1d"})
        EXPECT_TRUE(BanNameCheck(name)) << name;
    for (const char* name : {"", " ", "\u3000\u3000", "\u3164\u2003\v", " \x1d\x1c\x1c", "myCPU", "cpu2", "a_b", "a\nb",
                             "a\r\nb", "a\u2182", "\u2187b", "50%", "it's", "離席中", "代走"})
        EXPECT_FALSE(BanNameCheck(name)) << name;
}

}  // namespace
}  // namespace data
