#pragma once

#include <optional>
#include <string>

#include "economy/pass/pass_record.h"
#include "engine/widgets.h"

namespace ui {
class Gauge;
}

namespace economy {

// What a gauge says at some number of points.
struct GaugeReading {
    enum State { ProgressNormal, OverNormal, AllComplete };
    State state = ProgressNormal;
    std::string progress = "-", nextLevel = "-";
    float fill = 0;
    bool goesOn = false;            // more points would show otherwise
    std::optional<int> nextItem{};  // the kind that the next additional level gives
};
// Only a gauge that has a place for the next reward follows the additional levels.
GaugeReading ReadGauge(const PassRecord& pass, double points, bool showsReward);

// The way to the next level of the held pass.
class BattlePassGauge : public engine::Row {
public:
    enum Extra { None, Notices, NextReward };
    explicit BattlePassGauge(Extra with = None);
    BattlePassGauge(const BattlePassGauge&) = delete;

    void SetUp(int fromRate, int toRate, float waitMax);
    void SetUp(int rate) { SetUp(rate, rate, 0); }
    void Select();  // the player has seen the large notice: the small one will do on this level

protected:
    void OnFrame() override;

private:
    void Step(float seconds);
    void AddNotices();
    void ShowNotices(bool waiting, int level);

    Extra extra;
    int from = 0, to = 0;
    float time = 0, duration = 0;
    bool running = false;

    ui::Gauge* gauge;
    engine::Text *caption, *nextLevelText;
    engine::Image *levelMark, *nextLevelRewardImage;
    engine::Object *noticeFilterObje = nullptr, *noticeObje = nullptr;
};

}  // namespace economy
