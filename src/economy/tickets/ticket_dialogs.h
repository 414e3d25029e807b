#pragma once

namespace engine {
class Actor;
class Object;
}  // namespace engine
namespace ui {
class Dialog;
}

namespace economy {

// Tells of the pieces and coins that have come, and leads to the exchange.
ui::Dialog& ShowTicketDialog(engine::Object& layer, int pieces, int coins);

// The exchange of pieces for tickets. It needs both the tournament's state and the ticket record, and asks for them.
void OpenConvertDialog(engine::Actor& by);

}  // namespace economy
