#pragma once

#include <optional>
#include <span>
#include <string>
#include <vector>

#include "table/flow/table_services.h"

namespace online {

// A seat that waits for the server's action.
struct PlayerActionReceiver {
    int paifuIndex = 0;
    int playerIndex = 0;
    std::vector<rules::NakiType> reproductionActionType;  // what answers it
    table::OnlineGame::Received action;
    bool remove = true;  // else the action stays for the seat's next wait

    bool Check(const table::ReproductionAction& received) const;
    std::string GetDebugLog() const;
};

// Brings the server's actions and the seats' waits together, whichever comes first.
class ActionExchange {
public:
    void Receive(std::span<const table::ReproductionAction> actions);
    void Wait(PlayerActionReceiver receiver);
    // Carries out one action at most, and gives its index. What the table has left behind is dropped.
    std::optional<int> Match(int paifuIndex);

    // The highest index that is there, or, when none is, that ever was.
    int GetReceivePaifuMax() const;
    int GetActionReceiverStockPaifuMax() const;
    const std::vector<PlayerActionReceiver>& ActionReceiverStock() const { return actionReceiverStock; }

private:
    std::vector<table::ReproductionAction> receiveActionList;
    std::vector<PlayerActionReceiver> actionReceiverStock;
    int maxReceiveActionIndex = 0, maxActionReceiverStockIndex = 0;
};

std::vector<rules::NakiType> GetActionGroup(rules::NakiType type);       // all that answer the same question
std::optional<rules::NakiType> LimitOverNakiType(rules::NakiType type);  // what stands for it when the time is up

}  // namespace online
