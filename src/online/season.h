#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/match_kind.h"
#include "wire/online_home.h"
#include "wire/online_user.h"

namespace engine {
class Preferences;
}

// What follows from the server's records of the season and the player. `now` is engine::Clock::Uptime().
namespace online {

inline constexpr data::GameType AllGameTypes[] = {data::GameType::Tonpu, data::GameType::Hanchan,
                                                  data::GameType::SanmaHanchan};

// The reply to "GetOnline", made ready for its readers.
class Season : public wire::OnlineJson {
public:
    // Completes the multipliers, from the stored table or with default rows, and keeps those that came.
    Season(wire::OnlineJson reply, engine::Preferences& preferences);

    const wire::OnlineJsonData* Get(data::GameType type) const;  // null for a number that is no game type
    wire::OnlineJsonData* Get(data::GameType type);
    double GetRestTime(data::GameType type, double now) const;  // seconds of that season

    // The best room whose conditions the player meets, on the way up from the beginners'. Null without any room.
    const wire::MstRoomDto* GetNowRoom(data::GameType type) const;

    // By rate, default rows included.
    std::vector<wire::MstMagnicationDto> MagnificationGroup(data::GameType type) const;
    // The rows on offer; none while no event runs.
    std::optional<std::vector<wire::MstMagnicationDto>> GetActiveMagnicationMst(data::GameType type) const;

    // When each offer ends, as an uptime; 0 without the offer.
    double SaleTime() const;
    double BattlePassSaleTime() const;
    double GradeSaleTime() const;

private:
    double SeasonSaleTime(wire::TimeSpan limit) const;
};

constexpr bool IsBeginner(int roomId) { return roomId == 5; }

std::string GetRateString(int rate);  // of a multiplier in percent: "x2", "x1.5", "x.5"

struct FreeTicketBonus {
    data::GameType type;
    int days;
    bool operator==(const FreeTicketBonus&) const = default;
};
std::vector<FreeTicketBonus> GetOnlineFreeTicketBonusData(const wire::OnlineUserJson& user, double now);  // running

}  // namespace online
