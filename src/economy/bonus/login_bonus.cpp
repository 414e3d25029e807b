#include "economy/bonus/login_bonus.h"

#include <fmt/format.h>

#include "data/number_text.h"
#include "economy/reward_view.h"
#include "net/balances.h"
#include "net/player.h"
#include "net/post.h"
#include "ui/labels.h"
#include "ui/main_manager.h"
#include "ui/sprite_manager.h"

namespace economy {

using namespace engine;
namespace theme = ui::theme;

static std::string CoinsText(int volume) { return AmountText({RewardType::Coin, volume}); }

// The last day of the cycle is the one to look forward to.
static void AddDay(Object& days, const wire::LoginBonusDto& day, int today, bool last) {
    const bool past = day.id < today, current = day.id == today;
    const BoxStyle body = current ? theme::rowWinner : past ? theme::tray : theme::Tinted(0.07f);
    Column& cell = days.Add<Column>(ByLayout(last ? WholeLine() : Sizing(), Sizing()),
                                    StackStyle(theme::tight, Padding::Sides(theme::tight, theme::gap), body));
    cell.name = current ? "today" : past ? "past" : "ahead";
    cell.Add<Text>(theme::small.In(current ? theme::ivory : theme::soft).OneLine(), fmt::format("{}日目", day.id));
    auto& coin = cell.Add<Image>(Square(42).Aligned(Align::Centre),
                                 ui::SpriteManager::GetRewardItemSprite(int(RewardType::Coin), last),
                                 past ? theme::tileFixed : White);
    if (past) coin.Add<Image>("taken", Both(Spot::Full(theme::tight)), "signs/check", theme::ivory);
    cell.Add<Text>(theme::strong.In(past ? theme::faint : theme::ivory).OneLine(), CoinsText(day.volume));
}

LoginBonusDialog::LoginBonusDialog(const wire::CoinJson& bonus, const wire::LoginBonusDto& today)
    : Dialog("ログインボーナス", Broad) {
    name = "loginBonus";
    Attach<ui::StepsAside>();  // for the video that multiplies it
    Frame().SetSizing(ByLayout(Width(410), Width(640)));
    Flow& top = Content().Add<Flow>(theme::roomy);
    Row& present = top.Add<Row>(Grow(), StackStyle(theme::wide, Padding::Even(theme::gap)), Align::Centre);
    present.Add<ShiningPicture>(RewardSprite(RewardType::Coin), 80.f);
    Column& amount = present.Add<Column>(0);
    amount.Add<Text>(theme::body.In(theme::soft).OneLine(), "本日のボーナス");
    amount.Add<Text>(theme::title.Sized(1.5f * theme::sizeTitle).OneLine(), CoinsText(today.volume));

    Column& sums = top.Add<Column>(LeastWidth(240), theme::tight, Align::Centre);
    if (bonus.bonus > 0) ui::AddValueRow(sums, "会員ボーナス", CoinsText(bonus.bonus)).style.colour = theme::gold;
    haveCoinText = &ui::AddValueRow(sums, "所持コイン");
    SetHaveCoin(bonus.coin);

    Grid& days = Content().Add<Grid>(ByLayout(3, 7), theme::gap);
    for (const wire::LoginBonusDto& day : bonus.loginBonusList)
        AddDay(days, day, today.id, &day == &bonus.loginBonusList.back());
    AddCloseButton("閉じる", theme::primary);
}

void LoginBonusDialog::SetHaveCoin(int coin) { haveCoinText->text = data::Grouped(coin); }

LoginBonusDialog* ShowLoginBonus(Object& layer, const wire::CoinJson& bonus) {
    if (bonus.loginBonusList.empty() || bonus.loginCount <= 0 || !bonus.todayBonus) return nullptr;
    for (LoginBonusDialog* earlier : layer.All<LoginBonusDialog>()) earlier->CloseAtOnce();
    ui::PlaySe(layer, ui::Sound::decide3);
    return &layer.Add<LoginBonusDialog>(bonus, *bonus.todayBonus);
}

void GetLoginBonus(Actor& screen) {
    if (!net::HasPlayerId(screen)) return;
    Wallet& wallet = WalletOf(screen);
    const auto accept = [&wallet, there = Weak(screen)](const std::optional<wire::CoinJson>& reply) {
        if (!reply) return LogDebug("failure");
        if (there) ShowLoginBonus(wallet.GetStage().Scene(), *reply);
        ui::SaveDataOf(wallet).SetUserIcon(reply->icon);
        ui::SaveDataOf(wallet).userDegree = reply->degree;
        net::BalancesOf(wallet).Replace(RewardType::Coin, reply->coin);
    };
    net::Post(wallet, api::Coin::GetLoginBonus, net::PlatformForm(screen, {{"isTicket", 1}}), accept);
}

}  // namespace economy
