#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "rules/match.h"
#include "rules/mentsu.h"
#include "rules/setting_type.h"

namespace table {

// One decision or draw of a seat. Its text is also what travels between the players of an online match.
struct ReproductionAction {
    int playerIndex = 0;
    rules::NakiType actionType = rules::NakiType::AfterNakiPass;
    std::vector<int> haiOriginalIDList;
    int paifuIndex = -1;  // the record's cursor when it was taken

    void AddHai(const rules::HaiData* hai) {
        if (hai) haiOriginalIDList.push_back(hai->originalID);
    }
    std::string GetStringFormat() const;
    // 0 read, 1 empty, 2 not three or four fields; unreadable: 3 seat, 4 type, 5 index
    int SetStringFormat(std::string_view text);
    bool operator==(const ReproductionAction&) const = default;
};

// All that is needed to play one hand again: how it began, the wall, and what every seat did.
struct ReproductionKyokuData {
    rules::Fan ba = rules::Fan::Ton;
    int kyoku = 1;
    int honba = 0;
    int kyotakuPoint = 0;
    int startUserBa = 0;  // seat wind of player 0
    int extraLastBa = 0;
    std::vector<int> playerPoint;
    std::vector<int> settingValues = std::vector<int>(rules::ReproductionSettingTypeLength);
    std::vector<int> startYamaHaiOriginalIDList;
    std::vector<ReproductionAction> recordReproductionList;
    std::vector<int> userIcon;    // empty where the text holds none
    std::vector<int> userDegree;  // titles
    int paifuIndex = 0;           // the cursor; not part of the text, like what follows
    std::vector<std::string> userName;
    bool pickedYakuman = false;  // the server has picked this hand as a single yakuman

    // Room for each seat, where there is none yet.
    void SetCount(int playerCount);
    bool TofuMode() const;
    bool IsSanma() const;
    int PlayerCount() const { return IsSanma() ? 3 : 4; }

    std::string GetStringFormat(bool oldReproductionUse = false) const;  // the old form has no titles
    // 0 read, 1 empty, 2 not 10 to 12 fields, 3 to 11 and 13, 14 an unreadable field, 12 + r an action's code r.
    // What a failed read leaves behind is of no use.
    int SetStringFormat(std::string_view text);

    // A text can be read and still describe a hand that nobody can play. Empty when it can be played; otherwise
    // what is wrong. To be asked before any replay, resume or online hand.
    std::string_view WhyNotPlayable() const;
    bool operator==(const ReproductionKyokuData&) const = default;
};

// The seat's place when the hand began, from 0.
int GetPaifuUserRank(const ReproductionKyokuData& record, int userIndex);

}  // namespace table
