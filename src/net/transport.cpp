#include "net/transport.h"

namespace net {

std::string_view Request::Path() const {
    const std::size_t scheme = url.find("://");
    const std::size_t path = url.find('/', scheme == url.npos ? 0 : scheme + 3);
    return path == url.npos ? std::string_view() : std::string_view(url).substr(path);
}

std::string Response::Failure() const {
    return error.empty() && status >= 400 ? "HTTP " + std::to_string(status) : error;
}

}  // namespace net
