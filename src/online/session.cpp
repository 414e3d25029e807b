#include "online/session.h"

#include "engine/stage.h"
#include "net/general.h"
#include "online/home/calls.h"
#include "ui/main_manager.h"

namespace online {

Session::Session()
    : user(*this, [this](auto done) { GetOnlineUser(*this, std::move(done)); }),
      management(*this, [this](auto done) { LoadManager(*this, std::move(done)); }) {}

void Session::OnCreated() {
    ui::StoreOf(*this).features.online = this;
    auto& general = GetStage().Shared<net::General>();
    general.OnLoaded(*this, [this, &general](const auto&) { parameter.SetInfo(general.Features().onlineTuning); });
}

void Session::Accept(wire::OnlineJson reply) { OnlineJsonData.emplace(std::move(reply), *GetStage().preferences); }

bool Session::Restore() const {
    if (!OnlineJsonData) return false;
    return OnlineJsonData->server_no > 0 ||
           (OnlineJsonData->server_no_result > 0 && !ui::SaveDataOf(*this).roomIdSave.Get().empty());
}

void Session::SetCustamRule(std::string_view rule, int cpuCount) {
    auto read = data::FriendGameSettingData::Convert(rule);
    if (!read) return;
    read->cpuCount = cpuCount;
    custamRule = std::move(read);
}

bool Session::GetOnlineActive() const { return OnlineUserJson && manager.IsPeriod(ui::StoreOf(*this).now()); }

bool Session::ForceOpen() const { return forceOpen && ui::StoreOf(*this).debug.debugMode; }

int Session::EventId(data::GameType type) const {
    const wire::OnlineJsonData* block = OnlineJsonData ? OnlineJsonData->Get(type) : nullptr;
    return block ? block->eventId : 0;
}

}  // namespace online
