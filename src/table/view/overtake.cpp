#include "table/view/overtake.h"

#include <algorithm>
#include <functional>

#include "rules/hai_utility.h"
#include "table/flow/settlement.h"
#include "table/view/game_table.h"
#include "ui/modal.h"
#include "ui/sprite_manager.h"

namespace table {

using rules::Fan;

namespace {

// The base points that a hand can have, the smallest first.
constexpr int BasePoints[] = {240,  320,  400,  480,  560,  640,  720,  800,  880,  960,  1120,
                              1280, 1600, 1760, 1920, 2000, 3000, 4000, 6000, 8000, 16000};

// By ron. Each payment is rounded by itself, so a dealer's is not always half as much again.
int Value(const TableSeat& winner, int basePoints) {
    return rules::UpperCut(basePoints * (winner.fan == Fan::Ton ? 6 : 4), 100);
}

}  // namespace

int GetPointTablePoint(const MahjongManager& hand, int targetPoint) {
    for (const int base : BasePoints)
        if (const int value = Value(hand.User(), base); value >= targetPoint) return value;
    return targetPoint;
}

static bool Leads(const MahjongManager& hand) {
    return std::ranges::all_of(hand.AllPlayer(), [&user = hand.User()](const TableSeat* other) {
        return other == &user || other->Point() < user.Point();
    });
}

std::array<std::string, 4> GyakutenInfo(const MahjongManager& hand) {
    const TableSeat& user = hand.User();
    const int deposits = hand.match.kyotakuPoint, honba = hand.match.GetTsumibouPoint();
    const int others = int(hand.AllPlayer().size()) - 1;
    // Whether a seat stands above another one after these changes.
    const auto above = [](const TableSeat& a, int changeA, const TableSeat& b, int changeB) {
        return IsAhead(a.Point() + changeA, a.chicha, b.Point() + changeB, b.chicha);
    };
    const auto anybody = [&](const std::function<bool(const TableSeat&)>& holds) {
        return std::ranges::any_of(hand.AllPlayer(),
                                   [&](const TableSeat* other) { return other != &user && holds(*other); });
    };
    const bool leads = Leads(hand);

    std::array<std::string, 4> texts;
    texts[0] = "ダブル役満\n目指して\nツモ和了";
    for (const int base : BasePoints) {
        const bool oya = user.fan == Fan::Ton;
        const TsumoPay pay = GetTsumoPayPoint(hand.match.IsSanmaMode(), oya, Value(user, base));
        if (anybody([&](const TableSeat& other) {
                const int loss = (other.fan == Fan::Ton ? pay.oya : pay.ko) + honba / others;
                return !above(user, pay.total + deposits + honba, other, -loss);
            }))
            continue;
        texts[0] = (oya ? std::to_string(pay.total) : std::to_string(pay.oya) + " - " + std::to_string(pay.ko)) +
                   "以上の\nツモ和了";
        break;
    }
    for (const TableSeat* seat : hand.AllPlayer()) {
        if (seat == &user) continue;
        std::string& text = texts[std::size_t(seat->position)];
        text = leads ? "ダブル役満\n以上の\n放銃をしない" : "ダブル役満\n目指して\nロン和了";
        for (const int base : BasePoints) {
            const int value = Value(leads ? *seat : user, base);
            const int gain = value + deposits + honba, loss = -value - honba;
            // The user pays while it leads, else wins on this seat.
            const bool overtaken = anybody([&](const TableSeat& other) {
                const int change = &other != seat ? 0 : leads ? gain : loss;
                return above(other, change, user, leads ? loss : gain);
            });
            if (overtaken != leads) continue;
            text = std::to_string(value) + (leads ? "以上の\n放銃をしない" : "以上の\nロン和了");
            break;
        }
    }
    return texts;
}

void ShowGyakutenInfo(GameTable& table) {
    using namespace engine;
    namespace theme = ui::theme;
    if (!table.Hand() || !table.IsDealt()) return;
    auto& dialog = table.Dialogs().Add<ui::Modal>("gyakutenInfo");
    dialog.CloseOnTouch();
    table.events.handEnds.Subscribe(dialog, [&dialog](const HandResult&) { dialog.Close(); });
    const bool leads = Leads(*table.Hand());
    Column& all = dialog.Add<Column>(theme::gap, Align::Centre);
    all.Add<Row>(Aligned(Align::Centre), StackStyle(0, Padding::Sides(theme::wide, theme::tight), theme::toast))
        .Add<Text>(theme::heading.In(theme::gold), leads ? "この局でトップを守る条件" : "この局でトップに立つ条件");
    // As they sit.
    Row &across = all.Add<Row>(0, Align::Centre), &beside = all.Add<Row>(theme::gap, Align::Centre);
    Row& near = all.Add<Row>(0, Align::Centre);
    constexpr Sizing card = Fixed(200, 116);
    Object &left = beside.Add(card), &right = beside.Add(card);
    Object* const seats[] = {&near.Add(card), &right, &across.Add(card), &left};
    const std::array<std::string, 4> texts = GyakutenInfo(*table.Hand());
    for (const TableSeat* player : table.Hand()->AllPlayer()) {
        auto& words = seats[player->position]->Add<Column>(
            theme::card.On(player->IsUser() ? theme::dialog : theme::panel), Align::Centre);
        Row& whom = words.Add<Row>(theme::tight, Align::Centre);
        whom.Add<Image>(Square(theme::margin), ui::SpriteManager::GetUserIconSprite(player->UserIcon()));
        whom.Add<Text>(theme::small.Cut(), player->playerName);
        // All cards speak of the user's hand.
        if (!player->IsUser()) whom.Add<Text>(theme::small.OneLine(), leads ? "へ" : "から");
        words.Add<Text>(theme::strong, texts[std::size_t(player->position)]);
    }
}

}  // namespace table
