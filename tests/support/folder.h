#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

// A fresh folder that goes with its test.
class TestFolder {
public:
    TestFolder() {
        // SQLite opens files by their real path, and FailingDisk knows them by that.
        std::string name = (canonical(std::filesystem::temp_directory_path()) / "test-XXXXXX").string();
        path = mkdtemp(name.data());
    }
    ~TestFolder() { std::filesystem::remove_all(path); }
    TestFolder(const TestFolder&) = delete;
    std::string operator/(std::string_view file) const { return (path / file).string(); }

private:
    std::filesystem::path path;
};
