#pragma once
#include <filesystem>
#include <optional>
#include <string>

#include "data/store.h"
#include "engine/object.h"

namespace ui {

// What lasts as long as the game and every screen may ask for: stage.Shared<MainManager>()
// With it start the parts that nobody has to call: frame rate, orientation, the light under a touch.
class MainManager : public engine::Component {
public:
    std::filesystem::path dataFolder;  // set before the first use of the store
    data::Store& Store();

    void SetUpFrameRate();  // to the player's choice

    // "3日", or "01:02:05" within the last day.
    static std::string GetRestTimeString(float restTime);

protected:
    void OnStart() override;

private:
    std::optional<data::Store> store;
};

data::Store& StoreOf(const engine::Actor& actor);
inline data::SaveData& SaveDataOf(const engine::Actor& actor) { return StoreOf(actor).saveData; }

}  // namespace ui
