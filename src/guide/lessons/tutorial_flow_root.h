#pragma once

#include "guide/lessons/lessons.h"
#include "table/flow/table_services.h"

namespace engine {
class Preferences;
}
namespace table {
class MahjongManager;
}

namespace guide {

// How often the lesson has been seen to its last page.
int ViewCount(const engine::Preferences& preferences, int tutorialID);

// The course of one lesson, without a window: it holds the replay where the lesson has something to say, and goes from
// step to step. It is plugged into the match for as long as it lives.
class TutorialFlowRoot : public table::Lesson {
public:
    TutorialFlowRoot(table::TableServices& services, int tutorialID);
    ~TutorialFlowRoot() override;
    TutorialFlowRoot(const TutorialFlowRoot&) = delete;

    bool FlowWait(int paifuIndex) override;
    void FlowNext();                          // nothing while no step is shown
    void Watch(table::MahjongManager& hand);  // each frame: ends a step whose task the user has done

    const TutorialFlow* Shown() const { return tutorialFlowWait ? &steps[page] : nullptr; }
    int Page() const { return int(page); }

private:
    bool IndexJudge(int index) const;
    void OpenTutorialFlow(int index);
    void Show(std::size_t step);

    table::TableServices& services;
    table::Lesson* const before;
    const int tutorialID;
    const std::span<const TutorialFlow> steps;
    std::size_t page = 0;
    bool tutorialFlowWait = false;
    int endFlow = -1;           // the index of the last steps that were shown
    Speed speed = Speed::Keep;  // asked for, and not yet told to the hand
};

}  // namespace guide
