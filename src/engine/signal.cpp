#include "engine/signal.h"

namespace engine {

void MainQueue::Post(std::function<void()> work) {
    std::lock_guard hold(lock);
    posted.push_back(std::move(work));
}

void MainQueue::Run() {
    std::vector<std::function<void()>> now;
    {
        std::lock_guard hold(lock);
        now.swap(posted);
    }
    for (const auto& work : now) Guarded("Work for the main thread failed", work);
}

}  // namespace engine
