#include "table/view/current_match.h"

#include "engine/stage.h"
#include "ui/main_manager.h"

namespace table {

TableServices& CurrentMatch::Services() {
    engine::Stage& stage = GetStage();
    if (!services) services.emplace(stage.clock, stage.Shared<ui::MainManager>().Store(), stage.random.Derive("table"));
    return *services;
}

}  // namespace table
