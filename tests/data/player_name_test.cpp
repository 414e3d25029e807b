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

TEST(PlayerName, IsWhatTheDialogCanGive) {
    using namespace std::string_view_literals;
    for (const std::string_view name : {"すずめ", "名無し", "嵐を呼ぶ雀士の中の雀", "<b>雀 </b>"})
        EXPECT_TRUE(IsPlayerName(name)) << name;
    for (const std::string_view name :
         {""sv, "嵐を呼ぶ雀士の中の雀だ"sv, "a\xff"sv, "\xe3\x81"sv, "a\0b"sv, "\x1b[2J"sv, "a\rb"sv, "a\u0085b"sv,
          "a\u2028b"sv, "a\u2029b"sv, "a\u202eb"sv, "が\u3099\u3099"sv, "☆"sv, "a\nb"sv, "myCPU"sv, "\u3000"sv})
        EXPECT_FALSE(IsPlayerName(name)) << name;
}

}  // namespace
}  // namespace data
