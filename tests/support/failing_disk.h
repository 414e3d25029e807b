#pragma once

#include <fcntl.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <array>
#include <cerrno>
#include <filesystem>
#include <string>

// What the disk does to the files of the saved data: a function that a program has itself goes before the one of the C
// library, also for SQLite. Only the thread that sets a fault meets it.
struct FailingDisk {
    enum Operation { Read, Write, Sync, Truncate };

    std::string files;                // the start of their path; empty: it never fails
    std::array<int, 4> operations{};  // what they have seen so far
    Operation operation{};
    int first = 0;       // the number of the operation that fails; 0: none does
    bool lasts = false;  // and all after it
    int error = EIO;     // 0: half of it is done

    bool Fails(int file, Operation now) {
        if (files.empty()) return false;
        std::error_code ignored;
        const std::string path = std::filesystem::read_symlink("/proc/self/fd/" + std::to_string(file), ignored);
        if (!path.starts_with(files)) return false;
        const int number = ++operations[now];
        return now == operation && first > 0 && (number == first || (lasts && number > first));
    }
    // The bytes that it takes or gives at once; none: it refuses.
    std::size_t Size(int file, Operation now, std::size_t size) {
        if (!Fails(file, now)) return size;
        errno = error;
        return error ? 0 : (size + 1) / 2;
    }
};
inline thread_local FailingDisk failingDisk;

extern "C" {
ssize_t pread64(int file, void* to, size_t size, off64_t from) {
    size = failingDisk.Size(file, FailingDisk::Read, size);
    return size ? syscall(SYS_pread64, file, to, size, from) : -1;
}
ssize_t pwrite64(int file, const void* bytes, size_t size, off64_t to) {
    size = failingDisk.Size(file, FailingDisk::Write, size);
    return size ? syscall(SYS_pwrite64, file, bytes, size, to) : -1;
}
int fdatasync(int file) {
    return failingDisk.Size(file, FailingDisk::Sync, 1) ? int(syscall(SYS_fdatasync, file)) : -1;
}
int fsync(int file) { return failingDisk.Size(file, FailingDisk::Sync, 1) ? int(syscall(SYS_fsync, file)) : -1; }
int ftruncate64(int file, off64_t size) noexcept {
    return failingDisk.Size(file, FailingDisk::Truncate, 1) ? int(syscall(SYS_ftruncate, file, size)) : -1;
}
}
