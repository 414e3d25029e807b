/*
 * Hands the shops, ticket videos, memberships and offers to screens that belong to other features.
 * PlugShops fetches the shared hook objects from the stage, and the small functions above it fill
 * them, either by subscribing to an event or by setting a function that the screen calls. Most of
 * the work therefore happens later, when a title, a game or the home screen announces itself. What
 * a screen shows of the economy is kept current by a Follower attached to that screen's object.
 */
#include "economy/plug_shops.h"

#include "economy/follower.h"
#include "economy/looks/looks_page.h"
#include "economy/membership/vip_dialog.h"
#include "economy/membership/vip_rewards.h"
#include "economy/membership/vip_util.h"
#include "economy/pass/offers.h"
#include "economy/shop/offer_wall.h"
#include "economy/shop/piggy_bank.h"
#include "economy/shop/shop_window.h"
#include "economy/shop/ticket_shop.h"
#include "economy/tickets/match_rewards.h"
#include "economy/tickets/ticket_dialogs.h"
#include "economy/tickets/ticket_video.h"
#include "engine/stage.h"
#include "guide/news/news_manager.h"
#include "guide/support/defect_reports.h"
#include "net/balances.h"
#include "online/home/home.h"
#include "online/match/result_plugs.h"
#include "online/ranking/ranking_plugs.h"
#include "online/session.h"
#include "online/tournament/tournament.h"
#include "services/ads.h"
#include "table/view/current_match.h"
#include "table/view/game.h"
#include "ui/shell.h"
#include "ui/title.h"

