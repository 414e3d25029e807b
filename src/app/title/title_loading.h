#pragma once

#include "engine/widgets.h"
#include "ui/labels.h"

namespace app {

// Keeps touches from the title until its requests are answered, five seconds at most, and tells how far they are.
class TitleLoading : public engine::Object {
public:
    TitleLoading();
    TitleLoading(const TitleLoading&) = delete;

    void ConnectStart() { connectStart = true; }  // the requests to wait for are under way

protected:
    void OnCreated() override { Start(Follow()); }

private:
    engine::Routine Follow();
    void Show(int percent);

    ui::Gauge* gauge;
    engine::Text* progress;
    bool connectStart = false;
};

}  // namespace app
