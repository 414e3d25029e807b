#pragma once

namespace engine {
class Stage;
}

// Adverts, analytics and prompts. The SDKs of outside vendors are simulated, and with the defaults nothing shows.
namespace services {

void Plug(engine::Stage& stage);

}  // namespace services
