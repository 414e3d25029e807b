#pragma once

#include <memory>
#include <optional>

#include "cpu/situation.h"
#include "table/seat/player_base.h"

namespace cpu {

// A computer player's seat.
class AIPlayer : public table::Opponent {
public:
    using Opponent::Opponent;

    bool CanFuritenReach() const override { return onlinePlayer && Opponent::CanFuritenReach(); }
    bool IsKuikae() const override;
    void JudgeAgariDome(int nowRank, std::function<void(bool)> finish) override;

protected:
    engine::Routine ThinkDaHai() override;
    engine::Routine ThinkNakiBefore() override { return SelectNaki(); }
    engine::Routine ThinkNakiAfter() override { return SelectNaki(); }
    void MentsuSelection(const rules::MentsuList& mentsuList, rules::NakiType type,
                         std::function<void(const rules::Mentsu*)> choose) override;

private:
    engine::Routine SelectNaki();

    std::optional<rules::Mentsu> targetNakiMentsu;  // the meld that its last call is about
};

// What the seat sees. One that has no parameters yet gets those of its level.
Situation Look(table::PlayerBase& player);
// The same with other parameters and dice, so that thinking leaves the seat as it is.
Situation Look(table::PlayerBase& player, table::AIParameters& parameters, engine::Random& random);

// Seats computer players; for matches in which nobody else plays, the user's seat too.
std::unique_ptr<table::PlayerBase> MakeAIPlayer(table::Table& table, int index, bool user);

}  // namespace cpu
