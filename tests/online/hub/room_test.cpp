#include "online/guest.h"
#include "server/coins.h"
#include "server/economy/wallet.h"
#include "server/hub/referee.h"
#include "server/online/ladder.h"

namespace online {
namespace {

using enum Room::DisconnectType;
using enum rules::SettingType;
using Disconnects = std::vector<Room::DisconnectType>;

std::string Names(const std::vector<wire::RoomMember>& members) {
    std::string names;
    for (const wire::RoomMember& member : members) names += std::to_string(member.PlayerId) + member.Name + " ";
    return names;
}

TEST(Joining, ComputersFillARankedTableTenSecondsAfterTheLastArrival) {
    Parlour parlour;
    Guest &a = parlour.Arrive(), &b = parlour.Arrive(), &other = parlour.Arrive();
    a.Join();
    other.Join({.gameMode = GameMode::SanmaHanchanMode});
    parlour.Run(9);
    EXPECT_EQ(Names(other.members), "1C ");
    b.Join();
    parlour.Run(9);
    EXPECT_EQ(Names(other.members), "1C 2CPU 3CPU ");
    EXPECT_EQ(Names(a.members), "1A 2B ");
    parlour.Run(2);
    EXPECT_EQ(Names(a.members), "1A 2B 3CPU 4CPU ");
    EXPECT_EQ(a.room.Member().RoomId, b.room.Member().RoomId);
    EXPECT_FALSE(a.session.FriendActive());
    EXPECT_EQ(a.disconnects, Disconnects());
}

TEST(Joining, WhoLeavesOrLosesTheStreamFreesTheSeat) {
    Parlour parlour;
    Guest &a = parlour.Arrive(), &b = parlour.Arrive(), &c = parlour.Arrive();
    for (Guest& guest : parlour.guests) guest.Join();
    ASSERT_TRUE(parlour.Until([&] { return c.members.size() == 3; }));
    a.store.saveData.roomIdSave = "kept";
    a.room.Start(a.room.RunLeave());
    b.line.Drop();
    parlour.Run(1);
    EXPECT_EQ(Names(c.members), "3C ");
    EXPECT_FALSE(a.room.IsConnectEnd());
    EXPECT_EQ(a.store.saveData.roomIdSave.Get(), "");
    EXPECT_EQ(b.disconnects, Disconnects{Reconnect});
    b.Join();
    parlour.Run(1);
    EXPECT_EQ(Names(c.members), "1B 3C ");
}

TEST(Joining, AFriendRoomGetsTheComputersThatItAskedForAndNoMore) {
    Parlour parlour;
    Guest &host = parlour.Arrive(), &guest = parlour.Arrive();
    const auto sanma = data::FriendGameSettingData::Of(data::GameType::SanmaHanchan);
    const auto tries = [&](Guest& who, Room::Joining joining) {
        who.Join(std::move(joining));
        parlour.Run(1);
        return who.room.IsConnectEnd() ? "joined" : "refused" + who.joins.back().Rule;
    };
    EXPECT_EQ(tries(guest, Friends(false)), "refused");
    EXPECT_EQ(tries(host, Friends(true, sanma, 3)), "refused");
    EXPECT_EQ(tries(host, Friends(true, sanma, 1)), "joined");
    EXPECT_EQ(tries(guest, Friends(true)), "refused-1");
    EXPECT_TRUE(guest.joins.back().friendGameSettingData->create);
    Room::Joining wrongWord = Friends(false);
    wrongWord.friendGameSettingData->passWord = "other";
    EXPECT_EQ(tries(guest, wrongWord), "refused");
    parlour.Run(30);
    EXPECT_TRUE(parlour.Table().Waiting());

    Room::Joining fullWidth = Friends(false);
    fullWidth.friendGameSettingData->passWord = "ｗｏｒｄ";
    EXPECT_EQ(tries(guest, fullWidth), "joined");
    EXPECT_EQ(Names(host.members), "1A 2B ");
    EXPECT_EQ(guest.room.MemberMax(), 3);
    EXPECT_TRUE(guest.TableIsFull());
    EXPECT_FALSE(parlour.Table().Waiting());
}

TEST(Joining, ComputersAreStrongestWhereNobodyIsABeginner) {
    constexpr int beginner = 0, regular = 40;
    const struct {
        std::vector<int> gradePoints;
        Room::Joining joining;
        int level;
    } cases[] = {
        {{beginner}, {}, 1}, {{regular}, {}, 2}, {{regular, beginner}, {}, 1}, {{regular}, Friends(true, {}, 3), 1}};
    for (const auto& [gradePoints, joining, level] : cases) {
        Parlour parlour;
        for (const int points : gradePoints) {
            Guest& guest = parlour.Arrive();
            parlour.server.As(guest.Id(), [points](server::Call& call) {
                StoreRung(call.database, call.player, data::GameType::Tonpu, {.gradePoint = points});
            });
            guest.Join(joining);
        }
        parlour.Run(12);
        const std::vector<int> rule = parlour.Table().GetReferee()->Record().settingValues;
        for (const auto computer : {Player1_CPULevel, Player2_CPULevel, Player3_CPULevel})
            EXPECT_EQ(rule[std::size_t(computer)], level) << gradePoints.size();
    }
}

TEST(Joining, WhatWasFreeThenIsFreeWhenTheTableIsFull) {
    Parlour parlour;
    Guest& guest = parlour.Arrive();
    int coins = 0;
    const auto toServer = [&](const std::function<void(server::Call&)>& work) { parlour.server.As(guest.Id(), work); };
    toServer([&](server::Call& call) {
        StoreRung(call.database, call.player, data::GameType::Tonpu, {.gradePoint = 40});
        while (FreePlaysLeft(call, data::GameType::Tonpu) > 0) UseFreePlay(call, data::GameType::Tonpu);
        Grant(call, wire::RewardType::FreeTimeTicket, 5);
        coins = CoinsOf(call.database, call.player);
    });
    guest.Join();
    ASSERT_TRUE(parlour.Until([&] { return guest.TableIsFull(); }));
    toServer([&](server::Call& call) {
        EXPECT_EQ(TimeLeft(call, wire::RewardType::FreeTimeTicket).count(), 0);
        EXPECT_EQ(CoinsOf(call.database, call.player), coins);
    });
}

TEST(Joining, AStrangerIsRefusedAndAPlayerInAMatchIsSentBackToIt) {
    Parlour parlour;
    Guest &stranger = parlour.Arrive("unknown"), &player = parlour.Arrive();
    stranger.Join();
    player.Join(Friends(true, {}, 3));
    parlour.Run(1);
    EXPECT_EQ(stranger.joins.size(), 1u);
    EXPECT_FALSE(stranger.room.IsConnectEnd());
    const std::string roomId = player.room.Member().RoomId;

    Guest& again = parlour.Arrive(player.Id());
    again.Join();
    parlour.Run(1);
    EXPECT_EQ(again.room.Member().RoomId, roomId);
    EXPECT_EQ(again.room.Member().PlayerId, 0);
    again.Join({.comeback = true});
    stranger.Join({.comeback = true});
    parlour.Run(1);
    EXPECT_EQ(again.room.Member().PlayerId, 1);
    EXPECT_EQ(again.session.CPUCount(), 3);
    EXPECT_EQ(stranger.comebacks.at(0).RoomMember.RoomId, "");
    EXPECT_EQ(parlour.server.real.GetHub().WhereIs(player.Id(), 0), server::Hub::Whereabouts::Playing);
}

TEST(Joining, GivesUpAfterThreeTriesOfTenSecondsEach) {
    for (bool HubLine::* fault : {&HubLine::down, &HubLine::silent}) {
        Parlour parlour;
        Guest& guest = parlour.Arrive();
        guest.line.*fault = true;
        guest.Join();
        parlour.Run(29);
        EXPECT_EQ(std::ranges::count(guest.disconnects, Error), 0);
        parlour.Run(30);
        EXPECT_EQ(std::ranges::count(guest.disconnects, Error), 1);
        EXPECT_EQ(guest.line.channels, 3);
        EXPECT_NE(guest.session.log.GetLogText().find("RunJoin tryCount = 2 "), std::string::npos);
        EXPECT_EQ(guest.session.log.GetLogText().find(guest.Id()), std::string::npos);
    }
}

TEST(Joining, TriesAgainUnlessThePlayerHasTurnedAway) {
    for (const bool turnsAway : {false, true}) {
        Parlour parlour;
        Guest& guest = parlour.Arrive();
        guest.line.silent = true;
        guest.Join();
        parlour.Run(1);
        if (turnsAway)
            guest.room.Shutdown();
        else
            guest.line.Drop();
        guest.line.silent = false;
        parlour.Run(5);
        EXPECT_EQ(guest.joins.size(), turnsAway ? 0u : 1u);
        EXPECT_EQ(std::ranges::count(guest.disconnects, Error), 0);
    }
}

struct InMatch : testing::Test {
    InMatch() {
        guest.Join(Friends(true, {}, 3));
        parlour.Run(4);
        guest.room.autoReconnecting = true;
    }
    Parlour<> parlour;
    Guest& guest = parlour.Arrive();
};

TEST_F(InMatch, ALostStreamIsPickedUpOnce) {
    int reconnected = 0;
    guest.room.reconnectedSubject.Subscribe(guest.room, [&] { reconnected++; });
    guest.line.Drop();
    parlour.Run(1);
    EXPECT_EQ(guest.disconnects, Disconnects{Reconnect});
    EXPECT_EQ(guest.comebacks.size(), 1u);
    EXPECT_EQ(guest.room.Member().GetConnectType(), wire::ConnectType::Comeback);
    EXPECT_EQ(reconnected, 1);
}

TEST_F(InMatch, LosingOrChangingTheNetworkReconnectsAndFindingItDoesNot) {
    using enum NetworkReachability;
    std::string changes;
    guest.room.networkChengeSubject.Subscribe(guest.room, [&](auto before, auto after) {
        changes += std::to_string(int(before)) + std::to_string(int(after)) + " ";
    });
    for (const auto& [network, comebacks] : {std::pair{NotReachable, 1u}, {MobileData, 1u}, {LocalNetwork, 2u}}) {
        guest.room.reachability = [now = network](const std::string&) { return now; };
        parlour.Run(1.5);
        EXPECT_EQ(guest.comebacks.size(), comebacks);
    }
    EXPECT_EQ(changes, "20 01 12 ");
}

TEST_F(InMatch, ASilentHubIsReportedEverySecondAndReconnectsAreForcedTwentySecondsApart) {
    guest.line.silent = true;
    parlour.Run(8.5);
    EXPECT_EQ(guest.disconnects, Disconnects());
    parlour.Run(3);
    EXPECT_EQ(guest.disconnects, Disconnects(2, CheckAliveDelay));
    guest.line.silent = false;

    guest.room.ForceReconnect("without a saved room");
    EXPECT_EQ(guest.session.log.GetLogText(), "");
    guest.store.saveData.roomIdSave = "r";
    for (const std::size_t comebacks : {1, 1, 2}) {
        guest.room.ForceReconnect("test");
        parlour.Run(11);
        EXPECT_EQ(guest.comebacks.size(), comebacks);
    }
}

TEST(Host, IsThatOfTheRunningMatchElseThatOfTheRoom) {
    Parlour parlour;
    Guest& guest = parlour.Arrive();
    guest.stage.Shared<net::Configuration>().url.roomHub = {.prefix = "hub"};
    EXPECT_FALSE(guest.room.SetGameMode(GameMode::TofuMode));
    wire::OnlineJson season = OpenSeason();
    season.friendServerNo = 2;
    season.HanchanData.mstRoomDtoList[0].server_no = 0;
    season.HanchanSanmaData.mstRoomDtoList.clear();
    season.server_no_result = 4;
    guest.session.Accept(season);
    const auto hosts = [&] {
        std::string text = guest.room.GetHost({});
        for (int mode = 0; mode < 4; mode++) text += "," + guest.room.GetHost(GameMode(mode));
        return text;
    };
    EXPECT_EQ(hosts(), ",hub1,,hub2,");
    guest.store.saveData.roomIdSave = "r";
    EXPECT_EQ(hosts(), "hub4,hub4,hub4,hub4,hub4");
    guest.session.OnlineJsonData->server_no = 3;
    EXPECT_EQ(guest.room.GetHost({}), "hub3");
}

}  // namespace
}  // namespace online
