#include "server/hub/hub_room.h"

#include "data/user_icon_record.h"
#include "engine/log.h"
#include "server/hub/referee.h"
#include "wire/hub_calls.h"

namespace server {

using wire::ConnectType;
using Receiver = wire::IRoomHubReceiver;

namespace {

constexpr double LongestSilence = 5;  // a client that hears nothing of its table for eleven seconds reconnects
constexpr double LongestStep = 0.25;

}  // namespace

HubRoom::HubRoom(Surroundings surroundings, std::string roomId, data::FriendGameSettingData played, bool amongFriends,
                 engine::Random random)
    : around(surroundings), id(std::move(roomId)), rule(std::move(played)), friendRoom(amongFriends), dice(random) {}

HubRoom::~HubRoom() = default;

void HubRoom::Enter(Phase next) {
    phase = next;
    phaseSince = around.clock.Real();
}

bool HubRoom::Deserted() const { return members.empty() || (Finished() && InPhase() > around.settings.keepResult); }

wire::LifeTimeSetting HubRoom::Times() const {
    const float factor = rule.timeRule == 1 ? 3 : 1;
    const wire::LifeTimeSetting usual;
    return {usual.DefaultUserHaveTime * factor, usual.OnePlayTime * factor, usual.OnePlayUseHaveTime * factor};
}

// --- Who sits here

HubRoom::Member* HubRoom::Find(const std::string& memberId) {
    const auto found = std::ranges::find(members, memberId, &Member::id);
    return found == members.end() ? nullptr : found->get();
}

bool HubRoom::SeatsUnderAnotherId(const std::string& generateId, const std::string& memberId) const {
    return !Finished() && std::ranges::any_of(members, [&](const auto& member) {
        return member->entry.generateId == generateId && member->id != memberId;
    });
}

static wire::RoomMember RecordOf(const HubRoom::Member& member) {
    wire::RoomMember record = member.record;
    record.gameStatus = member.chair ? member.chair->Status() : wire::GameStatus();
    return record;
}

wire::List<wire::RoomMember> HubRoom::Records() const {
    auto records = wire::List<wire::RoomMember>::Empty();
    for (const auto& member : members) records.push_back(RecordOf(*member));
    return records;
}

wire::JoinResult HubRoom::Welcome(const Member& member) const {
    return {RecordOf(member), friendRoom ? rule.GetStringFormat() : "", rule.cpuCount};
}

// On the lowest free seat.
HubRoom::Member& HubRoom::Add(wire::RoomMember record) {
    std::size_t seat = 0;
    while (seat < members.size() && members[seat]->record.PlayerId == int(seat) + 1) seat++;
    Member& member = **members.insert(members.begin() + std::ptrdiff_t(seat), std::make_unique<Member>());
    record.RoomId = id;
    member.record = wire::RoomMember::Create(std::move(record), int(seat) + 1);
    return member;
}

HubRoom::Member& HubRoom::Seat(std::string memberId, Entry entry, const HubAccounts::Profile& profile) {
    Member& member = Add({.Rate = profile.rate,
                          .Grade = profile.grade,
                          .Name = profile.name,
                          .Icon = profile.icon,
                          .Degree = profile.degree,
                          .Paid = profile.paid,
                          .StyleChart = profile.styleChart});
    member.id = std::move(memberId);
    member.entry = std::move(entry);
    member.beginner = profile.beginner;
    Enter(Phase::Waiting);
    return member;
}

void HubRoom::AddComputers() {
    std::vector<int> icons;
    for (int icon = 1; icon <= data::IconCount; icon++)
        if (std::ranges::none_of(members, [icon](const auto& member) { return member->record.Icon == icon; }))
            icons.push_back(icon);
    dice.Derive("icons").Shuffle(std::span(icons));
    while (std::ssize(members) < Seats())
        Add({.Rate = HubAccounts::Profile().rate, .Name = "CPU", .Icon = icons[members.size()], .Degree = 1});
}

// People of all rooms share the ranked tables: one beginner spares a table the strongest opponents. The rule of a
// friend room says nothing of them, for its host can't choose them.
void HubRoom::SetComputerLevel() {
    using enum rules::SettingType;
    constexpr int Lv2 = 1, Lv3 = 2;
    const bool gentle = friendRoom || std::ranges::any_of(members, [](const auto& member) { return member->beginner; });
    for (const auto computer : {Player1_CPULevel, Player2_CPULevel, Player3_CPULevel})
        rule.Change(computer, gentle ? Lv2 : Lv3);
}

void HubRoom::Release(Member& member) {
    if (Waiting()) {
        std::erase_if(members, [&member](const auto& one) { return one.get() == &member; });
    } else {
        member.id.clear();
        member.send = nullptr;
    }
}

void HubRoom::TellMembers() {
    const std::string message = wire::HubMessage(Receiver::OnJoinId, wire::JoinResponse{Records()});
    for (const auto& member : members)
        if (member->send) member->send(message);
    // The computer players of a friend room are added by its clients themselves.
    if (std::ssize(members) + rule.cpuCount == Seats()) Begin();
}

void HubRoom::Connect(Member& member, Send send) {
    member.send = std::move(send);
    member.fetched = false;
    member.atTable = member.send && !Waiting();
    SetConnectType(member, member.send ? ConnectType::Comeback : ConnectType::Disconnect);
}

void HubRoom::SetConnectType(Member& member, ConnectType type) {
    if (!member.chair || (type == ConnectType::Disconnect && member.chair->Status().IsDisConnect())) return;
    member.chair->SetConnectType(type, data::ToDateTime(around.clock.Now()));
}

// --- The match

void HubRoom::Begin() {
    AddComputers();
    SetComputerLevel();
    std::vector<Chair*> chairs;
    std::vector<Referee::Looks> looks;
    for (const auto& member : members) {
        if (!member->id.empty()) member->chair = std::make_unique<Chair>(int(chairs.size()), Times());
        chairs.push_back(member->chair.get());
        looks.push_back({member->record.Icon, member->record.Degree});
    }
    referee = std::make_unique<Referee>(rule.Values(), std::move(chairs), dice, std::move(looks));
    for (std::size_t seat = 0; seat < members.size(); seat++)
        if (members[seat]->chair && !friendRoom)
            engine::Guarded("A start was not booked", [&] {
                referee->KeepStatistics(int(seat), around.accounts.MatchStarts(members[seat]->entry));
            });
    Enter(Phase::Dealt);
}

wire::KyokuInit HubRoom::StartData(Member& member) {
    member.atTable = true;
    wire::KyokuInit init{.State = wire::KyokuState::NextKyokuWait, .times = Times(), .Members = Records()};
    if (phase == Phase::BetweenHands) return init;
    member.fetched = true;
    table::ReproductionKyokuData record = referee->Record();
    record.recordReproductionList.resize(broadcastActions);
    init.ReproductionKyokuData = record.GetStringFormat();
    init.State = Finished() ? wire::KyokuState::Shukyoku : wire::KyokuState::Playing;
    return init;
}

bool HubRoom::Act(Member& member, std::string_view command) {
    if (!member.fetched || !member.chair->Receive(command)) return false;
    // An answer takes the referee a few frames, and the others are waiting for it.
    for (int frame = 0; frame < 4 && phase == Phase::Playing; frame++) Play(0);
    return true;
}

void HubRoom::Step(double seconds) {
    const HubSettings& settings = around.settings;
    switch (phase) {
        case Phase::Waiting:
            if (friendRoom || members.empty() || InPhase() < settings.fillAfter) return;
            AddComputers();
            return TellMembers();
        case Phase::Dealt:
            if (InPhase() >= settings.fetchAtMost || std::ranges::all_of(members, [](const auto& member) {
                    return member->fetched || !member->chair || member->chair->Status().IsDisConnect();
                }))
                Enter(Phase::Playing);
            return Broadcast();
        case Phase::Playing: return Play(seconds);
        case Phase::BetweenHands:
            if (InPhase() >= referee->ReadingTime()) return NextHand();
            return Broadcast();
        case Phase::Finished: return Broadcast();
    }
}

void HubRoom::Play(double seconds) {
    // What holds the server up is nobody's thinking time: their answers have yet to be read.
    referee->Step(std::min(seconds, LongestStep));
    Broadcast();
    if (referee->HandOver()) EndHand();
}

// What the record has gained and how everybody stands, if any of it is news.
void HubRoom::Broadcast() {
    const auto& actions = referee->Record().recordReproductionList;
    const std::size_t known = phase == Phase::Playing ? actions.size() : broadcastActions;
    decltype(broadcastStates) states;
    for (const auto& member : members)
        if (member->chair) states.emplace_back(member->chair->Status().isMyTurn, member->chair->Status().connectType);
    const bool silent = phase == Phase::Playing && around.clock.Real() - broadcastAt >= LongestSilence;
    if (known == broadcastActions && states == broadcastStates && !silent) return;
    broadcastStates = std::move(states);
    broadcastAt = around.clock.Real();

    wire::ActResponse news{Records(), wire::List<wire::Text>::Empty()};
    const std::string withoutActions = wire::HubMessage(Receiver::OnActId, news);
    while (broadcastActions < known) news.CommandList.push_back(actions[broadcastActions++].GetStringFormat());
    const std::string withActions = wire::HubMessage(Receiver::OnActId, news);
    for (const auto& member : members)
        if (member->send && member->atTable) member->send(member->fetched ? withActions : withoutActions);
}

// False while one of them can't be kept. Until then the match is not over, so nobody at its table begins another.
bool HubRoom::BookResults() {
    constexpr double Pause = 5;
    if (around.clock.Real() < bookAgainAt) return false;
    bookAgainAt = around.clock.Real() + Pause;
    for (std::size_t seat = 0; seat < members.size(); seat++) {
        Member& member = *members[seat];
        if (!member.chair || member.outcome) continue;
        engine::Guarded("A result was not booked", [&] {
            member.outcome = HubAccounts::Outcome();  // a fault of ours would come again
            Standing standing = referee->StandingOf(int(seat));
            for (const auto& seated : members) standing.names.push_back(seated->record.Name);
            member.outcome = around.accounts.MatchEnds(member.entry, standing);
        });
        if (!member.outcome) return false;
    }
    return true;
}

void HubRoom::EndHand() {
    if (!friendRoom && referee->Settled() && !BookResults()) return;
    Enter(referee->MatchOver() ? Phase::Finished : Phase::BetweenHands);
    for (const auto& member : members)
        if (member->send && member->fetched) TellResult(*member);
}

void HubRoom::TellResult(const Member& member) const {
    wire::ResultResponse result;
    if (Finished()) {
        const auto [text, piggyBank] = member.outcome.value_or(HubAccounts::Outcome());
        result = {text, 0, true, piggyBank};
    } else if (phase == Phase::BetweenHands && member.fetched) {
        result = {.Result = "", .NextKyokuWaitTime = float(referee->ReadingTime() - InPhase())};
    } else {
        return;
    }
    member.send(wire::HubMessage(Receiver::OnResultId, result));
}

void HubRoom::NextHand() {
    referee->NextHand();
    broadcastActions = 0;
    for (const auto& member : members) member->fetched = false;
    Enter(Phase::Dealt);
}

}  // namespace server
