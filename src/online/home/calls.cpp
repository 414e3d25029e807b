#include "online/home/calls.h"

#include "data/platform.h"
#include "engine/lifetime.h"
#include "engine/version.h"
#include "net/balances.h"
#include "net/player.h"
#include "net/post.h"
#include "net/user_name.h"
#include "online/session.h"
#include "ui/main_manager.h"

namespace online {

using namespace engine;

namespace {

using Result = std::function<void(bool)>;

Routine LoadSeason(Session& session, Result result) {
    data::SaveData& saved = ui::SaveDataOf(session);
    net::Form form = net::PlatformForm(
        session, {{"isComeback", int(!saved.roomIdSave.Get().empty())}, {"isTicket", 1}, {"isInce", 0}});
    const auto reply = co_await net::Ask(session.GetStage(), api::Online::GetOnline, std::move(form));
    if (!reply) co_return result(false);
    session.Accept(*reply);
    net::BalancesOf(session).Replace(wire::RewardType::Coin, reply->coin);
    if (!reply->name.empty()) {
        saved.userName = reply->name;
    } else if (!saved.userName.Get().empty()) {
        if (!co_await net::ChangeUserName(session, saved.userName)) co_return result(false);
    }
    result(std::ranges::any_of(AllGameTypes, [&](data::GameType type) { return session.EventId(type) > 0; }));
}

}  // namespace

void GetOnline(Actor& asker, Result result) {
    if (!net::HasPlayerId(asker)) return result(false);
    Session& session = asker.GetStage().Shared<Session>();
    session.Start(LoadSeason(session, WhileThere(asker, std::move(result))));
}

void GetOnlineUser(Session& session, Result result) {
    net::Post(session, api::Online::GetOnlineUser, net::PlatformForm(session),
              [&session, result = std::move(result)](std::optional<wire::OnlineUserJson> reply) {
                  if (!reply || !reply->onlineUserDto) return result(false);
                  net::BalancesOf(session).Replace(wire::RewardType::Coin, reply->onlineUserDto->coin);
                  session.OnlineUserJson = std::move(reply);
                  result(true);
              });
}

void LoadManager(Session& session, Result result) {
    net::Post(session, api::Online::GetManagerList,
              {{"generateId", net::PlayerId(session)}, {"platform", data::currentPlatform}},
              [&session, result = std::move(result)](std::optional<wire::ManagerJson> reply) {
                  const bool arrived = reply.has_value();
                  session.manager = Manager(std::move(reply));
                  session.ActiveDaiso = session.manager.ActiveDaiso();
                  result(arrived);
              });
}

void GetUserProfile(Actor& asker, int userId, data::GameType type,
                    std::function<void(std::optional<wire::UserOnlineJson>)> result) {
    net::Post(
        asker, api::Online::GetUserOnline,
        {{"generateId", net::PlayerId(asker)}, {"userId", userId}, {"ver", programVersion}, {"hanchan", int(type)}},
        std::move(result));
}

}  // namespace online
