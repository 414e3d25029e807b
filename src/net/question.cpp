#include "net/question.h"

#include <algorithm>

#include "engine/stage.h"
#include "net/client.h"

namespace net {

using namespace engine;

void Question::Ask() {
    answered = false;
    wanted = true;
    if (!pursuing) pursuing = owner.Start(Pursue());
}

Task<bool> Question::Answer() {
    if (answered) co_return true;
    const int before = attempts;
    Ask();
    co_await Until([this, before] { return attempts > before; });
    co_return answered;
}

// A server that stays away is left in peace, more and more.
Routine Question::Pursue() {
    constexpr double ShortestPause = 5, LongestPause = 20;  // seconds
    auto& client = owner.GetStage().Shared<Client>();
    for (double pause = ShortestPause;; pause = std::min(2 * pause, LongestPause)) {
        answered = co_await Called<bool>(asking);
        attempts++;
        if (answered) co_return;
        wanted = false;
        const double asked = client.GetClock().Real();
        // Not at once: two questions whose answers are of no use would wake each other for ever.
        const Subscription listening = client.succeeded.Subscribe(
            [this, &client, asked] { wanted |= client.GetClock().Real() >= asked + ShortestPause; });
        double due = asked + pause;
        co_await Until([this, &client, &due] {
            if (wanted || client.GetClock().Real() < due) return wanted;
            due += ShortestPause;
            return client.IsReachable();
        });
    }
}

}  // namespace net
