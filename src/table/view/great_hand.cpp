#include "table/view/great_hand.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

#include "engine/unicode.h"
#include "rules/tensu_info.h"
#include "table/flow/mahjong_manager.h"
#include "table/view/effect.h"
#include "table/view/hai_row.h"
#include "ui/sprite_manager.h"
#include "ui/theme.h"

namespace table {

using namespace engine;
using rules::HanType;
namespace theme = ui::theme;

namespace {

// Each character with its place: wide, names stand in rows; upright, in columns from the right, as in a scroll.
struct Character {
    std::string sprite;
    Place place;
};
std::vector<Character> LayOut(const std::vector<std::u32string>& names) {
    std::vector<Character> all;
    std::size_t longest = 1;
    for (const std::u32string& name : names) longest = std::max(longest, name.size());
    const float lines = float(names.size()), length = float(longest);
    const float tall = std::min({130.f, 470 / length, 380 / lines}),
                wide = std::min({150.f, 740 / length, 204 / lines});
    for (std::size_t line = 0; line < names.size(); line++)
        for (std::size_t i = 0; i < names[line].size(); i++) {
            const float along = float(i) - float(names[line].size() - 1) / 2, across = float(line) - (lines - 1) / 2;
            all.push_back({Effect::Kanji(names[line][i]),
                           Centred({225 - across * tall * 1.08f, 318 + along * tall},
                                   {400 + along * wide, 124 + across * wide}, {tall, tall}, {wide, wide})});
        }
    return all;
}

void Sparrow(Effect& effect, double from) {
    const Place middle = Centred({225, 360}, {400, 215}, {400, 293}, {460, 337});
    for (int echo = 3; echo >= 0; echo--) {  // the light that it leaves behind
        auto& bird = effect.Light(middle, "effects/sparrow", theme::gold.Faded(echo ? 0.28f / float(echo) : 1));
        effect.film.Move(
            from + 0.035 * echo, 0.62,
            [&bird](float t) {
                bird.alpha = std::min({1.f, 7 * t, 5 * (1 - t)});
                bird.offset = {560 - 1120 * t, 170 - 420 * t + 130 * t * t};
                bird.rotation = 8 - 14 * t;
                bird.scale = Point{0.6f + 0.7f * t, (0.6f + 0.7f * t) * (0.92f + 0.08f * std::cos(t * 30))};
            },
            ease::InOut);
    }
    effect.Scatter(Place{}, {.sprite = "effects/feather",
                             .tint = theme::gold,
                             .way = Particles::Rain,
                             .count = 44,
                             .size = {13, 34},
                             .reach = 900,
                             .delay = from + 0.1,
                             .seconds = 4,
                             .light = false});
}

// Where the light has been, the tiles lie.
void LayOpen(Effect& effect, double from, const TableSeat& winner) {
    std::vector<HandColumn> columns = LayOutHand(winner);
    for (HandColumn& column : columns) column.dora = 0;  // what counts is the whole
    Object& row = effect.Act().Add<Object>("hand", Centred({225, 752}, {400, 404}, {430, 46}, {700, 56}));
    const std::vector<HaiColumnView*> tiles = AddHaiRow(row, columns, {430, 34}, {700, 42});
    for (std::size_t i = 0; i < tiles.size(); i++) {
        tiles[i]->alpha = 0;
        effect.film.Move(from + 0.025 * double(tiles.size() - i), 0.2, [tile = tiles[i]](float t) {
            tile->alpha = t;
            tile->offset.y = -26 * (1 - t);
        });
    }
    effect.film.Sound(from, ui::Sound::lineup);
}

// The name, stroke by stroke; when it is there.
double Write(Effect& effect, double from, const std::vector<std::u32string>& names) {
    const std::vector<Character> name = LayOut(names);
    const double gap = std::min(0.17, 0.9 / double(name.size() + 1));
    for (const Character& character : name) {
        effect.Flash(from, character.place, "effects/glow", theme::fire, 0.8f, 2, 0.3);
        effect.Slam(from, effect.Picture(character.place, character.sprite), 2.4f);
        effect.Shake(from, 5);
        effect.film.Sound(from, ui::Sound::putout2);
        from += gap;
    }
    return from;
}

// What it is worth, once and for all.
void Seal(Effect& effect, double at, const Place& middle, rules::ManganType worth, bool alone) {
    const Place word = alone ? Centred({225, 370}, {400, 195}, {450, 112}, {780, 195})
                             : Centred({225, 640}, {400, 300}, {450, 112}, {500, 125});
    const Place ink = alone ? Centred({225, 374}, {400, 200}, {640, 230}, {1020, 300})
                            : Centred({225, 643}, {400, 304}, {640, 170}, {1020, 170});
    auto& rays = effect.Light(middle, "effects/rays", theme::fire.Faded(0.6f));
    rays.MoveToBack();
    effect.film.Move(
        at, 0.5,
        [&rays](float t) {
            rays.alpha = t;
            rays.scale = Point{1, 1} * (0.5f + 1.1f * t);
            rays.rotation = -20 * t;
        },
        ease::Snappy);
    effect.Sweep(at - 0.02, ink, theme::blood, Fill::Left);
    static constexpr const char* words[] = {"kazoeyakuman", "yakuman", "daburuyakuman"};
    const int limit = std::clamp(int(worth) - int(rules::ManganType::KazoeYakuman), 0, 2);
    effect.Slam(at, effect.Picture(word, ui::SpriteManager::GetText(words[limit])), 3.6f);
    effect.Flash(at, middle, "effects/glow", White, 1.2f, 2.4f, 0.35);
    effect.Flash(at, middle, "effects/burst", theme::gold, 0.5f, 2.2f, 0.7);
    effect.Scatter(middle, {.sprite = "effects/streak",
                            .tint = theme::gold,
                            .count = 60,
                            .size = {110, 9},
                            .reach = 520,
                            .delay = at,
                            .seconds = 1});
    effect.Shake(at, 20);
    constexpr double Stick = 0.07;  // of the drum, on its way
    effect.film.Sound(at - Stick, ui::Sound::Normal);
    effect.film.Sound(at, ui::Sound::win1);
}

}  // namespace

void GreatHand(Effect& effect, double from, const TableSeat& winner, std::function<void()> finish) {
    const rules::TensuInfo& info = *winner.BestTensuInfo();
    std::vector<std::u32string> names;
    for (const HanType& line : info.hanTypeList)
        if (line.point < 0) names.push_back(Characters(line.name));
    const bool alone = names.empty();

    auto& night = effect.Add<Panel>("night", Place{}, BoxStyle::Plain(theme::brushInk));
    night.alpha = 0;
    effect.film.Move(from - 0.14, 0.14, [&night](float t) { night.alpha = t; });
    effect.NewAct();
    const Place middle = Centred({225, alone ? 370.f : 318.f}, {400, alone ? 195.f : 170.f}, {620, 620}, {620, 620});
    auto& storm = effect.Picture(middle, "effects/storm", theme::blood);
    Sparrow(effect, from + 0.05);
    LayOpen(effect, from + 0.25, winner);
    const double written = Write(effect, from + 0.8, names), sealed = written + (alone ? 0 : 0.28), rises = from + 0.45;
    effect.film.Move(rises, 0.5, [&storm](float t) { storm.alpha = t; });
    effect.film.Move(rises, sealed - rises, [&storm](float t) {
        storm.rotation = 260 * t;
        storm.scale = Point{1, 1} * (0.7f + 0.4f * t);
    });
    Seal(effect, sealed, middle, info.manganType, alone);
    effect.Ends(sealed + 1, std::move(finish));
}

}  // namespace table
