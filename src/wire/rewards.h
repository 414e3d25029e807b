#pragma once

// What game and server must count alike in the economy.
namespace wire {

// What the amount of a reward means is its count, unless said otherwise.
enum class RewardType {
    TicketPiece = 1,
    Ticket,  // for the east-only tournament
    Coin,
    HanchanTicket,
    Icon,  // the amount is its id
    IconPoint,
    Degree,  // the amount is its id
    DegreePoint,
    FreeTimeTicket,  // seconds of free online play
    RPUpTimeTicket,  // seconds of doubled pass points
    BattlePassRate,  // pass points
};

constexpr RewardType TicketOf(bool tofuMode) { return tofuMode ? RewardType::Ticket : RewardType::HanchanTicket; }

enum class VideoPlace { None, Normal, CoinShop, TicketShop };
enum class VideoItemType { Ticket, Coin };

enum class IconCategory {
    Free = -1,
    BuyCoin,
    OnlineRankIn,
    GetsureiKaiRankIn,
    NormalPlayCount,
    OnlinePlayCount,
    GetsureiKaiPlayCount,
    ManganCount,
    HanemanCount,
    BaimanCount,
    SanbaimanCount,
    YakumanCount,
    Special,  // another icon must be owned first
    BattlePassReward,
};
inline constexpr int IconPointTab = 2;  // the icons of the other tabs cost coins

// The entries of the game's catalogue that the server's offers name.
namespace product {
inline constexpr int CoinSale = 11, GradeSale = 12, WeeklySale = 13, PiggyBank = 14;
inline constexpr int TicketSale = 24, HanchanSale = 34, BattlePass = 41, BattlePassSale = 42;
}  // namespace product

}  // namespace wire
