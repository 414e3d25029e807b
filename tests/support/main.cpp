// The start of every test program. The game goes on after an error and only logs it; a test does not.
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <ctime>

#include "engine/log.h"

namespace {

class ErrorsFail : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        engine::SetLogSink([](engine::Level level, std::string_view line) {
            if (level == engine::Level::Error)
                ADD_FAILURE() << "An error was logged that the test does not expect: " << line;
            else
                std::fprintf(stderr, "%.*s\n", int(line.size()), line.data());
        });
    }
};

}  // namespace

int main(int count, char** arguments) {
    // The tests' clocks start at a fixed moment, which must fall on the same day everywhere.
    setenv("TZ", "UTC0", 1);
    tzset();
    setenv("FC_LANG", "ja", 1);  // fonts have other names on a Japanese desktop
    testing::InitGoogleTest(&count, arguments);
    testing::UnitTest::GetInstance()->listeners().Append(new ErrorsFail);
    return RUN_ALL_TESTS();
}
