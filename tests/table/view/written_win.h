#pragma once

#include <memory>
#include <string>

#include "rules/judged_hand.h"
#include "table/flow/hand_result.h"
#include "table/flow/mahjong_manager.h"
#include "table/flow/table_fixture.h"

namespace table {

// A win told as text (see JudgedHand), at a seat of a match, as the match hands it to a view.
struct WrittenWin {
    explicit WrittenWin(const std::string& text, const std::string& indicators = "1m", const std::string& uraIndicators = "",
                        int position = 0)
        : judged(text), hora(judged.Judge()) {
        for (rules::Mentsu& meld : judged.seat.furo)
            if (meld.nakiType != rules::NakiType::AnKan) meld.hai[0]->isNaki = true;
        table.NewMatch();
        table.match.settingValues[rules::SettingType::Sanma] = judged.match.settingValues[rules::SettingType::Sanma];
        table.match.playerPoint.assign(std::size_t(table.match.PlayerCount()), 25000);
        hand = std::make_unique<MahjongManager>(table.match, table.services, table.view, SimpleSeat);
        rules::Match& match = table.match;
        match.doraHyoujiHaiList = shown.Take(indicators);
        for (const rules::HaiData* hai : match.doraHyoujiHaiList) match.doraHaiList.push_back(DoraToDoraHyouji(judged.match, *hai));
        if (!uraIndicators.empty()) match.uraDoraHyoujiHai = under.Take(uraIndicators);
        for (const rules::HaiData* hai : match.uraDoraHyoujiHai) match.uraDoraHai.push_back(DoraToDoraHyouji(judged.match, *hai));
        PlayerBase& winner = *hand->DefaultSortPlayer()[std::size_t(position)];
        static_cast<rules::Seat&>(winner) = judged.seat;
        winner.playerName = "とても長い名前のプレイヤー";
        winner.point = 132600;
        winner.bestTensuInfo = std::make_shared<rules::TensuInfo>(*hora.tensuInfo);
        result.winners = {{&winner, winner.bestTensuInfo->point + 3900, 900, 3000}};
        result.kyoku = 4;
        result.ba = rules::Fan::Nan;
        result.honba = 3;
        result.kyotakuPoint = 3000;
    }

    TestTable table;
    JudgedHand judged;
    rules::Hora hora;
    TileSet shown, under;
    std::unique_ptr<MahjongManager> hand;
    HandResult result;
};

}  // namespace table
