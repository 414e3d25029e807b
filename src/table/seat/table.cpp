#include "table/seat/table.h"

#include <algorithm>

#include "engine/log.h"
#include "table/flow/table_services.h"
#include "table/flow/table_view.h"
#include "table/seat/player_base.h"

namespace table {

const ReproductionAction* Table::Recorded(const TableSeat& seat, std::initializer_list<rules::NakiType> types) const {
    if (!Replaying()) return nullptr;
    for (const ReproductionAction& action : match.reproduction.recordReproductionList)
        if (action.paifuIndex == GetPaifuIndex() && action.playerIndex == seat.index &&
            std::ranges::count(types, action.actionType))
            return &action;
    return nullptr;
}

rules::HaiSpan Table::GetYamaHai() const {
    const rules::HaiSpan all = GetYamaHaiAll();
    return all.first(all.size() - std::min<std::size_t>(all.size(), MatchState::WanPai));
}

int Table::GetBestTurn() const {
    return (*std::ranges::max_element(AllPlayer(), {}, &PlayerBase::TurnCount))->TurnCount();
}

void Table::Toast(const std::string& text, bool duplicateAllow) { view.Toast(text, duplicateAllow); }

void Table::Report(const std::string& text) {
    engine::LogError(text);
    if (match.OnlineMode()) services.online->Log(text);
}

}  // namespace table
