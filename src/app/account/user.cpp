#include "app/account/user.h"

#include "engine/device.h"
#include "engine/version.h"
#include "ui/main_manager.h"

namespace app::User {

void Register(engine::Actor& owner, net::OnReply<wire::UserJson> result) {
    net::Post(
        owner, api::User::Register,
        {{"language", engine::SystemLanguage()}, {"appVer", engine::programVersion}, {"model", engine::DeviceModel()}},
        [&saved = ui::SaveDataOf(owner), result = std::move(result)](const auto& reply) {
            // Every call without an id would lead to the next registration.
            const bool hasId = reply && reply->user && !reply->user->generateId.empty();
            if (reply && !hasId) engine::LogError("The registration has brought no id");
            if (!hasId) return result({});
            saved.generateId = reply->user->generateId;
            result(reply);
        });
}

void NewLogin(engine::Actor& owner, net::OnReply<wire::UserJson> result, const std::string& generateIdSub) {
    net::Field id = Id(owner);
    if (id.value.find_first_not_of(" \t\r\n") == id.value.npos) id.value = generateIdSub;
    net::Post(owner, api::User::NewLogin, {id, {"app_ver", engine::programVersion}, {"model", engine::DeviceModel()}},
              std::move(result));
}

net::Field Id(const engine::Actor& actor) { return {"generate_id", ui::SaveDataOf(actor).generateId.Get()}; }

}  // namespace app::User
