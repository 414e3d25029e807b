#pragma once

#include <fcntl.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <array>
#include <cerrno>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// What a power cut would leave of the files. What a failed sync has dropped is not written by a later one.
struct PowerCut {
    struct Change {
        std::size_t at;
        std::string bytes;  // none: the file ends there
    };
    std::map<std::string, std::string> files;
    std::map<std::string, std::vector<Change>> unsynced;

    void Sync(const std::string& path, bool works) {
        std::string& file = files[path];
        for (const auto& [at, bytes] : std::exchange(unsynced[path], {})) {
            if (!works && !bytes.empty()) continue;
            file.resize(bytes.empty() ? at : std::max(file.size(), at + bytes.size()));
            file.replace(at, bytes.size(), bytes);
        }
    }
};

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
    PowerCut* powerCut = nullptr;

    static std::string PathOf(int file) {
        std::error_code ignored;
        return std::filesystem::read_symlink("/proc/self/fd/" + std::to_string(file), ignored);
    }
    bool Fails(int file, Operation now) {
        if (files.empty() || !PathOf(file).starts_with(files)) return false;
        const int number = ++operations[now];
        return now == operation && first > 0 && (number == first || (lasts && number > first));
    }
    // The bytes that it takes or gives at once; none: it refuses.
    std::size_t Size(int file, Operation now, std::size_t size) {
        if (!Fails(file, now)) return size;
        errno = error;
        return error ? 0 : (size + 1) / 2;
    }
    void Changes(int file, off64_t at, std::string_view bytes) const {
        if (powerCut) powerCut->unsynced[PathOf(file)].push_back({std::size_t(at), std::string(bytes)});
    }
    int Syncs(int file, long call) {
        const bool works = Size(file, Sync, 1) > 0;
        if (powerCut) powerCut->Sync(PathOf(file), works);
        if (!works) return -1;
        return powerCut ? 0 : int(syscall(call, file));  // a test of thousands need not wait for a real one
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
    if (size == 0) return -1;
    failingDisk.Changes(file, to, {static_cast<const char*>(bytes), size});
    return syscall(SYS_pwrite64, file, bytes, size, to);
}
int fdatasync(int file) { return failingDisk.Syncs(file, SYS_fdatasync); }
int fsync(int file) { return failingDisk.Syncs(file, SYS_fsync); }
int ftruncate64(int file, off64_t size) noexcept {
    if (failingDisk.Size(file, FailingDisk::Truncate, 1) == 0) return -1;
    failingDisk.Changes(file, size, "");
    return int(syscall(SYS_ftruncate, file, size));
}
}
