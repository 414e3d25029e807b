#pragma once

#include "economy/challenges/challenge_cell.h"
#include "economy/challenges/held_challenges.h"
#include "ui/choice_bar.h"
#include "ui/dialog.h"

namespace economy {

// Both sets, on two tabs. A tab claims what is cleared as soon as it shows; meanwhile the window can't be left.
class ChallengeWindow : public ui::Dialog {
public:
    explicit ChallengeWindow(HeldChallenges& loaded);

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    void AddFoot();
    Period FirstTab() const;
    void SetBusy(bool value);

    void ShowSet();
    void ShowChanges(const DailyChanges& now);
    engine::Routine SetUp();
    engine::Routine BringInCells();
    engine::Task<bool> Claim(Challenge challenge);
    bool OpenWeeklyOffer(bool anew);

    void ChengeRequest(std::size_t slot);
    engine::Routine Chenge(std::size_t slot, int id, bool useVideo);
    engine::Routine Reload();

    HeldChallenges& held;
    Period period = Period::Daily;
    bool setuping = false, chengeVideo = false;

    engine::Button& close;
    ui::ChoiceBar& tabs;
    engine::Grid& places;
    std::array<ChallengeCell*, ChallengeCount> cells{};
    engine::Button* debugButton = nullptr;
};

}  // namespace economy
