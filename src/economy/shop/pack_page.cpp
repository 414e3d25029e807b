#include "economy/shop/pack_page.h"

#include <algorithm>

#include "data/platform.h"
#include "data/reading.h"
#include "economy/follower.h"
#include "economy/membership/vip_dialog.h"
#include "economy/pass/offers.h"
#include "economy/reward_view.h"
#include "economy/shop/offer_wall.h"
#include "economy/shop/piggy_bank.h"
#include "economy/shop/shop_window.h"
#include "economy/shop/ticket_shop.h"
#include "economy/tickets/daily_video.h"
#include "economy/tickets/ticket_dialogs.h"
#include "economy/tickets/ticket_video.h"
#include "engine/stage.h"
#include "online/session.h"
#include "online/tournament/tournament.h"
#include "ui/buttons.h"
#include "ui/labels.h"
#include "ui/main_manager.h"
#include "ui/scenes.h"
#include "ui/scroll_area.h"
#include "ui/sprite_manager.h"

namespace economy {

using namespace engine;
namespace theme = ui::theme;

namespace {

struct Inks {
    Colour name, volume, shadow;
};
constexpr Inks plainInks{White, {1, 0.5843138f, 0.09411765f}, {0.3686275f, 0, 0}};
constexpr Inks saleInks{
    {0.509804f, 0.1686275f, 0.09019608f}, {0.8901961f, 0.1568628f, 0.2431373f}, {1, 0.7921569f, 0.2627451f}};

void AddNameAndVolume(Column& words, const ProductInfoQM& entry, const Inks& inks, const TextStyle& ofVolume) {
    const auto parts = data::Split(entry.description, " ", 2);
    words.Add<Text>(theme::strong.In(inks.name).OneLine(), parts.size() == 2 ? parts[0] : entry.description);
    if (parts.size() == 2)
        words.Add<Text>(ofVolume.In(inks.volume).OneLine().With(&TextStyle::shadow, inks.shadow), parts[1]);
}

void AddDeadline(Object& parent, const Sale& sale, Align at = Align::Centre) {
    auto& badge = parent.Add<ui::Badge>(Aligned(at), "", theme::warningDeep);
    badge.Attach<Follower>([&badge, sale] { badge.text.text = ui::TimeLeftText(sale.GetSaleRestTime(badge)); });
}

std::string SpriteOf(const Pack& pack) { return ui::SpriteManager::GetText(pack.entry->sprite_name); }

void AddGoods(Object& parent, const Pack& pack) {
    Row& row = parent.Add<Row>(theme::tight);
    row.Add<Image>(Square(72), SpriteOf(pack));
    AddNameAndVolume(row.Add<Column>(Grow(), 0, Align::Centre), *pack.entry, pack.sale ? saleInks : plainInks,
                     theme::number);
}

void AddNarrowSale(Column& face, const Pack& pack) {
    Row& head = face.Add<Row>(theme::tight);
    head.Add<Text>(Grow(), theme::strong.In(saleInks.name).Left().OneLine(), pack.sale->title);
    AddDeadline(head, *pack.sale);
    AddGoods(face, pack);
    face.Add<Text>(theme::small.In(theme::onGold.colour).Bold(), pack.sale->des);
}

void AddBroadSale(Column& face, const Pack& pack) {
    Row& row = face.Add<Row>(theme::roomy);
    row.Add<Image>(Square(84), SpriteOf(pack));
    Column& offer = row.Add<Column>(Grow(), theme::tight, Align::Centre);
    AddDeadline(offer, *pack.sale, Align::Start);
    offer.Add<Text>(theme::heading.In(saleInks.name).Left().OneLine(), pack.sale->title);
    offer.Add<Text>(theme::small.In(theme::onGold.colour).Bold().Left(), pack.sale->des);
    AddNameAndVolume(row.Add<Column>(Width(124), 0, Align::Centre), *pack.entry, saleInks, theme::title);
}

// Since no pack is sold, the page says where its goods do come from.
void AddWaysToEarn(Object& list, bool isTicket) {
    struct Way {
        const char *sign, *where, *what;
    };
    static constexpr Way ways[2][3] = {{{"flag", "対局", "順位に応じて"},
                                        {"gift", "ログインボーナス", "1日1回、フリー対局で"},
                                        {"target", "チャレンジ", "達成すると"}},
                                       {{"flag", "通常対局・月例会", "順位に応じて欠片"},
                                        {"trophy", "ランキング", "4〜100位で"},
                                        {"replay", "欠片を交換", "集めてチケットに"}}};
    ui::AddHeading(list, isTicket ? "チケットの集め方" : "コインの集め方");
    Grid& grid = list.Add<Grid>(3, theme::gap);
    for (const Way& way : ways[isTicket]) {
        Column& tile = grid.Add<Column>(StackStyle(theme::hair, Padding::Sides(theme::tight, theme::gap), theme::tray));
        tile.Add<Image>(Square(theme::margin).Aligned(Align::Centre), std::string("signs/") + way.sign, theme::gold);
        tile.Add<Text>(theme::strong.OneLine(), way.where);
        tile.Add<Text>(theme::small.OneLine(), way.what);
    }
}

class PackPage : public ShopPage {
public:
    explicit PackPage(bool ofTickets) : isTicket(ofTickets) {}
    PackPage(const PackPage&) = delete;

protected:
    void OnCreated() override {
        if (data::FixHorizontalOrientation()) {
            card.SetActive(false);
            goods.Add<ui::EmptyState>("shop", "準備中です。");
            return;
        }
        if (isTicket)
            AddTicketBalances();
        else
            AddCoinBalance();
        auto& video =
            Attach<TicketVideoManager>(GetStage().Scene(), isTicket ? VideoPlace::TicketShop : VideoPlace::CoinShop);
        AddVideoButton(card, video);
        video.OpenVideoIcon();

        Stack& list = goods.Add<ui::ScrollArea>(Grow(), StackStyle(theme::gap, {.bottom = theme::tight})).Content();
        if (IsShowOfferWall(*this)) AddOfferWallBanner(list);
        if (!isTicket && ui::CurrentScene(*this) == ui::SceneName::OnlineHome) AddPiggyBankRow(list);
        shelf = &list.Add<Column>(theme::gap);
        ShowPacks();
        AddWaysToEarn(list, isTicket);
        if (!isTicket && GetStage().Shared<online::Session>().OnlineActive &&
            !ui::SaveDataOf(*this).userName.Get().empty())
            AddOnlinePanels(list);
        if (!isTicket && ui::StoreOf(*this).debug.debugMode) TestVideo(list);
        ShopOf(*this).PageOpened(isTicket);
    }

