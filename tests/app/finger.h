#pragma once

#include <functional>
#include <string>

#include "engine/stage.h"
#include "engine/widgets.h"
#include "support/sight.h"
#include "table/flow/eager_seat.h"
#include "table/view/game_table.h"
#include "table/view/meld_chooser.h"
#include "table/view/user_side.h"

namespace app {

// Plays the game through touches alone: it sees what a player sees, and decides like an EagerSeat.
class Finger {
public:
    explicit Finger(engine::Stage& s) : stage(s) {}

    // Touches at most one thing.
    void Act() {
        using namespace table;
        for (const char* name : {"next", "対局を終える", "takeReward"})
            if (Press(name)) return;
        GameTable* view = stage.Scene().Get<GameTable>();
        if (!view || !view->Hand()) return;
        Player* user = view->Controls().User();
        if (!user || view->Hand()->KyokuEnd()) return;
        const EagerHead head{*user};
        auto& chooser = stage.Scene().Need<MeldChooser>("mentsuSelect");
        if (chooser.IsActive()) {
            const auto wanted = head.Mentsu(chooser.List()).HaiList();
            const auto shown = chooser.Chosen().HaiList();
            if (std::ranges::equal(wanted, shown))
                Press("mentsuDecide");
            else
                Touch(chooser.TileOf(*wanted[looked++ % wanted.size()]));
        } else if (Object* buttons = &stage.Scene().Need("nakiButtons"); !buttons->Children().empty()) {
            const rules::NakiType answer = head.Answer();
            PressCall(*buttons, answer);
        } else if (user->PlayerDahaiActive() && user->GetDaHaiSelectState() &&
                   view->Hand()->match.currentPlayer == user && (!user->reach || user->ThisTurnReach())) {
            // While tiles slide, another one may lie where this one is.
            const HandTile* tile = view->UserHand().Find(*head.DaHai());
            if (view->UserHand().IsStill()) Touch(const_cast<HandTile*>(tile));
        }
    }

    // By its name, or by the words on a button. Both refuse what is off the canvas or covered, and scroll if need be.
    bool Press(std::string_view word) { return Touch(sight::FindReachable(stage, word)); }
    bool Touch(engine::Object* object) {
        const std::optional<engine::Point> at = object ? sight::Reach(*object) : std::nullopt;
        if (at) click(*at);
        return at.has_value();
    }

    // How a touch reaches the game. Like a real one it lasts some frames, in which the screen lives on under it.
    std::function<void(engine::Point)> click = [this](engine::Point at) {
        stage.PointerDown(at);
        for (int frame = 0; frame < 3; frame++) stage.Step();
        stage.PointerUp(at);
    };

private:
    using Object = engine::Object;
    void PressCall(Object& buttons, rules::NakiType answer) {
        const std::string name = table::UserSide::ButtonName(answer);
        for (const auto& button : buttons.Children())
            if (button->name == name && !button->inert) {
                Touch(button.get());
                return;
            }
    }
    engine::Stage& stage;
    std::size_t looked = 0;
};

}  // namespace app
