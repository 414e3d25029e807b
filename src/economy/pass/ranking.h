#pragma once

#include <map>
#include <string>
#include <vector>

#include "data/match_kind.h"
#include "engine/object.h"
#include "net/form.h"
#include "wire/rankings.h"

namespace ui {
class Dialog;
}

// The monthly rankings that holders of the paid track may see.
namespace economy {

enum class CategoryType { Tokuten, Shubi, Rensho, Yakuman, Toppu, Rentai };
inline constexpr int rankingCategoryCount = 6;
inline constexpr int FirstRankedEvent = 74;  // earlier seasons have no such rankings

const char* GetName(CategoryType category);
std::string GetPointText(CategoryType category, const wire::OnlineRankingDto& row);  // in mark-up

struct RankingMode {
    data::GameType type = data::GameType::Tonpu;
    int month = 0;  // 0 this one, 1 the one before
    auto operator<=>(const RankingMode&) const = default;
};

// The first places of all categories. It keeps what it has loaded for a visit of the home.
class BattlePassRanking : public engine::Component {
public:
    void Open();

private:
    engine::Routine Show(RankingMode mode);
    void LayOut();  // the chosen mode, which has been loaded

    RankingMode selectMode;
    std::map<RankingMode, std::vector<wire::OnlineRankingDto>> rankings;
    engine::Weak<ui::Dialog> top;
};

// The whole list of one category.
void OpenBattlePassRankingDialog(engine::Actor& by, RankingMode mode, CategoryType category);

// Says for three seconds that a ranking could not be loaded.
engine::Routine ShowRankingError(engine::Actor& by);
int EventIdOf(const engine::Actor& by);
net::Form RankingForm(const engine::Actor& by, int eventId, int type, const std::string& hanchan);

}  // namespace economy
