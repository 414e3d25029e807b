#include "wire/hub_records.h"

namespace wire {

std::string GetName(ConnectType type) {
    static constexpr const char* names[] = {"Connect", "Ready", "Disconnect", "Comeback", "NoResponse"};
    return std::size_t(type) < std::size(names) ? names[std::size_t(type)] : std::to_string(int(type));
}

void GameStatus::InitLifeTime(const LifeTimeSetting& times) {
    isMyTurn = false;
    usedLifeTime = 0;
    onePlayLifeTime = times.OnePlayTime;
    reserveLifeTime = times.DefaultUserHaveTime;
}

void GameStatus::SetTurn(bool myTurn, const LifeTimeSetting& times) {
    constexpr float quickTurn = 2, gift = 1;
    isMyTurn = myTurn;
    if (myTurn) {
        usedLifeTime = 0;
        onePlayLifeTime = times.OnePlayTime;
        if (IsConnect()) disconnectWaitTime = 0;
    } else if (IsConnect() && times.OnePlayTime - onePlayLifeTime <= quickTurn) {
        reserveLifeTime = std::min(reserveLifeTime + gift, times.DefaultUserHaveTime);
    }
}

void GameStatus::SetConnectType(ConnectType type, std::chrono::local_seconds now) {
    const bool wasConnected = IsConnect();
    if (std::exchange(connectType, type) == type || (wasConnected && IsConnect())) return;
    const std::chrono::hh_mm_ss time(now - std::chrono::floor<std::chrono::days>(now));
    if (!log.empty()) log += "~";
    log += std::to_string(int(type)) + "|" + std::to_string(paifuIndex) + "|" + std::to_string(time.minutes().count()) +
           ":" + std::to_string(time.seconds().count());
}

void GameStatus::AddNoResponseValue(int add) {
    noResponseValue += add;
    if (noResponseValue >= NoResponseMax) connectType = ConnectType::NoResponse;
}

RoomMember RoomMember::Create(std::string roomId) {
    RoomMember empty{.RoomId = std::move(roomId), .gameStatus = GameStatus()};
    empty.Platform = empty.UserId = empty.EventId = empty.DailyTicket = empty.DailyBonus = 0;
    return Create(std::move(empty), 0);
}

RoomMember RoomMember::Create(RoomMember member, int playerId) {
    member.PlayerId = playerId;
    if (member.Name.empty()) member.Name = "名無し";
    return member;
}

std::string RoomMember::ConvertMemberId(const std::string& generateId, int platform) {
    return generateId + "_" + std::to_string(platform);
}

}  // namespace wire
