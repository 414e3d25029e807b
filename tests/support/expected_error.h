#pragma once

#include <atomic>
#include <string>

#include "engine/log.h"

// While it lives, errors that hold these words do not fail the test. All others still do.
class ExpectedError {
public:
    explicit ExpectedError(std::string words) {
        before = engine::SetLogSink([this, words](engine::Level level, std::string_view line) {
            if (level == engine::Level::Error && line.find(words) != line.npos)
                count++;
            else if (before)
                before(level, line);
        });
    }
    ~ExpectedError() { engine::SetLogSink(before); }
    ExpectedError(const ExpectedError&) = delete;

    int Count() const { return count; }

private:
    engine::LogSink before;
    std::atomic<int> count = 0;
};
