#pragma once

#include <signal.h>
#include <sys/resource.h>

// While it lives, no file of this process grows beyond so many bytes.
class FullDisk {
public:
    explicit FullDisk(rlim_t most = 0) {
        getrlimit(RLIMIT_FSIZE, &before);
        const rlimit full{most, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &before);
        signal(SIGXFSZ, handler);
    }
    FullDisk(const FullDisk&) = delete;

private:
    void (*handler)(int) = signal(SIGXFSZ, SIG_IGN);
    rlimit before{};
};
