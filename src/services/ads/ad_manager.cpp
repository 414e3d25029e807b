#include "services/ads/ad_manager.h"

#include <algorithm>

#include "data/platform.h"
#include "net/player.h"
#include "net/post.h"
#include "services/device.h"
#include "services/language_filter.h"
#include "services/simulated/network_a.h"
#include "ui/main_manager.h"
#include "wire/string_format.h"

namespace services {
namespace {

using wire::AdDto;
using wire::AdJson;

constexpr std::string_view LastDataKey = "AdManager.LastData", RegisteredKey = "QM.User.InsertAdvertisingId";
constexpr double LongestStart = 5;
constexpr int WaitNoLonger = 999;

bool TakesPart(const AdDto& row, wire::AdSpot spot, std::string_view language) {
    return row.active && row.spot == int(spot) && AdvertAdmits(row.language, language);
}

}  // namespace

const AdDto* Judge(wire::AdSpot spot, std::span<const AdDto> rows, std::string_view language, engine::Random& random) {
    float left = 100;
    for (const AdDto& row : rows) {
        if (!TakesPart(row, spot, language)) continue;
        if (random.Range(0.f, left) <= float(row.percent)) return &row;
        left -= float(row.percent);
    }
    return nullptr;
}

void AdManager::OnCreated() { random = GetStage().random.Derive("ad list"); }

void AdManager::StartNetworkA() try {
    network_a::Initialize(GetStage().Shared<AdSimulation>(), [this](const auto& adapters) {
        for (const network_a::Adapter& adapter : adapters) {
            engine::LogDebug("Adapter: " + adapter.name + (adapter.ready ? " is initialized." : " not ready."));
            adaptersReported++;
        }
    });
    Start(engine::AfterReal(LongestStart, [this] { adaptersReported = WaitNoLonger; }));
} catch (const std::exception& error) {
    adaptersReported = WaitNoLonger;
    ReportFailedStart(std::string("MainManager: 広告初期化失敗。") + error.what());
}

void AdManager::ReportFailedStart(const std::string& message) {
    engine::LogError(message);
    net::ReportError(*this, net::FrontError::AdvertStart, message);
}

void AdManager::Initialize() {
    if (std::exchange(initialized, true)) return;
    net::Post(*this, api::Ad::GetAdList, {}, [this](auto reply) { TakeList(std::move(reply)); });
    RegisterAdvertisingId();
}

void AdManager::TakeList(std::optional<AdJson> received) {
    engine::Preferences& store = *GetStage().preferences;
    const std::string text = received ? wire::StringFormat::Serialize(*received) : "";
    engine::LogDebug("AdManager Url : " + std::string(api::Ad::GetAdList.path) + "\n" + text);
    if (received) store.SetString(LastDataKey, text);
    adView = std::move(received);
    if (!adView && useLastData) adView = wire::StringFormat::Deserialize<AdJson>(store.GetString(LastDataKey));
    if (AdParameter().empty() && !useDefaultData.empty()) adView = AdJson{.error = {}, .adList = useDefaultData};
    status = adView ? AdStatus::Loaded : AdStatus::FailedToLoad;
    onLoaded.Send();
}

void AdManager::RegisterAdvertisingId() {
    const std::string& id = GetStage().Shared<Device>().advertisingId;
    engine::Preferences& store = *GetStage().preferences;
    if (id.empty() || store.GetInt(RegisteredKey) == 1) return;
    net::Post(*this, api::Ad::InsertAdvertisingId, {{"advertisingId", id}}, [&store](const auto& reply) {
        if (reply) store.SetInt(RegisteredKey, 1);
    });
}

std::span<const AdDto> AdManager::AdParameter() const {
    if (!adView) return {};
    return adView->adList;
}

const AdDto* AdManager::Judge(wire::AdSpot spot) {
    return services::Judge(spot, AdParameter(), GetStage().Shared<Device>().language, random);
}

bool AdManager::Serves(wire::AdSpot spot) const {
    return std::ranges::any_of(AdParameter(), [&](const AdDto& row) {
        const bool known = row.type == int(wire::AdType::NetworkA) || row.type == int(wire::AdType::NetworkB);
        return known && row.percent > 0 && TakesPart(row, spot, GetStage().Shared<Device>().language);
    });
}

void AdManagerListener::OnFrame() {
    if (data::FixHorizontalOrientation()) return SetActive(false);
    const auto& manager = GetStage().Shared<AdManager>();
    if (manager.Status() == AdStatus::FailedToLoad)
        failedToLoad.Send();
    else if (manager.Status() == AdStatus::Loaded && manager.IsNetworkAInitialized())
        loaded.Send();
    else
        return;
    if (loadedDestroy) Destroy();
}

}  // namespace services