namespace economy {

using namespace engine;
using data::GameType;
using online::Home;
using ui::Title;

namespace {

void JoinTitle(Title& title) {
    // The flag chooses the side of the shop: false for coins, true for tickets, as the two news
    // jumps below show.
    Title::Look& shop = title.Offer(Title::Shop, [&title] { OpenTicketShop(title, false); });
    auto& video = title.GetObject().Attach<TicketVideoManager>(title.GetObject(), VideoPlace::Normal);
    Title::Look& gift = title.Offer(Title::FreeVideo, [&video] { video.VideoFlagOn(); });
    // Hidden until the follower has learnt from the video manager whether the icon is due.
    gift.shown = false;
    // Holds the two looks and the manager by reference, so they have to last as long as the
    // title's object, to which the follower is attached.
    title.GetObject().Attach<Follower>([&shop, &gift, &video] {
        shop.attention = ShopOf(video).HasNews(false) || ShopOf(video).HasNews(true);
        gift.shown = video.IsIconShown();
        gift.attention = video.IsReady();
        gift.note = video.RestTimeText();
    });

    using Jump = guide::NewsManager::JumpType;
    auto& news = title.GetStage().Shared<guide::NewsManager>();
    news.OfferJump(Jump::TitileShopCoin, title, [&title] { OpenTicketShop(title, false); });
    news.OfferJump(Jump::TitileShopTicket, title, [&title] {
        // Asks whether a balance is known, not whether it is above zero: with 0 tickets the shop
        // still opens, and before the balances have come the jump does nothing.
        if (net::BalancesOf(title).Get(RewardType::Ticket)) OpenTicketShop(title, true);
    });
}

void PlugTitle(ui::Shell& shell) {
    shell.titleOpened.Subscribe(shell, JoinTitle);
    // Relies on JoinTitle having attached the video manager, so a title has to be announced as
    // opened before it is announced as loading.
    shell.titleLoading.Subscribe(shell,
                                 [](Title& title) { title.GetObject().Get<TicketVideoManager>()->OpenVideoIcon(); });
    shell.shopGuidance.Subscribe(shell, [](Title& title) { ShopOf(title).CheckGuidance(); });
}

// Notes the result for later offers, then adds the video button to the settlement dialog. The note
// comes before the test of rewarded, so an online match that brings no reward is still noted.
// Replays, offline matches and those among friends are not.
void RewardMatch(const table::MatchState& match, const table::Settlement& settlement) {
    Object& dialog = settlement.dialog;
    if (match.OnlineMode() && !match.IsReplaying() && !match.Kind().friendOnlineMode)
        dialog.GetStage().Shared<InductionManager>().SetShukyokuData(settlement.userRank, match.GameType());
    if (!settlement.rewarded) return;

    auto& video = dialog.Attach<TicketVideoManager>(
        dialog, VideoPlace::Normal, FinishedMatch{settlement.userRank, match.GetsureiKaiMode(), match.TofuMode()});
    // The first spot is for upright screens, at the middle of the dialog's lower edge; the second
    // is for wide ones, at the middle of its right edge.
    const Place besideDialog{Spot::At({0.5f, 1}, 0, -ui::theme::margin, 190, 48),
                             Spot::At({1, 0.5f}, -ui::theme::tight, 0, 122, 48)};
    AddVideoButton(dialog.Add<Column>(Floating()), video).Parent()->place = besideDialog;
    video.TellMatchReward();
}

void PlugTable(table::CurrentMatch& current) {
    // Subscribes anew for each game that is built, with that game as the owner, because the
    // handler holds it by reference.
    current.gameBuilt.Subscribe(current, [](table::Game& game) {
        game.Events().settlementStands.Subscribe(
            game, [&game](const table::Settlement& settlement) { RewardMatch(game.Match(), settlement); });
    });
    current.GetStage().Shared<online::ResultPlugs>().piggyBank = AnimatePiggyBank;
    // The result is dropped: the object is asked for here only so that the stage has it from now
    // on.
    current.GetStage().Shared<MatchRewards>();
}

void JoinHome(Home& home) {
    Home::Look& shop = home.Offer(Home::Shop, [&home] { OpenTicketShop(home, false); });
    Home::Look& bank = home.Offer(Home::PiggyBank, [&home] { OpenPiggyBank(home.GetObject()); });
    home.GetObject().Attach<Follower>([&home, &shop, &bank] {
        shop.attention = ShopOf(home).HasNews(false);
        // The text decides whether the bank shows, so it has to be set before the next line reads
        // it.
        bank.note = PiggyBankMarkText(home);
        bank.shown = !bank.note.Get().empty();
    });
}

void OpenInductions(Home& home) {
    // OnlineHomeCheck has already recorded these prompts as shown and will not give them again for
    // the same match, so each one is put in the queue. InTurn runs later, hence the prompt is
    // captured by value.
    for (const Induction prompt : home.GetStage().Shared<InductionManager>().OnlineHomeCheck()) {
        if (prompt.type == InductionType::Vip)
            home.InTurn([&home, prompt] { OpenVipInductionDialog(home, prompt); });
        else
            home.InTurn([&home, prompt] { OpenBattlePassInduction(home, prompt); });
    }
}

// Events such as opened take subscribers beside one another. Members such as bonusCheck and
// openShop hold a single function, so setting one replaces what it held before.
void PlugHome(online::HomePlugs& plugs) {
    plugs.userLoaded.Subscribe(plugs, [&plugs] { plugs.GetStage().Shared<OfferWall>().CheckOfferWallAddPoint(); });
    plugs.bonusCheck = BonusCheck;
    plugs.opened.Subscribe(plugs, JoinHome);
    plugs.seasonLoaded.Subscribe(plugs, VipUtil::UpdateVipAdBanner);
    // The flag is handed on inverted: a step the player did not ask for opens the shop with true,
    // just as the tournament's saleCheck does.
    plugs.shopStep.Subscribe(
        plugs, [](Home& home, bool asked) { home.InTurn([&home, asked] { OpenTicketShop(home, false, !asked); }); });
    plugs.inductionCheck.Subscribe(plugs, OpenInductions);
    plugs.vipRewards.Subscribe(plugs, [](Home& home) { home.InTurn([&home] { OpenVipRewards(home); }); });
    plugs.openShop = [](Home& home) { OpenTicketShop(home, false); };
    plugs.openMembership = [](Home& home, GameType type) { OpenVipDialog(home, type); };
    // Looks the membership up at each call, so a change shows at the next question without
    // plugging again.
    plugs.isVip = [&plugs](GameType type) { return VipUtil::IsVip(plugs, type); };
    plugs.vipBattlePassPointUpRate = [&plugs] { return VipUtil::VipBattlePassPointUpRate(plugs); };
}

void PlugTournament(online::TournamentPlugs& plugs) {
    plugs.saleCheck.Subscribe(plugs, [](Actor& screen) { OpenTicketShop(screen, true, true); });
    plugs.openTicketShop = [](Actor& screen) { OpenTicketShop(screen, true); };
    plugs.openConvertDialog = OpenConvertDialog;
}

void PlugRankings(online::RankingPlugs& plugs) {
    plugs.bonusCheck.Subscribe(plugs, [](Actor& screen) { BonusCheck(screen); });
    plugs.openIconShop = [](Actor& by) { OpenShop(by, ShopWindow::Icons); };
    plugs.openDegreeShop = [](Actor& by) { OpenShop(by, ShopWindow::Degrees); };
}

void PlugMembers(Wallet& wallet) {
    // A question and not a stored answer: the ads learn of a new or ended membership as soon as
    // they ask again.
    wallet.GetStage().Shared<services::Ads>().isMember = [&wallet] { return VipUtil::IsAnyVip(wallet); };
    wallet.GetStage().Shared<guide::DefectReports>().asksOnlineFacts.Subscribe(
        wallet, [&wallet](guide::OnlineFacts& facts) {
            // Adds one name for each game type with a membership; without any, the list stays as
            // it came.
            for (const GameType type : online::AllGameTypes)
                if (VipUtil::IsVip(wallet, type)) facts.vipNames.push_back(VipUtil::GetVipName(type));
        });
}

}  // namespace

void PlugShops(Stage& stage) {
    PlugTitle(stage.Shared<ui::Shell>());
    PlugTable(stage.Shared<table::CurrentMatch>());
    PlugHome(stage.Shared<online::HomePlugs>());
    PlugTournament(stage.Shared<online::TournamentPlugs>());
    PlugRankings(stage.Shared<online::RankingPlugs>());
    PlugMembers(stage.Shared<Wallet>());
}

}  // namespace economy
