#pragma once

#include <functional>
#include <vector>

#include "engine/object.h"
#include "table/flow/table_services.h"

namespace table {

// How a player plays, as a chart of five axes; the period before lies behind it.
class AnalysisFrame : public engine::Object {
public:
    AnalysisFrame(int position, const PlayStyle& s);
    void Draw(engine::Painter& painter) override;

private:
    PlayStyle style;
    bool isUser;
};

// Shows the players' styles, each at its seat, and calls `finish` when they go; at once if nobody has one.
void ShowAnalysis(engine::Object& layer, const std::vector<PlayerBase*>& players, const std::vector<PlayStyle>& styles,
                  std::function<void()> finish);

}  // namespace table
