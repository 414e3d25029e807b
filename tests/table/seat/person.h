#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/routine.h"
#include "table/flow/mahjong_manager.h"
#include "table/seat/player.h"

namespace table {

// Somebody at the screen: sees buttons and tiles, and acts once a frame.
struct Person : UserControls {
    explicit Person(engine::Clock& clock) : routines(clock) {}

    void Sits(Player& p) override {
        player = &p;
        buttons.clear();
    }
    void RaiseHai(rules::HaiData* hai, bool) override { raised = hai; }
    void ShowNakiButton(const std::vector<rules::NakiType>& types) override { buttons = types; }
    void HideNakiButton() override { buttons.clear(); }
    void OpenMentsuSelect(const rules::MentsuList& list, rules::NakiType,
                          std::function<void(const rules::Mentsu&)> decision) override {
        melds = list;
        decide = std::move(decision);
        opened++;
    }
    void CloseMentsuSelect() override { decide = nullptr; }
    void AskAgariDome(const std::string&) override { player->DecideAgariDome(true); }
    void ReachInfoButton(bool shown) override { waitsOnOffer = shown; }

    bool MayDiscard() const {
        return player->PlayerDahaiActive() && player->GetDaHaiSelectState() &&
               player->table.match.currentPlayer == player;
    }
    void Tap(rules::HaiData* hai, bool scroll = false) {
        player->OnPointerEnterTehai(hai);
        player->PointerDownTehai(hai);
        player->PointerUpTehai(hai, false, scroll, true);
        player->PointerExitTehai();
    }
    std::string State() const {
        if (!player) return "no hand";
        std::string text = "hands " + std::to_string(player->table.match.kyokuBattleCount) + " turn " +
                           std::to_string(player->table.match.turn) + (MayDiscard() ? " may discard" : "") +
                           (player->reach ? " reach" : "") + (player->ThisTurnReach() ? " now" : "") + " buttons";
        for (const rules::NakiType type : buttons) text += " " + std::to_string(int(type));
        return text;
    }
    // Does by hand what this head would do.
    template <class Head>
    void ActLike() {
        if (!player) return;
        Player* const me = player;
        const Head head{*me};
        if (decide) {
            decide(head.Mentsu(melds));
        } else if (!buttons.empty()) {
            me->Decide(head.Answer());
        } else if (MayDiscard()) {
            rules::HaiData* hai = head.DaHai();
            Tap(hai);
            if (player == me && MayDiscard()) Tap(hai);
        }
    }
    void Start(std::function<void()> everyFrame) { routines.Start(Live(std::move(everyFrame))); }

    Player* player = nullptr;
    rules::HaiData* raised = nullptr;
    std::vector<rules::NakiType> buttons;
    rules::MentsuList melds;
    std::function<void(const rules::Mentsu&)> decide;
    int opened = 0;
    bool waitsOnOffer = false;
    engine::Routines routines;

private:
    static engine::Routine Live(std::function<void()> everyFrame) {
        for (;;) {
            co_await engine::NextFrame();
            everyFrame();
        }
    }
};

}  // namespace table
