#include "server/feature.h"
#include "wire/notices.h"
#include "wire/spots.h"

// Both lists are empty unless the server was started with adverts.
namespace server {
namespace {

using wire::AdSpot;
using wire::AdType;
using wire::PromptSpot;

wire::AdJson GetAdList(Call& call) {
    wire::AdJson reply{.adList = wire::List<wire::AdDto>::Empty()};
    if (!call.options.adverts) return reply;
    for (const AdSpot spot : {AdSpot::Banner, AdSpot::Interstitial, AdSpot::Video})
        for (const AdType type : {AdType::NetworkA, AdType::NetworkB})
            reply.adList.push_back({.spot = int(spot), .type = int(type), .active = true, .percent = 50});
    return reply;
}

// None has a video: this server has no file to offer.
wire::IncentiveJson GetIncentiveList(Call& call) {
    if (!call.options.adverts) return {.incentiveList = wire::List<wire::IncentiveDto>::Empty()};
    const auto sample = [](int id, PromptSpot spot, int firstView, int interval) {
        return wire::IncentiveDto{.id = id,
                                  .spot = int(spot),
                                  .active = true,
                                  .firstView = firstView,
                                  .last = true,
                                  .interval = interval,
                                  .title = "お知らせの見本",
                                  .message = "サーバーから届くお知らせの見本です。\n「見てみる」でブラウザが開きます。",
                                  .textOk = "見てみる",
                                  .textNg = "あとで",
                                  .url = "https://example.com/"};
    };
    return {.incentiveList = {sample(1, PromptSpot::Title, 2, -1), sample(2, PromptSpot::Settlement, 1, 3)}};
}

}  // namespace

Feature Adverts() {
    return {.functions = {{api::Ad::GetAdList, GetAdList, Caller::Anyone},
                          {api::Ad::InsertAdvertisingId, Caller::Anyone},
                          {api::Incentive::GetIncentiveList, GetIncentiveList, Caller::Anyone}}};
}

}  // namespace server
