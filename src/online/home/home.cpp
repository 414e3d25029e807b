#include "online/home/home.h"

#include "ui/load_effect.h"

namespace online {

engine::Task<bool> TakeStep(engine::Actor& screen, const HomePlugs::Step& step) {
    co_return co_await ui::WhileLoading<bool>(screen, [&](auto done) { step(screen, done); });
}

}  // namespace online
