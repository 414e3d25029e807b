#include "table/view/text_effect.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "engine/stage.h"
#include "engine/widgets.h"
#include "rules/tensu_info.h"
#include "table/seat/player_base.h"
#include "table/view/film.h"
#include "table/view/particles.h"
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

constexpr const char* FanSpriteStrings[] = {"toncha", "nancha", "shacha", "peicha"};
constexpr Colour Ink = Colour::Hex(0x07090d), Fire = Colour::Hex(0xff7a2e), Blossom = Colour::Hex(0xffb7cf);

// By place on the screen: where a seat's word stands, and from where its stroke of ink comes.
struct Standing {
    Point portrait, landscape;
    Fill::From from;
};
constexpr Standing Calls[] = {{{225, 560}, {400, 296}, Fill::Left}, {{338, 440}, {628, 200}, Fill::Right},
                              {{225, 190}, {400, 84}, Fill::Right}, {{112, 260}, {172, 200}, Fill::Left}};
constexpr Standing Wide[] = {{{225, 440}, {400, 268}, Fill::Left}, {{232, 340}, {430, 205}, Fill::Right},
                             {{225, 250}, {400, 140}, Fill::Right}, {{218, 340}, {370, 205}, Fill::Left}};

Place At(const Standing& where, Point portrait, Point landscape, Point by = {}) {
    const auto spot = [by](Point at, Point size) {
        return Spot{.x = at.x + by.x, .y = at.y + by.y, .width = size.x, .height = size.y, .anchor = {0, 0}};
    };
    return {spot(where.portrait, portrait), spot(where.landscape, landscape)};
}
Place On(const Standing& where, Point size, Point by = {}) { return At(where, size, size, by); }

// Lies over the table until it has been seen. A touch hurries it.
class Effect : public Object {
public:
    Effect() : Object("effect", Place{}), film(Attach<Film>()) { touchable = true; }

    // What is shown from now on goes together.
    Object& NewAct() { return *(act = &Add<Object>("act", Place{})); }
    Image& Picture(Place place, std::string_view sprite, Colour tint = White) {
        auto& image = act->Add<Image>("", place, sprite, tint);
        image.glides = true;
        image.alpha = 0;
        return image;
    }
    Image& Word(Place place, std::string_view name) { return Picture(place, ui::SpriteManager::GetText(name)); }

    // A brush sweeps over the table.
    void Sweep(double at, Place place, Colour colour, Fill::From from) {
        auto& stroke = Picture(place, "effects/stroke", colour);
        stroke.glides = false;  // it keeps its size, and whole pixels are drawn much faster
        stroke.fill = {0, from};
        stroke.alpha = 1;
        film.Move(at, 0.13, [&stroke](float t) { stroke.fill.amount = t; });
    }
    // A word falls onto the table with all its weight.
    void Slam(double at, Image& word, float from) {
        film.Move(at, 0.11, [&word, from](float t) { word.alpha = std::min(1.f, 2 * t), word.scale = Point{1, 1} * Mix(from, 0.92f, t); }, ease::In);
        film.Move(at + 0.11, 0.1, [&word](float t) { word.scale = Point{1, 1} * Mix(0.92f, 1, t), word.glides = t < 1; });
    }
    // Light that spreads from a point and is gone.
    void Flash(double at, Place place, const char* sprite, Colour colour, float to, double seconds = 0.3) {
        auto& light = Picture(place, sprite, colour);
        film.Move(at, seconds, [&light, to](float t) { light.alpha = 1 - t, light.scale = Point{1, 1} * Mix(0.3f, to, t); });
    }
    void Shake(double at, float strength) {
        film.Move(at, 0.22, [shaken = act, strength](float t) {
            shaken->offset = t < 1 ? Point{std::sin(t * 31) * strength, std::cos(t * 26) * strength} * (1 - t) : Point{};
        }, ease::Linear);
    }
    void Scatter(Place place, const Particles::Look& look) { act->Add<Particles>(place, look); }
    // From then on the game goes on, and what is left fades.
    void Ends(double at, std::function<void()> finish) {
        film.At(at, [this, call = std::move(finish)] {
            touchable = false;
            call();
        });
        film.Move(at, 0.16, [this](float t) { alpha = 1 - t; });
        film.At(at + 0.17, [this] { Destroy(); });
    }

    Film& film;

protected:
    void OnPress(const Pointer&) override { film.speed = 4; }

private:
    Object* act = this;
};

void Call(Effect& effect, std::string_view name, const PlayerBase& player, std::function<void()> finish) {
    const Standing& where = Calls[player.position];
    effect.Flash(0.1, On(where, {150, 150}), "effects/ring", theme::ivory.Faded(0.8f), 1.3f, 0.25);
    effect.Slam(0, effect.Word(On(where, {190, 95}), name), 1.7f);
    effect.Ends(0.46, std::move(finish));
}

