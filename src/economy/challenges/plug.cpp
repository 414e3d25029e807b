#include "economy/challenges/plug.h"

#include "economy/challenges/challenge_window.h"
#include "engine/stage.h"
#include "online/home/home.h"
#include "ui/dialog.h"

namespace economy {
namespace {

using namespace engine;
using online::Home;

// The challenges during one visit of the online home.
class ChallengeManager : public Component {
public:
    ChallengeManager(Home& of, HeldChallenges& sets)
        : home(of), held(sets), look(home.Offer(Home::Challenges, [this] { Start(Open()); })) {}

    void Load(online::HomePlugs::Done finish) {
        dailyChallengeCompletedContaion = held.HasCleared(Period::Daily);
        held.Load(std::move(finish));
    }

    void DailyChangeCheck() {
        if (!held.IsLoaded()) return;
        const auto hasNews = [this](Period period) { return held.Of(period)->IsRenewed() || held.HasCleared(period); };
        if (!hasNews(Period::Daily) && !hasNews(Period::Weekly)) return;
        if (held.Of(Period::Daily)->IsRenewed() && std::exchange(dailyChallengeCompletedContaion, false))
            home.InTurn([this] {
                ui::TempDialog::Open(*this, "", "日付が変わったため、\nデイリーチャレンジが更新されました。");
            });
        home.InTurn([this] { Start(Open()); });
    }

protected:
    void OnFrame() override { look.attention = held.HasCleared(Period::Daily) || held.HasCleared(Period::Weekly); }

private:
    Routine Open() {
        if (!held.IsLoaded() || window) co_return;
        const online::HomePlugs::Step load = [this](Actor&, auto done) { held.Load(std::move(done)); };
        if (std::exchange(openWithLoad, true) && !co_await online::TakeStep(*this, load))
            ui::TempDialog::Open(*this, "", ui::ConnectionFailed);
        else
            window = GetStage().Scene().Add<ChallengeWindow>(held);
    }

    Home& home;
    HeldChallenges& held;
    Home::Look& look;
    Weak<ChallengeWindow> window;
    bool openWithLoad = false;                     // the first opening shows what the home has just loaded
    bool dailyChallengeCompletedContaion = false;  // before that load
};

ChallengeManager& ManagerOf(const Actor& home) { return *home.GetStage().Scene().Get<ChallengeManager>(); }

}  // namespace

void PlugChallenges(Stage& stage) {
    auto& held = stage.Shared<HeldChallenges>();
    auto& plugs = stage.Shared<online::HomePlugs>();
    plugs.opened.Subscribe(held, [&held](Home& home) { home.GetObject().Attach<ChallengeManager>(home, held); });
    plugs.loadChallenges = [](Actor& home, auto finish) { ManagerOf(home).Load(std::move(finish)); };
    plugs.dailyChangeCheck.Subscribe(held, [](Home& home) { ManagerOf(home).DailyChangeCheck(); });
    plugs.rankedMatchStarts.Subscribe(held, [&held](bool lastWasAbandoned) { held.MatchStarts(lastWasAbandoned); });
}

}  // namespace economy
