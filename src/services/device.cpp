#include "services/device.h"

#include <fmt/format.h>

#include "engine/stage.h"

namespace services {

std::string Device::Identifier() {
    constexpr std::string_view Key = "DeviceUniqueIdentifierSave";
    engine::Preferences& store = *GetStage().preferences;
    // Not from the stage's dice, which may be seeded.
    const auto roll = [] { return engine::Random::FromSystem().Next(); };
    if (store.GetString(Key).empty()) store.SetString(Key, fmt::format("{:016x}{:016x}", roll(), roll()));
    return store.GetString(Key);
}

}  // namespace services
