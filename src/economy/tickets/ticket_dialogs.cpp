#include "economy/tickets/ticket_dialogs.h"

#include <fmt/format.h>

#include "data/number_text.h"
#include "economy/reward_view.h"
#include "economy/tickets/ticket_video.h"
#include "net/balances.h"
#include "net/player.h"
#include "net/post.h"
#include "online/tournament/tournament.h"
#include "ui/buttons.h"
#include "ui/dialog.h"
#include "ui/labels.h"
#include "ui/load_effect.h"
#include "ui/sound_manager.h"

namespace economy {

using namespace engine;
namespace theme = ui::theme;

namespace {

constexpr int ConvertNum = 1;

int& NeedOf(wire::TicketJson& record, bool tofuMode) { return tofuMode ? record.needPiece : record.needPieceHan; }

// The wallet learns of it even if nobody waits any more.
void ConvertTicket(Wallet& wallet, bool tofuMode, std::function<void(std::optional<wire::ConvertTicketJson>)> done) {
    net::Post(wallet, api::TVGetsureiKai::ConvertTicket,
              net::PlatformForm(wallet, {{"hanchan", !tofuMode}, {"convertNum", ConvertNum}}),
              [&wallet, tofuMode, done](std::optional<wire::ConvertTicketJson> reply) {
                  if (reply) {
                      if (wallet.TicketJson) NeedOf(*wallet.TicketJson, tofuMode) = reply->nP;
                      net::BalancesOf(wallet).Replace(wire::TicketOf(tofuMode), reply->t);
                      net::BalancesOf(wallet).Replace(RewardType::TicketPiece, reply->tP);
                  } else {  // it may be only the reply that was lost
                      wallet.ticketRecord.Ask();
                      wallet.GetStage().Shared<online::Tournament>().GetGetsureiKai({});
                  }
                  done(reply);
              });
}

class ConvertDialog : public ui::Dialog {
public:
    ConvertDialog() : Dialog("チケットに交換") {
        name = "convertDialog";
        AddCloseSign();
        Row& held = Content().Add<Row>(theme::gap, Align::Centre);
        held.Add<Image>(Square(34), RewardSprite(RewardType::TicketPiece));
        held.Add<Text>(theme::body, RewardName(RewardType::TicketPiece));
        held.Add<RewardTypeText>(theme::title.OneLine(), RewardType::TicketPiece);
        Grid& both = Content().Add<Grid>(2, theme::gap);
        for (const bool tofuMode : {true, false}) AddKind(both, tofuMode);
    }

protected:
    void OnCreated() override {
        Dialog::OnCreated();
        OnFrame();
    }

    void OnFrame() override {
        auto& record = WalletOf(*this).TicketJson;
        const int pieces = net::BalancesOf(*this).Get(RewardType::TicketPiece).value_or(0);
        for (const bool tofuMode : {true, false}) {
            Kind& kind = kinds[tofuMode];
            kind.button->interactable = record && pieces >= NeedOf(*record, tofuMode);
            if (!record) continue;
            kind.need = NeedOf(*record, tofuMode);
            kind.price->text = fmt::format("{}個", kind.need);
            kind.gauge->amount = float(pieces) / float(std::max(kind.need, 1));
        }
    }

private:
    struct Kind {
        Text* price = nullptr;
        ui::Gauge* gauge = nullptr;
        Button* button = nullptr;
        int need = 0;
    };

