#include "online/ranking/player_tag.h"

#include <fmt/format.h>

#include "ui/main_manager.h"
#include "ui/sprite_manager.h"
#include "ui/theme.h"

namespace online {

using namespace engine;
namespace theme = ui::theme;
namespace sprites = ui::SpriteManager;

namespace {

void ShowSprite(Image& image, std::string sprite) {
    image.SetActive(!sprite.empty());
    image.sprite = std::move(sprite);
}

}  // namespace

PlayerTag::PlayerTag(float iconSize, const TextStyle& ofName) : Row(theme::gap) {
    userIcon = &Add<Image>(Square(iconSize));
    userIconFrame = &userIcon->Add<Image>();
    Column& words = Add<Column>(Grow(), 0, Align::Centre);
    mainName = &words.Add<Text>(ofName.Left().Cut());
    Row& honours = words.Add<Row>(theme::tight);
    const Sizing honour = Square(iconSize / 2);
    userDegree = &honours.Add<Image>(honour);
    gradeImage = &honours.Add<Image>(honour);
    rateIcon = &honours.Add<Image>(Square(theme::signSmall));
    detail = &honours.Add<Text>(Grow(), theme::small.Left().OneLine().MarkedUp());
}

void PlayerTag::Show(const RankingEntry& entry) {
    isUser = entry.isUser;
    ShowLooks(entry.name, entry.icon, entry.degree);
    OnFrame();
    mainName->style.colour = entry.paid.value_or(false) ? theme::namePaid : theme::nameFree;
    ShowSprite(*userIconFrame, entry.paid ? sprites::GetIconFrame(*entry.paid) : "");
    const auto& rating = entry.rating;
    ShowSprite(*gradeImage, rating ? sprites::GetGradeSprite(rating->grade) : "");
    ShowSprite(*rateIcon, rating ? sprites::GetRateIcon(int(rating->gameType)) : "");
    detail->text = rating        ? fmt::format("{}", rating->rate)
                   : entry.kyoku ? fmt::format("{}<size=12>回</size>", *entry.kyoku)
                                 : "";
    detail->SetActive(!detail->text.empty());
}

void PlayerTag::OnFrame() {
    if (!isUser) return;
    const data::SaveData& saved = ui::SaveDataOf(*this);
    ShowLooks(saved.userName, saved.UserIcon(), saved.userDegree);
}

void PlayerTag::ShowLooks(const std::string& playerName, int icon, int degree) {
    mainName->text = data::NameCheck(playerName);
    if (std::exchange(looksShown, std::pair(icon, degree)) == std::pair(icon, degree)) return;
    userIcon->sprite = sprites::GetUserIconSprite(icon);
    ShowSprite(*userDegree, sprites::GetUserDegreeSprite(degree));
}

}  // namespace online
