#include "net/configuration.h"

#include <fmt/format.h>

#include <array>
#include <fstream>
#include <ranges>
#include <sstream>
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

struct Row {
    std::string_view key, value, does;  // without a value it is a switch
    std::variant<std::string*, Domain, int*, bool*> field;
};

// ./play --help reads these rows, for it must not need a build: each begins a line with its three texts.
auto RowsOf(Configuration& c) {
    return std::to_array<Row>({
        {"server", "ADDRESS", "of the game's server", Domain{&c.url.mvc.domain}},
        {"developer", "", "offers the debug tools, and prints every level of the log", &c.developer},
        {"hub-prefix", "TEXT", "before the number in the host name of an online table's hub", &c.url.roomHub.prefix},
        {"hub-suffix", "TEXT", "after it", &c.url.roomHub.suffix},
        {"hub-port", "PORT", "of the hub", &c.hubPort},
        {"hub-authority", "FILE", "of the certificate that vouches for the hub; else the system's", &c.hubAuthority},
        {"ad-server", "ADDRESS", "that lists the adverts; else the game's server", Domain{&c.url.adList}},
        {"support-address", "MAIL", "to which the mail forms write", &c.supportAddress},
        {"mail-domain", "@DOMAIN", "of the public mail service, at which players name their mailbox", &c.mailDomain},
        {"store-page", "ADDRESS", "of the game in the store; without one no review or update is asked for",
         &c.storePage},
        {"hit-host", "ADDRESS", "for the hits of the web analytics; without one none is sent", Domain{&c.hitHost}},
        {"tracking-id", "ID", "of the web analytics", &c.trackingId},
        {"ad-sdk-key", "KEY", "of advertising network B", &c.adSdkKey},
        {"register-token", "TOKEN", "of the attribution event for a new account", &c.registerToken},
        {"login-token", "TOKEN", "of the one for a login", &c.loginToken},
        {"grade-tokens", "LIST", "of those for new grades: TP_1_9kyu:abc123,HC_10_1dan:def456", &c.gradeTokens},
        {"offerwall-host", "ADDRESS", "of the reward page", &c.offerWall.host},
        {"offerwall-coin-site", "SITE", "there, for coins: site id,media id,site key", &c.offerWall.coinSite},
        {"offerwall-ticket-site", "SITE", "there, for tickets", &c.offerWall.ticketSite},
        {"server-test-mode", "", "takes the next server instead", &c.url.mvc.testMode},
        {"server-test", "ADDRESS", "of a server for tests", Domain{&c.url.mvc.test}},
        {"hub-test-mode", "", "takes the next hub instead", &c.url.roomHub.testMode},
        {"hub-test", "HOST", "of a hub for tests", &c.url.roomHub.test},
        {"offerwall-test-host", "ADDRESS", "of a reward page for tests", &c.offerWallTest.host},
        {"offerwall-test-coin-site", "SITE", "there, for coins", &c.offerWallTest.coinSite},
        {"offerwall-test-ticket-site", "SITE", "there, for tickets", &c.offerWallTest.ticketSite},
    });
}

}  // namespace

std::string Configuration::Help() {
    Configuration any;
    std::string help;
    for (const Row& row : RowsOf(any))
        help += fmt::format("  {:35} {}\n", fmt::format("--{}{}{}", row.key, row.value.empty() ? "" : "=", row.value),
                            row.does);
    return help;
}

// Without a value it turns a switch on.
bool Configuration::Set(std::string_view key, std::optional<std::string_view> value) {
    for (const Row& row : RowsOf(*this))
        if (row.key == key && (value || row.value.empty()))
            return std::visit([value](auto into) { return Store(value.value_or("true"), into); }, row.field);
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
    constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";  // some editors begin a text with it
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with(ByteOrderMark)) line.erase(0, ByteOrderMark.size());
        const std::string_view entry = Trimmed(line);
        if (entry.starts_with("--"))
            for (const auto option : std::views::split(entry.substr(2), std::string_view(" --")))
                Take({option.begin(), option.end()});
        else if (!entry.empty() && !entry.starts_with('#'))
            Take(entry);
    }
}

void Configuration::ReadOptions(std::span<const char* const> options) {
    for (const std::string_view option : options) Take(option.substr(option.starts_with("--") ? 2 : 0));
}

void Configuration::ReadOptions(std::string_view printed) {
    std::istringstream options{std::string(printed)};
    for (std::string option; std::getline(options, option, '\t');) ReadOptions(std::array{option.c_str()});
}

}  // namespace net
