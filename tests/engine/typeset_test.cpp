/*
 * Checks the way of a text from mark-up to picture. ReadMarkUp takes the tags out and gives spans
 * over the remaining text, BreakLines and MeasureText find its lines and its size, and SetType
 * draws it, smaller or cut short if the style allows that. Most expected widths follow from
 * Japanese characters being as wide as the font size.
 */
#include "engine/typeset.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/log_watch.h"

using namespace engine;

// A tag is removed only together with its partner and if its value can be read; anything else
// stays as text. Of two crossed pairs the bold one counts and both colour tags remain.
TEST(MarkUp, ReadsWholeKnownPairsAndLeavesTheRest) {
    const struct {
        const char *source, *text;
        std::size_t spans;
    } cases[] = {
        {"ただの文字", "ただの文字", 0},
        {"<b>太字</b>と<i>斜体</i>", "太字と斜体", 2},
        {"<size=20>大<color=#ff0000>赤</color></size>", "大赤", 2},
        {"<color=\"red\">赤</color> <color=#00ff0080>緑</color>", "赤 緑", 2},
        {"1 < 2 && 3 > 2", "1 < 2 && 3 > 2", 0},
        {"<b>開いたまま", "<b>開いたまま", 0},
        {"閉じるだけ</b>", "閉じるだけ</b>", 0},
        {"<color=#12>x</color>", "<color=#12>x</color>", 0},
        {"<size=-3>x</size><size=>y</size><size=1e9>z</size>", "<size=-3>x</size><size=>y</size><size=1e9>z</size>", 0},
        {"<b><color=red>交差</b></color>", "<color=red>交差</color>", 1},
        {"<script>&amp;</script>", "<script>&amp;</script>", 0},
        {"<", "<", 0},
        {"", "", 0},
    };
    for (const auto& one : cases) {
        const MarkUp marked = ReadMarkUp(one.source);
        EXPECT_EQ(marked.text, one.text);
        EXPECT_EQ(marked.spans.size(), one.spans) << one.source;
    }
}

TEST(MarkUp, InnerSpansComeAfterOuterOnes) {
    const MarkUp marked = ReadMarkUp("<color=red>あ<color=blue>い</color></color>");
    ASSERT_EQ(marked.spans.size(), 2u);
    // Places are bytes in the text without its tags. Each of the two characters takes three bytes,
    // so the inner span begins at 3 and the outer one ends at 6.
    EXPECT_EQ(marked.spans[0].to, 6u);
    EXPECT_EQ(marked.spans[1].from, 3u);
    EXPECT_EQ(marked.spans[1].colour, Colour::Hex(0x0000ff));
}

TEST(Text, TakesTheRoomThatItsLinesNeed) {
    const TextStyle style{.size = 20};
    const Point one = MeasureText("麻雀麻雀", style), two = MeasureText("麻雀\n麻雀", style);
    EXPECT_NEAR(one.x, 80, 1);
    EXPECT_NEAR(two.x, 40, 1);
    EXPECT_NEAR(two.y, 2 * one.y, 0.5f);
    // Two characters take 40 of the 50 units and a third would need 60, so the line breaks where
    // the written break was.
    EXPECT_EQ(MeasureText("麻雀麻雀", style, 50), two);
    EXPECT_NEAR(MeasureText("<size=40>麻</size>", style.MarkedUp()).x, 40, 1);
    EXPECT_GT(MeasureText("<size=40>麻</size>", style).x, 100);  // mark-up counts only where it is asked for
}

TEST(Text, DoesNotEndAParagraphInOneSyllable) {
    constexpr TextStyle read{.size = 10}, typed{.size = 10, .wrap = false};
    const std::string sentence = "一つの文は、句点だけを残して折り返しません。", word = "待ちが二つでアガる";
    const struct {
        std::string text;
        const TextStyle& style;
        // One unit more than a whole number of characters, so that rounding cannot push the last
        // one out.
        float width;
        std::size_t lines;
        // The sentence has 22 characters. At 20 to a line only two would be left over, so the
        // break moves back to the start of "ません。". At 17 five are left, which is enough.
        const char* last;
    } cases[] = {{sentence, read, 201, 2, "ません。"},
                 {sentence, read, 101, 3, "ません。"},
                 {sentence + "\n" + sentence, read, 201, 4, "ません。"},
                 {sentence, read, 171, 2, "しません。"},
                 {sentence, typed, 201, 2, "ん。"},  // nothing moves while somebody writes
                 {"二回か三回つづけてアガる", read, 111, 2, "アガる"},
                 {word, read, 71, 2, "ガる"}};
    for (const auto& one : cases) {
        const std::vector<TextLine> lines = BreakLines(one.text, one.style, one.width).lines;
        EXPECT_EQ(lines.size(), one.lines) << one.text << one.width;
        EXPECT_EQ(one.text.substr(lines.back().from), one.last) << one.width;
    }
}

TEST(Text, FromOutsideCanHoldAnything) {
    // Bytes that are never valid, a character cut off, control characters, half of a surrogate
    // pair and a bad byte inside a tag.
    for (const char* bytes : {"\xff\xfe broken", "\xe9\xba", "a\x01\x02", "\xed\xa0\x80", "<b>\xff</b>"}) {
        const TypeSet type = SetType(bytes, {}, 2, 100, {100, 50});
        EXPECT_GT(type.picture->w, 1);
        EXPECT_GT(SetType(bytes, {}, 2, 100, {100, 50}).picture->w, 1);
    }
    EXPECT_GT(SetType(std::string(1000, 'x'), {.shrink = true}, 2, 60, {60, 20}).picture->w, 1);
}

TEST(Text, KeepsAUnitInProportionToItsFigure) {
    const TextStyle figure = TextStyle{.size = 40}.OneLine().MarkedUpFor(20);
    const char* text = "一二<size=10>三四</size>";
    // The 10 is meant for a base of 20, so it becomes half of 40: 2 * 40 + 2 * 20 = 120. A room of
    // 60 then halves everything.
    EXPECT_NEAR(MeasureText(text, figure).x, 120, 1);
    EXPECT_NEAR(SetType(text, figure, 1, 0, {60, 100}).size, 20, 1);
}

TEST(Text, ShrinksIntoItsRoom) {
    const TypeSet type = SetType("とても長い名前の人", {.wrap = false, .shrink = true}, 1, 0, {60, 20});
    EXPECT_LE(type.block.x, 60.5f);
    EXPECT_GT(type.block.x, 50);
    // A name stays readable instead, and ends early.
    for (const bool wrap : {false, true}) {
        const TypeSet name =
            SetType("とても長い名前の人", {.wrap = wrap, .shrink = true, .cut = true}, 1, wrap ? 60 : 0, {60, 20});
        EXPECT_LE(name.block.x, 60.5f);
        EXPECT_GT(name.block.x, 40);
        // With cut set, the text keeps at least three quarters of its normal height and loses its
        // end instead.
        EXPECT_GT(name.block.y, 0.75f * MeasureText("名", {}).y);
        EXPECT_LE(name.block.y, MeasureText("名", {}).y);
    }
}

TEST(Text, FindsItsFontsUnderTheirJapaneseNames) {
    // The thread of the other tests may have found its fonts already, so only a new one is sure to
    // search, and any line in the log then fails the test.
    std::thread([] {  // each thread looks for them once
        const LogWatch watch([](Level, std::string_view line) { ADD_FAILURE() << line; });
        for (const Font font : {Font::Sans, Font::Brush}) MeasureText("東一局", {.font = font});
    })
        .join();
}
