#pragma once

#include "wire/tickets.h"

namespace wire {

// The login bonus inside a result text: "1%100,2%200=2%200=3=1500=0". What is no such text reads as an empty record.
CoinJson ReadCoinJson(std::string_view text);
std::string ToString(const CoinJson& bonus);

// What a ranked match has meant for one player. It travels as a text of seventeen fields joined by "$".
struct OnlineResultJson {
    int coin = 0;  // like rate and grade: after the match
    int getCoin = 0;
    int rate = 0;
    int getRate = 0;
    int prevGradePoint = 0;
    int gradePoint = 0;
    int getGradePoint = 0;
    int needGradePoint = 0;  // to the next grade
    int prevGrade = 0;
    int grade = 0;
    int rank = 0;  // from 1
    int tensu = 0;
    Text name;
    std::optional<CoinJson> coinJson;
    int fCoin = 0;                    // the bonus for a first game
    int magnificationRate = 0;        // in percent
    int magnificationDifference = 0;  // the coins that it has added

    // Not in the text.
    int needGradePointDown = 0;

    // None for an empty text. A field that is missing or no number stays as it is here.
    static std::optional<OnlineResultJson> ConvertJson(std::string_view text);
    std::string ConvertString() const;
};

}  // namespace wire
