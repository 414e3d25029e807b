#pragma once

#include <string_view>

namespace wire {
struct AdJson;
struct BattlePassJson;
struct BattlePassRewardJson;
struct CoinJson;
struct ConvertTicketJson;
struct CreateDiaryJson;
struct DailyChallengeBattlePassJson;
struct DebugGetsureikaiCheckJson;
struct DegreeJson;
struct DeleteRequestMpo;
struct DeviceChangeJson;
struct EventRankingJson;
struct FeedBackJson;
struct GeneralJson;
struct GetsureiKaiJson;
struct GetsureiKaiRankingJson;
struct IconJson;
struct IncentiveJson;
struct LegalTextJson;
struct ManagerJson;
struct MessagePackObjectBase;
struct NewsJson;
struct OfferwallAddPointJson;
struct OneKyokuRankJson;
struct OnlineBattlePassRankingFirstJson;
struct OnlineJson;
struct OnlineRankingJson;
struct OnlineUserJson;
struct PaifuJson;
struct PaifuPicUpJson;
struct RecordJson;
struct RestoreJson;
struct SaveJson;
struct SpecialRankingJson;
struct TicketJson;
struct UserGetsureiKaiJson;
struct UserJson;
struct UserOnlineJson;
struct WeeklyChallengeJson;
}  // namespace wire

