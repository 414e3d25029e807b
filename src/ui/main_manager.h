#pragma once
#include <filesystem>
#include <optional>
#include <string>

#include "data/scene_name.h"
#include "data/store.h"
#include "engine/object.h"

namespace ui {

// What lasts as long as the game and every screen may ask for: stage.Shared<MainManager>()
// With it start the parts that nobody has to call: frame rate, orientation, the light under a touch.
class MainManager : public engine::Component {
public:
    std::filesystem::path dataFolder;  // set before the first use of the store
    data::Store& Store();

    enum class Activation { None, Registered, LoggedIn };
    Activation initialActivation = Activation::None;  // what the server has answered to this start
    bool isRegister = false;                          // this start has asked for a new account

    // The server's clock, which no player can set. Nothing before the server has told the time.
    std::optional<data::DateTime> ServerTime() const;
    void SetServerTime(data::DateTime now);

    void SetUpFrameRate();  // to the player's choice
    void ApplySettings();   // sound, frame rate and orientation, after they were stored from elsewhere

    // Takes the place of a change that runs then. Dropped if another scene has come by that time.
    void WaitSceneChenge(data::SceneName scene, double gameSeconds);

    // "3日", or "01:02:05" within the last day.
    static std::string GetRestTimeString(float restTime);

protected:
    void OnStart() override;

private:
    struct LoginInfo {
        data::DateTime serverTime;
        double at;
    };
    std::optional<data::Store> store;
    std::optional<LoginInfo> loginInfo;
};

data::Store& StoreOf(const engine::Actor& actor);
inline data::SaveData& SaveDataOf(const engine::Actor& actor) { return StoreOf(actor).saveData; }

}  // namespace ui
