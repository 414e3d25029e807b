#pragma once

#include <optional>

#include "engine/object.h"
#include "ui/title.h"

namespace online {

class Session;

// The title's entry to online play, for one visit. While the title shows: scene.Get<OnlineTitleManager>()
class OnlineTitleManager : public engine::Component {
public:
    explicit OnlineTitleManager(ui::Title& of);

    void SetUp();  // once the player has an id
    void TryOnlineHome();
    void TryOnlineHomeFromShop();  // the home then opens its shop

protected:
    void OnCreated() override;

private:
    engine::Routine Load();
    void ShowState();
    engine::Routine Gate();
    engine::Task<std::optional<bool>> HasMatchEnded();  // the one that was left
    void OpenRestore();
    engine::Routine OnlineHome();
    bool HasSavedRoom() const;

    ui::Title& title;
    Session& session;
    engine::Started entering;
    engine::Weak<engine::Object> restoreDialog;
    bool restoreOffered = false;
    bool atOnce = true;  // nothing has failed or been pressed yet: what opens by itself need not wait
};

}  // namespace online
