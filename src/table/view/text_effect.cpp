#include "table/view/text_effect.h"

#include <algorithm>
#include <optional>
#include <string>
#include <utility>

#include "engine/unicode.h"
#include "rules/tensu_info.h"
#include "table/seat/player_base.h"
#include "table/view/brush_number.h"
#include "table/view/effect.h"
#include "table/view/great_hand.h"
#include "table/view/seat_plates.h"
#include "table/view/tiles.h"
#include "ui/main_manager.h"
#include "ui/sound_manager.h"
#include "ui/sprite_manager.h"
#include "ui/theme.h"

namespace table {

using namespace engine;
using rules::ManganType;
using rules::YakuName;
namespace theme = ui::theme;

namespace {

// What an effect tells.
struct Told {
    std::string word;  // its picture
    int position = 0;
    rules::Fan fan = rules::Fan::Ton;
    std::string icon = "icons/usericon_1";
    // Of a win:
    int size = 0;             // 1 in a special moment, 2 a great hand
    std::string tile = {};    // that it was won with
    std::string moment = {};  // what made it special
    std::optional<Point> taken = {};
};

// By place on the screen: where a seat's word stands, and from where its stroke of ink comes.
struct Standing {
    Point portrait, landscape;
    Fill::From from;
};
constexpr Standing Calls[] = {{{225, 540}, {400, 300}, Fill::Left},
                              {{334, 400}, {628, 200}, Fill::Right},
                              {{225, 176}, {400, 90}, Fill::Right},
                              {{116, 300}, {172, 200}, Fill::Left}};
constexpr Standing Wide[] = {{{225, 450}, {400, 262}, Fill::Left},
                             {{232, 350}, {430, 205}, Fill::Right},
                             {{225, 250}, {400, 136}, Fill::Right},
                             {{218, 350}, {370, 205}, Fill::Left}};

Place At(const Standing& where, Point portrait, Point landscape, Point by = {}) {
    return Centred(where.portrait + by, where.landscape + by, portrait, landscape);
}
Place On(const Standing& where, Point size, Point by = {}) { return At(where, size, size, by); }

Image& Word(Effect& effect, Place place, std::string_view name) {
    return effect.Picture(place, ui::SpriteManager::GetText(name));
}

Image& Wind(Effect& effect, const Standing& where, Point by, const Told& told) {
    return Word(effect, On(where, {96, 48}, by), FanSpriteStrings[int(told.fan)]);
}

// At once: a slow veil would have the whole table drawn anew each frame.
void Dim(Effect& effect, float by) {
    effect.Add<Panel>("veil", Place{}, BoxStyle::Plain(theme::brushInk.Faded(by)));
    effect.NewAct();
}

void Call(Effect& effect, const Told& told, std::function<void()> finish) {
    const Standing& where = Calls[told.position];
    effect.SpareTheButtons();
    effect.Flash(0.11, On(where, {240, 90}), "effects/glow", theme::ivory.Faded(0.7f), 0.7f, 1.3f, 0.2);
    effect.Slam(0.11, Word(effect, On(where, {200, 100}), told.word), 1.8f);
    effect.Pop(0.18, Wind(effect, where, {0, 56}, told), {0, -10});
    effect.Ends(0.46, std::move(finish));
}

void AbortiveDraw(Effect& effect, const Told& told, std::function<void()> finish) {
    const Standing& where = Wide[1];
    Dim(effect, 0.45f);
    effect.Sweep(0.13, At(where, {560, 150}, {820, 160}), theme::brushInk.Faded(0.9f), Fill::Left);
    effect.Slam(0.2, Word(effect, At(where, {420, 105}, {520, 130}), told.word), 1.6f);
    effect.Pop(0.34, Wind(effect, where, {0, 96}, told), {0, -10});
    effect.Shake(0.2, 5);
    effect.Ends(1, std::move(finish));
}

// A line of light cuts the table, ink wells out of it, and the stick falls onto the ink.
void Reach(Effect& effect, const Told& told, std::function<void()> finish) {
    constexpr double Hit = 0.24, End = 0.9;
    const Standing& where = Wide[told.position];
    const float from = where.from == Fill::Left ? -1.f : 1.f;
    effect.SpareTheButtons();
    Dim(effect, 0.4f);
    auto& ink = effect.Picture(At(where, {620, 250}, {1000, 250}, {0, 4}), "effects/stroke", theme::brushInk);
    const auto open = [&ink](float t) {
        ink.alpha = 1;
        ink.scale.y = 0.04f + 0.96f * t;
        ink.glides = t < 1;
    };
    effect.film.Move(0.08, 0.12, open);
    effect.film.Move(
        End - 0.02, 0.12,
        [&ink](float t) {
            ink.scale.y = 1 - 0.96f * t;
            ink.glides = true;
        },
        ease::In);
    auto& cut = effect.Light(At(where, {700, 26}, {1100, 30}), "effects/streak", theme::gold);
    effect.film.Move(0, 0.1, [&cut, from](float t) {
        cut.alpha = 1;
        cut.offset.x = from * 900 * (1 - t);
    });
    effect.film.Move(0.1, 0.5, [&cut](float t) { cut.alpha = 1 - t; });

    effect.Slam(Hit, Word(effect, At(where, {400, 200}, {440, 220}, {0, -12}), told.word), 3);
    effect.Flash(Hit, At(where, {620, 300}, {900, 340}), "effects/glow", theme::gold, 0.7f, 1.2f, 0.35);
    effect.Scatter(On(where, {1, 1}), {.sprite = "effects/streak",
                                       .tint = theme::gold,
                                       .count = 22,
                                       .size = {60, 6},
                                       .reach = 330,
                                       .delay = Hit,
                                       .seconds = 0.55});
    effect.Shake(Hit, 8);
    effect.Pop(Hit + 0.2, effect.Picture(On(where, {46, 46}, {-148, 98}), told.icon), {-20, 0});
    effect.Pop(Hit + 0.24, Wind(effect, where, {154, 98}, told), {20, 0});
    auto& stick = effect.Picture(On(where, {210, 15.75f}, {0, 98}), "marks/stick_1000");
    effect.film.Move(Hit + 0.02, 0.2, [&stick, from](float t) {
        stick.alpha = std::min(1.f, 3 * t);
        stick.rotation = from * 200 * (1 - t);
        stick.scale = Point{1, 1} * Mix(2.2f, 1, t);
        stick.glides = t < 1;
    });
    effect.Flash(Hit + 0.2, On(where, {300, 60}, {0, 98}), "effects/glow", theme::ivory, 0.6f, 1.3f, 0.25);
    effect.Ends(End, std::move(finish));
}

void PlainWin(Effect& effect, const Told& told, std::function<void()> finish) {
    const Standing& where = Calls[told.position];
    effect.Slam(0.13, Word(effect, On(where, {260, 130}), told.word), 2);
    effect.Pop(0.2, Wind(effect, where, {0, 70}, told), {0, -10});
    effect.Ends(0.7, std::move(finish));
}

double HitOf(const Told& told) { return 0.25 + 0.1 * told.size; }  // as in its sound

// Light gathers, the word falls into it, and who has won with what stands below. The larger the hand, the more of it.
void Win(Effect& effect, const Told& told) {
    const Standing& where = Wide[told.position];
    const Colour light = theme::winLights[told.size];
    const float size = float(told.size), wide = 1 + 0.1f * size;
    const double hit = HitOf(told);

    Dim(effect, 0.62f + 0.1f * size);
    if (told.taken) {
        const Place there = Both({.x = told.taken->x, .y = told.taken->y, .width = 130, .height = 130});
        effect.Flash(0.02, there, "effects/ring", light, 2, 0.5f, hit - 0.05);
        effect.Flash(0.02, there, "effects/glow", White, 0.8f, 1.3f, hit);
    }
    effect.Scatter(On(where, {1, 1}), {.sprite = "effects/streak",
                                       .tint = light,
                                       .way = Particles::Together,
                                       .count = 16 + 8 * told.size,
                                       .size = {70, 5},
                                       .reach = 420,
                                       .delay = 0.02,
                                       .seconds = hit - 0.04});
    auto& rays = effect.Light(On(where, {560, 560}), "effects/rays", light);
    effect.film.Move(hit, 0.24, [&rays, size](float t) {
        rays.alpha = 0.75f * t;
        rays.scale = Point{1, 1} * (0.6f + t * (0.5f + 0.25f * size));
    });
    effect.film.Move(hit, 2, [&rays](float t) { rays.rotation = 14 * t; }, ease::Linear);

    effect.Sweep(hit - 0.03, At(where, {640, 230}, {1020, 230}, {0, 6}), theme::brushInk, where.from);
    effect.Flash(hit, At(where, {760, 300}, {1100, 340}), "effects/glow", light, 0.6f, 1.2f, 0.4);
    effect.Slam(hit, Word(effect, At(where, Point{380, 190} * (1 + 0.05f * size), Point{400, 200} * wide), told.word),
                3.2f);
    effect.Flash(hit, On(where, {420, 420}), "effects/ring", light, 0.4f, 1.4f + 0.3f * size, 0.4);
    effect.Scatter(On(where, {1, 1}), {.sprite = "effects/streak",
                                       .tint = light,
                                       .count = 20 + 14 * told.size,
                                       .size = {80, 7},
                                       .reach = 300 + 80 * size,
                                       .delay = hit,
                                       .seconds = 0.7});
    if (told.size == 1)
        effect.Scatter(On(where, {1, 1}), {.sprite = "effects/petal",
                                           .tint = theme::blossom,
                                           .count = 30,
                                           .size = {20, 20},
                                           .reach = 380,
                                           .delay = hit,
                                           .seconds = 1.2,
                                           .light = false});
    effect.Shake(hit, 9 + 4 * size);

    const float below = 104 * wide + 18;
    effect.Sweep(hit + 0.14, On(where, {310, 66}, {0, below}), theme::brushInk, where.from);
    auto& icon = effect.Picture(On(where, {46, 46}, {-82, below}), told.icon);
    auto& seat = Wind(effect, where, {-4, below}, told);
    auto& tile = effect.Picture(On(where, {39, 52}, {72, below}), told.tile);
    effect.Pop(hit + 0.16, icon, {-20, 0});
    effect.Pop(hit + 0.2, seat, {0, 14});
    effect.Pop(hit + 0.24, tile, {0, -24});
    if (told.moment.empty()) return;
    const std::u32string moment = Characters(told.moment);
    for (std::size_t i = 0; i < moment.size(); i++) {
        constexpr float Size = 54;
        const Point at{(float(i) - float(moment.size() - 1) / 2) * Size, -below};
        effect.Pop(hit + 0.3 + 0.04 * double(i), effect.Picture(On(where, {Size, Size}, at), Effect::Kanji(moment[i])),
                   {0, -30});
    }
}

void PlaySounds(const Actor& by, std::string_view name, int index, bool gameEffect) {
    using ui::Sound;
    static constexpr Sound::Name effectNames[] = {Sound::Ron_1,  Sound::Ron_2,  Sound::Ron_3,
                                                  Sound::Tumo_1, Sound::Tumo_2, Sound::Tumo_3};
    if (index >= 0)
        ui::PlaySe(by, effectNames[index], index == 3 ? 0.5f : 1);
    else if (gameEffect)
        ui::PlaySe(by, Sound::Normal);
    if (name == "tsumo" || name == "ron") ui::PlaySe(by, Sound::win1);
}

// The yaku of a win in a special moment.
const rules::MatchedYaku* Moment(const rules::TensuInfo& info) {
    const auto found = std::ranges::find_if(info.matchiYakuList, [](const rules::MatchedYaku& yaku) {
        return yaku.Is(YakuName::Ippatsu) || yaku.Is(YakuName::RinshanKaiho) || yaku.Is(YakuName::Haitei) ||
               yaku.Is(YakuName::Houtei);
    });
    return found == info.matchiYakuList.end() ? nullptr : &*found;
}

}  // namespace

int TextEffectController::GetMultiIndex(std::string_view spriteName, const rules::TensuInfo* result, bool gameEffect) {
    if (!result || !gameEffect || (spriteName != "tsumo" && spriteName != "ron")) return -1;
    const int kind = spriteName == "tsumo" ? 3 : 0;
    return kind + (result->manganType >= ManganType::BaiMan ? 2 : Moment(*result) ? 1 : 0);
}

void TextEffectController::Execute(Object& layer, std::string_view spriteName, const TableSeat& player,
                                   const Point* tile, std::function<void()> finish) {
    if (!layer.IsActive()) return finish();
    const bool gameEffect = ui::SaveDataOf(layer).gameEffect;
    const rules::TensuInfo* info = player.BestTensuInfo();
    const int index = GetMultiIndex(spriteName, info, gameEffect);
    PlaySounds(layer, spriteName, index, gameEffect);
    auto& effect = layer.Add<Effect>();
    Told told{.word = std::string(spriteName),
              .position = player.position,
              .fan = player.fan,
              .icon = ui::SpriteManager::GetUserIconSprite(player.UserIcon())};
    if (index >= 0) {
        told.size = index % 3;
        if (const rules::HaiData* last = info->mentsuComp.Last()) told.tile = FrontSprite(*last);
        if (const rules::MatchedYaku* moment = Moment(*info)) told.moment = moment->text;
        if (tile) told.taken = *tile;
        Win(effect, told);
        const double end = HitOf(told) + 0.6 + 0.2 * told.size;
        if (info->manganType >= ManganType::KazoeYakuman)
            GreatHand(effect, end, player, std::move(finish));
        else
            effect.Ends(end, std::move(finish));
    } else if (spriteName == "tsumo" || spriteName == "ron") {
        PlainWin(effect, told, std::move(finish));
    } else if (spriteName == "reach" && gameEffect) {
        Reach(effect, told, std::move(finish));
    } else if (spriteName.starts_with("tx_")) {
        AbortiveDraw(effect, told, std::move(finish));
    } else {
        Call(effect, told, std::move(finish));
    }
}

void TextEffectController::ExhaustiveDraw(Object& layer, const std::array<std::string_view, 4>& found,
                                          std::function<void()> finish, std::function<bool()> held) {
    if (!layer.IsActive()) return finish();
    constexpr double Stands = 1, Seen = 1.9;
    // Nothing covers a tile: this is the moment to look at the hands.
    constexpr Standing middle{UprightCamera.centre, WideCamera.centre, Fill::Left};
    ui::PlaySe(layer, ui::Sound::ryukyoku2);
    auto& effect = layer.Add<Effect>();
    effect.Flash(0.2, On(middle, {300, 200}), "effects/glow", theme::ivory.Faded(0.6f), 0.6f, 1.2f);
    auto& well = effect.Add<Object>("well", At(middle, {128, 130}, {150, 110}));
    well.clips = true;
    effect.Slam(0.2, well.Add<Image>("", Both({.width = 272, .height = 68}), ui::SpriteManager::GetText("ryukyoku")),
                2);
    for (std::size_t seat = 0; seat < found.size(); seat++) {
        if (found[seat].empty()) continue;
        auto& note = effect.Add<Panel>("note", SeatNotePlace(int(seat)), theme::Framed(theme::menu, theme::line));
        note.Add<Image>("", Both({.width = 136, .height = 34}), ui::SpriteManager::GetText(found[seat]));
        note.alpha = 0;
        effect.film.Move(0.3 + 0.07 * double(seat), theme::quick, [&note](float t) { note.alpha = t; });
    }
    effect.touchable = !held;
    effect.film.Hold(Stands, std::move(held));
    effect.Ends(Seen, std::move(finish));
}

void TextEffectController::Rehearse(Object& stage) {
    const auto nobody = [] {};
    for (const char* seat : FanSpriteStrings)
        stage.Add<Image>("", Both({.width = 128, .height = 64}), ui::SpriteManager::GetText(seat));
    stage.Add<BrushNumber>("", Place{{.width = 2000, .height = 88}, {.width = 2000, .height = 76}}, 1234567890);
    for (const char* word : {"chi", "pon", "kan"}) Call(stage.Add<Effect>(), {.word = word}, nobody);
    Reach(stage.Add<Effect>(), {.word = "reach"}, nobody);
    for (const char* word : {"ron", "tsumo"})
        for (const int size : {0, 1, 2}) Win(stage.Add<Effect>(), {.word = word, .size = size});
}

}  // namespace table
