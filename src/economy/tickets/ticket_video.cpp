#include "economy/tickets/ticket_video.h"

#include <fmt/format.h>

#include <algorithm>

#include "data/platform.h"
#include "data/reading.h"
#include "data/time_text.h"
#include "economy/follower.h"
#include "economy/reward_view.h"
#include "economy/tickets/match_rewards.h"
#include "economy/tickets/ticket_dialogs.h"
#include "net/general.h"
#include "net/player.h"
#include "net/post.h"
#include "services/ads.h"
#include "services/analytics.h"
#include "ui/buttons.h"
#include "ui/labels.h"
#include "ui/scenes.h"
#include "ui/sprite_manager.h"

namespace economy {

using namespace engine;
using ui::SceneName;
using wire::VideoItemType;
namespace theme = ui::theme;

namespace {

std::string VideoSprite(VideoPlace place) {
    return ui::SpriteManager::GetText(place == VideoPlace::Normal ? "icon_movie"
                                                                  : fmt::format("icon_movie_{}", int(place)));
}

std::string ItemText(const wire::TicketJson& record, VideoPlace place, VideoItemType type) {
    const auto row = std::ranges::find_if(record.mstVideoTicketDto, [=](const wire::MstVideoTicketDto& one) {
        return one.place == int(place) && one.type == int(type) && one.percent > 0;
    });
    const std::string_view name = RewardName(type == VideoItemType::Coin ? RewardType::Coin : RewardType::TicketPiece);
    return row == record.mstVideoTicketDto.end() || row->volume < 1 ? std::string(name)
                                                                    : fmt::format("{}{}枚", name, row->volume);
}

services::VideoEventType EventOf(VideoPlace place, int rank) {
    using enum services::VideoEventType;
    if (place == VideoPlace::Normal) return rank > 0 ? GameResult : Title;
    return place == VideoPlace::CoinShop ? CoinShop : TicketShop;
}

}  // namespace

void GetMstTicket(Wallet& wallet, std::function<void(bool)> result) {
    if (!net::HasPlayerId(wallet)) return result(false);
    net::Post(wallet, api::Ticket::GetMstTicket, net::PlatformForm(wallet),
              [&wallet, result = std::move(result)](const std::optional<wire::TicketJson>& reply) {
                  if (reply) wallet.Keep(*reply);
                  result(reply.has_value());
              });
}

bool CanOfferVideos(const Actor& by) {
    return !data::FixHorizontalOrientation() && data::currentPlatform != data::Platform::OtherStore &&
           by.GetStage().Shared<services::Ads>().CanShowVideos();
}

std::string VideoMessage(const wire::TicketJson& record, VideoPlace place) {
    const std::string pieces = ItemText(record, place, VideoItemType::Ticket),
                      coins = ItemText(record, place, VideoItemType::Coin);
    return "動画を再生することで\n" +
           (place == VideoPlace::TicketShop ? pieces
            : place == VideoPlace::CoinShop ? coins
                                            : pieces + "と" + coins) +
           "を獲得することができます。";
}

bool TicketVideoManager::IsSwitchedOnByServer() const {
    const net::FeatureSettings& features = GetStage().Shared<net::General>().Features();
    const SceneName scene = ui::CurrentScene(*this);
    return (videoPlace != VideoPlace::CoinShop || features.VideoIcon_CoinShop) &&
           (videoPlace != VideoPlace::TicketShop || features.VideoIcon_TicketShop) &&
           (scene != SceneName::Title || features.VideoIcon_Title) &&
           (scene != SceneName::Game || features.VideoIcon_Game);
}

void TicketVideoManager::OpenVideoIcon() {
    if (IsSwitchedOnByServer()) Start(Load());
}

Routine TicketVideoManager::Load() {
    Wallet& wallet = WalletOf(*this);
    wallet.ticketRecord.Ask();
    co_await Until([&wallet] { return wallet.ticketRecord.IsAnswered(); });
    Init(*wallet.TicketJson);
}

void TicketVideoManager::Init(const wire::TicketJson& record) {
    constexpr float Longest = 1e9;
    const float rest = videoPlace == VideoPlace::Normal     ? record.restTime
                       : videoPlace == VideoPlace::CoinShop ? record.restTimeCoinShop
                                                            : record.restTimeTicketShop;
    endTime = GetClock().Uptime() + (rest > 0 ? std::min(rest, Longest) : 0);
    opened = !(rest > 0 && ui::CurrentScene(*this) == SceneName::Game);
}

bool TicketVideoManager::IsIconShown() const { return opened && CanOfferVideos(*this); }

bool TicketVideoManager::IsReady() const { return opened && endTime <= GetClock().Uptime(); }

std::string TicketVideoManager::RestTimeText() const {
    const double rest = endTime - GetClock().Uptime();
    return rest > 0 ? data::ClockText(rest) : "";
}

void TicketVideoManager::VideoFlagOn() {
    const auto& record = WalletOf(*this).TicketJson;
    if (!record || !IsReady()) return;
    GetStage().Shared<services::Ads>().useAdVideo = true;
    auto& panel = layer.Add<ui::Dialog>("動画で獲得");
    panel.Content().Add<ShiningPicture>(VideoSprite(videoPlace), 108.f);
    panel.Content().Add<Text>(theme::body.OneLine(), VideoMessage(*record, videoPlace));
    panel.AddCloseButton("キャンセル");
    panel.AddButton("再生する", theme::primary, *this, [this] { VideoShow(); });
}

void TicketVideoManager::VideoShow() {
    if (!IsReady()) return;
    GetStage().Shared<services::Ads>().ShowVideoRequest([claim = GetTicket(), self = Weak(this)](bool watched) {
        if (watched) return claim();
        if (self) ui::TempDialog::Open(*self, "", NoVideo);
    });
}

void TicketVideoManager::TellMatchReward() { Start(Announce()); }

// At once it would cover the final ranks before anybody has read them. What earlier matches have earned may come along.
Routine TicketVideoManager::Announce() {
    auto& untold = GetStage().Shared<MatchRewards>().untold;
    for (;;) {
        co_await Until([&untold] { return untold.has_value(); });
        co_await RealSeconds(theme::reading);
        const auto [pieces, coins] = *std::exchange(untold, {});
        ui::SpareTheFinger(ShowTicketDialog(layer, pieces, coins).Frame());
        OpenVideoIcon();
    }
}

net::Form ClaimOf(const Actor& by, const FinishedMatch& match, VideoPlace video) {
    const bool inShop = video == VideoPlace::CoinShop || video == VideoPlace::TicketShop;
    return net::PlatformForm(by, {{"rank", match.userRank},
                                  {"video", video},
                                  {"getsureikai", match.getsureiKai},
                                  {"isCoin", 1},
                                  {"isTitle", inShop && ui::CurrentScene(by) == SceneName::Title},
                                  {"hanchan", !(video == VideoPlace::None && match.tofuMode)}});
}

std::function<void()> TicketVideoManager::GetTicket() {
    if (!net::HasPlayerId(*this)) return [] {};
    Wallet& wallet = WalletOf(*this);
    const auto take = [&wallet, self = Weak(this),
                       event = EventOf(videoPlace, match.userRank)](std::optional<wire::TicketJson> reply) {
        if (!reply) return LogDebug("failure");
        wallet.Keep(*reply);
        wallet.GetStage().Shared<services::Analytics>().SendVideoEvent(event);
        if (!self) return;
        ShowTicketDialog(self->layer, reply->getTicket, reply->getCoin);
        self->Init(*reply);
    };
    return [&wallet, form = ClaimOf(*this, match, videoPlace), take] {
        net::Post(wallet, api::Ticket::GetTicket, form, take);
    };
}

Button& AddVideoButton(Object& parent, TicketVideoManager& video) {
    Button& button = ui::AddButton(parent, Height(48), theme::button);
    button.name = "videoIcon";
    button.clicked.Subscribe(video, [&video] { video.VideoFlagOn(); });
    Row& face = button.Add<Row>(StackStyle(theme::tight, Padding::Sides(theme::tight)), Align::Centre);
    face.Add<Image>(Square(38), VideoSprite(video.Place()));
    Text& words = face.Add<Text>(theme::strong.OneLine());
    video.GetObject().Attach<Follower>([&video, &button, &words, &mark = ui::AddAttentionMark(button)] {
        button.SetActive(video.IsIconShown());
        button.interactable = video.IsReady();
        mark.SetActive(video.IsReady());
        words.text = video.IsReady() ? "動画で獲得" : video.RestTimeText();
    });
    return button;
}

}  // namespace economy
