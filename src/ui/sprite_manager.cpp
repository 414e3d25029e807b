#include "ui/sprite_manager.h"

#include <algorithm>
#include <initializer_list>
#include <iterator>

#include "engine/files.h"
#include "ui/main_manager.h"

namespace ui {
namespace SpriteManager {
namespace {

std::string FirstOf(std::initializer_list<std::string> names) {
    const auto found = std::ranges::find_if(names, [](const std::string& name) { return engine::PictureExists(name); });
    return found == names.end() ? "" : *found;
}

std::string Numbered(const char* series, int number) { return series + std::to_string(number); }

}  // namespace

std::string GetText(std::string_view name) {
    std::string file = "words/";
    std::ranges::transform(name, std::back_inserter(file),
                           [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
    return FirstOf({file});
}

std::string GetGradeSprite(int grade) {
    std::string wanted = FirstOf({Numbered("grades/", grade)});
    if (!wanted.empty()) return wanted;
    int count = 0;
    while (engine::PictureExists(Numbered("grades/", count))) count++;
    return count > 0 ? Numbered("grades/", count - 1) : "";
}

std::string GetUserIconSprite(int number) { return FirstOf({Numbered("icons/usericon_", number), "icons/usericon_1"}); }

std::string GetUserDegreeSprite(int number) {
    return FirstOf({Numbered("degrees/userdegree_", number), "degrees/userdegree_1"});
}

std::string GetRewardItemSprite(int number, bool otherType) {
    constexpr int Coin = 3;
    if (number == Coin && otherType) return FirstOf({"rewards/coin_other"});
    return FirstOf({Numbered("rewards/", number), "rewards/1"});
}

std::string GetTakuImageSprite(std::string_view name, bool color) {
    static constexpr std::string_view classes[] = {"初心者卓", "初級卓", "中級卓", "上級卓", "段位卓"};
    const auto found = std::ranges::find(classes, name);
    const char* series = color ? "taku/color_" : "taku/plain_";
    return FirstOf({Numbered(series, found == std::end(classes) ? 0 : int(found - classes)), Numbered(series, 0)});
}

std::string GetRateIcon(int gameType) { return FirstOf({Numbered("rates/", gameType)}); }

std::string GetDiaryIcon(int diaryCategory) {
    constexpr int AppUse = 2;  // the first category with a picture
    return FirstOf({Numbered("diary/", diaryCategory - AppUse)});
}

std::string GetBackGroundSprite(int setting, bool portrait) {
    const std::string shape = portrait ? "_tall" : "";
    return FirstOf({Numbered("tables/", setting) + shape, "tables/0" + shape});
}

std::string GetIconFrame(bool isPaid) { return isPaid ? "icons/frame_paid" : "icons/frame_free"; }

}  // namespace SpriteManager

void IconImage::Follow() {
    const int number = SaveDataOf(*this).UserIcon();
    if (number == shown) return;
    shown = number;
    sprite = SpriteManager::GetUserIconSprite(number);
}

}  // namespace ui
