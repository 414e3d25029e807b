/*
 * Joins a runner, a game manager and a scripted person into a match that tests can drive in code.
 * SitDown starts the first hand and hooks the person's callback, which later starts the hand again
 * after a Retry and otherwise lets plays act. The manager and the runner report back through the
 * overridden methods, which leave their news in public members for a test to read. TableFor lets
 * guests join one table first; its SitDown then starts them.
 */
#pragma once

#include <optional>

#include "online/guest.h"
#include "online/match/online_game_manager.h"
#include "table/flow/eager_seat.h"
#include "table/flow/match_runner.h"
#include "table/flow/table_view.h"
#include "table/seat/person.h"
#include "table/view/current_match.h"

namespace online {

// A guest who plays the match that was joined, as the game does but without a window.
class Windowless : public Guest, public OnlineGameManager::Host, private table::TableView {
public:
    using Guest::Guest;
    // The runner holds references to this view, the match and the person, so it goes first, while
    // they still exist.
    ~Windowless() override { runner.reset(); }

    // Needs a joined room, since the room id is taken from its member. The match state is replaced
    // before NextHand, which hands that state to the runner.
    void SitDown() {
        store.saveData.roomIdSave = room.Member().RoomId;
        match = table::MatchState();
        match.mode = data::MatchMode::Online;
        NextHand();
        person.Start([this] {
            // The new hand starts here and not inside Retry, because NextHand destroys the manager
            // and runner that are still in use during that call. The exchange clears the flag, so
            // one Retry gives one new hand.
            if (std::exchange(retry, false)) NextHand();
            if (plays && hand && !hand->KyokuEnd() && !hand->Replaying()) plays(person);
        });
    }
    bool Sits() const { return manager.has_value(); }
    // Valid after SitDown, when the manager exists.
    const OnlineGameManager::Shown& Shown() const { return manager->GetShown(); }
    bool Logged(std::string_view words) const { return session.log.GetLogText().find(words) != std::string::npos; }
    table::MahjongManager* Hand() const override { return hand; }

    // Replace it to script the guest, or empty it to make the guest stay idle.
    std::function<void(table::Person&)> plays = [](table::Person& me) { me.ActLike<table::EagerHead>(); };
    std::function<void(const table::HandResult&)> handEnded;
    std::optional<wire::OnlineResultJson> result;
    bool atTitle = false, matchEnded = false;
    // A reference into the stage's shared state, so the reset in SitDown is seen by whatever else
    // reads the current match.
    table::MatchState& match = stage.Shared<table::CurrentMatch>().state;
    table::Person person{stage.clock};
    std::optional<OnlineGameManager> manager;

private:
    // The old runner goes before the manager is replaced. The match state stays as it is, so a
    // repeated hand goes on from it.
    void NextHand() {
        runner.reset();
        manager.emplace(stage, *this);
        runner.emplace(match, stage.Shared<table::CurrentMatch>().Services(), static_cast<TableView&>(*this),
                       [this](table::Table& dealt, int index, bool user) -> std::unique_ptr<table::PlayerBase> {
                           if (user) return std::make_unique<table::Player>(dealt, index, person);
                           return std::make_unique<table::Opponent>(dealt, index);
                       });
        runner->Start();
    }
    void Retry() override {
        retry = true;
        runner->TakeBackHand();
    }
    void Title() override { atTitle = true; }
    void ShowResult(const wire::OnlineResultJson& told, const std::optional<wire::PiggyBankData>&) override {
        result = told;
    }
    void HandStarts(table::MahjongManager& started) override { hand = &started; }
    // The person outlives the hand, so its links to that hand's player are cut here.
    void HandLeaves() override {
        hand = nullptr;
        person.player = nullptr;
        person.decide = nullptr;
    }
    void HandEnds(const table::HandResult& ended, Finish) override {
        matchEnded = ended.shukyoku;
        if (handEnded) handEnded(ended);
    }

    table::MahjongManager* hand = nullptr;
    bool retry = false;
    std::optional<table::MatchRunner> runner;
};

// So many people at one table; computer players have the other seats.
struct TableFor : Parlour<Windowless> {
    TableFor(int people, std::optional<data::FriendGameSettingData> friendRule, GameMode ranked = GameMode::TofuMode,
             int dice = 1, Line line = Line::InMemory)
        : Parlour(dice, line) {
        for (int i = 0; i < people; i++) {
            // With a friend rule the ranked mode is ignored. Seats not taken by people are passed
            // on as a number: four players and two people leave 2.
            Arrive().Join(friendRule ? Friends(i == 0, *friendRule, wire::PlayerCount(friendRule->IsSanma()) - people)
                                     : Room::Joining{.gameMode = ranked});
            Run(0.5);
        }
        EXPECT_TRUE(Until([this] { return guests.back().TableIsFull(); }));
    }
    void SitDown() {
        for (Windowless& guest : guests) guest.SitDown();
    }
    Windowless& Seat(int index) { return *std::next(guests.begin(), index); }
};

// Every rule in turn on and off. Each third match has three players.
inline data::FriendGameSettingData FriendRule(int number) {
    engine::Random dice(std::uint64_t(number) + 1);
    data::FriendGameSettingData rule;
    for (int i = 1; i < rules::SettingTypeLength; i++)
        rule.Change(rules::SettingType(i), dice.Range(0, int(data::SettingOf(rules::SettingType(i)).values.size())));
    // Set after the loop, so it overrides the drawn value. Together with timeRule, six numbers in
    // a row cover both player counts with both time rules.
    rule.Change(rules::SettingType::Sanma, number % 3 == 0 ? 0 : 1);
    rule.Change(rules::SettingType::FuritenAgari, 1);
    rule.timeRule = number % 2;
    return rule;
}

}  // namespace online
