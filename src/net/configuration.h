#pragma once

#include <filesystem>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/object.h"
#include "net/url.h"

namespace net {

// What differs from one installation to the next: stage.Shared<Configuration>()
// The program reads it once at its start; a test sets the fields. A new key is a field here and a row in RowsOf.
class Configuration : public engine::Component {
public:
    Url url;
    int hubPort = 50051;
    std::string hubAuthority;  // the file of the certificate that vouches for the hub; the system's if empty
    std::string supportAddress;
    std::string mailDomain = "@gmail.com";  // of the public mail service, at which players name their mailbox
    std::string storePage;                  // without one no review or update is asked for
    bool developer = false;                 // offers the debug tools, and prints every level of the log
    std::string hitHost;                    // a domain, for the hits of the web analytics; without one none is sent
    std::string trackingId;
    std::string adSdkKey;                                         // of network B
    std::string registerToken = "regist", loginToken = "login1";  // name the two events of attribution
    std::string gradeTokens;  // of the attribution events for new grades: "TP_1_9kyu:abc123,HC_10_1dan:def456"

    // Of the reward page. A site is "site id,media id,site key"; the key is a secret.
    struct OfferWallService {
        std::string host, coinSite, ticketSite;
    };
    OfferWallService offerWall, offerWallTest;

    // What is not understood is logged and changes nothing.
    void ReadFile(const std::filesystem::path& file);        // "key=value", options or "# a remark"; may be absent
    void ReadOptions(std::span<const char* const> options);  // "--key=value", or "--key" for a switch that is on
    void ReadOptions(std::string_view printed);              // by the game's own server, with tabs in between

    static std::string Help();  // a line for each option

private:
    void Take(std::string_view entry);
    bool Set(std::string_view key, std::optional<std::string_view> value);
};

}  // namespace net
