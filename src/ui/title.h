#pragma once

#include <functional>
#include <string>

#include "engine/object.h"
#include "engine/signal.h"
#include "ui/scenes.h"

namespace ui {

// The title as the features see it, for one visit; ui::Shell hands it to them. It has a place for each entry, which
// stays empty until a feature offers it:
//     shell.titleOpened.Subscribe(shell, [](Title& title) { title.Offer(Title::Diary, SceneName::Diary); });
class Title : public engine::Component {
public:
    enum Entry { Online, Tournament, Replays, Records, Diary, Settings, Help, Shop, FreeVideo, Debug, Quit };

    // What an entry shows. It may change at any time.
    struct Look {
        engine::Value<bool> shown = false;
        engine::Value<bool> locked = false;     // dimmed, with a lock; a press still reaches the feature
        engine::Value<bool> attention = false;  // a mark that says: something new
        engine::Value<std::string> note;        // a short line, at Online, Tournament and FreeVideo
    };

    virtual Look& Offer(Entry entry, std::function<void()> pressed) = 0;
    Look& Offer(Entry entry, SceneName scene) {
        return Offer(entry, [this, scene] { SceneChenge(scene); });
    }
    virtual Look& LookOf(Entry entry) = 0;

    // Every way out of the title leads through one of these: a saved match is offered first, and lost if declined.
    // Where nothing is played it may also wait. Lessons leave it alone, and begin unasked.
    virtual void SceneChenge(SceneName scene) = 0;
    virtual void Leave(std::function<void()> go) = 0;

    virtual bool AskFirstQuestions() = 0;  // if they are due and switched on

    // What the entry of the tournament does. The title loads its state and keeps its look: see data::Tournament.
    virtual void TryGetsureiKaiHome() = 0;
};

}  // namespace ui
