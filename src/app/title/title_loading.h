#pragma once

#include "engine/widgets.h"
#include "ui/labels.h"

namespace app {

// Keeps touches from the title until its requests are answered, five seconds at most, and tells how far they are.
class TitleLoading : public engine::Object {
public:
    TitleLoading();
    TitleLoading(const TitleLoading&) = delete;

    void ConnectStart();  // the requests to wait for are under way
    bool IsOver() const { return !touchable; }
    void Begin();  // once more

protected:
    void OnCreated() override { Begin(); }

private:
    engine::Routine Follow();
    void Show(int percent);

    ui::Gauge* gauge;
    engine::Text* progress;
    int baseline = -1;  // requests at the start; none before
};

}  // namespace app
