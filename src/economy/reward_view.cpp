/*
 * Turns a reward into what the player sees: a sprite, a name, an amount, and from these a card or
 * a whole dialog. ShowRewards builds its cards with AddRewardCard, which puts a ShiningPicture
 * above the texts. For an icon or a title the amount is the number of that very item, so it
 * chooses the sprite and is not written out. RewardTypeText stands apart: it shows a balance and
 * reads it again on every frame.
 */
#include "economy/reward_view.h"

#include <fmt/format.h>

#include "data/number_text.h"
#include "engine/animation.h"
#include "engine/log.h"
#include "net/balances.h"
#include "ui/sound_manager.h"
#include "ui/sprite_manager.h"
#include "ui/theme.h"

namespace economy {

using namespace engine;
namespace theme = ui::theme;

namespace {

// Of a shining picture, in sides. Its rays fade before they leave its room, where a dialog would cut them off.
constexpr float Room = 1.34f, RaysReach = 1.8f, PictureShare = 0.94f;

// The identifier serves the log alone. Counted marks the types for which RewardTypeText expects a
// balance.
struct Kind {
    const char *identifier, *name;
    bool counted;
};

// The rows have to stand in the order of RewardType, as they are found by position.
Kind KindOf(RewardType type) {
    static constexpr Kind kinds[] = {
        {"TicketPiece", "チケットの欠片", true},
        {"Ticket", "東風戦参加チケット", true},
        {"Coin", "コイン", true},
        {"HanchanTicket", "半荘戦参加チケット", true},
        {"Icon", "アイコン", false},
        {"IconPoint", "アイコンポイント", true},
        {"Degree", "称号", false},
        {"DegreePoint", "称号ポイント", true},
        {"FreeTimeTicket", "対局無料チケット", false},
        {"RPUpTimeTicket", "RPアップチケット", false},
        {"BattlePassRate", "嵐雀ポイント", false},
    };
    // Types count from 1, so the value 3 takes index 2, the coins. A value of 0 wraps round to a
    // huge index and, like one beyond the table, gets the empty kind.
    const std::size_t index = std::size_t(type) - 1;
    return index < std::size(kinds) ? kinds[index] : Kind{"", "", false};
}

}  // namespace

std::string RewardSprite(RewardType type) { return ui::SpriteManager::GetRewardItemSprite(int(type)); }

std::string RewardSprite(Reward reward) {
    if (reward.type == RewardType::Icon) return ui::SpriteManager::GetUserIconSprite(reward.amount);
    if (reward.type == RewardType::Degree) return ui::SpriteManager::GetUserDegreeSprite(reward.amount);
    return RewardSprite(reward.type);
}

std::string_view RewardName(RewardType type) { return KindOf(type).name; }

std::string AmountText(Reward reward) {
    using enum RewardType;
    if (reward.type == Icon || reward.type == Degree) return "";
    if (reward.type != FreeTimeTicket && reward.type != RPUpTimeTicket) return "x" + data::Grouped(reward.amount);
    // The amount of a time ticket is in seconds. 7200 gives 2 hours, while 5400 is no whole number
    // of hours and gives 90 minutes; seconds beyond a full minute are dropped.
    return reward.amount % 3600 == 0 ? fmt::format("{}時間", reward.amount / 3600)
                                     : fmt::format("{}分", reward.amount / 60);
}

// The rays are added first and so lie behind the picture. With a side of 84 the picture measures
// about 79, the room kept in the layout about 113, and the rays about 151, so they reach out over
// their neighbours without pushing them away.
ShiningPicture::ShiningPicture(std::string_view sprite, float side)
    : rays(Add<Image>("rays", Both({.width = RaysReach * side, .height = RaysReach * side}), "effects/rays",
                      theme::gold)),
      picture(Add<Image>("reward", Both({.width = PictureShare * side, .height = PictureShare * side}), sprite)) {
    SetSizing(Square(Room * side).Aligned(Align::Centre));
}

void ShiningPicture::OnCreated() {
    // The easing runs past 1 before it settles, which makes both pictures swell a little beyond
    // full size.
    Start(TweenReal(
        2 * theme::eased, [this](float t) { picture.scale = rays.scale = Mix(Point{0.3f, 0.3f}, Point{1, 1}, t); },
        ease::Overshoot));
}

// Multiplied by the time passed, so the rays turn equally fast at any frame rate.
void ShiningPicture::OnFrame() { rays.rotation += 14 * GetClock().RealDelta(); }

Column& AddRewardCard(Object& parent, Reward reward) {
    Column& card = parent.Add<Column>(Grow(), theme::tight);
    card.Add<ShiningPicture>(RewardSprite(reward), 84.f);
    card.Add<Text>(theme::body.OneLine(), RewardName(reward.type));
    if (const std::string amount = AmountText(reward); !amount.empty()) card.Add<Text>(theme::title.OneLine(), amount);
    return card;
}

ui::Dialog& ShowRewards(Object& layer, std::string_view title, const std::vector<Reward>& rewards) {
    auto& dialog = layer.Add<ui::Dialog>(title, rewards.size() > 3 ? ui::Dialog::Broad : ui::Dialog::Normal);
    // At least 1, so that an empty list still gives the grid a column. Up to three cards share one
    // row; four or more stand in pairs when upright and in one row when wide.
    const int count = std::max(1, int(rewards.size()));
    Grid& cards = dialog.Content().Add<Grid>(ByLayout(count > 3 ? 2 : count, count), theme::gap);
    for (const Reward reward : rewards) AddRewardCard(cards, reward);
    ui::PlaySe(layer, ui::Sound::decide3);
    return dialog;
}

std::string RewardTypeText::GetString() const {
    const std::optional<int> balance = net::BalancesOf(*this).Get(type);
    // A balance of 0 is shown as 0; the dash means that none is known yet.
    return balance ? data::Grouped(*balance) : EmptyString;
}

void RewardTypeText::OnCreated() {
    // Only reported: the text is still created and shows whatever balance there is.
    if (!KindOf(type).counted) LogInfo(std::string("not suppurt type ") + KindOf(type).identifier);
    // Fills in the balance at once, so that the dash given to the constructor is not seen until
    // the first frame.
    OnFrame();
}

}  // namespace economy
