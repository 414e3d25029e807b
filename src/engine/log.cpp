#include "engine/log.h"

#include <atomic>
#include <cstdio>
#include <exception>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "engine/log_watch.h"

namespace engine {
namespace {

std::atomic<Level> lowestLevel = Level::Info;
std::mutex sinkLock;
LogSink currentSink;
thread_local std::vector<const LogSink*> watches;
thread_local bool watchesAreTold = false;

}  // namespace

void Log(Level level, std::string_view text) {
    if (level < lowestLevel) return;
    if (!std::exchange(watchesAreTold, true)) {
        for (const LogSink* watch : watches) (*watch)(level, text);
        watchesAreTold = false;
    }
    LogSink sink;
    {
        std::lock_guard hold(sinkLock);
        sink = currentSink;
    }
    if (sink) return sink(level, text);
    constexpr const char* names[] = {"debug", "info", "warning", "error"};
    std::fprintf(stderr, "%s: %.*s\n", names[int(level)], int(text.size()), text.data());
}

LogWatch::LogWatch(LogSink hear) : sink(std::move(hear)) { watches.push_back(&sink); }
LogWatch::~LogWatch() { std::erase(watches, &sink); }

void SetLogLevel(Level lowest) { lowestLevel = lowest; }

LogSink SetLogSink(LogSink sink) {
    std::lock_guard hold(sinkLock);
    return std::exchange(currentSink, std::move(sink));
}

void LogException(std::string_view whatEnded) {
    std::string line(whatEnded);
    try {
        throw;
    } catch (const std::exception& error) {
        line.append(": ").append(error.what());
    } catch (...) {
        line += ": unknown exception";
    }
    LogError(line);
}

}  // namespace engine
