#pragma once

#include <optional>
#include <utility>
#include <vector>

#include "data/match_kind.h"
#include "engine/object.h"

namespace economy {

enum class InductionType { Vip, BattlePass };
enum class ConditionType { NoCoin, RankTop, RankRentai };

// A prompt to become a member or to take the paid pass, and what has led to it.
struct Induction {
    InductionType type;
    ConditionType condition;
    data::GameType gameType;
    bool operator==(const Induction&) const = default;
};

// Decides which prompts are due after a match that cost coins: stage.Shared<InductionManager>()
// Each comes at most once in seven days and twice a season, and only if the server's settings ask for it.
class InductionManager : public engine::Component {
public:
    void SetShukyokuData(int rank, data::GameType gameType);
    std::vector<Induction> OnlineHomeCheck();  // they count as shown

private:
    bool Concerns(InductionType type, data::GameType gameType) const;
    std::optional<ConditionType> ConditionFor(InductionType type, int rank, data::GameType gameType) const;

    std::optional<std::pair<int, data::GameType>> lastShukyokuData;
};

enum class InductionStep { Refused, OfferSeen };
void SendInductionHistory(const engine::Actor& by, Induction prompt, InductionStep step);

}  // namespace economy
