#pragma once

#include <functional>
#include <string_view>

#include "engine/object.h"

// What the simulated networks show: adverts for things that do not exist, each marked as a simulation.
namespace services {

engine::Object& AddBannerAdvert(engine::Object& parent, std::string_view network, bool right,
                                std::function<void()> clicked);
void AddFullScreenAdvert(engine::Object& parent, std::string_view network, std::function<void()> closed);
// Counts down. It can be closed at any moment, and was watched if the count had reached its end.
void AddVideoAdvert(engine::Object& parent, std::string_view network, int seconds,
                    std::function<void(bool watched)> closed);

}  // namespace services
