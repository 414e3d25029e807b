#include "engine/workers.h"

#include <algorithm>

namespace engine {

Workers::~Workers() {
    {
        std::lock_guard lock(mutex);
        quit = true;
    }
    wake.notify_all();
    for (std::thread& thread : threads) thread.join();
}

void Workers::Run(int count, const std::function<void(int)>& piece) {
    constexpr int WorthWaking = 12;
    if (count < WorthWaking) {
        for (int i = 0; i < count; i++) piece(i);
        return;
    }
    if (threads.empty()) {
        const int helpers = std::clamp(int(std::thread::hardware_concurrency()) - 1, 0, 3);
        for (int i = 0; i < helpers; i++) threads.emplace_back([this] { Work(); });
    }
    {
        std::lock_guard lock(mutex);
        job = &piece;
        pieces = count;
        next = 0;
        busy = int(threads.size());
        round++;
    }
    wake.notify_all();
    TakePieces();
    std::unique_lock lock(mutex);
    done.wait(lock, [this] { return busy == 0; });
}

void Workers::Work() {
    for (int seen = 0;;) {
        {
            std::unique_lock lock(mutex);
            wake.wait(lock, [&] { return quit || round != seen; });
            if (quit) return;
            seen = round;
        }
        TakePieces();
        std::lock_guard lock(mutex);
        if (--busy == 0) done.notify_one();
    }
}

void Workers::TakePieces() {
    for (int i; (i = next++) < pieces;) (*job)(i);
}

}  // namespace engine
