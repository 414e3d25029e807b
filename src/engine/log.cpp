#include "engine/log.h"

#include <atomic>
#include <cstdio>
#include <exception>
#include <mutex>
#include <string>
#include <utility>

namespace engine {
namespace {

std::atomic<Level> lowestLevel = Level::Info;
std::mutex sinkLock;
LogSink currentSink;

}  // namespace

void Log(Level level, std::string_view text) {
    if (level < lowestLevel) return;
    LogSink sink;
    {
        std::lock_guard hold(sinkLock);
        sink = currentSink;
    }
    if (sink) return sink(level, text);
    constexpr const char* names[] = {"debug", "info", "warning", "error"};
    std::fprintf(stderr, "%s: %.*s\n", names[int(level)], int(text.size()), text.data());
}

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
