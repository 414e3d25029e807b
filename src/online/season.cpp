#include "online/season.h"

#include <algorithm>
#include <functional>

#include "engine/preferences.h"
#include "wire/multipliers.h"
#include "wire/string_format.h"

namespace online {

using data::GameType;
using wire::MstMagnicationDto;

namespace {

constexpr const char* MstMagnificationDatasSave = "MstMagnificationDatasSave";

void MissingDataAdd(wire::List<MstMagnicationDto>& rows) {
    const std::vector<MstMagnicationDto> given = rows;
    for (const MstMagnicationDto& row : wire::DefaultMultipliers)
        if (!std::ranges::count(given, row.type, &MstMagnicationDto::type)) rows.push_back(row);
}

bool MayEnter(const wire::MstRoomDto& room, const wire::OnlineJsonData& player) {
    const bool rate = room.rate == 0 || player.rate >= room.rate, grade = room.grade == 0 || player.grade >= room.grade;
    return room.active == 1 && ((room.is_or == 1 && (rate || grade)) || (room.is_or == 0 && rate && grade));
}

}  // namespace

Season::Season(wire::OnlineJson reply, engine::Preferences& preferences) : OnlineJson(std::move(reply)) {
    using Stored = wire::MstMagnificationDatas;
    if (mstMagnications.empty())
        mstMagnications =
            OrEmpty(wire::StringFormat::Deserialize<Stored>(preferences.GetString(MstMagnificationDatasSave))).list;
    else
        preferences.SetString(MstMagnificationDatasSave, wire::StringFormat::Serialize(Stored{mstMagnications}));
    MissingDataAdd(mstMagnications);
}

const wire::OnlineJsonData* Season::Get(GameType type) const {
    const wire::OnlineJsonData* blocks[] = {&TofuData, &HanchanData, &HanchanSanmaData};
    return std::size_t(type) < std::size(blocks) ? blocks[std::size_t(type)] : nullptr;
}

wire::OnlineJsonData* Season::Get(GameType type) {
    return const_cast<wire::OnlineJsonData*>(std::as_const(*this).Get(type));
}

double Season::GetRestTime(GameType type, double now) const {
    return Get(type) ? restData.GetRest(Get(type)->restTime, now) : 0;
}

const wire::MstRoomDto* Season::GetNowRoom(GameType type) const {
    const wire::OnlineJsonData* block = Get(type);
    if (!block || block->mstRoomDtoList.empty()) return nullptr;
    std::vector<const wire::MstRoomDto*> rooms;
    for (const wire::MstRoomDto& room : block->mstRoomDtoList) rooms.push_back(&room);
    std::ranges::sort(rooms, std::greater(), &wire::MstRoomDto::id);
    std::size_t reached = 0;
    while (reached + 1 < rooms.size() && MayEnter(*rooms[reached + 1], *block)) reached++;
    return rooms[reached];
}

std::vector<MstMagnicationDto> Season::MagnificationGroup(GameType type) const {
    std::vector<MstMagnicationDto> group;
    for (const MstMagnicationDto& row : mstMagnications)
        if (row.type == int(type))
            group.insert(std::ranges::upper_bound(group, row.rate, {}, &MstMagnicationDto::rate), row);
    return group;
}

std::optional<std::vector<MstMagnicationDto>> Season::GetActiveMagnicationMst(GameType type) const {
    std::vector<MstMagnicationDto> group = MagnificationGroup(type);
    if (!magnificationEvent || magnificationEvent->id <= 0 || group.empty()) return {};
    std::erase_if(group, std::mem_fn(&MstMagnicationDto::isDummyData));
    return group;
}

// An offer does not outlast its season.
double Season::SeasonSaleTime(wire::TimeSpan limit) const {
    const wire::TimeSpan season = TofuData.restTime.count() != 0 ? TofuData.restTime : HanchanData.restTime;
    return restData.updateRealtimeSinceStartup + wire::TotalSeconds(std::min(season, limit));
}

double Season::SaleTime() const { return sale ? SeasonSaleTime(sale->limit) : 0; }
double Season::BattlePassSaleTime() const { return sale_battlepass ? SeasonSaleTime(sale_battlepass->limit) : 0; }
double Season::GradeSaleTime() const {
    return sale_grade ? restData.updateRealtimeSinceStartup + wire::TotalSeconds(sale_grade->limit) : 0;
}

std::string GetRateString(int rate) {
    if (rate % 100 == 0) return "x" + std::to_string(rate / 100);
    const long tenths = (std::labs(rate) + 5) / 10;
    return std::string(rate < 0 ? "x-" : "x") + (tenths >= 10 ? std::to_string(tenths / 10) : "") + "." +
           std::to_string(tenths % 10);
}

std::vector<FreeTicketBonus> GetOnlineFreeTicketBonusData(const wire::OnlineUserJson& user, double now) {
    std::vector<FreeTicketBonus> running;
    for (const GameType type : AllGameTypes) {
        const wire::GamePlayDataDto* bonus = user.onlinePlayData.AtPosition(std::size_t(type));
        if (bonus && bonus->freeDayMax > 0 && user.restData.GetRest(bonus->restPlayTime, now) > 0)
            running.push_back({type, bonus->freeDayMax});
    }
    return running;
}

}  // namespace online
