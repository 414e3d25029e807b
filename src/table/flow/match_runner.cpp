#include "table/flow/match_runner.h"

#include <utility>

#include "data/store.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "table/flow/table_services.h"
#include "table/flow/table_view.h"

namespace table {

using engine::Called;
using engine::Routine;

MatchRunner::MatchRunner(MatchState& m, TableServices& s, TableView& v, SeatFactory f)
    : match(m),
      services(s),
      view(v),
      factory(std::move(f)),
      random(s.random.Derive("match", s.matches++)),
      routines(s.clock) {}

MatchRunner::~MatchRunner() {
    routines.End();
    if (hand) ClearTable();
}

void MatchRunner::Start(std::function<void()> whenFinished) { routines.Start(Play(std::move(whenFinished))); }

Routine MatchRunner::Play(std::function<void()> whenFinished) {
    try {
        do {
            if (match.OnlineMode()) co_await Called([this](auto ready) { services.online->InitLoading(ready); });
            match.dice = random;
            hand = std::make_unique<MahjongManager>(match, services, view, factory);
            co_await hand->Play();
        } while (PrepareNextHand());
    } catch (...) {
        engine::LogException("A match failed");  // the title offers to go on from its save
    }
    if (hand) ClearTable();
    hand.reset();
    finished = true;
    if (whenFinished) whenFinished();
}

// False when the match, or a watched hand, is over.
bool MatchRunner::PrepareNextHand() {
    const bool over = hand->Shukyoku() || match.TVMode();
    if (over) return false;
    ClearTable();
    hand.reset();
    ForgetHand();
    return true;
}

// Nothing moves on an empty table. By now the saves of the hand fill a megabyte or more.
void MatchRunner::ClearTable() {
    view.HandLeaves();
    services.store.preferences.Tidy();
}

// A replay keeps its record, to be watched again.
void MatchRunner::ForgetHand() {
    if (std::exchange(match.restartHalfwayMode, false)) match.reproductionManageType = ReproductionManageType::Record;
    if (match.IsLocal() && !match.IsReplaying()) match.reproduction = {};
}

void MatchRunner::Stop() {
    routines.End();
    if (hand) hand->Stop();
}

void MatchRunner::TakeBackHand() {
    Stop();
    if (hand) hand->TakeBackReach();
    ForgetHand();
}

void MatchRunner::Leave() {
    if (finished) return;  // after a failure the save is all that is left of the match
    Stop();
    // After watching a replay there may still be a match of the user's own to go on with.
    if (!match.OnlineMode() && !match.TVMode()) services.store.saveData.restartHalfwayData = "";
}

std::string_view Resume(MatchState& match, data::Store& store, std::string_view saveText, Season season) {
    const auto save = RestartHalfwayData::Create(saveText);
    if (!save) return "the save cannot be read";
    ReproductionKyokuData record;
    if (record.SetStringFormat(save->reproductionKyokuData) != 0) return "the saved hand cannot be read";
    if (const std::string_view reason = record.WhyNotPlayable(); !reason.empty()) return reason;
    if (save->getsureiMode && season == Season::Running &&
        save->getsureikaiEventId != store.features.tournament->EventId(record.TofuMode()))
        return "the tournament of the save is over";
    // What version 2 recorded of a hand is not trusted, which is all that tells it from 3: the hand is played anew,
    // from the same deal.
    if (save->ver == RestartHalfwayData::GetsureiKaiChengedVer) record.recordReproductionList.clear();
    match.InitializeReproductionPlayMode(store, record);
    match.InitializeRestartHalwayMode(*save);
    return {};
}

void DeleteRestartData(MatchState& match, data::Store& store) {
    store.saveData.restartHalfwayData = "";
    match.reproduction = {};
}

}  // namespace table