void AbortiveDraw(Effect& effect, std::string_view name, std::function<void()> finish) {
    const Standing& where = Wide[1];
    effect.Sweep(0, At(where, {470, 130}, {700, 150}), Ink.Faded(0.85f), Fill::Left);
    effect.Slam(0.08, effect.Word(At(where, {400, 100}, {480, 120}), name), 1.5f);
    effect.Ends(1, std::move(finish));
}

void Reach(Effect& effect, const PlayerBase& player, std::function<void()> finish) {
    const Standing& where = Wide[player.position];
    const float from = where.from == Fill::Left ? -1.f : 1.f;
    effect.Sweep(0, At(where, {620, 272}, {1000, 272}, {0, 4}), theme::gold, where.from);
    effect.Sweep(0.03, At(where, {600, 250}, {980, 250}), Ink, where.from);
    // The stick shoots along the stroke and comes to rest below the word.
    auto& stick = effect.Picture(On(where, {220, 22}, {0, 88}), "marks/stick_1000");
    effect.film.Move(0.1, 0.34, [&stick, from](float t) { stick.alpha = 1, stick.offset.x = from * 700 * (1 - t); }, ease::Snappy);
    effect.Slam(0.1, effect.Word(At(where, {380, 190}, {420, 210}, {0, -16}), "reach"), 2.6f);
    effect.Flash(0.2, On(where, {260, 260}, {0, -16}), "effects/glow", theme::gold, 2.4f, 0.35);
    effect.Scatter(On(where, {1, 1}), {.sprite = "effects/spark", .tint = theme::gold, .count = 18, .size = 20, .reach = 230, .delay = 0.2, .seconds = 0.6});
    effect.Shake(0.2, 7);
    effect.Ends(0.85, std::move(finish));
}

void PlainWin(Effect& effect, std::string_view name, const PlayerBase& player, std::function<void()> finish) {
    const Standing& where = Calls[player.position];
    effect.Flash(0.1, On(where, {220, 220}), "effects/ring", theme::gold, 1.4f);
    effect.Slam(0, effect.Word(On(where, {250, 125}), name), 2);
    effect.Ends(0.7, std::move(finish));
}

// The larger the hand, the more of everything.
void Win(Effect& effect, std::string_view name, const PlayerBase& player, const Point* tile, std::function<void()> finish) {
    const rules::TensuInfo& info = *player.bestTensuInfo;
    const int size = TextEffectController::GetMultiIndex("ron", &info, true);
    const bool yakuman = info.manganType >= ManganType::KazoeYakuman;
    const Standing& where = Wide[player.position];
    const Colour light = size == 2 ? Fire : size == 1 ? Blossom : theme::gold;

    auto& veil = effect.Add<Panel>("veil", Place{}, BoxStyle::Plain(Ink.Faded(yakuman ? 0.86f : size == 2 ? 0.66f : 0.45f)));
    veil.alpha = 0;
    effect.film.At(0.04, [&veil] { veil.alpha = 1; });  // at once: a slow one would have the whole table drawn anew each frame
    Object& first = effect.NewAct();
    if (tile) {
        const Place there = Both({.x = tile->x, .y = tile->y, .width = 130, .height = 130});
        effect.Flash(0, there, "effects/glow", White, 1.6f, 0.2);
        effect.Flash(0.03, there, "effects/ring", light, 2.2f, 0.26);
    }
    auto& rays = effect.Picture(On(where, {260, 260}), "effects/rays", light);
    effect.film.Move(0.2, 0.2, [&rays, size](float t) { rays.alpha = 0.8f * t, rays.scale = Point{1, 1} * (0.8f + t * (1.1f + 0.7f * float(size))); });

    const float wide = 1 + 0.12f * float(size);
    effect.Sweep(0.06, At(where, Point{600, 200} * wide, Point{1000, 200} * wide, {0, 6}), light, where.from);
    effect.Sweep(0.09, At(where, Point{580, 178} * wide, Point{980, 178} * wide), Ink, where.from);
    effect.Slam(0.12, effect.Word(At(where, Point{370, 185} * (1 + 0.07f * float(size)), Point{400, 200} * wide), name), 3);
    effect.Flash(0.23, On(where, {300, 300}), "effects/glow", White, 2, 0.25);
    effect.Flash(0.23, On(where, {300, 300}), "effects/ring", light, 2.2f, 0.4);
    effect.Shake(0.23, 8 + 4 * float(size));
    auto& seat = effect.Word(On(where, {92, 46}, {0, 112 * wide}), FanSpriteStrings[int(player.fan)]);
    effect.film.Move(0.3, 0.14, [&seat](float t) { seat.alpha = t, seat.offset.y = 14 * (1 - t); });
    effect.Scatter(On(where, {1, 1}), {.sprite = size == 1 ? "effects/petal" : "effects/spark", .tint = light, .count = 16 + 12 * size,
                                                             .size = 22, .reach = 260 + 80 * float(size), .delay = 0.23, .seconds = 0.8});
    if (!yakuman) return effect.Ends(size == 2 ? 1.25 : size == 1 ? 1.0 : 0.85, std::move(finish));

    // The storm: the word is blown away, a sparrow of light crosses the dark, and what everybody will remember comes down.
    struct Great {
        const char* name;
        Point portrait, landscape;
    };
    static constexpr Great greats[] = {{"kazoeyakuman", {450, 112}, {780, 195}}, {"yakuman", {760, 190}, {1000, 250}}, {"daburuyakuman", {450, 112}, {780, 195}}};
    const Great& great = greats[int(info.manganType) - int(ManganType::KazoeYakuman)];
    const Standing middle{{225, 370}, {400, 215}, Fill::Left};
    effect.film.Move(0.95, 0.14, [&first](float t) { first.alpha = 1 - t, first.offset.x = -260 * t * t; }, ease::In);
    effect.NewAct();
    auto& bird = effect.Picture(On(middle, {420, 308}), "effects/sparrow", theme::gold);
    effect.film.Move(1, 0.62, [&bird](float t) {
        bird.alpha = std::min({1.f, 7 * t, 5 * (1 - t)});
        bird.offset = {520 - 1040 * t, 150 - 380 * t + 110 * t * t};
        bird.scale = Point{1, 1} * (0.75f + 0.7f * t);
    }, ease::Linear);
    effect.Scatter(Place{}, {.sprite = "effects/feather", .tint = theme::gold, .count = 40, .size = 15, .reach = 900,
                                                   .delay = 1.05, .seconds = 2.4, .rain = true, .longer = 2.6f});
    auto& glory = effect.Picture(On(middle, {260, 260}), "effects/rays", Fire);
    effect.film.Move(1.56, 0.22, [&glory](float t) { glory.alpha = t, glory.scale = Point{1, 1} * (0.8f + 2.8f * t); });
    effect.Sweep(1.44, At(middle, {620, 300}, {1020, 330}, {0, 8}), theme::gold, Fill::Right);
    effect.Sweep(1.47, At(middle, {600, 270}, {1000, 300}), Colour::Hex(0x5c090d), Fill::Right);
    effect.Slam(1.46, effect.Word(At(middle, great.portrait, great.landscape), great.name), 3);
    effect.Flash(1.57, On(middle, {400, 400}), "effects/glow", White, 3, 0.35);
    effect.Flash(1.57, On(middle, {300, 300}), "effects/burst", theme::gold, 3.4f, 0.7);
    effect.Scatter(On(middle, {1, 1}), {.sprite = "effects/spark", .tint = theme::gold, .count = 44, .size = 26, .reach = 460, .delay = 1.57, .seconds = 1});
    effect.Shake(1.57, 20);
    effect.Ends(2.7, std::move(finish));
}

