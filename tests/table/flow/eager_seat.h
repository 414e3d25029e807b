#pragma once

#include <algorithm>

#include "rules/shanten.h"
#include "table/flow/mahjong_manager.h"

namespace table {

// Plays towards a finished hand, declares and calls most of what it may, and sometimes does something silly. What it
// does depends on the moment alone, so the same hand goes the same way after an interruption.
class EagerSeat : public Opponent {
public:
    using Opponent::Opponent;

protected:
    int Dice(int sides) const {
        return random.Derive("moment", std::uint64_t(mahjongManager.GetPaifuIndex())).Range(0, sides);
    }

    void ThinkDaHai(bool) override {
        int best = 99;
        for (rules::HaiData* tile : GetAllTeHai()) {
            if (tile->isFixed) continue;
            rules::HaiList rest = GetAllTeHai();
            std::erase(rest, tile);
            const int shanten = 10 * rules::GetBestShantenAll(rest, furo) + (rules::IsYaochu(*tile) ? 0 : 1);
            if (shanten < best) best = shanten, daHai = tile;
        }
        if (!reach && Dice(40) == 0) daHai = GetUnspecifiedDahai();
        DaHaiSelect();
    }
    void ThinkNakiBefore() override { Answer(Dice(10) == 0 ? nakiType.back() : nakiType[0]); }
    void ThinkNakiAfter(PlayerBase&) override { Answer(Dice(3) != 0 ? nakiType.back() : nakiType[0]); }
    void ThinkRon() override { Answer(Dice(8) == 0 ? rules::NakiType::RonPass : rules::NakiType::Ron); }
    void MentsuSelection(const rules::MentsuList& list, rules::NakiType,
                         std::function<void(const rules::Mentsu*)> choose) override {
        choose(&list[std::size_t(Dice(int(list.size())))]);
    }
};

inline std::unique_ptr<PlayerBase> Eager(MahjongManager& hand, int index, bool) {
    return std::make_unique<EagerSeat>(hand, index);
}

}  // namespace table
