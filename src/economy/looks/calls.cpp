#include "economy/looks/calls.h"

#include "engine/lifetime.h"
#include "net/balances.h"
#include "net/player.h"
#include "net/post.h"
#include "ui/main_manager.h"

namespace economy {

using engine::Actor;

namespace {

// `take` makes the result of a reply; without one it is 0 or false.
template <class Reply, class Result>
void Ask(Actor& owner, api::Call<Reply> call, const net::Form& more, std::function<void(Result)> result, auto take) {
    Wallet& wallet = WalletOf(owner);
    net::Post(wallet, call, net::PlayerForm(owner, more),
              [&wallet, take, tell = WhileThere(owner, std::move(result))](std::optional<Reply> reply) {
                  tell(reply ? take(wallet, *reply) : Result());
              });
}

}  // namespace

void GetLookList(Actor& owner, RewardType iconOrDegree, std::function<void(bool)> result) {
    if (iconOrDegree == RewardType::Icon)
        return Ask(owner, api::Icon::GetIconList, {}, result, [](Wallet& wallet, const wire::IconJson& list) {
            wallet.iconJson = list;
            net::BalancesOf(wallet).Replace(RewardType::IconPoint, list.iconPoint);
            return true;
        });
    Ask(owner, api::Degree::GetDegreeList, {}, result, [](Wallet& wallet, const wire::DegreeJson& list) {
        wallet.degreeJson = list;
        net::BalancesOf(wallet).Replace(RewardType::DegreePoint, list.degreePoint);
        return true;
    });
}

void BuyLook(Actor& owner, Reward item, Reward price, bool free, std::function<void(int)> result) {
    const auto takeInto = [price, free](auto list) {
        return [=](Wallet& wallet, const auto& reply) {
            if (reply.result >= 0) return reply.result;
            if (wallet.*list) (wallet.*list)->bitList = reply.bitList;
            if (!free) net::BalancesOf(wallet).Add(price.type, -std::max(price.amount, 0));
            return reply.result;
        };
    };
    if (item.type == RewardType::Icon)
        Ask(owner, api::Icon::BuyIcon, {{"mst_id", item.amount}, {"free", free}}, result, takeInto(&Wallet::iconJson));
    else
        Ask(owner, api::Degree::BuyDegree, {{"mst_id", item.amount}}, result, takeInto(&Wallet::degreeJson));
}

void SetIcon(Actor& owner, int id, std::function<void(bool)> result) {
    Ask(owner, api::Icon::SetIcon, {{"mst_id", id}}, result, [id](Wallet& wallet, const auto&) {
        ui::SaveDataOf(wallet).SetUserIcon(id);
        return true;
    });
}

void SetDegree(Actor& owner, int id, std::function<void(bool)> result) {
    Ask(owner, api::Degree::SetDegree, {{"mst_id", id}}, result, [id](Wallet& wallet, const auto&) {
        ui::SaveDataOf(wallet).userDegree = id;
        return true;
    });
}

}  // namespace economy