void PlaySounds(const Actor& by, std::string_view name, int index, bool gameEffect) {
    using ui::Sound;
    static constexpr Sound::Name effectNames[] = {Sound::Ron_1, Sound::Ron_2, Sound::Ron_3, Sound::Tumo_1, Sound::Tumo_2, Sound::Tumo_3};
    if (index >= 0)
        ui::PlaySe(by, effectNames[index], index == 3 ? 0.5f : -1);
    else if (gameEffect)
        ui::PlaySe(by, Sound::Normal);
    if (name == "tsumo" || name == "ron") ui::PlaySe(by, Sound::win1);
}

}  // namespace

int TextEffectController::GetMultiIndex(std::string_view spriteName, const rules::TensuInfo* result, bool gameEffect) {
    if (!result || !gameEffect || (spriteName != "tsumo" && spriteName != "ron")) return -1;
    const int kind = spriteName == "tsumo" ? 3 : 0;
    if (result->manganType >= ManganType::BaiMan) return kind + 2;
    const bool special = std::ranges::any_of(result->matchiYakuList, [](const rules::MatchedYaku& yaku) {
        return yaku.Is(YakuName::Ippatsu) || yaku.Is(YakuName::RinshanKaiho) || yaku.Is(YakuName::Haitei) || yaku.Is(YakuName::Houtei);
    });
    return kind + int(special);
}

void TextEffectController::Execute(Object& layer, std::string_view spriteName, const PlayerBase& player, const Point* tile,
                                   std::function<void()> finish) {
    if (!layer.IsActive()) return finish();
    const bool gameEffect = ui::SaveDataOf(layer).gameEffect;
    const int index = GetMultiIndex(spriteName, player.bestTensuInfo.get(), gameEffect);
    PlaySounds(layer, spriteName, index, gameEffect);
    auto& effect = layer.Add<Effect>();
    if (index >= 0)
        Win(effect, spriteName, player, tile, std::move(finish));
    else if (spriteName == "tsumo" || spriteName == "ron")
        PlainWin(effect, spriteName, player, std::move(finish));
    else if (spriteName == "reach" && gameEffect)
        Reach(effect, player, std::move(finish));
    else if (spriteName.size() <= 5)
        Call(effect, spriteName, player, std::move(finish));
    else
        AbortiveDraw(effect, spriteName, std::move(finish));
}

}  // namespace table
