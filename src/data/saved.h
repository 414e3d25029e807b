#pragma once

#include <filesystem>
#include <string>
#include <utility>

namespace engine {
class Preferences;
}

namespace data {

// When a value that was set is safe.
enum class Commit {
    Frame,   // with everything else that the frame has changed: a crash leaves all of it or nothing
    Synced,  // before the game goes on, and all that was set before it
};

// One stored value: its key and its default. Reads and writes like a variable.
template <class T>
class Saved {
public:
    Saved(engine::Preferences& store, const char* key, T fallback, Commit commit = Commit::Frame)
        : store(store), key(key), fallback(std::move(fallback)), commit(commit) {}
    // While nothing is stored, the value of another key holds.
    Saved(engine::Preferences& store, const char* key, const Saved<int>& companion)
        : store(store), key(key), fallback(), companion(&companion) {}
    Saved(const Saved&) = delete;

    T Get() const;
    operator T() const { return Get(); }
    void operator=(const T& value) { Set(value, commit); }
    void Set(const T& value, Commit when);

private:
    engine::Preferences& store;
    const char* key;
    T fallback;
    const Saved<int>* companion = nullptr;
    Commit commit = Commit::Frame;
};

extern template class Saved<int>;
extern template class Saved<bool>;
extern template class Saved<float>;
extern template class Saved<std::string>;

// A number of which only the nearest whole one is kept.
class SavedRounded : public Saved<float> {
public:
    using Saved::Saved;
    void operator=(float value);
};

// Things seen once, told apart by a number.
class SavedMarks {
public:
    SavedMarks(engine::Preferences& store, const char* prefix) : store(store), prefix(prefix) {}
    bool Has(int number) const;
    void Set(int number);

private:
    engine::Preferences& store;
    const char* prefix;
};

// A text that nobody else may read. It lies apart from the preferences, in a file of its own.
class SavedSecret {
public:
    // Without a folder it is forgotten at exit.
    SavedSecret(engine::Preferences& store, const std::filesystem::path& folder, const char* key);
    const std::string& Get() const { return secret; }
    void operator=(const std::string& value) { Set(value); }

private:
    bool Set(const std::string& value);

    std::string file, secret;
};

}  // namespace data
