#pragma once

namespace data {
class SaveData;
}

namespace app {

// What is done once for each version of the program. A player who starts for the first time gets the marks, the aids
// and the rich effects; those who have played before keep their own choice.
void RunVersionActions(data::SaveData& saved);

}  // namespace app
