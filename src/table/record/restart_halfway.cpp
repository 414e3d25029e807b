#include "table/record/restart_halfway.h"

#include <array>
#include <cstddef>

#include "data/reading.h"

namespace table {

namespace {

// The numbers after the record and the mode, in the order of the text. Version 1 ends before the point sum.
constexpr std::size_t numbersOfVersion1 = 6;
constexpr std::size_t numbersOfVersion2 = 13;

template <class Save>
auto Numbers(Save& s) {
    auto& t = s.tally;
    return std::array{
        &s.renchanOyaCount, &t.hora,        &t.hoju,         &t.reach,       &s.kyokuBattleCount, &s.getsureikaiEventId,
        &t.horaPointSum,    &t.manganCount, &t.hanemanCount, &t.baimanCount, &t.sanbaimanCount,   &t.kazoeYakumanCount,
        &t.yakumanCount,    &s.ver};
}

}  // namespace

std::string RestartHalfwayData::ConvertStrings() const {
    std::string text = reproductionKyokuData + (getsureiMode ? "$1" : "$0");
    const auto numbers = Numbers(*this);
    const std::size_t count = ver < GetsureiKaiChengedVer    ? numbersOfVersion1
                              : ver == GetsureiKaiChengedVer ? numbersOfVersion2
                                                             : numbers.size();
    for (std::size_t i = 0; i < count; i++) text += "$" + std::to_string(*numbers[i]);
    return text;
}

std::optional<RestartHalfwayData> RestartHalfwayData::Create(std::string_view text) {
    RestartHalfwayData save;
    const auto numbers = Numbers(save);
    const auto fields = data::Split(text, "$", numbers.size() + 2);
    const std::size_t count = fields.size() - 2;
    if (count == numbersOfVersion1)
        save.ver = 1;
    else if (count == numbersOfVersion2)
        save.ver = 2;
    else if (count != numbers.size())
        return {};
    save.reproductionKyokuData = fields[0];
    int mode = 0;
    if (!data::Read(fields[1], mode)) return {};
    save.getsureiMode = mode == 1;
    for (std::size_t i = 0; i < count; i++)
        if (!data::Read(fields[i + 2], *numbers[i])) return {};
    return save;
}

}  // namespace table