    void OnFrame() override {
        if (std::ranges::any_of(packs, [this](const Pack& pack) { return pack.sale && pack.sale->IsOver(*this); }))
            ShowPacks();
    }

private:
    void AddCoinBalance() {
        auto& both =
            card.Add<Stack>(ByLayout(false, true), theme::gap, Align::Centre, ByLayout(Align::Centre, Align::Fill));
        both.Add<Image>(Square(84).Aligned(Align::Centre),
                        ui::SpriteManager::GetRewardItemSprite(int(RewardType::Coin), true));
        Column& words = both.Add<Column>(ByLayout(Width(190), Sizing{}));
        words.Add<Text>(theme::small, "所持コイン");
        words.Add<RewardTypeText>(theme::title.OneLine(), RewardType::Coin);
        card.Add<Text>(theme::small, "対局で手に入り、アイコンや\nオンライン対局に使えます。");
    }

    // Coins and pieces come anew with the video's record. Tickets come with the tournament's state, which may be older
    // than a membership's renewal.
    void AddTicketBalances() {
        GetStage().Shared<online::Tournament>().GetGetsureiKai({});
        Grid& all = card.Add<Grid>(ByLayout(2, 1), theme::gap);
        for (const RewardType type : {RewardType::Ticket, RewardType::HanchanTicket, RewardType::TicketPiece})
            AddBalance(all, type);
        Button& convert = ui::AddButton(all, theme::primary, "欠片を交換する");
        convert.clicked.Subscribe(*this, [this] { OpenConvertDialog(*this); });
        card.Add<Text>(theme::small, "対局で集めた欠片は、月例会の\nチケットに交換できます。");
    }

