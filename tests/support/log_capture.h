#pragma once

#include <string>

#include "engine/log.h"

// Takes the log for as long as it lives.
class LogCapture {
public:
    LogCapture() {
        engine::SetLogSink([this](engine::Level level, std::string_view line) {
            if (level == engine::Level::Error) errors.append(line).append("\n");
        });
    }
    ~LogCapture() { engine::SetLogSink({}); }
    LogCapture(const LogCapture&) = delete;

    const std::string& Errors() const { return errors; }

private:
    std::string errors;
};
