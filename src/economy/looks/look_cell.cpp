#include "economy/looks/look_cell.h"

#include <fmt/format.h>

#include "economy/reward_view.h"
#include "ui/buttons.h"
#include "ui/labels.h"
#include "ui/main_manager.h"
#include "ui/sprite_manager.h"

namespace economy {

using namespace engine;
namespace theme = ui::theme;

void AddPrice(Object& row, const Wearable& look, const TextStyle& style) {
    if (look.state == Wearable::Free) {
        row.Add<ui::Badge>("無料", theme::good);
        return;
    }
    constexpr Colour ofCoins = Colour::Hex(0xe9ae12), ofPoints = Colour::Hex(0xa9c0ce);
    row.Add<Image>(Square(style.size + theme::tight), RewardSprite(look.price.type));
    row.Add<Text>(style.In(look.price.type == RewardType::Coin ? ofCoins : ofPoints).OneLine(),
                  fmt::format("×{0}", look.price.amount));
}

Colour RankColour(int color) {
    const Colour colours[] = {theme::ranks[2], theme::ranks[1], theme::ranks[0], theme::gain};
    return color >= 1 && color <= 4 ? colours[color - 1] : Clear;
}

static ButtonStyle InColour(Colour rank) {
    ButtonStyle style = theme::onTable;
    style.normal = {.top = rank.Faded(0.16f),
                    .bottom = theme::tray.bottom,
                    .radius = theme::corner,
                    .border = theme::hair,
                    .borderColour = rank.Faded(0.4f)};
    return style;
}

LookCell::LookCell() : Button(theme::rowButton) {
    Attach<ui::ClickSound>();
    Column& face = Add<Column>(StackStyle(theme::tight, Padding::Even(theme::tight)), Align::Centre);
    picture = &face.Add<Image>(Square(70).Aligned(Align::Centre));
    padlock = &picture->Add<Image>("padlock", Both(Spot::At({1, 1}, theme::gap, 0, theme::margin, theme::margin)),
                                   "signs/lock", theme::ivory);
    caption = &face.Add<Row>(Height(22), theme::tight, Align::Centre);
}

void LookCell::SetInfo(const Wearable& look, std::function<void()> onPress) {
    pressed = std::move(onPress);
    name = fmt::format("{}{}", look.item.type == RewardType::Icon ? "icon" : "degree", look.item.amount);
    style = look.state == Wearable::Select ? theme::choiceOn : InColour(RankColour(look.color));
    picture->sprite = RewardSprite(look.item);
    picture->tint = look.state == Wearable::Locked ? theme::faint.Lit(0.9f) : White;
    padlock->SetActive(look.state == Wearable::Locked);
    caption->DestroyChildren();
    if (look.state == Wearable::Select)
        caption->Add<ui::Badge>("使用中", theme::gold);
    else if (look.state == Wearable::Have)
        caption->Add<Text>(theme::small.In(theme::ivory), "使う");
    else
        AddPrice(*caption, look, theme::strong);
}

void DegreeImage::OnFrame() {
    const int number = ui::SaveDataOf(*this).userDegree;
    if (std::exchange(shown, number) != number) sprite = ui::SpriteManager::GetUserDegreeSprite(number);
}

}  // namespace economy
