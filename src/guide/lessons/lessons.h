#pragma once

#include <array>
#include <span>
#include <string>
#include <string_view>

namespace guide {

inline constexpr int LessonCount = 7;

// Something on the table that a page talks about.
struct Light {
    enum Part {
        Nothing,
        Hand,   // the user's tiles
        Drawn,  // the one that was just drawn
        OwnRiver,
        Rivers,  // of everybody
        LastDiscard,
        Meld,  // the user's newest
        Melds,
        Winds,
        Dealer,
        Others,
        Points,
        TilesLeft,
        Round,
        Dora,
        Call,  // the button of what the record declares or calls here
        Help,  // its button, which a lesson has only then
    };
    Part part = Nothing;
    std::string_view tiles{};  // of a hand or a river only these kinds, written as 123m7z; none: all
};

// What ends a step.
enum class Until {
    Tap,         // anywhere
    Call,        // the user has pressed the button that is lit
    Discard,     // the user has discarded the tile of the record
    AnyDiscard,  // or any other
    AtOnce,
};

enum class Speed { Keep, Fast, Normal };

// One page of a lesson, and when and how it is shown. Steps with the same index follow each other while the hand waits.
struct TutorialFlow {
    int reproductionIndex;
    std::string_view text;  // 「」 enclose a new term
    std::array<Light, 2> lights{};
    Until until = Until::Tap;
    std::string_view tile{};   // its picture stands in the text's ideographic space
    Speed then = Speed::Keep;  // of the hand, once the step is over
};

struct LessonScript {
    std::string_view title;
    std::span<const TutorialFlow> steps;  // the first is the title page
};

extern const std::array<LessonScript, LessonCount> Lessons;
extern const std::array<std::string_view, LessonCount> TutorialReproductionData;

// With its mark-up.
std::string PageText(int tutorialID, int page);

// The kinds (HaiData::id) of tiles written as in a Light.
bool NamesKind(std::string_view tiles, int haiId);

}  // namespace guide
