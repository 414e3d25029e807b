#pragma once

#include <array>
#include <functional>
#include <string_view>

#include "engine/object.h"

namespace rules {
struct TensuInfo;
}

namespace table {

class TableSeat;

// The pictures of the seats, by their wind.
inline constexpr const char* FanSpriteStrings[] = {"toncha", "nancha", "shacha", "peicha"};

// Words and light over the table when a seat calls, declares or wins: short for a call, larger with what a win is
// worth. A touch hurries them.
namespace TextEffectController {

// What has happened, by the picture of its word: "pon", "reach", "ron", or an abortive draw. `finish` is called once,
// when the game may go on; the rest fades while it does. `tile`: where the tile lies that a ron takes.
void Execute(engine::Object& layer, std::string_view spriteName, const TableSeat& player, const engine::Point* tile,
             std::function<void()> finish);

// A hand that nobody has won. `found`: the picture of what that means for each seat, by its place on the screen.
// While it is `held`, it stays and lets touches through.
void ExhaustiveDraw(engine::Object& layer, const std::array<std::string_view, 4>& found, std::function<void()> finish,
                    std::function<bool()> held = {});

// Which of the six animations a win has: 0 to 2 for a ron, 3 to 5 for a drawn tile, each with its sound. The second of
// them for a win in a special moment, the third for a great hand. -1: just the word.
int GetMultiIndex(std::string_view spriteName, const rules::TensuInfo* result, bool gameEffect);

void Rehearse(engine::Object& stage);  // what is usual in a hand

}  // namespace TextEffectController

}  // namespace table
