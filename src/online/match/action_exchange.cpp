#include "online/match/action_exchange.h"

#include <algorithm>

#include "table/seat/naki_param.h"

namespace online {

using rules::NakiType;
using table::ReproductionAction;

bool PlayerActionReceiver::Check(const ReproductionAction& received) const {
    return received.paifuIndex == paifuIndex && received.playerIndex == playerIndex &&
           std::ranges::count(reproductionActionType, received.actionType);
}

std::string PlayerActionReceiver::GetDebugLog() const {
    std::string text = "paifuIndex" + std::to_string(paifuIndex) + "\nplayerIndex" + std::to_string(playerIndex) + "\n";
    for (const NakiType type : reproductionActionType) text += table::ToString(type) + "\n";
    return text;
}

void ActionExchange::Receive(std::span<const ReproductionAction> actions) {
    for (const ReproductionAction& action : actions) {
        receiveActionList.push_back(action);
        maxReceiveActionIndex = std::max(maxReceiveActionIndex, action.paifuIndex);
    }
}

void ActionExchange::Wait(PlayerActionReceiver receiver) {
    maxActionReceiverStockIndex = std::max(maxActionReceiverStockIndex, receiver.paifuIndex);
    actionReceiverStock.push_back(std::move(receiver));
}

std::optional<int> ActionExchange::Match(int paifuIndex) {
    std::erase_if(receiveActionList, [=](const ReproductionAction& one) { return one.paifuIndex < paifuIndex - 1; });
    for (auto received = receiveActionList.begin(); received != receiveActionList.end(); ++received) {
        const auto wait =
            std::ranges::find_if(actionReceiverStock, [&](const auto& one) { return one.Check(*received); });
        if (wait == actionReceiverStock.end()) continue;
        // Both leave their lists first: the seat may wait again at once.
        const ReproductionAction action = *received;
        const PlayerActionReceiver receiver = std::move(*wait);
        actionReceiverStock.erase(wait);
        if (receiver.remove) receiveActionList.erase(received);
        if (receiver.action) receiver.action(action);
        return action.paifuIndex;
    }
    return {};
}

static int Highest(const auto& list, int whenEmpty) {
    return list.empty() ? whenEmpty
                        : std::ranges::max_element(list, {}, [](auto& one) { return one.paifuIndex; })->paifuIndex;
}

int ActionExchange::GetReceivePaifuMax() const { return Highest(receiveActionList, maxReceiveActionIndex); }

int ActionExchange::GetActionReceiverStockPaifuMax() const {
    return Highest(actionReceiverStock, maxActionReceiverStockIndex);
}

std::vector<NakiType> GetActionGroup(NakiType type) {
    using enum NakiType;
    if (type == AnKan || type == KaKan || type == TsumoAgari)
        return {TsumoAgari, AnKan, KaKan, Dahai, Reach, KyushuKyuhai};
    for (const std::vector<NakiType>& group :
         {std::vector{Pon, Chi, DaiMinKan, AfterNakiPass}, {Dahai, Reach}, {Ron, RonPass}, {Tsumo}})
        if (std::ranges::count(group, type)) return group;
    return {};
}

std::optional<NakiType> LimitOverNakiType(NakiType type) {
    switch (type) {
        using enum NakiType;
        case Chi:
        case Pon:
        case DaiMinKan:
        case AfterNakiPass: return AfterNakiPass;
        case AnKan:
        case KaKan:
        case TsumoAgari:
        case BeforeNakiPass: return BeforeNakiPass;
        case Ron:
        case RonPass: return RonPass;
        case Dahai: return Dahai;
        default: return {};
    }
}

}  // namespace online
