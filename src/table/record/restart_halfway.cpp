#include "table/record/restart_halfway.h"

#include <algorithm>
#include <array>
#include <cstddef>

#include "data/reading.h"

namespace table {

namespace {

// The numbers after the record and the mode, in the order of the text. New ones go to the end.
template <class Save>
auto Numbers(Save& s) {
    auto& t = s.tally;
    return std::array{
        &s.renchanOyaCount, &t.hora,        &t.hoju,         &t.reach,       &s.kyokuBattleCount, &s.getsureikaiEventId,
        &t.horaPointSum,    &t.manganCount, &t.hanemanCount, &t.baimanCount, &t.sanbaimanCount,   &t.kazoeYakumanCount,
        &t.yakumanCount,    &s.ver};
}

// How many of them there are in version 1, 2 and so on. An older save leaves the others at their defaults.
constexpr std::size_t numbersOfVersion[] = {6, 13, 14};
static_assert(std::size(numbersOfVersion) == RestartHalfwayData::NewestVer);

}  // namespace

std::string RestartHalfwayData::ConvertStrings() const {
    std::string text = reproductionKyokuData + (getsureiMode ? "$1" : "$0");
    const auto numbers = Numbers(*this);
    const std::size_t count = numbersOfVersion[std::clamp(ver, 1, NewestVer) - 1];
    for (std::size_t i = 0; i < count; i++) text += "$" + std::to_string(*numbers[i]);
    return text;
}

std::optional<RestartHalfwayData> RestartHalfwayData::Create(std::string_view text) {
    RestartHalfwayData save;
    const auto numbers = Numbers(save);
    const auto fields = data::Split(text, "$", numbers.size() + 2);
    const std::size_t count = fields.size() - 2;
    const auto version = std::ranges::find(numbersOfVersion, count);
    if (version == std::end(numbersOfVersion)) return {};
    save.ver = int(version - numbersOfVersion) + 1;
    save.reproductionKyokuData = fields[0];
    int mode = 0;
    if (!data::Read(fields[1], mode)) return {};
    save.getsureiMode = mode == 1;
    for (std::size_t i = 0; i < count; i++)
        if (!data::Read(fields[i + 2], *numbers[i])) return {};
    return save;
}

}  // namespace table
