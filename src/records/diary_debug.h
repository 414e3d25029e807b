#pragma once

#include "data/diary.h"
#include "engine/random.h"

namespace data {
struct Store;
}

namespace records {

// Adds to the diary without playing. Nothing happens outside the debug mode.
class DiaryDebug {
public:
    struct Match {
        data::GameMode mode;
        data::MahjongType type;
    };
    // Three players meet online only.
    static constexpr Match matches[] = {{data::GameMode::CpuGame, data::MahjongType::Tompu},
                                        {data::GameMode::CpuGame, data::MahjongType::Hanchan},
                                        {data::GameMode::GetsureiKai, data::MahjongType::Tompu},
                                        {data::GameMode::GetsureiKai, data::MahjongType::Hanchan},
                                        {data::GameMode::FreeGame, data::MahjongType::Tompu},
                                        {data::GameMode::FreeGame, data::MahjongType::Hanchan},
                                        {data::GameMode::FreeGame, data::MahjongType::SanmaHanchan}};

    DiaryDebug(data::Store& saved, engine::Random dice) : store(saved), random(dice) {}

    void ClickYakuman();
    void ClickKazoeYakuman();
    void ClickYakumanAll();
    void ClickKazoeYakumanAll();
    void ClickGameCount(Match match);

private:
    Match AnyMatch();

    data::Store& store;
    engine::Random random;
};

}  // namespace records