    void AddOfferWallBanner(Object& list) {
        Button& banner = ui::AddButton(list, Aspect(5), theme::tab);
        banner.name = "offerWall";
        banner.Add<Image>(ui::SpriteManager::GetText(isTicket ? "offerwall_ticket" : "offerwall_coin"));
        banner.clicked.Subscribe(*this,
                                 [this] { OpenOfferWall(*this, isTicket ? OfferWall::Ticket : OfferWall::Coin); });
    }

    void ShowPacks() {
        packs = PacksOfPage(*this, isTicket);
        shelf->DestroyChildren();
        shelf->SetActive(!packs.empty());
        if (packs.empty()) return;
        ui::AddHeading(*shelf, isTicket ? "チケットパック" : "コインパック", "販売はしていません");
        Grid& all = shelf->Add<Grid>(2, theme::gap);
        for (const Pack& pack : isTicket ? InTwoColumns(packs) : packs) {
            if (pack.entry)
                AddPack(all, pack);
            else
                all.Add();
        }
    }

    void AddPack(Object& to, const Pack& pack) {
        Button& button = ui::AddButton(to, pack.sale && !isTicket ? WholeLine() : Sizing{},
                                       pack.sale ? theme::primary : theme::onTable);
        button.name = "pack" + std::to_string(pack.entry->id);
        if (!pack.sale || pack.sale->jump >= 0) button.clicked.Subscribe(*this, [this] { SayNothingIsSold(*this); });
        Column& face = button.Add<Column>(StackStyle(theme::tight, Padding::Even(theme::gap)), Align::Centre);
        if (!pack.sale) return AddGoods(face, pack);
        if (isTicket)
            AddNarrowSale(face, pack);
        else
            AddBroadSale(face, pack);
    }

    void AddOnlinePanels(Object& list) {
        AddBattlePassShopNode(list);
        AddVipPanels(list);
    }

    bool isTicket;
    std::vector<Pack> packs;
    Column* shelf = nullptr;
};

}  // namespace

void AddPackPage(Object& holder, bool isTicket) { holder.Add<PackPage>(isTicket); }

void OpenSaleDialog(Actor& by, const Pack& onSale) {
    const auto& [entry, sale] = onSale;
    ui::Dialog& dialog = ui::OpenDialog(by, sale->title);
    dialog.name = "saleDialog";
    dialog.Attach<Follower>([&dialog, offer = *sale] {
        if (offer.IsOver(dialog)) dialog.Close();
    });
    Row& row = dialog.Content().Add<Row>(theme::wide, Align::Centre);
    row.Add<ShiningPicture>(SpriteOf(onSale), 108.f);
    Column& words = row.Add<Column>(theme::gap, Align::Centre);
    AddNameAndVolume(words, *entry, plainInks, theme::title);
    AddDeadline(words, *sale);
    dialog.Content().Add<Text>(theme::body, sale->des);
    dialog.AddCloseButton();
    if (sale->jump == 0) dialog.AddButton("購入", theme::primary, by, [&by] { SayNothingIsSold(by); });
    if (sale->jump == 1)
        dialog.AddButton("ショップへ", theme::primary, by,
                         [&by, isTicket = entry->IsTicket()] { OpenTicketShop(by, isTicket); });
}

}  // namespace economy
