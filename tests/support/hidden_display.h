#pragma once

#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <string>

// A display that nobody looks at.
class HiddenDisplay {
public:
    HiddenDisplay() {
        int ends[2];
        if (pipe(ends) != 0) return;
        process = fork();
        if (process == 0) {
            prctl(PR_SET_PDEATHSIG, SIGTERM);  // a test that crashes must not leave it behind
            if (!freopen("/dev/null", "w", stderr)) _exit(1);
            const std::string number = std::to_string(ends[1]);
            execlp("Xvfb", "Xvfb", "-displayfd", number.c_str(), "-screen", "0", "1000x1000x24", nullptr);
            _exit(1);
        }
        close(ends[1]);
        for (char c; read(ends[0], &c, 1) == 1 && c != '\n';) name += c;
        close(ends[0]);
    }
    ~HiddenDisplay() {
        kill(process, SIGTERM);
        waitpid(process, nullptr, 0);
    }
    std::string name;

private:
    pid_t process;
};
