#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <variant>

namespace engine {

// Saved values under text keys. The reader brings the default, also for a value of another kind.
// This one lives in memory only; OpenPreferences gives one that is kept on disk.
class Preferences {
public:
    virtual ~Preferences() = default;

    int GetInt(std::string_view key, int otherwise = 0) const { return Get(key, std::int32_t(otherwise)); }
    float GetFloat(std::string_view key, float otherwise = 0) const { return Get(key, otherwise); }
    std::string GetString(std::string_view key, std::string_view otherwise = "") const {
        return Get(key, std::string(otherwise));
    }
    void SetInt(std::string_view key, int value) { Set(key, std::int32_t(value)); }
    void SetFloat(std::string_view key, float value) { Set(key, value); }
    void SetString(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
    bool Has(std::string_view key) const { return values.contains(key); }
    void Delete(std::string_view key);
    void DeleteAll();

    // Changes reach the disk together, once a frame; what the disk refuses is tried again. Whoever must not lose them
    // flushes: true once all that has been set is safe from a power cut. Tidy does slow housekeeping, at moments when
    // nobody sees a short pause.
    virtual void Save() {}
    virtual bool Flush() { return true; }
    virtual void Tidy() {}

    // How the disk does now. Whoever tells the player remembers what has been told.
    bool IsFailing() const { return failing; }  // it refuses what is set

    // What has become of the values that were saved before this start.
    enum class Past {
        Known,
        Damaged,   // the game began without them
        Unread,    // the file could not be opened, and may hold what nobody here knows
        Readable,  // as Unread, but the next start can open it; this one leaves it alone
    };
    Past GetPast() const { return past; }

protected:
    bool failing = false;
    Past past = Past::Known;
    using Stored = std::variant<std::int32_t, float, std::string>;
    using Values = std::map<std::string, Stored, std::less<>>;
    virtual void Changed(const std::string& /*key*/) {}
    Values values;

private:
    template <class T>
    T Get(std::string_view key, T otherwise) const {
        const auto found = values.find(key);
        const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
        if (value) return *value;
        return otherwise;
    }
    void Set(std::string_view key, Stored value);
};

// A store on disk, for one game at a time.
struct OpenedPreferences {
    std::unique_ptr<Preferences> preferences;  // null when another game uses the store
    std::string notice;                        // for the error stream: what is wrong, or empty
};
OpenedPreferences OpenPreferences(const std::string& file);

// Where a program keeps its data; made if it is missing.
std::string DataFolder(std::string_view program);

}  // namespace engine
