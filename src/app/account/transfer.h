#pragma once

#include "engine/object.h"
#include "wire/account.h"

// The move to another device: the old one issues a code, the new one takes it.
namespace app {

void Issue(engine::Actor& by);
void OpenInheritance(engine::Actor& by);

// The dialogs that these two lead to.
void ShowTransferCode(engine::Actor& by, const wire::DeviceChangeJson& code);
void ShowTransferInput(engine::Actor& by);

}  // namespace app
