/*
 * Seats a whole game at an online table by subscribing to the room's replies before the join is
 * started, and hands out the manager of the match that is then in the scene.
 */
#pragma once

#include "app/program.h"
#include "online/guest.h"
#include "online/match/online_match.h"

namespace app {

// Takes a whole game to a table as the online home does, but without its screen.
inline void GoToTable(Program& program, online::Room::Joining joining = {}) {
    using namespace online;
    Room& room = program.stage.Shared<Room>();
    Session& session = program.stage.Shared<Session>();
    engine::Object& here = program.stage.Scene();
    const auto sitDown = [&] {
        program.store.saveData.roomIdSave = room.Member().RoomId;
        GoToOnlineTable(program.stage);
    };
    room.joinSubject.Subscribe(here, [&](const auto& reply) { session.SetCustamRule(reply.Rule, reply.CpuNum); });
    room.onJoinSubject.Subscribe(here, [&, sitDown](const wire::JoinResponse& news) {
        // Each join is counted together with the CPU players: with a MemberMax() of 4 and 3 CPUs,
        // the first member already gives 1 + 3 == 4, while without CPUs it takes four members.
        if (int(news.Members.size()) + session.CPUCount() == room.MemberMax()) sitDown();
    });
    room.comebackSubject.Subscribe(here, [&, sitDown](const wire::ComebackResult& reply) {
        session.SetCustamRule(reply.Rule, reply.CpuNum);
        sitDown();
    });
    StartJoin(program.stage, std::move(joining));
}

// Null while the scene holds no match.
inline online::OnlineGameManager* ManagerOf(Program& program) {
    auto* match = program.stage.Scene().Get<online::OnlineMatch>();
    return match ? &match->Manager() : nullptr;
}

}  // namespace app
