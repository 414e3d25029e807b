#include "net/url.h"

namespace net {

std::string Url::Address(api::Service service, std::string_view path) const {
    const std::string& domain = service == api::Service::AdList && !adList.empty() ? adList : mvc.Domain();
    return domain.empty() ? "" : domain + std::string(path);
}

std::string Url::RoomHub(int server) const {
    return roomHub.testMode ? roomHub.test : roomHub.prefix + std::to_string(server) + roomHub.suffix;
}

}  // namespace net
