#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object.h"

namespace engine {

// The one way from the game to a browser, a store or a mail program: stage.Shared<Links>()
// Both calls say whether the link was handed on; the log says why not.
class Links : public Component {
public:
    // For a link from anywhere: only http, https and the store's scheme pass.
    bool Open(std::string_view url);
    // For a "mailto:" link that the game has put together itself, never for one that it was sent.
    bool OpenMail(std::string_view url);

    // Without one, as in tests, links are only noted.
    std::function<bool(const std::string& url)> opener;
    const std::vector<std::string>& Opened() const { return opened; }

private:
    bool HandOn(std::string_view url, bool allowed);

    std::vector<std::string> opened;
};

// Gives the desktop the link as one argument; no shell sees it.
bool OpenOnDesktop(const std::string& url);

}  // namespace engine
