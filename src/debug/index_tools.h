#pragma once

#include <string>
#include <vector>

#include "engine/routine.h"

namespace data {
class Debug;
}

// Long runs that write tables of hand shapes into the dump files. They give the frame back as they go.
namespace debug {

// All lists of that many digits from `min` to `max` that add up to a full hand and have no 0 at an end.
class CombinationOutPut {
public:
    using Digits = std::vector<int>;
    engine::Routine Calculate(int column, int least, int most, std::vector<Digits>& result);

private:
    engine::Routine Calculate(int n, Digits list, std::vector<Digits>& result) const;
    int min = 0, max = 0, defaultColumn = 0;
};
engine::Routine AllTeHaiCombination(data::Debug& dumps);

namespace IndexCreater {
std::vector<std::string> Indexes();               // the 165 of five digits
engine::Routine CreateStart(data::Debug& dumps);  // each with its shanten
}  // namespace IndexCreater

// Both read a text with one string of digits in each line.
engine::Routine KeyVertTestCall(data::Debug& dumps, std::string lines);  // the best splits of each suit
engine::Routine ShantenCheck(data::Debug& dumps, std::string lines);     // where the two depths of search disagree

// Every way to hold up to fourteen tiles of that many kinds: with fourteen kinds some 70 million lines.
engine::Routine KeyVertCreateAllPaturnTest(data::Debug& dumps, int kinds = 14);

}  // namespace debug
