#pragma once

#include "engine/object.h"
#include "net/form.h"
#include "table/flow/table_services.h"

// What the server is told of the hands that are played.
namespace replays {

int BattleTypeCode(const table::MatchState& match);

net::Form KyokuResultForm(std::string_view generateId, const table::MatchState& match,
                          const table::ServerHistoryData& history);
net::Form PaifuForm(std::string_view generateId, const table::ReproductionKyokuData& record,
                    const table::PaifuHanemanInfo& win);

// Sends both; the match says when.
class Posts : public engine::Component, public table::ServerPosts {
public:
    void KyokuResult(const table::MatchState& match, const table::ServerHistoryData& history) override;
    void Paifu(const table::ReproductionKyokuData& record, const table::PaifuHanemanInfo& win) override;
};

}  // namespace replays
