#include "app/title/title_loading.h"

#include <algorithm>

#include "engine/animation.h"
#include "engine/stage.h"
#include "net/client.h"
#include "ui/theme.h"

namespace app {

using namespace engine;
namespace theme = ui::theme;

namespace {
constexpr double TimeOut = 5, AlphaTime = 0.5;
constexpr float Unnoticed = 0.2f;  // a wait so short is better not shown
}  // namespace

TitleLoading::TitleLoading() : Object("titleLoading") {
    Add<Panel>(BoxStyle::Plain(theme::veil));
    Column& middle = Add<Column>(0, Align::Centre);
    Column& plate = middle.Add<Column>(Width(260), StackStyle(theme::gap, Padding::Even(theme::wide), theme::panel));
    Row& words = plate.Add<Row>();
    words.Add<Text>(Grow(), theme::body.Left(), "読み込み中");
    progress = &words.Add<Text>(theme::number.In(theme::gold));
    gauge = &plate.Add<ui::Gauge>();
}

void TitleLoading::Begin() {
    SetActive(true);
    EndRoutines();  // it may still fade away
    touchable = true;
    alpha = 0;
    baseline = -1;
    Show(0);
    Start(Follow());
}

void TitleLoading::ConnectStart() { baseline = GetStage().Shared<net::Client>().ConnectNum(); }

Routine TitleLoading::Follow() {
    const auto& client = GetStage().Shared<net::Client>();
    for (float timer = 0; timer < TimeOut; timer += GetClock().GameDelta()) {
        co_await NextFrame();
        alpha = std::clamp((timer - Unnoticed) / theme::eased, 0.f, 1.f);
        if (baseline < 0) continue;
        if (client.ConnectNum() == 0) break;
        Show(std::max(0, 100 * (baseline - client.ConnectNum()) / std::max(baseline, 1)));
    }
    Show(100);
    touchable = false;
    if (alpha > 0) co_await Tween(AlphaTime, [this, from = alpha](float t) { alpha = from * (1 - t); }, ease::Linear);
    SetActive(false);
}

void TitleLoading::Show(int percent) {
    progress->text = std::to_string(percent) + "%";
    gauge->amount = float(percent) / 100;
}

}  // namespace app