// Every function of the server: one row, one function, with its path and the record that it answers with.
// Whoever calls one includes the header of that record.
namespace api {

enum class Service { Game, AdList };  // each has an address of its own

template <class Reply = wire::MessagePackObjectBase>
struct Call {
    std::string_view path;
    Service service = Service::Game;
};

namespace User {
inline constexpr Call<wire::UserJson> Register{"/Mahjong/User/Register"};
inline constexpr Call<wire::UserJson> NewLogin{"/Mahjong/User/NewLogin"};
inline constexpr Call<> UpdateDefaultSetting{"/Mahjong/User/UpdateDefaultSetting"};
inline constexpr Call<> UpdateTutorialProgress{"/Mahjong/User/UpdateTutorialProgress"};
inline constexpr Call<wire::DeleteRequestMpo> UpdateUserDeleteRequest{"/Mahjong/User/UpdateUserDeleteRequest"};
}  // namespace User

namespace InstallReferrer {
inline constexpr Call<> Register{"/Mahjong/InstallReferrer/Register"};
}  // namespace InstallReferrer

namespace General {
inline constexpr Call<wire::GeneralJson> GetGeneralList{"/Mahjong/General/GetGeneralList"};
}  // namespace General

namespace Incentive {
inline constexpr Call<wire::IncentiveJson> GetIncentiveList{"/Mahjong/Incentive/GetIncentiveList"};
}  // namespace Incentive

namespace History {
inline constexpr Call<> InsertKyokuResultNewNew{"/Mahjong/History/InsertKyokuResultNewNew"};
inline constexpr Call<> InsertFrontErrorHistory{"/Mahjong/History/InsertFrontErrorHistory"};
inline constexpr Call<> InsertDefectReport{"/Mahjong/History/InsertDefectReport"};
inline constexpr Call<> InsertOfferSubscription{"/Mahjong/History/InsertOfferSubscription"};
inline constexpr Call<> InsertOfferBattlePass{"/Mahjong/History/InsertOfferBattlePass"};
}  // namespace History

namespace Save {
inline constexpr Call<> SetUserSave{"/Mahjong/Save/SetUserSave"};
inline constexpr Call<wire::SaveJson> GetUserSave{"/Mahjong/Save/GetUserSave"};
}  // namespace Save

namespace Device {
inline constexpr Call<wire::RestoreJson> GetUserRestore{"/Mahjong/Device/GetUserRestore"};
inline constexpr Call<> SetRestoreZero{"/Mahjong/Device/SetRestoreZero"};
inline constexpr Call<wire::DeviceChangeJson> CreateChangeCode{"/Mahjong/Device/CreateChangeCode"};
inline constexpr Call<wire::DeviceChangeJson> ExecuteDeviceChange{"/Mahjong/Device/ExecuteDeviceChange"};
}  // namespace Device

namespace Icon {
inline constexpr Call<wire::IconJson> GetIconList{"/Mahjong/Icon/GetIconList"};
inline constexpr Call<wire::IconJson> BuyIcon{"/Mahjong/Icon/BuyIcon"};
inline constexpr Call<> SetIcon{"/Mahjong/Icon/SetIcon"};
}  // namespace Icon

namespace Degree {
inline constexpr Call<wire::DegreeJson> GetDegreeList{"/Mahjong/Degree/GetDegreeList"};
inline constexpr Call<wire::DegreeJson> BuyDegree{"/Mahjong/Degree/BuyDegree"};
inline constexpr Call<> SetDegree{"/Mahjong/Degree/SetDegree"};
}  // namespace Degree

namespace Diary {
inline constexpr Call<wire::CreateDiaryJson> CreateDiaryData{"/Mahjong/Diary/CreateDiaryData"};
inline constexpr Call<> SaveDiaryData{"/Mahjong/Diary/SaveDiaryData"};
inline constexpr Call<wire::SpecialRankingJson> GetSpecialRanking{"/Mahjong/Diary/GetSpecialRanking"};
}  // namespace Diary

namespace News {
inline constexpr Call<wire::NewsJson> GetNews{"/Mahjong/News/GetNews"};
}  // namespace News

namespace Offerwall {
inline constexpr Call<wire::OfferwallAddPointJson> AddPoint{"/Mahjong/Gree/AddPoint"};
}  // namespace Offerwall

namespace BattlePass {
inline constexpr Call<wire::BattlePassJson> GetSeasonData{"/Mahjong/BattlePass/GetSeasonData"};
inline constexpr Call<wire::BattlePassRewardJson> GetReward{"/Mahjong/BattlePass/GetReward"};
}  // namespace BattlePass

namespace FeedBack {
inline constexpr Call<wire::FeedBackJson> Send{"/Mahjong/FeedBack/Send"};
}  // namespace FeedBack

namespace TVPicup {
inline constexpr Call<wire::PaifuPicUpJson> GetPaifuPicUp{"/RodedezUv/Picup/GetPaifuPicUp"};
inline constexpr Call<wire::PaifuPicUpJson> InsertTvWatchHistory{"/RodedezUv/Picup/InsertTvWatchHistory"};
inline constexpr Call<> InsertPaifu{"/RodedezUv/Picup/InsertPaifu"};
}  // namespace TVPicup

namespace TVGetsureiKai {
inline constexpr Call<wire::GetsureiKaiJson> GetGetsureiKai{"/RodedezUv/GetsureiKai/GetGetsureiKai"};
inline constexpr Call<wire::OneKyokuRankJson> SetGetsureiKaiRank{"/RodedezUv/GetsureiKai/SetGetsureiKaiRank"};
inline constexpr Call<wire::UserGetsureiKaiJson> GetUserGetsureiKai{"/RodedezUv/GetsureiKai/GetUserGetsureiKai"};
inline constexpr Call<wire::GetsureiKaiRankingJson> GetGetsureiKaiRankingFromEventIdAndType{
    "/RodedezUv/GetsureiKai/GetGetsureiKaiRankingFromEventIdAndType"};
inline constexpr Call<> UpdateUserName{"/RodedezUv/GetsureiKai/UpdateUserName"};
inline constexpr Call<wire::ConvertTicketJson> ConvertTicket{"/RodedezUv/GetsureiKai/ConvertTicket"};
inline constexpr Call<wire::DebugGetsureikaiCheckJson> DebugCheckRankIn{"/RodedezUv/GetsureiKai/DebugCheckRankIn"};
inline constexpr Call<wire::DebugGetsureikaiCheckJson> DebugRankingBugCheck{
    "/RodedezUv/GetsureiKai/DebugRankingBugCheck"};
inline constexpr Call<wire::DebugGetsureikaiCheckJson> DebugGetRankingData{
    "/RodedezUv/GetsureiKai/DebugGetRankingData"};
inline constexpr Call<wire::DebugGetsureikaiCheckJson> DebugGetSeasonRanking{
    "/RodedezUv/GetsureiKai/DebugGetSeasonRanking"};
}  // namespace TVGetsureiKai

namespace Ticket {
inline constexpr Call<wire::TicketJson> GetMstTicket{"/RodedezUv/Ticket/GetMstTicket"};
inline constexpr Call<wire::TicketJson> GetTicket{"/RodedezUv/Ticket/GetTicket"};
inline constexpr Call<wire::TicketJson> GetDailyVideoCoin{"/RodedezUv/Ticket/GetDailyVideoCoin"};
}  // namespace Ticket

namespace Coin {
inline constexpr Call<wire::CoinJson> GetLoginBonus{"/MahjongOnline/Coin/GetLoginBonus"};
}  // namespace Coin

namespace Online {
inline constexpr Call<wire::OnlineJson> GetOnline{"/MahjongOnline/Online/GetOnline"};
inline constexpr Call<wire::UserOnlineJson> GetUserOnline{"/MahjongOnline/Online/GetUserOnline"};
inline constexpr Call<wire::OnlineUserJson> GetOnlineUser{"/MahjongOnline/Online/GetOnlineUser"};
inline constexpr Call<wire::OnlineRankingJson> GetOnlineRanking{"/MahjongOnline/Online/GetOnlineRanking"};
inline constexpr Call<wire::ManagerJson> GetManagerList{"/MahjongOnline/Online/GetManagerList"};
inline constexpr Call<wire::OnlineRankingJson> GetOnlineBattlePassRanking{
    "/MahjongOnline/Online/GetOnlineBattlePassRanking"};
inline constexpr Call<wire::OnlineBattlePassRankingFirstJson> GetOnlineBattlePassRankingFirst{
    "/MahjongOnline/Online/GetOnlineBattlePassRankingFirst"};
inline constexpr Call<wire::LegalTextJson> GetLegalText{"/MahjongOnline/Online/GetLegalText"};
inline constexpr Call<> SetMailAddress{"/MahjongOnline/Online/SetMailAddress"};
inline constexpr Call<wire::PaifuJson> GetPaifu{"/MahjongOnline/Online/GetPaifu"};
inline constexpr Call<wire::RecordJson> GetOnlineRecord{"/MahjongOnline/Online/GetOnlineRecord"};
}  // namespace Online

namespace Event {
inline constexpr Call<wire::EventRankingJson> GetRankingList{"/MahjongOnline/Event/GetRankingList"};
}  // namespace Event

namespace DailyChallenge {
inline constexpr Call<wire::DailyChallengeBattlePassJson> GetDailyChallengeBattlePass{
    "/MahjongOnline/DailyChallenge/GetDailyChallengeBattlePass"};
inline constexpr Call<wire::DailyChallengeBattlePassJson> ExchangeBattlePass{
    "/MahjongOnline/DailyChallenge/ExchangeBattlePass"};
inline constexpr Call<wire::DailyChallengeBattlePassJson> ClearBattlePass{
    "/MahjongOnline/DailyChallenge/ClearBattlePass"};
inline constexpr Call<wire::WeeklyChallengeJson> GetWeeklyChallenge{"/MahjongOnline/DailyChallenge/GetWeeklyChallenge"};
inline constexpr Call<wire::WeeklyChallengeJson> ClearWeekly{"/MahjongOnline/DailyChallenge/ClearWeekly"};
}  // namespace DailyChallenge

namespace Ad {
inline constexpr Call<wire::AdJson> GetAdList{"/Ad/GetAdList", Service::AdList};
inline constexpr Call<> InsertAdvertisingId{"/Ad/InsertAdvertisingId", Service::AdList};
}  // namespace Ad

}  // namespace api
