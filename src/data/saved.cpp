#include "data/saved.h"

#include <cmath>
#include <type_traits>

#include "engine/files.h"
#include "engine/log.h"
#include "engine/preferences.h"

namespace data {

template <class T>
T Saved<T>::Get() const {
    if constexpr (std::is_same_v<T, std::string>)
        return store.GetString(key, fallback);
    else if constexpr (std::is_same_v<T, float>)
        return store.GetFloat(key, fallback);
    else {
        const int otherwise = companion ? companion->Get() : int(fallback);
        const int value = store.GetInt(key, otherwise);
        if constexpr (std::is_same_v<T, bool>) return value == 1;
        return T(value);
    }
}

template <class T>
void Saved<T>::Set(const T& value, Commit when) {
    if constexpr (std::is_same_v<T, std::string>)
        store.SetString(key, value);
    else if constexpr (std::is_same_v<T, float>)
        store.SetFloat(key, value);
    else
        store.SetInt(key, int(value));
    if (when == Commit::Synced) store.Flush();
}

template class Saved<int>;
template class Saved<bool>;
template class Saved<float>;
template class Saved<std::string>;

void SavedRounded::operator=(float value) { Saved::operator=(std::nearbyint(value)); }

bool SavedMarks::Has(int number) const { return store.GetInt(prefix + std::to_string(number)) == 1; }

void SavedMarks::Set(int number) { store.SetInt(prefix + std::to_string(number), 1); }

SavedSecret::SavedSecret(engine::Preferences& store, const std::filesystem::path& folder, const char* key)
    : file(folder.empty() ? "" : folder / "credentials" / key), secret(engine::ReadFile(file)) {
    // Earlier builds kept it among the preferences.
    if (!file.empty() && store.Has(key) && Set(store.GetString(key))) store.Delete(key);
}

bool SavedSecret::Set(const std::string& value) {
    if (value == secret) return true;
    secret = value;
    if (file.empty() || engine::WritePrivateFile(file, secret)) return true;
    engine::LogError("Nothing could be written to " + file);
    return false;
}

}  // namespace data
