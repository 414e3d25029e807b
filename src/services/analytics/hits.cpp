#include "services/analytics/hits.h"

#include <fmt/format.h>

#include "engine/stage.h"
#include "engine/version.h"
#include "engine/widgets.h"
#include "net/client.h"
#include "net/configuration.h"
#include "services/device.h"
#include "table/record/match_state.h"

namespace services {
namespace {

using net::PercentEncode;

constexpr std::string_view ProductName = "麻雀嵐雀", ApplicationId = "jp.ranjaku.mahjong";

std::string ClientId(engine::Stage& stage) {
    constexpr std::string_view Key = "QM.GoogleAnalytics.DeviceUniqueIdentifier";
    engine::Preferences& store = *stage.preferences;
    if (store.GetString(Key).empty()) store.SetString(Key, stage.Shared<Device>().Identifier());
    return store.GetString(Key);
}

std::string Joint(const net::Form& pairs) {
    std::string text;
    for (const net::Field& pair : pairs) text += pair.name + ":" + pair.value + "\n";
    return text;
}

void SendHit(engine::Stage& stage, std::string_view type, const net::Form& own) {
    const auto& configuration = stage.Shared<net::Configuration>();
    if (configuration.hitHost.empty()) return;
    std::string url = fmt::format(
        "{}/collect?v=1&ul={}&t={}&sr={}x{}&an={}&a=448166238&tid={}&aid={}&cid={}&_u=.sB&av={}&_v=ma1b3&qt=2500&z=185",
        configuration.hitHost, PercentEncode(stage.Shared<Device>().language), type, int(stage.WindowSize().x),
        int(stage.WindowSize().y), PercentEncode(ProductName), configuration.trackingId, ApplicationId,
        PercentEncode(ClientId(stage)), engine::programVersion);
    for (const net::Field& field : own) url += "&" + field.name + "=" + PercentEncode(field.value);

    const net::Request request{.url = url, .form = {}, .method = net::Request::Get};
    stage.Shared<net::Client>().Send(request, [url, own](const net::Response& response) {
        const std::string failure = response.Failure();
        net::Form told = {{"url", url}, {"text", response.body}};
        if (!failure.empty()) told.emplace_back("error", failure);
        engine::Log(failure.empty() ? engine::Level::Info : engine::Level::Error, Joint(told) + Joint(own));
    });
}

}  // namespace

void LogScreen(engine::Stage& stage, std::string_view screenName) { SendHit(stage, "appview", {{"cd", screenName}}); }

void LogEvent(engine::Stage& stage, std::string_view eventName, std::string_view description) {
    SendHit(stage, "event", {{"ec", eventName}, {"ea", description}});
}

std::string_view GameScreenName(const table::MatchState& match) {
    const bool sanma = match.IsSanmaMode(), tofu = match.TofuMode();
    if (match.OnlineMode() && match.friendOnlineMode)
        return sanma ? "FriendGameSanmaHanchan" : tofu ? "FriendGame" : "FriendGameHanchan";
    if (match.OnlineMode()) return sanma ? "OnlineGameSanmaHanchan" : tofu ? "OnlineGame" : "OnlineGameHanchan";
    if (match.GetsureiKaiMode()) return tofu ? "GetsureiKaiGame" : "GetsureiKaiGameHanchan";
    return match.TVMode() ? "TVGame" : "NormalGame";
}

void EventHit::OnCreated() {
    if (auto* button = GetObject().Get<engine::Button>())
        button->clicked.Subscribe(*this, [this] { LogEvent(GetStage(), eventName, description); });
}

void EventHit::OnShown() {
    if (!GetObject().Get<engine::Button>()) LogEvent(GetStage(), eventName, description);
}

}  // namespace services
