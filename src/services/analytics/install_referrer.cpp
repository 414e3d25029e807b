#include "services/analytics/install_referrer.h"

#include <charconv>

#include "data/reading.h"
#include "net/post.h"
#include "services/simulated/sdk_simulation.h"

namespace services {
namespace {

constexpr std::string_view IsRegisteredKey = "nH7yiCTsE5WzvdWGNff2UxFydZKwSvUH";
constexpr std::string_view ReferrerKey = "iPBEs5bbE7pqDZwhw4wDH2WpyVn2tzZT";
constexpr std::string_view ClickKey = "H22WCdCpXHHTq9y8iqYv6RyyYwtVYqjp";
constexpr std::string_view BeginKey = "fWufWGvjkfQmqc3XRWytbms3PxzBm9GY";
constexpr std::string_view QueryKey = "z6KMJqLMr8fECuZHMFux2TqATnjC6aHP";

template <class Number>
std::optional<Number> ReadNumber(std::string_view text, int base = 10) {
    Number number{};
    const auto [end, error] = std::from_chars(text.begin(), text.end(), number, base);
    return error == std::errc() && end == text.end() ? std::optional(number) : std::nullopt;
}

// Takes the number after the last comma off the text.
std::optional<std::int64_t> TakeLastNumber(std::string_view& text) {
    const std::size_t comma = text.rfind(',');
    if (comma == text.npos) return {};
    return ReadNumber<std::int64_t>(std::exchange(text, text.substr(0, comma)).substr(comma + 1));
}

std::string Unescaped(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); i++) {
        const bool escape = text[i] == '%' && i + 2 < text.size();
        const auto byte = escape ? ReadNumber<unsigned char>(text.substr(i + 1, 2), 16) : std::nullopt;
        plain += byte ? char(*byte) : text[i] == '+' ? ' ' : text[i];
        if (byte) i += 2;
    }
    return plain;
}

net::Form ParseQuery(std::string_view text) {
    net::Form query;
    if (text.starts_with('?')) text.remove_prefix(1);
    for (data::Pieces pairs(text, "&"); const auto pair = pairs.Next();)
        if (const std::size_t equals = pair->find('='); equals != pair->npos && equals > 0)
            query.emplace_back(Unescaped(pair->substr(0, equals)), Unescaped(pair->substr(equals + 1)));
    return query;
}

}  // namespace

engine::Preferences& InstallReferrer::Store() const { return *GetStage().preferences; }

bool InstallReferrer::IsRegistered() const { return Store().GetInt(IsRegisteredKey) == 1; }
std::string InstallReferrer::Referrer() const { return Store().GetString(ReferrerKey); }
std::int64_t InstallReferrer::Click() const {
    return ReadNumber<std::int64_t>(Store().GetString(ClickKey)).value_or(0);
}
std::int64_t InstallReferrer::Begin() const {
    return ReadNumber<std::int64_t>(Store().GetString(BeginKey)).value_or(0);
}
net::Form InstallReferrer::Query() const { return ParseQuery(Store().GetString(QueryKey)); }

void InstallReferrer::Initialize(const std::string& generateId) {
    if (IsRegistered() || !GetStage().Shared<net::Client>().IsReachable()) return;
    Store().SetInt(IsRegisteredKey, 1);
    try {
        GetStage().Shared<SdkSimulation>().GetReferrer([this, generateId](const std::string& message) {
            if (Take(message)) return Register(generateId);
            engine::LogError("The store's referrer does not end in two times");
        });
    } catch (const std::exception& error) {
        engine::LogInfo(std::string("QM.InstallReferrer.GetReferrer : ") + error.what());
    }
}

// From the end, for the referrer itself may hold commas.
bool InstallReferrer::Take(std::string_view message) {
    const auto begin = TakeLastNumber(message);
    const auto click = TakeLastNumber(message);
    if (!begin || !click) return false;
    Store().SetString(ReferrerKey, message);
    Store().SetString(ClickKey, std::to_string(*click));
    Store().SetString(BeginKey, std::to_string(*begin));
    if (const net::Form query = ParseQuery(message); !query.empty())
        Store().SetString(QueryKey, net::EncodeForm(query));
    return true;
}

void InstallReferrer::Register(const std::string& generateId) {
    if (generateId.empty()) return;
    net::Post(*this, api::InstallReferrer::Register,
              {{"generate_id", generateId}, {"referrer", Referrer()}, {"click", Click()}, {"begin", Begin()}},
              [](const auto& reply) {
                  if (reply)
                      engine::LogDebug("リファラ登録成功");
                  else
                      engine::LogError("通信失敗");
              });
}

}  // namespace services
