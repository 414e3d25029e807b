#pragma once

#include <functional>

#include "engine/object.h"

namespace economy {

// Keeps something up to date from its object's first moment on, in every frame: for countdowns and marks.
class Follower : public engine::Component {
public:
    explicit Follower(std::function<void()> bringUpToDate) : update(std::move(bringUpToDate)) {}

protected:
    void OnCreated() override { update(); }
    void OnFrame() override { update(); }

private:
    std::function<void()> update;
};

}  // namespace economy
