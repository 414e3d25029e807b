/*
 * Declares the single call that joins the economy to a stage.
 */
#pragma once

namespace engine {
class Stage;
}

namespace economy {

void Plug(engine::Stage& stage);

}  // namespace economy
