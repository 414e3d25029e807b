#pragma once

#include "engine/routine.h"
#include "engine/weak.h"

namespace engine {

// The same callback, but it does nothing once its owner has gone, or if it is empty.
template <class... Args>
std::function<void(Args...)> WhileThere(const Tracked& owner, std::function<void(Args...)> callback) {
    return [there = Weak(owner), callback = std::move(callback)](Args... args) {
        if (there && callback) callback(std::forward<Args>(args)...);
    };
}

// co_await Gone(dialog);
inline auto Gone(Weak<const Tracked> awaited) {
    return Until([awaited] { return !awaited; });
}

}  // namespace engine
