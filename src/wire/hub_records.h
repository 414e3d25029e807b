#pragma once

#include "wire/values.h"

// What the hub of the online matches sends. Its calls and their envelope are in wire/hub_calls.h.
namespace wire {

enum class ConnectType { Connect, Ready, Disconnect, Comeback, NoResponse };
std::string GetName(ConnectType type);  // its number, if it has no name

enum class KyokuState { Ready, Playing, NextKyokuWait, Shukyoku };

constexpr int PlayerCount(bool sanma) { return sanma ? 3 : 4; }

// A seat's time, in seconds.
struct LifeTimeSetting {
    float DefaultUserHaveTime = 13;  // the full reserve
    float OnePlayTime = 3;           // free in each turn
    float OnePlayUseHaveTime = 6.5;  // the most of the reserve that one turn may use
};

// A member's connection and clocks.
struct GameStatus {
    static constexpr int NoResponseMax = 6;

    bool isMyTurn = false;
    float onePlayLifeTime = 0;
    float reserveLifeTime = 0;
    ConnectType connectType = ConnectType::Connect;

    // Not on the wire: the hub's own.
    float usedLifeTime = 0;
    float disconnectWaitTime = 0;
    int noResponseValue = 0;
    float controlTime = 0;
    float disconnectTime = 0;
    bool isConnect = false;
    std::vector<std::string> timeLimitCommand;
    std::string subLimitCommand, hstId, connectionId;
    int paifuIndex = 0;
    std::string log;  // the changes of the connection

    bool IsConnect() const { return connectType == ConnectType::Connect || connectType == ConnectType::Ready; }
    bool IsDisConnect() const {
        return connectType == ConnectType::Disconnect || connectType == ConnectType::NoResponse;
    }
    bool IsDisconnectRateClear() const { return controlTime <= 0 || disconnectTime / controlTime < 0.33f; }

    void InitLifeTime(const LifeTimeSetting& times = {});
    void SetTurn(bool myTurn, const LifeTimeSetting& times = {});  // a quick turn earns a second of reserve
    void SetConnectType(ConnectType type, std::chrono::local_seconds now);
    std::string GetLog() { return std::exchange(log, {}); }
    void AddNoResponseValue(int add);
    void ResetNoResponseValue() {
        noResponseValue = 0;
        connectType = ConnectType::Connect;
    }

    void Keys(auto& keys) { keys(isMyTurn, onePlayLifeTime, reserveLifeTime, connectType); }
};

struct StyleChart {
    int need_num = 0;  // games until there are values
    int attack = 0;
    int defence = 0;
    int speed = 0;
    int adaptability = 0;
    int intuition = 0;

    void Keys(auto& keys) { keys(need_num, attack, defence, speed, adaptability, intuition); }
};

struct UserStyleChartData {
    std::optional<StyleChart> current_stylechart;
    std::optional<StyleChart> pre_stylechart;

    void Keys(auto& keys) { keys(current_stylechart, pre_stylechart); }
};

// One seat of a room.
struct RoomMember {
    static constexpr bool neverNil = true;

    Text RoomId;  // empty: not joined, or refused
    int Rate = 0;
    int Grade = 0;
    int PlayerId = 0;  // from 1
    Text Name;
    std::optional<GameStatus> gameStatus;
    int Icon = 0;
    int Degree = 0;
    int Paid = 0;
    std::optional<UserStyleChartData> StyleChart;

    // Not on the wire.
    std::string GenerateId, Ver;
    int Platform = -1, UserId = -1, EventId = -1, DailyTicket = -1, DailyBonus = -1;
    bool IsBattleFreeTime = false;

    static RoomMember Create(std::string roomId = "");  // the empty member
    static RoomMember Create(RoomMember member, int playerId);
    bool IsDefault() const { return UserId == 0; }
    static std::string ConvertMemberId(const std::string& generateId, int platform);
    std::string MemberId() const { return ConvertMemberId(GenerateId, Platform); }
    ConnectType GetConnectType() const { return gameStatus ? gameStatus->connectType : ConnectType::Connect; }
    bool IsConnect() const { return !gameStatus || gameStatus->IsConnect(); }

    void Keys(auto& keys) { keys(RoomId, Rate, Grade, PlayerId, Name, gameStatus, Icon, Degree, Paid, StyleChart); }
};

struct JoinResult {
    static constexpr bool neverNil = true;
    static constexpr const char* RoomExists = "-1";  // the rule of a refusal: that name and password are taken

    wire::RoomMember RoomMember;  // the player's own. PlayerId 0 in a room: they have a running match there
    Text Rule;                    // of a friend room
    int CpuNum = 0;

    void Keys(auto& keys) { keys(RoomMember, Rule, CpuNum); }
};
using ComebackResult = JoinResult;

struct JoinResponse {
    List<RoomMember> Members;

    void Keys(auto& keys) { keys(Members); }
};

struct ActResponse {
    List<RoomMember> Members;  // in seat order
    List<Text> CommandList;    // actions, as a hand record holds them

    void Keys(auto& keys) { keys(Members, CommandList); }
};

// The start data of a hand.
struct KyokuInit {
    Text ReproductionKyokuData;
    KyokuState State = KyokuState::Ready;
    LifeTimeSetting times{0, 0, 0};
    List<RoomMember> Members;

    void Keys(auto& keys) {
        keys(ReproductionKyokuData, State, times.DefaultUserHaveTime, times.OnePlayTime, times.OnePlayUseHaveTime,
             Members);
    }
};

struct PiggyBankData {
    int coin = 0;
    int prev_coin = 0;
    int max = 0;

    void Keys(auto& keys) { keys(coin, prev_coin, max); }
};

struct ResultResponse {
    static constexpr bool neverNil = true;

    Text Result;  // after a ranked match: wire/online_result.h
    float NextKyokuWaitTime = 0;
    bool Shukyoku = false;
    std::optional<wire::PiggyBankData> PiggyBankData;

    void Keys(auto& keys) { keys(Result, NextKyokuWaitTime, Shukyoku, PiggyBankData); }
};

// The hub's protocol also has these two, but no call carries them.
struct CommandList {
    static constexpr bool neverNil = true;

    Text Command;

    void Keys(auto& keys) { keys(Command); }
};

struct KyokuResult {
    Text onlineResult;
    int nextKyokuWaitTime = 0;

    void Keys(auto& keys) { keys(onlineResult, nextKyokuWaitTime); }
};

}  // namespace wire
