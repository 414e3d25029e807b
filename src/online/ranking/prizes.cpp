#include "online/ranking/prizes.h"

#include <fmt/format.h>

#include "data/reading.h"
#include "engine/stage.h"
#include "net/balances.h"
#include "ui/dialog.h"
#include "ui/sprite_manager.h"

namespace online {

using namespace engine;
namespace theme = ui::theme;

namespace {

std::string AmountOf(const Prize& prize) { return fmt::format("×{}", prize.rn); }
std::string SpriteOf(const Prize& prize) { return ui::SpriteManager::GetRewardItemSprite(prize.rt); }

const char* NameOf(const Prize& prize) {
    constexpr const char* names[] = {"チケットの欠片", "東風戦参加チケット", "コイン", "半荘戦参加チケット"};
    const std::size_t index = std::size_t(prize.rt) - 1;
    return index < std::size(names) ? names[index] : "";
}

}  // namespace

PrizeTag::PrizeTag() : Row(theme::tight) {
    rewardImage = &Add<Image>(Square(30));
    rewardNum = &Add<Text>(MostWidth(90), theme::strong.In(theme::gold).OneLine());
    SetActive(false);
}

void PrizeTag::Show(const std::optional<Prize>& prize) {
    SetActive(prize.has_value());
    if (!prize) return;
    rewardImage->sprite = SpriteOf(*prize);
    rewardNum->text = AmountOf(*prize);
}

void AddPrizeRow(Object& table, std::string_view ranks, int firstRank, const Prize& prize) {
    Row& row = table.Add<Row>(Height(theme::touch), StackStyle(theme::gap, Padding::Sides(theme::roomy), theme::row));
    const Colour colour = firstRank >= 1 && firstRank <= 3 ? theme::ranks[firstRank - 1] : theme::ivory;
    row.Add<Text>(Grow(), theme::number.In(colour).Left().OneLine(), ranks);
    row.Add<Text>(theme::small.OneLine(), NameOf(prize));
    row.Add<PrizeTag>(LeastWidth(90)).Show(prize);
}

void OpenRewardViewDialog(Actor& by, const wire::List<Prize>& brackets) {
    if (brackets.empty()) return;
    ui::Dialog& dialog = ui::OpenDialog(by, "ランキング報酬");
    dialog.Head().Add<Text>(theme::small, "最終順位に応じて、次の開催期間中に受け取れます。");
    Column& table = dialog.Content().Add<Column>(theme::tight);
    int first = 1;
    for (const Prize& bracket : brackets) {
        AddPrizeRow(table, first == bracket.r ? fmt::format("{}位", first) : fmt::format("{}〜{}位", first, bracket.r),
                    first, bracket);
        first = data::Sum(bracket.r, 1);
    }
    dialog.AddCloseButton();
}

void AnnouncePrize(Actor& by, std::string_view message, const Prize& prize) {
    ui::Dialog& dialog = ui::OpenDialog(by, "おめでとうございます");
    dialog.name = "prize";
    dialog.Title().style.colour = theme::gold;
    Column& all = dialog.Content().Add<Column>(theme::tight, Align::Start, Align::Centre);
    all.Add<Text>(theme::strong, message);
    Image& wreath = all.Add<Image>(Square(150), "tournament/wreath");
    wreath.Add<Image>("rewardType", Both({.y = -6, .width = 76, .height = 76}), SpriteOf(prize));
    Row& value = all.Add<Row>(theme::gap);
    value.Add<Text>(theme::body.OneLine(), NameOf(prize));
    value.Add<Text>(theme::title.OneLine(), AmountOf(prize));
    dialog.AddCloseButton("受け取る", theme::primary);
    ui::PlaySe(by, ui::Sound::win1);
}

bool RewardCheck(Actor& by, const std::optional<Prize>& prize, int myRank, std::string_view rankingName) {
    if (myRank < 1 || !prize || prize->rn < 1 || rankingName.empty()) return false;
    AnnouncePrize(by, fmt::format("{}で{}位に入賞しました！", rankingName, myRank), *prize);
    net::BalancesOf(by).Add(wire::RewardType(prize->rt), prize->rn);
    return true;
}

}  // namespace online
