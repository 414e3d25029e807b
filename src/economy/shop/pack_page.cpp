#include "economy/shop/pack_page.h"

#include "data/platform.h"
#include "data/reading.h"
#include "economy/follower.h"
#include "economy/membership/vip_dialog.h"
#include "economy/reward_view.h"
#include "economy/shop/offer_wall.h"
#include "economy/shop/pass_offer.h"
#include "economy/shop/piggy_bank.h"
#include "economy/shop/shop_window.h"
#include "economy/shop/ticket_shop.h"
#include "economy/tickets/ticket_dialogs.h"
#include "economy/tickets/ticket_video.h"
#include "engine/stage.h"
#include "online/session.h"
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

void AddNameAndVolume(Column& words, const ProductInfoQM& entry, const Inks& inks) {
    const auto parts = data::Split(entry.description, " ", 2);
    words.Add<Text>(theme::strong.In(inks.name).OneLine(), parts.size() == 2 ? parts[0] : entry.description);
    if (parts.size() == 2)
        words.Add<Text>(theme::number.In(inks.volume).OneLine().With(&TextStyle::shadow, inks.shadow), parts[1]);
}

void AddDeadline(Object& parent, const Sale& sale) {
    auto& badge = parent.Add<ui::Badge>("", theme::warning);
    badge.Attach<Follower>([&badge, end = sale.saleTime] {
        badge.text.text =
            "あと" + ui::MainManager::GetRestTimeString(float(std::max(0.0, end - badge.GetClock().Uptime())));
    });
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
        isTicket ? AddTicketBalances() : AddCoinBalance();
        auto& video =
            Attach<TicketVideoManager>(GetStage().Scene(), isTicket ? VideoPlace::TicketShop : VideoPlace::CoinShop);
        AddVideoButton(card, video);
        video.OpenVideoIcon();

        Stack& list = goods.Add<ui::ScrollArea>(Grow(), StackStyle(theme::gap, {.bottom = theme::tight})).Content();
        if (IsShowOfferWall(*this)) AddOfferWallBanner(list);
        if (!isTicket && ui::CurrentScene(*this) == ui::SceneName::OnlineHome) AddPiggyBankRow(list);
        AddPacks(list);
        if (!isTicket && GetStage().Shared<online::Session>().OnlineActive &&
            !ui::SaveDataOf(*this).userName.Get().empty())
            AddOnlinePanels(list);
        ShopOf(*this).PageOpened(isTicket);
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
        card.Add<Text>(theme::small, "対局で手に入り、アイコンや\nオンライン対戦に使えます。");
    }

    void AddTicketBalances() {
        Grid& all = card.Add<Grid>(ByLayout(2, 1), theme::gap);
        for (const RewardType type : {RewardType::Ticket, RewardType::HanchanTicket, RewardType::TicketPiece})
            AddBalance(all, type);
        ui::AddButton(all, theme::primary, "欠片を交換する").clicked.Subscribe(*this, [this] {
            OpenConvertDialog(*this);
        });
        card.Add<Text>(theme::small, "対局で集めた欠片は、月例会の\nチケットに交換できます。");
    }

    void AddOfferWallBanner(Object& list) {
        Button& banner = ui::AddButton(list, Aspect(5), theme::tab);
        banner.name = "offerWall";
        banner.Add<Image>(ui::SpriteManager::GetText(isTicket ? "offerwall_ticket" : "offerwall_coin"));
        banner.clicked.Subscribe(*this,
                                 [this] { OpenOfferWall(*this, isTicket ? OfferWall::Ticket : OfferWall::Coin); });
    }

    void AddPacks(Object& list) {
        ui::AddHeading(list, isTicket ? "チケットパック" : "コインパック", "販売はしていません");
        Grid& grid = list.Add<Grid>(2, theme::gap);
        const std::vector<Pack> packs = PacksOfPage(*this, isTicket);
        for (const Pack& pack : isTicket ? InTwoColumns(packs) : packs) {
            if (pack.entry)
                AddPack(grid, pack);
            else
                grid.Add();
        }
    }

    void AddPack(Object& grid, const Pack& pack) {
        Button& button = ui::AddButton(grid, pack.sale && !isTicket ? WholeLine() : Sizing{},
                                       pack.sale ? theme::primary : theme::onTable);
        button.name = "pack" + std::to_string(pack.entry->id);
        if (!pack.sale || pack.sale->jump >= 0) button.clicked.Subscribe(*this, [this] { SayNothingIsSold(*this); });
        Column& face = button.Add<Column>(StackStyle(theme::tight, Padding::Even(theme::gap)), Align::Centre);
        if (pack.sale) {
            Row& head = face.Add<Row>(theme::tight);
            head.Add<Text>(Grow(), theme::strong.In(saleInks.name).Left().Cut(), pack.sale->title);
            AddDeadline(head, *pack.sale);
        }
        Row& row = face.Add<Row>(theme::tight);
        row.Add<Image>(Square(72), ui::SpriteManager::GetText(pack.entry->sprite_name));
        AddNameAndVolume(row.Add<Column>(Grow(), 0, Align::Centre), *pack.entry, pack.sale ? saleInks : plainInks);
        if (pack.sale) face.Add<Text>(theme::small.In(saleInks.name), pack.sale->des);
    }

    void AddOnlinePanels(Object& list) {
        if (const auto& addPassPanel = GetStage().Shared<ShopPlugs>().addPassPanel)
            addPassPanel(list, *FindProduct(wire::product::BattlePass));
        AddVipPanels(list);
    }

    bool isTicket;
};

}  // namespace

void AddPackPage(Object& holder, bool isTicket) { holder.Add<PackPage>(isTicket); }

void OpenSaleDialog(Actor& by, const Pack& onSale) {
    const auto& [entry, sale] = onSale;
    ui::Dialog& dialog = ui::OpenDialog(by, sale->title);
    dialog.name = "saleDialog";
    Row& row = dialog.Content().Add<Row>(theme::wide, Align::Centre);
    row.Add<ShiningPicture>(ui::SpriteManager::GetText(entry->sprite_name), 108.f);
    Column& words = row.Add<Column>(theme::gap, Align::Centre);
    AddNameAndVolume(words, *entry, plainInks);
    AddDeadline(words, *sale);
    dialog.Content().Add<Text>(theme::body, sale->des);
    dialog.AddCloseButton();
    if (sale->jump == 0) dialog.AddButton("購入", theme::primary, by, [&by] { SayNothingIsSold(by); });
    if (sale->jump == 1)
        dialog.AddButton("ショップへ", theme::primary, by,
                         [&by, isTicket = entry->IsTicket()] { OpenTicketShop(by, isTicket); });
}

}  // namespace economy
