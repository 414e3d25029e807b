#include "economy/plug.h"

#include "economy/plug_shops.h"

namespace economy {

void Plug(engine::Stage& stage) { PlugShops(stage); }

}  // namespace economy
