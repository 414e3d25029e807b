#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <list>

#include "online/session.h"
#include "support/hub_line.h"
#include "support/loopback_hub.h"
#include "support/test_server.h"
#include "ui/main_manager.h"

namespace online {

using GameMode = Room::GameMode;

// A season in which every game has a hub.
inline wire::OnlineJson OpenSeason() {
    wire::OnlineJson season{.friendServerNo = 1, .daily_coin_video = 1.5f};
    for (auto* block : {&season.TofuData, &season.HanchanData, &season.HanchanSanmaData})
        *block = {.eventId = 103, .mstRoomDtoList = {{.id = 5, .active = 1, .server_no = 1}}};
    return season;
}

// As the online home does it.
inline void StartJoin(engine::Stage& stage, Room::Joining joining) {
    Room& room = stage.Shared<Room>();
    stage.Shared<Session>().Accept(OpenSeason());
    room.SetGameMode(joining.gameMode);
    room.Start([](Room& hub, Room::Joining asked) -> engine::Routine {
        co_await hub.SetUp();
        co_await hub.RunJoin(std::move(asked));
    }(room, std::move(joining)));
}

inline Room::Joining Friends(bool create, data::FriendGameSettingData rule = {}, int cpuCount = 0) {
    rule.create = create;
    rule.roomName = "へや";
    rule.passWord = "word";
    rule.cpuCount = cpuCount;
    return {.gameMode = GameMode::FriendMode, .friendGameSettingData = rule};
}

// A game without any screen, and what it has heard from the hub.
struct Guest {
    Guest(TestServer& server, std::string id = "", std::string name = "A") {
        server.Connect(stage);
        line.Connect(server.real.GetHub());
        store.saveData.generateId = id.empty() ? server.Register() : id;
        store.saveData.userName = name;
        room.joinSubject.Subscribe(room, [this](const Room::JoinResult& reply) {
            joins.push_back(reply);
            session.SetCustamRule(reply.Rule, reply.CpuNum);
        });
        room.comebackSubject.Subscribe(room, [this](const wire::ComebackResult& reply) {
            comebacks.push_back(reply);
            session.SetCustamRule(reply.Rule, reply.CpuNum);
        });
        room.onJoinSubject.Subscribe(room, [this](const wire::JoinResponse& news) { members = news.Members; });
        room.disconnectedSubject.Subscribe(room, [this](Room::DisconnectType type) { disconnects.push_back(type); });
    }
    virtual ~Guest() = default;
    void Join(Room::Joining joining = {}) { StartJoin(stage, std::move(joining)); }
    // While the guest stands still, as a program that has been put to sleep, only the wall clock and the uptime go on.
    void Step(double seconds) {
        if ((standsStill -= seconds) <= 0) return stage.Step(seconds);
        const std::chrono::duration<double> passed(seconds);
        stage.clock.Miss(seconds);
        stage.clock.SetNow(stage.clock.Now() + std::chrono::round<engine::Clock::Date::duration>(passed));
    }
    bool TableIsFull() const { return int(members.size()) + session.CPUCount() >= room.MemberMax(); }
    std::string Id() const { return store.saveData.generateId; }

    double standsStill = 0;  // seconds
    std::vector<Room::JoinResult> joins;
    std::vector<wire::ComebackResult> comebacks;
    std::vector<wire::RoomMember> members;
    std::vector<Room::DisconnectType> disconnects;
    engine::Stage stage{std::make_unique<engine::Preferences>(), engine::Random(1)};
    data::Store& store = stage.Shared<ui::MainManager>().Store();
    Session& session = stage.Shared<Session>();
    Room& room = stage.Shared<Room>();
    HubLine& line = stage.Shared<HubLine>();
};

enum class Line { InMemory, Loopback };

// A server and its guests, whose time passes together.
template <class Visitor = Guest>
struct Parlour {
    explicit Parlour(int dice = 1, Line line = Line::InMemory, const std::string& file = server::Database::InMemory)
        : server(file, {.dice = dice}) {
        if (line == Line::Loopback) socket.emplace(server.real.GetHub());
    }

    Visitor& Arrive(std::string id = "") {
        Visitor& guest = guests.emplace_back(server, std::move(id), std::string(1, char('A' + guests.size())));
        if (socket) socket->Connect(guest.stage);
        return guest;
    }
    void Step() {
        for (Visitor& guest : guests) guest.Step(frame);
        if (socket) socket->Settle();
        if (eachFrame) eachFrame();
    }
    bool Until(const std::function<bool()>& reached, double atMost = 60) {
        for (double passed = 0; passed < atMost && !reached(); passed += frame) Step();
        return reached();
    }
    void Run(double seconds) {
        Until([] { return false; }, seconds);
    }
    const server::HubRoom& Table() { return server.real.GetHub().Rooms().front(); }

    double frame = 0.05;
    std::function<void()> eachFrame;
    TestServer server;
    std::optional<LoopbackHub> socket;
    std::list<Visitor> guests;
};

}  // namespace online
