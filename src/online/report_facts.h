#pragma once

namespace engine {
class Stage;
}

namespace online {

// Lets a defect report of an online match tell of its room, its rule and its log.
void PlugReportFacts(engine::Stage& stage);

}  // namespace online