    void AddKind(Object& parent, bool tofuMode) {
        const RewardType ticket = wire::TicketOf(tofuMode);
        Column& card = parent.Add<Column>(theme::well);
        Row& top = card.Add<Row>(theme::gap, Align::Centre);
        top.Add<Image>(Square(68), RewardSprite(ticket));
        Column& held = top.Add<Column>(0, Align::Centre);
        held.Add<Text>(theme::small, "所持");
        held.Add<RewardTypeText>(theme::number.OneLine(), ticket);
        card.Add<Text>(theme::strong.OneLine(), RewardName(ticket));
        Row& price = card.Add<Row>(theme::tight);
        price.Add<Image>(Square(theme::sign), RewardSprite(RewardType::TicketPiece));
        Kind& kind = kinds[tofuMode];
        kind.price = &price.Add<Text>(theme::strong.In(theme::gold).OneLine());
        kind.gauge = &price.Add<ui::Gauge>(Grow());
        kind.button = &ui::AddButton(card, theme::primary, "交換する");
        kind.button->name = tofuMode ? "convertTofu" : "convertHanchan";
        kind.button->clicked.Subscribe(*this, [this, tofuMode] { Start(Convert(tofuMode)); });
    }

    Routine Convert(bool tofuMode) {
        const ui::Loading loading(*this);
        const std::int64_t need = kinds[tofuMode].need;
        const auto reply = co_await Called<std::optional<wire::ConvertTicketJson>>(
            [&](auto done) { ConvertTicket(WalletOf(*this), tofuMode, done); });
        if (!reply) {
            ui::TempDialog::Open(*this, "", ui::ConnectionFailed);
            co_return;
        }

        const std::string_view ticket = RewardName(wire::TicketOf(tofuMode));
        ui::Dialog& success = ui::OpenDialog(*this, fmt::format("{0}{1}枚に交換！", ticket, reply->c));
        success.Content().Add<ShiningPicture>(RewardSprite(wire::TicketOf(tofuMode)), 108.f);
        success.Content().Add<Text>(theme::body, fmt::format("チケットの欠片{0}個を\n{1}{2}枚に交換しました。",
                                                             need * reply->c, ticket, reply->c));
        success.AddCloseButton();
        ui::PlaySe(*this, ui::Sound::decide3);
    }

    Kind kinds[2];
};

}  // namespace

static bool CanConvert(const Actor& by) {
    return WalletOf(by).TicketJson && net::BalancesOf(by).Get(RewardType::Ticket);
}

static Routine LoadConvertDialog(Actor& by) {
    if (!CanConvert(by)) {
        const ui::Loading loading(by);
        auto& tournament = by.GetStage().Shared<online::Tournament>();
        co_await WalletOf(by).ticketRecord.Answer();
        if (!tournament.IsHeld()) co_await Called<bool>([&](auto done) { tournament.GetGetsureiKai(done); });
    }
    if (CanConvert(by))
        by.GetStage().Scene().Add<ConvertDialog>();
    else
        ui::TempDialog::Open(by, "", ui::ConnectionFailed);
}

ui::Dialog& ShowTicketDialog(Object& layer, int pieces, int coins) {
    auto& dialog = layer.Add<ui::Dialog>("報酬獲得！");
    dialog.name = "ticketDialog";
    Row& cards = dialog.Content().Add<Row>(theme::gap, Align::Start, Align::Start);
    const net::Balances& balances = net::BalancesOf(layer);
    for (const Reward gained : {Reward{RewardType::TicketPiece, pieces}, {RewardType::Coin, coins}})
        if (gained.amount > 0) {
            Column& card = AddRewardCard(cards, gained);
            if (const auto held = balances.Get(gained.type))
                card.Add<Text>(theme::small.OneLine(), "所持 " + data::Grouped(*held));
        }
    dialog.AddCloseButton().name = "takeReward";
    if (CanConvert(layer)) {
        const bool enough = balances.Get(RewardType::TicketPiece) >= WalletOf(layer).TicketJson->needPiece;
        dialog.AddButton("チケットに交換", enough ? theme::primary : theme::button, layer,
                         [&layer] { OpenConvertDialog(layer); });
    }
    ui::PlaySe(layer, ui::Sound::decide3);
    return dialog;
}

void OpenConvertDialog(Actor& by) { by.Start(LoadConvertDialog(by)); }

}  // namespace economy
