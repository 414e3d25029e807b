#pragma once

#include <array>
#include <string>
#include <vector>

namespace data {
class RecordData;
}

namespace records {

// One figure of the statistics.
struct RecordItem {
    enum class Format { Plain, TwoDecimals, Percent, Grouped };

    const char* name;
    double value;
    Format format;
    const char* unit;
    bool isKnown = true;  // a share or an average of nothing is not

    std::string GetValueString() const;  // with its unit, in mark-up
};

inline constexpr int RecordPageCount = 3;
using RecordPages = std::array<std::vector<RecordItem>, RecordPageCount>;  // basics, details, yaku

// What the counters say. Three players have no east-only games, no fourth place, no north seat and no mixed triple
// sequence: those rows are left out for them.
RecordPages ValueSetUp(const data::RecordData& counters, bool isSanma);

}  // namespace records
