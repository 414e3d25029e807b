#include "online/plug.h"

#include "engine/stage.h"
#include "online/session.h"

namespace online {

void Plug(engine::Stage& stage) { stage.Shared<Session>(); }

}  // namespace online
