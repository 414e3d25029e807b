#pragma once
#include <string>
#include <string_view>

#include "engine/widgets.h"

namespace ui {

// The faces of one tile look; numbers begin at 1.
struct HaiSprite {
    std::string_view folder;
    std::string Back() const { return Face("back"); }
    std::string Manzu(int number) const { return Face("m" + std::to_string(number)); }
    std::string Pinzu(int number) const { return Face("p" + std::to_string(number)); }
    std::string Souzu(int number) const { return Face("s" + std::to_string(number)); }
    std::string FanPai(int number) const { return Face("z" + std::to_string(number)); }      // east, south, west, north
    std::string Sangen(int number) const { return Face("z" + std::to_string(number + 4)); }  // white, green, red
    std::string Aka(int suit) const { return Face(suit == 0 ? "m0" : suit == 1 ? "p0" : "s0"); }

private:
    std::string Face(std::string_view name) const { return std::string(folder).append(name); }
};

// Which picture stands for a name or a number, and which stands in for it when there is none. An empty result shows
// nothing.
namespace SpriteManager {

inline constexpr HaiSprite Hai{"tiles/"};             // as they lie on the table
inline constexpr HaiSprite HaiFront{"tiles/front/"};  // whole tiles seen from the front, for hands and dialogs

std::string GetText(std::string_view name);  // words as pictures; the case does not matter
std::string GetGradeSprite(int grade);
std::string GetUserIconSprite(int number);
std::string GetUserDegreeSprite(int number);
std::string GetRewardItemSprite(int number, bool otherType = false);
std::string GetTakuImageSprite(std::string_view name, bool color);
std::string GetRateIcon(int gameType);
std::string GetDiaryIcon(int diaryCategory);
std::string GetBackGroundSprite(int setting, bool portrait);
std::string GetIconFrame(bool isPaid);

}  // namespace SpriteManager

// The player's own icon, wherever it is placed.
class IconImage : public engine::Image {
public:
    IconImage() = default;
    IconImage(std::string_view n, engine::Place p) : Image(n, p) {}

protected:
    void OnCreated() override { Follow(); }
    void OnFrame() override { Follow(); }

private:
    void Follow();
    int shown = -1;
};

}  // namespace ui
