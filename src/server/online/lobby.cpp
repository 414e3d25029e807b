#include "server/accounts.h"
#include "server/coins.h"
#include "server/feature.h"
#include "server/hub/hub.h"
#include "server/online/booking.h"
#include "server/online/figures.h"
#include "wire/online_user.h"

// What the online home asks. We are always open, to every version, and bar nobody.
namespace server {
namespace {

using data::GameType;

wire::OnlineJsonData SeasonOf(Call& call, GameType type) {
    const Season season = call.RunningSeason();
    const Rung rung = RungOf(call.database, call.player, type);
    return {.eventId = season.id,
            .restTime = season.rest,
            .startDateTime = DayText(season.start),
            .endDateTime = DayText(season.end),
            .kyoku = TotalsOf(call.database, call.player, LeagueOf(type), season.id).games,
            .kyokuMin = GamesToBeRanked,
            .dailyTicket = FreePlaysLeft(call, type),
            .rate = rung.rate,
            .grade = rung.Grade(),
            .mstGradeDtoList = GradesOf(type),
            .mstRoomDtoList = RoomsOf(type)};
}

wire::OnlineJson GetOnline(Call& call) {
    const int platform = call.form.Has("platform") ? call.form.Int("platform") : 0;
    const Hub::Whereabouts where = call.hub.WhereIs(IdIn(call.form), platform);
    wire::OnlineJson reply{.name = NameOf(call.database, call.player),
                           .TofuData = SeasonOf(call, GameType::Tonpu),
                           .HanchanData = SeasonOf(call, GameType::Hanchan),
                           .HanchanSanmaData = SeasonOf(call, GameType::SanmaHanchan),
                           .server_no = where == Hub::Whereabouts::Playing ? OnlyHub : 0,
                           .server_no_result = where == Hub::Whereabouts::ResultWaits ? OnlyHub : 0,
                           .friendServerNo = OnlyHub};
    AskShares(&Shares::online, call, reply);
    reply.coin = CoinsOf(call.database, call.player);
    return reply;
}

wire::OnlineUserJson GetOnlineUser(Call& call) {
    wire::OnlineUserJson reply{.onlineUserDto = wire::OnlineUserDto()};
    AskShares(&Shares::onlineUser, call, reply);
    reply.onlineUserDto->coin = CoinsOf(call.database, call.player);
    return reply;
}

wire::ManagerJson GetManagerList(Call&) {
    return {.managementList = {{.active = true, .type = wire::ManagerType::Master},
                               {.active = true, .type = wire::ManagerType::TitleButton}}};
}

wire::UserOnlineJson GetUserOnline(Call& call) {
    const int player = ProfiledPlayer(call);
    const auto type = call.form.GameType("hanchan");
    const Rung rung = RungOf(call.database, player, type);
    const Looks looks = LooksOf(call, player);
    const Totals all = CareerOf(call.database, player, LeagueOf(type));
    const wire::TblUserOnlineDto own{
        .name = NameOf(call.database, player),
        .icon = looks.icon,
        .rate = float(rung.rate),
        .grade = rung.Grade(),
        .kyoku = TotalsOf(call.database, player, LeagueOf(type), call.RunningSeason().id).games,
        .total_rentai = all.top + all.second,
        .degree = looks.degree,
        .paid_battlepass = looks.paid};
    return {.userOnline = ProfileTotals(all, own)};
}

}  // namespace

Feature Lobby() {
    return {.functions = {{api::Online::GetOnline, GetOnline},
                          {api::Online::GetOnlineUser, GetOnlineUser},
                          {api::Online::GetManagerList, GetManagerList},
                          {api::Online::GetUserOnline, GetUserOnline}}};
}

}  // namespace server
