#include "economy/tickets/daily_video.h"

#include <fmt/format.h>

#include "data/reading.h"
#include "economy/reward_view.h"
#include "economy/tickets/ticket_video.h"
#include "net/player.h"
#include "net/post.h"
#include "online/session.h"
#include "services/ads.h"
#include "services/analytics.h"
#include "ui/buttons.h"
#include "ui/dialog.h"

namespace economy {

using namespace engine;
namespace theme = ui::theme;

namespace {

struct Offer {
    int mstDailyCoinId, before, after;
    float multiplier;
    std::function<void(int)> onCoin;
};

void Claim(Stage& stage, Weak<Button> button, const Offer& offer) {
    const net::Form form = net::PlatformForm(stage.Scene(), {{"mstId", offer.mstDailyCoinId}});
    net::Post(stage, api::Ticket::GetDailyVideoCoin, form,
              [&stage, button, offer](std::optional<wire::TicketJson> reply) {
                  if (!reply) {
                      if (button) ui::TempDialog::Open(*button, "", ui::ConnectionFailed);
                      return LogDebug("failure");
                  }
                  stage.Shared<services::Analytics>().SendVideoEvent(services::VideoEventType::ResultBonus);
                  if (!button) return;
                  button->SetActive(false);
                  ShowRewards(stage.Scene(), "報酬獲得！", {{RewardType::Coin, offer.after}}).AddCloseButton();
                  if (offer.onCoin) offer.onCoin(reply->coin);
              });
}

void OpenMovieCheckDialog(Button& button, const Offer& offer) {
    Stage& stage = button.GetStage();
    stage.Shared<services::Ads>().useAdVideo = true;
    ui::Dialog& dialog = ui::OpenDialog(button, fmt::format("獲得コイン{}倍のチャンス！", offer.multiplier));
    Row& row = dialog.Content().Add<Row>(theme::gap);
    const auto addCoins = [&row](std::string_view sprite, int coins, bool shines) {
        Column& side = row.Add<Column>(Grow(), 0);
        side.Add<ShiningPicture>(sprite, 96.f).ShowRays(shines);
        side.Add<Text>(theme::title.In(shines ? theme::gold : theme::soft).OneLine(),
                       AmountText({RewardType::Coin, coins}));
    };
    addCoins(RewardSprite(RewardType::Coin), offer.before, false);
    row.Add<Image>(Square(theme::margin), "signs/next", theme::gold);
    addCoins("rewards/coin_other", offer.after, true);
    dialog.AddCloseButton("キャンセル");
    dialog.AddButton("再生する", theme::primary, button, [&stage, button = Weak(button), offer] {
        stage.Shared<services::Ads>().ShowVideoRequest([&stage, button, offer](bool watched) {
            if (watched) return Claim(stage, button, offer);
            if (button) ui::TempDialog::Open(*button, "", NoVideo);
        });
    });
}

}  // namespace

void OfferDailyVideoCoin(Object& offers, const wire::CoinJson& bonus, std::function<void(int)> onCoin) {
    const auto& season = online::HeldSeason(offers);
    if (!season || !bonus.todayBonus || !net::HasPlayerId(offers) || !CanOfferVideos(offers)) return;
    const int coins = data::Sum(bonus.todayBonus->volume, bonus.bonus);
    const float multiplier = season->daily_coin_video;
    if (coins <= 0 || !(multiplier > 0)) return;

    const Offer offer{bonus.todayBonus->id, coins, int(std::min(float(coins) * multiplier, 2e9f)), multiplier,
                      std::move(onCoin)};
    Button& button = ui::AddButton(offers, theme::call, fmt::format("動画視聴で報酬{}倍！", multiplier));
    button.MoveToBack();
    button.clicked.Subscribe(button, [&button, offer] { OpenMovieCheckDialog(button, offer); });
}

void TestVideo(Object& offers) { OfferDailyVideoCoin(offers, {.todayBonus = wire::LoginBonusDto{1, 50}}); }

}  // namespace economy
