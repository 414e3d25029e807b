#pragma once

#include <functional>
#include <string_view>

// The log is the one thing that everything in a process shares. Any thread may write to it.
namespace engine {

enum class Level { Debug, Info, Warning, Error };

void Log(Level level, std::string_view text);
inline void LogDebug(std::string_view text) { Log(Level::Debug, text); }
inline void LogInfo(std::string_view text) { Log(Level::Info, text); }
inline void LogWarning(std::string_view text) { Log(Level::Warning, text); }
inline void LogError(std::string_view text) { Log(Level::Error, text); }

// Lines below this level are dropped. Starts at Info.
void SetLogLevel(Level lowest);

// Where lines go instead of the standard error stream; an empty function brings that back. Returns the one before.
using LogSink = std::function<void(Level, std::string_view)>;
LogSink SetLogSink(LogSink sink);

// Inside a catch block: writes what was thrown, after the words that say what it ended.
void LogException(std::string_view whatEnded);

// Runs a callback whose failure must not reach its caller.
template <class F>
void Guarded(std::string_view what, F&& callback) {
    try {
        callback();
    } catch (...) {
        LogException(what);
    }
}

}  // namespace engine
