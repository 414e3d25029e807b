#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace economy {

// A web page over a part of the window, for as long as this exists.
class WebView {
public:
    struct Margins {
        int left, top, right, bottom;  // in pixels
        bool operator==(const Margins&) const = default;
    };
    struct Setup {
        Margins margins;
        std::string_view hookedScheme;  // such links are told, and not followed
        std::function<void(std::string_view)> fromScript, error, loaded, started, hooked;
    };

    virtual ~WebView() = default;
    virtual void Load(const std::string& url) = 0;
};

}  // namespace economy
