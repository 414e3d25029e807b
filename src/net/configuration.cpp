#include "net/configuration.h"

#include <fstream>
#include <variant>

#include "data/reading.h"
#include "engine/log.h"

namespace net {
namespace {

std::string_view Trimmed(std::string_view text) {
    constexpr std::string_view blanks = " \t\r";
    const std::size_t first = text.find_first_not_of(blanks);
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}

struct Domain {
    std::string* text;
};

bool Store(std::string_view value, std::string* text) {
    *text = value;
    return true;
}

bool Store(std::string_view value, Domain domain) {
    if (value.ends_with('/')) value.remove_suffix(1);
    return Store(value, domain.text);
}

bool Store(std::string_view value, int* number) { return data::Read(value, *number); }

bool Store(std::string_view value, bool* on) {
    if (value != "true" && value != "false") return false;
    *on = value == "true";
    return true;
}

}  // namespace

// Without a value it turns a switch on.
bool Configuration::Set(std::string_view key, std::optional<std::string_view> value) {
    const std::pair<std::string_view, std::variant<std::string*, Domain, int*, bool*>> rows[] = {
        {"server", Domain{&url.mvc.domain}},
        {"server-test", Domain{&url.mvc.test}},
        {"server-test-mode", &url.mvc.testMode},
        {"ad-server", Domain{&url.adList}},
        {"hub-prefix", &url.roomHub.prefix},
        {"hub-suffix", &url.roomHub.suffix},
        {"hub-test", &url.roomHub.test},
        {"hub-test-mode", &url.roomHub.testMode},
        {"hub-port", &hubPort},
        {"hub-authority", &hubAuthority},
        {"support-address", &supportAddress},
        {"mail-domain", &mailDomain},
        {"store-page", &storePage},
        {"developer", &developer},
        {"hit-host", Domain{&hitHost}},
        {"tracking-id", &trackingId},
        {"ad-sdk-key", &adSdkKey},
        {"register-token", &registerToken},
        {"login-token", &loginToken},
        {"grade-tokens", &gradeTokens},
        {"offerwall-host", &offerWall.host},
        {"offerwall-coin-site", &offerWall.coinSite},
        {"offerwall-ticket-site", &offerWall.ticketSite},
        {"offerwall-test-host", &offerWallTest.host},
        {"offerwall-test-coin-site", &offerWallTest.coinSite},
        {"offerwall-test-ticket-site", &offerWallTest.ticketSite},
    };
    for (const auto& [name, field] : rows)
        if (name == key && (value || std::holds_alternative<bool*>(field)))
            return std::visit([value](auto into) { return Store(value.value_or("true"), into); }, field);
    return false;
}

void Configuration::Take(std::string_view entry) {
    const std::size_t equals = entry.find('=');
    const std::string_view key = Trimmed(entry.substr(0, equals));
    if (!Set(key, equals == entry.npos ? std::nullopt : std::optional(Trimmed(entry.substr(equals + 1)))))
        engine::LogWarning("The setting \"" + std::string(key) + "\" is unknown or has a wrong value");
}

void Configuration::ReadFile(const std::filesystem::path& file) {
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);)
        if (const std::string_view entry = Trimmed(line); !entry.empty() && !entry.starts_with('#')) Take(entry);
}

void Configuration::ReadOptions(std::span<const char* const> options) {
    for (const std::string_view option : options) Take(option.substr(option.starts_with("--") ? 2 : 0));
}

}  // namespace net
