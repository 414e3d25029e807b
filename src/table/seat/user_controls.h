#pragma once

#include <functional>
#include <string>
#include <vector>

#include "rules/mentsu.h"

namespace table {

class Player;

// What the user's seat shows and asks on its side of the table. Whatever the user does comes back through the public
// operations of Player. This class shows nothing: a seat with it waits for somebody who calls those operations.
class UserControls {
public:
    virtual ~UserControls() = default;

    virtual void Sits(Player&) {}  // from now on, until the view's HandLeaves

    // Calls, declarations and wins on offer, the pass last: a button each, for Player::Decide.
    virtual void ShowNakiButton(const std::vector<rules::NakiType>&) {}
    virtual void HideNakiButton() {}
    // The discard that the offer is about; null when it is over.
    virtual void Attention(rules::HaiData*) {}
    // Several ways to build the meld. `decision` takes one of the list; Player::NakiCancel goes back to the buttons.
    virtual void OpenMentsuSelect(const rules::MentsuList&, rules::NakiType,
                                  std::function<void(const rules::Mentsu&)> /*decision*/) {}
    virtual void CloseMentsuSelect() {}
    virtual void AskAgariDome(const std::string& /*text*/) {}  // for Player::DecideAgariDome

    // The tile chosen for discard, raised above the hand; null when none is.
    virtual void RaiseHai(rules::HaiData*, bool /*animated*/) {}
    virtual void ReachCancelButton(bool /*shown*/) {}

    // Aids
    virtual void AssistChanged() {}
    virtual void ShantenText(const std::string&) {}  // empty: hidden
    virtual void ReachInfoButton(bool /*shown*/) {}
    // The waits after this discard, or of the hand as it is. False: there are none, nothing opens.
    virtual bool OpenReachInfo(rules::HaiData*) { return false; }
    virtual bool IsReachInfoOpen() const { return false; }
    virtual void CloseReachInfo(bool /*later*/) {}
    virtual void SelectMark(int /*haiId*/) {}  // marks all visible tiles of the kind; -1 none
};

}  // namespace table
