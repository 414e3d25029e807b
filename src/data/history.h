#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/match_kind.h"
#include "data/saved.h"

namespace engine {
class Preferences;
}

namespace data {

// One finished match in the history of ranks and points.
struct RecordGrapthData {
    int battleType = 0;  // as BattleTypeOf numbers them
    int rank = 1;
    int point = 0;

    static std::optional<RecordGrapthData> ConvertData(std::string_view text);
    std::string ConvertString() const;
    bool operator==(const RecordGrapthData&) const = default;
};

// East only and longer: 0 and 1 for local matches, 2 and 4 for the tournament, 3 and 5 online.
int BattleTypeOf(const MatchKind& match);

// The last ten matches of each kind.
class History {
public:
    static constexpr int recordGrapthMax = 10;
    static constexpr int TypeLength = 6;

    explicit History(engine::Preferences& store)
        : firstOpened(store, "RecordGrapthFirstOpenKey", false), store(store) {}

    Saved<bool> firstOpened;  // the graph has been explained

    std::vector<RecordGrapthData> GetAllData() const;  // grouped by kind, oldest first
    void AddData(const RecordGrapthData& match);
    void ResetData();
    std::string GetInheritanceString() const;
    void SetInheritanceString(std::string_view text);

private:
    engine::Preferences& store;
};

}  // namespace data
