#pragma once

#include <optional>

#include "engine/widgets.h"
#include "guide/lessons/tutorial_flow_root.h"
#include "table/view/game.h"

namespace guide {

class PageBox;
class Spotlight;
class Tutorials;

// A lesson at the table: shows its steps, and has its ways out.
class TutorialManager : public engine::Component {
public:
    explicit TutorialManager(table::Game& g);

    const TutorialFlowRoot& Flow() const { return *flow; }

    void NextTutorial();
    void EndTutorial();
    void ReturnSetting();
    void TutorialSkip();
    void RightNowPlay();

protected:
    void OnCreated() override;
    void OnLateFrame() override;
    void OnDestroyed() override { flow.reset(); }  // before the next lesson plugs itself in

private:
    void ShowStep(const TutorialFlow& step);
    void Tapped();
    void AskToSkip();
    table::Ways EndWays();
    void MakeWizardDue();
    void Leave(data::SceneName scene);

    table::Game& game;
    Tutorials& tutorials;
    std::optional<TutorialFlowRoot> flow;
    Spotlight* spotlight;
    PageBox* box;
    engine::Panel* help;
    engine::Row* running;  // says that the hand goes on by itself
    engine::Text* runningText;
    int shownPage = -1;
    double shownSince = 0, lastShown = 0;  // real time
};

}  // namespace guide
