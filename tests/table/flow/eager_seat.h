#pragma once

#include <algorithm>

#include "rules/shanten.h"
#include "table/flow/mahjong_manager.h"

namespace table {

// Plays towards a finished hand, declares and calls most of what it may, and sometimes does something silly. What it
// does depends on the moment alone, so the same hand goes the same way after an interruption, and by hand.
struct EagerHead {
    PlayerBase& player;

    int Dice(int sides) const {
        return player.random.Derive("moment", std::uint64_t(player.mahjongManager.GetPaifuIndex())).Range(0, sides);
    }
    rules::HaiData* DaHai() const {
        if (!player.reach && Dice(40) == 0 && player.tsumo) return player.tsumo;
        int best = 99;
        rules::HaiData* choice = nullptr;
        for (rules::HaiData* tile : player.GetAllTeHai()) {
            if (tile->isFixed) continue;
            rules::HaiList rest = player.GetAllTeHai();
            std::erase(rest, tile);
            const int shanten = 10 * rules::GetBestShantenAll(rest, player.furo) + (rules::IsYaochu(*tile) ? 0 : 1);
            if (shanten < best) best = shanten, choice = tile;
        }
        return choice;
    }
    rules::NakiType Answer() const {
        const std::vector<rules::NakiType>& offered = player.nakiType;
        const bool passes = offered.back() == rules::NakiType::AfterNakiPass ? Dice(3) != 0 : Dice(10) == 0;
        return passes ? offered.back() : offered[0];
    }
    const rules::Mentsu& Mentsu(const rules::MentsuList& list) const {
        return list[std::size_t(Dice(int(list.size())))];
    }
};

class EagerSeat : public Opponent {
public:
    using Opponent::Opponent;

protected:
    const EagerHead head{*this};
    engine::Routine ThinkDaHai(bool) override {
        daHai = head.DaHai();
        DaHaiSelect();
        co_return;
    }
    engine::Routine ThinkNakiBefore() override { return Reply(); }
    engine::Routine ThinkNakiAfter(PlayerBase&) override { return Reply(); }
    engine::Routine ThinkRon() override { return Reply(); }
    virtual engine::Routine Reply() {
        Answer(head.Answer());
        co_return;
    }
    void MentsuSelection(const rules::MentsuList& list, rules::NakiType,
                         std::function<void(const rules::Mentsu*)> choose) override {
        choose(&head.Mentsu(list));
    }
};

inline std::unique_ptr<PlayerBase> Eager(MahjongManager& hand, int index, bool) {
    return std::make_unique<EagerSeat>(hand, index);
}

}  // namespace table
