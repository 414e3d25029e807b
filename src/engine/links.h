#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object.h"

namespace engine {

// The one way from the game to a browser, a store or a mail program: stage.Shared<Links>()
class Links : public Component {
public:
    // Hears once whether a program has taken the link: at once or some frames later. If not, the log says so too.
    using Result = std::function<void(bool taken)>;

    // For a link from anywhere: only http, https and the store's scheme pass.
    void Open(std::string_view url, Result result = {});
    // For a "mailto:" link that the game has put together itself, never for one that it was sent.
    void OpenMail(std::string_view url, Result result = {});

    // The program that gets each link as its one argument; no shell sees it. Without one, as in tests, links are only
    // noted.
    std::string opener;
    const std::vector<std::string>& Opened() const { return opened; }

private:
    void HandOn(std::string_view url, bool allowed, Result result);
    Routine RunOpener(std::string url, Result result);

    std::vector<std::string> opened;
};

}  // namespace engine
