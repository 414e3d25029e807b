#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "engine/log.h"

// What the main thread logs while this exists, in the place of the standard error stream.
class LogLines {
public:
    LogLines() {
        before = engine::SetLogSink([this](engine::Level, std::string_view line) { text.append(line) += '\n'; });
    }
    ~LogLines() { engine::SetLogSink(before); }
    LogLines(const LogLines&) = delete;

    bool Holds(std::string_view words) const { return text.find(words) != text.npos; }
    std::string Take() { return std::exchange(text, {}); }

private:
    std::string text;
    engine::LogSink before;
};
