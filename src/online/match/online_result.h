#pragma once

#include <optional>
#include <utility>

#include "engine/object.h"
#include "wire/hub_records.h"
#include "wire/online_result.h"

namespace table {
class GameTable;
}

namespace online {

// What a ranked match has meant for the player, once the settlement has been read: one dialog after the other, and
// never two at a time.
class OnlineResult : public engine::Component {
public:
    explicit OnlineResult(table::GameTable& t) : table(t) {}

    void Show(const wire::OnlineResultJson& j, const std::optional<wire::PiggyBankData>& piggyBankData);  // once
    void SetBestScore(int before, int after) { bestScore = {before, after}; }

protected:
    void OnCreated() override;

private:
    engine::Routine Sequence(wire::OnlineResultJson j, std::optional<wire::PiggyBankData> piggyBankData);

    table::GameTable& table;
    engine::Weak<engine::Object> standings;  // the settlement, once it stands
    bool show = false;
    std::optional<std::pair<int, int>> bestScore;
};

// Tells attribution of a grade, the first time that it is reached in that family of games.
void GradeUp(engine::Stage& stage, int grade, bool tofuMode);

}  // namespace online
