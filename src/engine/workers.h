#pragma once
#include <atomic>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

// Shares work that falls into equal, independent pieces among a few threads. They start with the first large job.
class Workers {
public:
    Workers() = default;
    ~Workers();
    // Calls piece(0) to piece(count - 1), in any order, and returns when all are done.
    void Run(int count, const std::function<void(int)>& piece);

private:
    void Work();
    void TakePieces();

    std::vector<std::thread> threads;
    std::mutex mutex;
    std::condition_variable wake, done;
    const std::function<void(int)>* job = nullptr;
    std::atomic<int> next = 0;
    int pieces = 0, round = 0, busy = 0;
    bool quit = false;
};

}  // namespace engine
