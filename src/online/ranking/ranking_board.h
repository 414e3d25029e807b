#pragma once

#include <string_view>
#include <vector>

#include "engine/widgets.h"
#include "online/ranking/ranking_entry.h"

namespace ui {
class ItemControllerLimited;
}

namespace online {

class OwnCard;

// A ranking of any length, with the player's own place above it, or beside it when wide. It grows in a column.
class RankingBoard : public engine::Flow {
public:
    RankingBoard();
    RankingBoard(const RankingBoard&) = delete;

    // `note` stands with the user's own place, in mark-up: what is lacking to be ranked, for one.
    void Show(std::vector<RankingEntry> entries, RankingEntry own, std::string_view note = "");
    void ShowWaiting();                        // for an answer
    void ShowInstead(std::string_view words);  // of the list

    engine::Subject<const RankingEntry&> chosen;  // the user's own card has the number -1

private:
    void ShowOnly(const engine::Object& part);

    std::vector<RankingEntry> rows;
    OwnCard* userInfo;
    ui::ItemControllerLimited* list;
    engine::Object *nonRankingData, *spinner;
    engine::Text* instead;
};

}  // namespace online
