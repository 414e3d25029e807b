#pragma once

#include "economy/pass/pass_record.h"
#include "engine/widgets.h"

namespace economy {

std::string PictureOf(const PassReward& reward);  // for an icon or a title, that very one

// One reward of the track, in its state.
class BattlePassRewardNode : public engine::Button {
public:
    BattlePassRewardNode(const PassReward& dto, RewardState state);
    BattlePassRewardNode(const BattlePassRewardNode&) = delete;

    void ShowDegreeInfo();  // the track keeps a title wrapped; this shows it for a while

protected:
    void OnFrame() override;

private:
    void AddState(RewardState state);

    engine::Image* rewardImage;
    engine::Object* degreeInfo = nullptr;
    engine::Started hiding;
    bool ready;
};

// A list of what was, or could be, received.
void AddBattlePassSeasonEndRewardNodes(engine::Object& parent, const PassRewards& rewards);

}  // namespace economy
