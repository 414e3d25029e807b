#include "online/home/calls.h"

#include "data/platform.h"
#include "engine/version.h"
#include "net/post.h"
#include "net/user_name.h"
#include "online/session.h"
#include "ui/main_manager.h"

namespace online {

using namespace engine;

namespace {

using Result = std::function<void(bool)>;

Result WhileThere(Actor& asker, Result result) {
    return [there = Weak(asker), result = std::move(result)](bool usable) {
        if (there && result) result(usable);
    };
}

net::Form WhoAsks(const Actor& asker) {
    return {{"generateId", ui::SaveDataOf(asker).generateId.Get()},
            {"ver", programVersion},
            {"platform", data::currentPlatform}};
}

Routine LoadSeason(Session& session, Result result) {
    data::SaveData& saved = ui::SaveDataOf(session);
    net::Form form = WhoAsks(session);
    form.insert(form.end(), {{"isComeback", int(!saved.roomIdSave.Get().empty())}, {"isTicket", 1}, {"isInce", 0}});
    const auto reply = co_await net::Ask(session.GetStage(), api::Online::GetOnline, std::move(form));
    if (!reply) co_return result(false);
    session.Accept(*reply);
    saved.SetCoin(reply->coin);
    if (!reply->name.empty()) {
        saved.userName = reply->name;
    } else if (!saved.userName.Get().empty()) {
        const bool told = co_await Called<bool>([&](auto done) {
            net::ChengeUserNameCall(session, saved.userName.Get(), [done] { done(true); }, [done] { done(false); });
        });
        if (!told) co_return result(false);
    }
    result(std::ranges::any_of(AllGameTypes, [&](data::GameType type) { return session.EventId(type) > 0; }));
}

}  // namespace

void GetOnline(Actor& asker, Result result) {
    if (ui::SaveDataOf(asker).generateId.Get().empty()) return result(false);
    Session& session = asker.GetStage().Shared<Session>();
    session.Start(LoadSeason(session, WhileThere(asker, std::move(result))));
}

void GetOnlineUser(Actor& asker, Result result) {
    Session& session = asker.GetStage().Shared<Session>();
    net::Post(session, api::Online::GetOnlineUser, WhoAsks(asker),
              [&session, result = WhileThere(asker, std::move(result))](std::optional<wire::OnlineUserJson> reply) {
                  if (!reply || !reply->onlineUserDto) return result(false);
                  ui::SaveDataOf(session).SetCoin(reply->onlineUserDto->coin);
                  session.OnlineUserJson = std::move(reply);
                  result(true);
              });
}

void LoadManager(Actor& asker, Result result) {
    Session& session = asker.GetStage().Shared<Session>();
    net::Post(session, api::Online::GetManagerList,
              {{"generateId", ui::SaveDataOf(asker).generateId.Get()}, {"platform", data::currentPlatform}},
              [&session, result = WhileThere(asker, std::move(result))](std::optional<wire::ManagerJson> reply) {
                  session.manager = Manager(std::move(reply));
                  session.ActiveDaiso = session.manager.ActiveDaiso();
                  result(session.manager.IsActive());
              });
}

void GetUserProfile(Actor& asker, int userId, data::GameType type,
                    std::function<void(std::optional<wire::UserOnlineJson>)> result) {
    net::Post(asker, api::Online::GetUserOnline,
              {{"generateId", ui::SaveDataOf(asker).generateId.Get()},
               {"userId", userId},
               {"ver", programVersion},
               {"hanchan", int(type)}},
              std::move(result));
}

}  // namespace online
