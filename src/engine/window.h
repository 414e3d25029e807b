#pragma once
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Painter;
class Stage;

// What the desktop and its volume control call the program, and the name of its .desktop file. Comes before all else
// that talks to either.
void NameProgram(const std::string& name, const std::string& desktopFile);

// Shows a stage on the desktop: hands it what players do, steps its time, and shows what changed.
class Window {
public:
    // icon is a picture of the assets. Throws what to tell the player if there is no display.
    Window(Stage& stage, const std::string& title, int width, int height, std::string_view icon = "");
    ~Window();

    void Run();    // until the stage has quit
    void Frame();  // one of them, without the pause after it
    const Painter& GetPainter() const;

private:
    struct Inside;
    std::unique_ptr<Inside> in;
};

}  // namespace engine
