#include <gtest/gtest.h>

#include "engine/stage.h"
#include "engine/window.h"
#include "support/hidden_display.h"

#include <X11/Xlib.h>  // last, for its macros have everyday names

namespace engine {

TEST(Desktop, MayKeepTheWindowAsItIsWhenALayoutIsChosen) {
    const HiddenDisplay display;
    if (display.name.empty()) GTEST_SKIP() << "Xvfb is not installed";
    setenv("SDL_VIDEODRIVER", "x11", 1);
    setenv("DISPLAY", (":" + display.name).c_str(), 1);
    Stage stage;
    Window window(stage, "test", 800, 450);
    const Point size = stage.WindowSize();

    Display* desktop = XOpenDisplay(nullptr);
    ASSERT_TRUE(desktop);
    XSelectInput(desktop, DefaultRootWindow(desktop), SubstructureRedirectMask);
    XSync(desktop, False);
    stage.ForceLayout(Stage::Layout::Portrait);
    XEvent asked, answer{};
    XNextEvent(desktop, &asked);
    ASSERT_EQ(asked.type, ConfigureRequest);
    answer.xconfigure.type = ConfigureNotify;
    answer.xconfigure.window = asked.xconfigurerequest.window;
    answer.xconfigure.width = int(size.x);
    answer.xconfigure.height = int(size.y);
    XSendEvent(desktop, answer.xconfigure.window, False, StructureNotifyMask, &answer);
    XFlush(desktop);
    while (stage.WindowSize() != size) window.Frame();
    XCloseDisplay(desktop);
}

}  // namespace engine
