#include "server/hub/chair.h"

#include <algorithm>

namespace server {

using wire::ConnectType;

namespace {

constexpr std::size_t InboxMax = 16;
constexpr float Underway = 0.7f;  // the player's table shows the question late, and the answer has to travel
constexpr float Patience = 5;     // with a lost line, which is mostly found again in a second or two

}  // namespace

Chair::Chair(int seatIndex, wire::LifeTimeSetting turnTimes) : seat(seatIndex), times(turnTimes) { NewHand(); }

void Chair::SetConnectType(ConnectType type, std::chrono::local_seconds now) {
    status.SetConnectType(type, now);
    if (status.IsDisConnect()) return;
    status.noResponseValue = 0;
    status.disconnectWaitTime = 0;
}

bool Chair::Receive(std::string_view command) {
    const bool provisional = command.starts_with('*');
    Action action;
    if (action.SetStringFormat(command.substr(provisional)) != 0 || action.playerIndex != seat) return false;
    if (action.haiOriginalIDList.size() > 4) return false;
    if (provisional) {
        chosenAgain = proposal && proposal->paifuIndex == action.paifuIndex;
        proposal = std::move(action);
        return true;
    }
    if (inbox.size() == InboxMax) inbox.pop_front();
    inbox.push_back(std::move(action));
    return true;
}

std::optional<Chair::Action> Chair::Take(int paifuIndex, const Fits& fits) {
    status.paifuIndex = paifuIndex;
    const auto found =
        std::ranges::find_if(inbox, [&](const Action& one) { return one.paifuIndex == paifuIndex && fits(one); });
    if (found == inbox.end()) return {};
    Action action = std::move(*found);
    inbox.erase(found);
    return action;
}

std::optional<Chair::Action> Chair::Proposal(int paifuIndex, const Fits& fits) const {
    return proposal && proposal->paifuIndex == paifuIndex && fits(*proposal) ? proposal : std::nullopt;
}

void Chair::NewHand() {
    inbox.clear();
    proposal.reset();
    status.InitLifeTime(times);
}

void Chair::BeginTurn() {
    status.SetTurn(true, times);
    overdue = 0;
}

void Chair::Spend(float seconds) {
    if (status.connectType == ConnectType::Disconnect) status.disconnectWaitTime += seconds;
    const float free = std::min(seconds, status.onePlayLifeTime);
    const float reserve =
        std::min({seconds - free, status.reserveLifeTime, times.OnePlayUseHaveTime - status.usedLifeTime});
    status.onePlayLifeTime -= free;
    status.reserveLifeTime -= reserve;
    status.usedLifeTime += reserve;
    overdue += seconds - free - reserve;
}

bool Chair::TimeIsUp() const { return overdue >= Underway; }

bool Chair::Absent() const {
    return status.connectType == ConnectType::NoResponse ||
           (status.connectType == ConnectType::Disconnect && status.disconnectWaitTime >= Patience);
}

void Chair::EndTurn(End end) {
    if (status.isMyTurn) status.SetTurn(false, times);
    if (end == End::Answered) status.noResponseValue = 0;
    if (end == End::TimeOut && !status.IsDisConnect()) status.AddNoResponseValue(1);
}

}  // namespace server
