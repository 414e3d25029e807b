#pragma once

#include "engine/layout.h"

namespace ui {
class ChoiceBar;
}

namespace records {

class FigureTile;
class RankChart;

// The last ten matches of each kind, and their averages.
class GraphPanel : public engine::Column {
public:
    GraphPanel();
    GraphPanel(const GraphPanel&) = delete;

protected:
    void OnCreated() override;
    void OnShown() override { UpdateGrapth(); }

private:
    void AddLegend(engine::Row& row);
    void UpdateGrapth();
    void OpenHelp();
    void OpenDeleteDialog();
    void OpenDebugDialog();

    ui::ChoiceBar *tabButton, *battleModeButton;
    FigureTile *rankAve, *pointAve;
    RankChart* chart;
    engine::Object *nonData, *debugButton;
};

}  // namespace records
