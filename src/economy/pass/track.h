#pragma once

#include "economy/pass/pass_record.h"
#include "engine/widgets.h"

namespace economy {

// The levels of the held pass with their rewards: downwards when upright, to the right when wide.
class BattlePassTrack : public engine::Flow {
public:
    BattlePassTrack();
    BattlePassTrack(const BattlePassTrack&) = delete;

    // At first it shows where there is something to take, or else where the player stands. Later it keeps its place.
    void SetUp(const PassRecord& pass);

    engine::Subject<PassReward> taken;  // the player asks for this one
    engine::Subject<> offerWanted;      // or for one of the paid track, which is not held

private:
    void AddLevel(const PassRecord& pass, int level, bool reached);
    void AddBlock(engine::Stack& block, const PassRecord& pass, const PassRewards& rewards);
    void AddOrHelp(int level);
    void AddOverRewards(const PassRecord& pass);

    engine::ScrollView* view;
    bool placed = false;
};

}  // namespace economy
