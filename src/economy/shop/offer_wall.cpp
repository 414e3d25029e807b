#include "economy/shop/offer_wall.h"

#include <fmt/format.h>

#include "data/platform.h"
#include "data/reading.h"
#include "economy/reward_view.h"
#include "economy/tickets/ticket_dialogs.h"
#include "engine/links.h"
#include "net/balances.h"
#include "net/configuration.h"
#include "net/general.h"
#include "net/player.h"
#include "net/post.h"
#include "services/ads.h"
#include "ui/dialog.h"
#include "ui/main_manager.h"
#include "ui/orientation.h"
#include "wire/digest.h"

namespace economy {

using namespace engine;

namespace {

constexpr std::string_view HookedScheme = "greereward://", HttpsScheme = "https://";

class SystemBrowser : public WebView {
public:
    SystemBrowser(Links& of, Setup told) : links(of), setup(std::move(told)) {}
    void Load(const std::string& url) override {
        links.Open(url, [setup = setup, url](bool taken) { (taken ? setup.started : setup.error)(url); });
    }

private:
    Links& links;
    Setup setup;
};

// The query holds the player's id, which is all that it takes to pass for that player.
std::string_view WithoutQuery(std::string_view url) { return url.substr(0, url.find('?')); }

auto Logger(const char* event) {
    return [event](std::string_view text) { LogInfo(fmt::format("GreeWebview : {}[{}]", event, WithoutQuery(text))); };
}

WebView::Margins CalcMargins(const Object& within) {
    const Stage& stage = within.GetStage();
    const Rect canvas = stage.Viewport(), inside = within.CanvasBounds();
    const float scale = canvas.width / stage.CanvasSize().x;
    const float left = canvas.x + scale * inside.x, top = canvas.y + scale * inside.y;
    return {int(left), int(top), int(stage.WindowSize().x - left - scale * inside.width),
            int(stage.WindowSize().y - top - scale * inside.height)};
}

}  // namespace

void OfferWall::OnCreated() {
    GetStage().sceneLoaded.Subscribe(*this, [this](SceneId) { Hide(); });
}

std::string OfferWall::CreateURL(Kind kind, bool isTest) const {
    const auto& configuration = GetStage().Shared<net::Configuration>();
    const auto& service = isTest ? configuration.offerWallTest : configuration.offerWall;
    const auto site = data::Split(kind == Ticket ? service.ticketSite : service.coinSite, ",", 3);
    const std::string id = net::PlayerId(*this);
    if (service.host.empty() || site.size() != 3 || id.empty()) return "";
    const std::string_view siteId = site[0], mediaId = site[1], siteKey = site[2];
    return fmt::format("{}{}/3.0.{}i?identifier={}&media_id={}&digest={}", HttpsScheme, service.host, siteId, id,
                       mediaId, wire::Digest(fmt::format("{};{};{}", id, mediaId, siteKey)));
}

void OfferWall::ShowOfferWall(Kind kind, bool isTest, const Object& within) {
    const std::string url = CreateURL(kind, isTest);
    if (IsShow() || url.empty()) return;
    LogInfo(WithoutQuery(url));
    Stage& stage = GetStage();
    stage.Shared<services::Ads>().SetOfferWallShown(true);
    stage.Shared<ui::DeviceOrientationDetector>().AutoRotateLock();
    stage.LayOut();

    auto& links = stage.Shared<Links>();
    const auto openOutside = [&links](std::string_view link) {
        Logger("CallOnHooked")(link);
        links.Open(data::Replace(link, HookedScheme, HttpsScheme));
    };
    WebView::Setup setup{
        CalcMargins(within),     HookedScheme, Logger("CallFromJS"), Logger("CallOnError"), Logger("CallOnLoaded"),
        Logger("CallOnStarted"), openOutside};
    view = makeWebView ? makeWebView(std::move(setup)) : std::make_unique<SystemBrowser>(links, std::move(setup));
    view->Load(url);
}

void OfferWall::Hide() {
    if (!std::exchange(view, nullptr)) return;
    GetStage().Shared<services::Ads>().SetOfferWallShown(false);
    auto& orientation = GetStage().Shared<ui::DeviceOrientationDetector>();
    orientation.SetForceStop(false);
    orientation.OrientationUpdate();
    orientation.UpdateBanner();
}

void OfferWall::CheckOfferWallAddPoint() {
    if (!net::HasPlayerId(*this) || std::exchange(nowCheckAddPoint, true)) return;
    net::Post(*this, api::Offerwall::AddPoint,
              net::PlayerForm(*this, {{"platform", data::currentPlatform}, {"sandbox", 0}}),
              [this, scene = Weak(GetStage().Scene())](std::optional<wire::OfferwallAddPointJson> reply) {
                  nowCheckAddPoint = false;
                  if (!reply) return LogDebug("failure");
                  if (reply->getTicketPiece <= 0 && reply->getCoin <= 0) return;
                  net::Balances& balances = net::BalancesOf(*this);
                  balances.Replace(RewardType::TicketPiece, reply->nowTicketPiece);
                  balances.Replace(RewardType::Coin, reply->nowCoin);
                  if (scene) ShowTicketDialog(*scene, reply->getTicketPiece, reply->getCoin);
              });
}

bool IsShowOfferWall(const Actor& by) {
    Stage& stage = by.GetStage();
    return stage.Shared<net::General>().Features().IsShowOfferWall &&
           !stage.Shared<net::Configuration>().offerWall.host.empty();
}

void OpenOfferWall(Actor& by, OfferWall::Kind kind) {
    auto& wall = by.GetStage().Shared<OfferWall>();
    ui::Dialog& frame = ui::OpenDialog(by, "無料報酬", wall.makeWebView ? ui::Dialog::Full : ui::Dialog::Normal);
    frame.AddCloseButton();
    wall.ShowOfferWall(kind, false, frame.View());
    frame.Content().Add<ShiningPicture>(
        RewardSprite(kind == OfferWall::Coin ? RewardType::Coin : RewardType::TicketPiece), 96.f);
    frame.Content().Add<Text>(
        ui::theme::body,
        wall.IsShow() ? "ページをブラウザで開きました。\nこの画面を閉じると、報酬を受け取れます。" : "準備中です。");
    frame.closed.Subscribe(wall, [&wall] {
        wall.Hide();
        wall.CheckOfferWallAddPoint();
    });
}

}  // namespace economy
