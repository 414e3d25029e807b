#pragma once

#include "engine/object.h"

namespace app {

// As SaveData::accountDeleteRequest and the server count them. Nothing leads back to the first.
enum DeleteState { NotRequested, DeleteRequested, DeleteCompleted };

// Warns, and then asks the server to delete the account.
void AskForDeletion(engine::Actor& by);

// Where every start ends from then on.
void BuildAccountRemove(engine::Object& scene);

}  // namespace app
