#include "online/home/home.h"

#include "ui/load_effect.h"

namespace online {

engine::Task<bool> TakeStep(engine::Actor& screen, const HomePlugs::Step& step) {
    const ui::Loading loading(screen);
    co_return co_await engine::Called<bool>([&](auto done) { step(screen, done); });
}

}  // namespace online
