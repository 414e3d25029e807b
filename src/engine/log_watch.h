#pragma once

#include "engine/log.h"

namespace engine {

// While it exists it hears what its own thread logs, beside wherever that goes. What it logs itself it does not hear.
class LogWatch {
public:
    explicit LogWatch(LogSink hear);
    ~LogWatch();
    LogWatch(const LogWatch&) = delete;

private:
    LogSink sink;
};

}  // namespace engine
