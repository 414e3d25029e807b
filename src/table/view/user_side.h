#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/widgets.h"
#include "table/seat/player.h"
#include "table/seat/user_controls.h"
#include "table/view/hand_row.h"

namespace table {

class GameTable;
class AssistPanel;
class HandScroller;
class MeldChooser;
class ReachInfoDialog;

// Everything that the user touches during a hand: the tiles, and a button for each decision that is offered.
class UserSide : public engine::Object, public UserControls, private HandTouch {
public:
    explicit UserSide(GameTable& t);

    HandRow& Hand() const { return *hand; }
    const HandScroller& LargeRow() const { return *scroller; }
    const engine::Object* ButtonOf(rules::NakiType type) const;  // null unless it is offered
    bool NakiButtonActive() const;  // decisions are offered, and their buttons not tucked away
    void UpdateHand(const TableSeat& user, bool slide);
    void ClearHand();
    void ShowHand(bool shown);  // else something lies in its place
    void ShowLargeRow(bool shown);
    void FadeHand(float alpha);
    void Block(const std::vector<int>& kinds);
    engine::Rect MeldArea() const;  // what the hand leaves free beside it, on the canvas
    Player* User() const { return player.Get(); }
    static std::string ButtonName(rules::NakiType type);
    static const engine::ButtonStyle& LookOf(std::string_view label);  // of the button that says so
    static engine::Place CallPlace(int slot);                          // 0 is that of the pass
    void HandEnds();                                                   // whatever still stands there goes

    void Sits(Player& user) override;
    void ShowNakiButton(const std::vector<rules::NakiType>& offered) override;
    void HideNakiButton() override;
    void Attention(rules::HaiData* hai) override { attention = hai; }
    void OpenMentsuSelect(const rules::MentsuList& list, rules::NakiType type,
                          std::function<void(const rules::Mentsu&)> decision) override;
    void CloseMentsuSelect() override;
    void AskAgariDome(const std::string& text) override;
    void RaiseHai(rules::HaiData* hai, bool animated) override;
    void ReachCancelButton(bool shown) override;
    void AssistChanged() override;
    bool IsAssistOpen() const;
    bool WaitsCover(engine::Rect onCanvas) const;
    void ShantenText(const std::string& text) override;
    void ReachInfoButton(bool shown) override;
    bool OpenReachInfo(rules::HaiData* hai) override;
    bool IsReachInfoOpen() const override;
    void CloseReachInfo(bool later) override;
    void SelectMark(int haiId) override;

    const rules::HaiData* AttentionHai() const { return attention; }

protected:
    void OnLateFrame() override;

private:
    void Entered(rules::HaiData& hai, const HandRow& row) override;
    void Pressed(rules::HaiData& hai) override;
    void Released(rules::HaiData& hai, const HandRow& row, bool dragged, bool hovered) override;
    void Left(rules::HaiData& hai) override;
    void TuckCalls(bool away);
    void HoldReachInfo(bool held);
    void PlaceReachInfo();

    GameTable& table;
    engine::Weak<Player> player;
    HandRow* hand;
    HandScroller* scroller;
    engine::Object* buttons;
    engine::Button* hiddonButton;  // tucks them away for a look at the table, and brings them back
    engine::Button* reachCancel;
    engine::Text* shanten;
    engine::Button* reachInfoButton;
    ReachInfoDialog* reachInfo;
    engine::Started reachInfoTap;  // lets it close after a tap
    double reachInfoPressed = 0;
    AssistPanel* assist;
    MeldChooser* chooser;
    const rules::HaiData* attention = nullptr;
    const rules::HaiData* waitsOf = nullptr;  // the discard that the waits tell of
    bool largeRow = true;
};

// Marks the newest discard, and strongly the tile that a call or a win is offered on.
class DiscardMark : public engine::Object {
public:
    explicit DiscardMark(GameTable& t) : Object("discardMark"), table(t) {}
    void Draw(engine::Painter& painter) override;

private:
    GameTable& table;
};

}  // namespace table
