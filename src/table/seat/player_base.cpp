#include "table/seat/player_base.h"

#include <algorithm>

#include "engine/log.h"
#include "rules/hai_utility.h"
#include "rules/shanten.h"
#include "table/flow/table_services.h"
#include "table/flow/table_view.h"
#include "table/seat/combinations.h"

namespace table {

using namespace rules;
using engine::Routine;

std::string ToString(NakiType type) {
    static constexpr const char* names[] = {
        "RonPass", "BeforeNakiPass", "AfterNakiPass", "Chi",   "Pon",   "AnKan",        "DaiMinKan",   "KaKan",
        "Reach",   "TsumoAgari",     "Ron",           "Tsumo", "Dahai", "AgaridomeYes", "AgaridomeNo", "KyushuKyuhai"};
    const auto row = std::size_t(std::int64_t(type) - int(NakiType::RonPass));
    return row < std::size(names) ? names[row] : std::to_string(int(type));
}

PlayerBase::PlayerBase(Table& t, int seatIndex)
    : TableSeat(t, seatIndex),
      random(t.match.dice.Derive("seat", std::uint64_t(t.match.kyokuBattleCount * 4 + seatIndex))),
      onlinePlayer(t.match.OnlineMode()),
      routines(t.services.clock) {}

PlayerBase::~PlayerBase() = default;

void PlayerBase::SetAIParameters(std::unique_ptr<AIParameters> parameters) {
    aIParameters = std::move(parameters);
    if (aIParameters)
        aIParameters->scoreSituation =
            GetScoreSituation(aIParameters.get(), fan, GetPlacing().rank, GetPlacing().rankUpNeedPoint);
}

void PlayerBase::Tsumo(HaiData& hai) {
    TableSeat::Tsumo(hai);
    asked.nakiType.clear();
}

// --- Questions

void PlayerBase::Ask(NakiParam about, NakiType pass) {
    asked = std::move(about);
    asked.nakiType.push_back(pass);
    declared.reset();
    questions++;
    replay.Stop();  // after the user's own answer to the last question, the recorded one must not hit this one
    if (const std::optional<NakiType> answer = RecordedAnswer())
        replay = Start(Replay(*answer));
    else if (!ServerDecides(pass) && !declared)
        Start(Think(pass));
}

void PlayerBase::JudgeNakiBefore(HaiData& hai, std::vector<NakiType> offered) {
    Ask({.hai = &hai, .nakiType = std::move(offered)}, NakiType::BeforeNakiPass);
}

void PlayerBase::JudgeNakiAfter(HaiData& hai, std::vector<NakiType> offered, int who) {
    Ask({.hai = &hai, .who = who, .nakiType = std::move(offered)}, NakiType::AfterNakiPass);
}

void PlayerBase::JudgeRon(HaiData& hai) { Ask({.hai = &hai, .nakiType = {NakiType::Ron}}, NakiType::RonPass); }

engine::Task<HaiData*> PlayerBase::SelectDaHai() {
    DaHaiStarts();
    const ReproductionAction* told = table.Recorded(*this, {NakiType::Dahai, NakiType::Reach});
    if (told || !table.GoLiveAfterRecord(*this, NakiType::Dahai))
        co_await ReplayDaHai(told ? *told : ReproductionAction{});
    else if (!ServerDecides(NakiType::Dahai) && !decisionHai)
        Start(Think(NakiType::Dahai));
    co_await engine::Until([this] { return decisionHai != nullptr; });
    co_return decisionHai;
}

void PlayerBase::DaHaiSelect() {
    if (!decisionHai && HaveHai(daHai)) decisionHai = daHai;
}

void PlayerBase::DaHaiFinished() { daHai = decisionHai = nullptr; }

void PlayerBase::JudgeAgariDome(int, std::function<void(bool)> finish) { finish(true); }

// --- The server

// The own turn may also be answered by its discard, which stays on the server's list for the next question.
static std::vector<NakiType> ServerMayAnswer(NakiType question) {
    using enum NakiType;
    switch (question) {
        case RonPass: return {Ron, RonPass};
        case AfterNakiPass: return {Pon, Chi, DaiMinKan, AfterNakiPass};
        case BeforeNakiPass: return {TsumoAgari, AnKan, KaKan, Dahai, Reach, KyushuKyuhai};
        default: return {Dahai, Reach};
    }
}

// The user is asked all the same: the server waits for what the user sends.
bool PlayerBase::ServerDecides(NakiType question) {
    if (!onlinePlayer) return false;
    table.services.online->ActionReceiveWait(
        *this, table.GetPaifuIndex(), question != NakiType::BeforeNakiPass, ServerMayAnswer(question),
        [self = engine::Weak<PlayerBase>(this), question](const ReproductionAction& told) {
            if (!self) return;
            if (question == NakiType::AfterNakiPass)
                engine::LogDebug("OnlineAfterJudgeWait" + ToString(told.actionType));
            const bool discards = told.actionType == NakiType::Dahai || told.actionType == NakiType::Reach;
            if (question == NakiType::Dahai) {
                self->TakeDahai(told);
                self->DaHaiSelect();
            } else {
                self->Declare(discards ? question : told.actionType, &told);
            }
        });
    return !IsUser();
}

// The others must not wait for ever for a head that fails.
Routine PlayerBase::Think(NakiType question) {
    try {
        switch (question) {
            case NakiType::RonPass: co_await ThinkRon(); break;
            case NakiType::AfterNakiPass: co_await ThinkNakiAfter(); break;
            case NakiType::BeforeNakiPass: co_await ThinkNakiBefore(); break;
            default: co_await ThinkDaHai();
        }
        co_return;
    } catch (...) {
        engine::LogException("A seat could not decide");
    }
    if (question == NakiType::Dahai || !declared) co_await ThinkSimply();
}

// --- The record

std::optional<NakiType> PlayerBase::RecordedAnswer() const {
    for (const NakiType type : asked.nakiType) {
        const ReproductionAction* action = table.Recorded(*this, {type});
        if (!action) continue;
        const bool holdsAll = std::ranges::all_of(action->haiOriginalIDList, [&](int id) {
            const auto is = [id](const HaiData* tile) { return tile && tile->originalID == id; };
            return is(asked.hai) || is(tsumo) || std::ranges::any_of(teHai, is) ||
                   std::ranges::any_of(furo, [&](const Mentsu& m) { return std::ranges::any_of(m.HaiList(), is); });
        });
        if (holdsAll) return type;
    }
    if (table.GoLiveAfterRecord(*this, asked.nakiType.back())) return {};
    return asked.nakiType.back();
}

Routine PlayerBase::Replay(NakiType answer) {
    const bool lesson = IsUser() && table.match.TutorialMode();
    if (lesson) ShowOffer();
    const NakiType pass = asked.nakiType.back();
    co_await PeproductionJudgeWait(pass != NakiType::RonPass);  // a ron comes at once
    if (lesson && pass == NakiType::BeforeNakiPass && table.services.lesson->notCallNakiBeforeFinish) co_return;
    Declare(answer);
}

bool PlayerBase::LessonLeavesDaHai() const {
    return IsUser() && table.match.TutorialMode() && !table.services.lesson->autoSetDahai;
}

Routine PlayerBase::ReplayDaHai(ReproductionAction action) {
    TakeDahai(action);
    HaiData* const told = LessonLeavesDaHai() ? nullptr : daHai;
    daHai = told;
    co_await PeproductionJudgeWait(true);
    if (!told) co_return;
    daHai = told;  // whatever the user has touched meanwhile
    DaHaiSelect();
}

Routine PlayerBase::PeproductionJudgeWait(bool wait) {
    const MatchState& match = table.match;
    if (wait && match.timeInterval > 0) co_await engine::RealSeconds(match.timeInterval);
    // Whoever watches a replay can't stop it, nor go back to what they have missed.
    if (match.tvTab) co_await engine::Until([this] { return table.view.IsSeen(); });
    Lesson& lesson = *table.services.lesson;
    while (match.TutorialMode() && (lesson.FlowWait(table.GetPaifuIndex()) || lesson.nextTutorialGoing))
        co_await engine::NextFrame();
}

// From the record or the server. A plain discard withdraws a riichi that was declared meanwhile.
void PlayerBase::TakeDahai(const ReproductionAction& action) {
    if (action.actionType == NakiType::Dahai) ReachCancel();
    daHai = nullptr;
    for (HaiData* tile : GetAllTeHai())
        if (!action.haiOriginalIDList.empty() && tile->originalID == action.haiOriginalIDList[0]) daHai = tile;
    if (!daHai) {
        daHai = GetUnspecifiedDahai();
        const std::string seat = "playerIndex:" + std::to_string(index);
        if (!action.haiOriginalIDList.empty())
            table.Report("打牌がおかしい！！ " + seat + " id: " + std::to_string(action.haiOriginalIDList[0]));
        else if (table.Replaying())
            table.Report("打つ牌がないよお");
        else
            table.Report("指定なし打牌 " + seat + " id:" + std::to_string(daHai->originalID));
    }
    if (action.actionType != NakiType::Reach) return;
    Reach();
    if (!ThisTurnReach()) table.Report("リーチできないよ playerIndex:" + std::to_string(index));
}

// --- The answer

void PlayerBase::Answer(NakiType type) { Declare(type); }

void PlayerBase::Declare(NakiType type, const ReproductionAction* told) {
    if (declared) return;
    if (type > NakiType::AfterNakiPass && !Offered(type)) {
        table.Report("できないよ " + ToString(type) + " playerIndex:" + std::to_string(index));
        type = asked.nakiType.back();
    }
    HaiData* const hai = asked.hai;
    switch (type) {
        case NakiType::Chi: return Build(type, ChiCandidates(*hai), told);
        case NakiType::Pon: return Build(type, GetPonCombination(teHai, *hai), told);
        case NakiType::DaiMinKan: return Build(type, GetDaiMinKanCombination(teHai, *hai), told);
        case NakiType::KaKan: return Build(type, GetKaKanCombination(teHai, hai, furo), told);
        case NakiType::AnKan: return Build(type, GetAnKanCombination(teHai, hai, reach), told);
        case NakiType::Reach: Reach(); break;
        case NakiType::TsumoAgari:
        case NakiType::Ron:
        case NakiType::KyushuKyuhai: break;
        default: type = asked.nakiType.back();
    }
    EndQuestion({type});
}

void PlayerBase::EndQuestion(const Declaration& answer) {
    declared = answer;
    QuestionEnded();
}

void PlayerBase::MentsuSelection(const MentsuList& mentsuList, NakiType, std::function<void(const Mentsu*)> choose) {
    choose(mentsuList.empty() ? nullptr : &mentsuList[0]);
}

void PlayerBase::Build(NakiType type, const MentsuList& mentsuList, const ReproductionAction* told) {
    const auto build = [self = engine::Weak<PlayerBase>(this), type, question = questions](const Mentsu* chosen) {
        if (!self || self->declared || self->questions != question) return;
        if (chosen) return self->EndQuestion({type, SetFuro(*chosen, type, self->asked.hai, self->asked.who)});
        const char* source = self->table.Replaying() ? "1" : "2";  // the record, or the server
        self->table.Report(std::string("鳴いた後の面子の取り方がおかしいよ ") + source);
        self->EndQuestion({self->asked.nakiType.back()});
    };
    if (!told) told = table.Recorded(*this, {type});
    if (!told) return MentsuSelection(mentsuList, type, build);
    const auto named = std::ranges::find_if(mentsuList, [&](const Mentsu& meld) {
        return std::ranges::all_of(told->haiOriginalIDList, [&](int id) {
            return std::ranges::any_of(meld.HaiList(), [id](const HaiData* tile) { return tile->originalID == id; });
        });
    });
    build(named == mentsuList.end() ? nullptr : &*named);
}

// --- The simplest head

HaiData* PlayerBase::GetUnspecifiedDahai() const {
    if (tsumo && !tsumo->isFixed) return tsumo;
    const HaiList sorted = Sort(GetAllTeHai());
    const auto free = std::find_if(sorted.rbegin(), sorted.rend(), [](const HaiData* tile) { return !tile->isFixed; });
    return free == sorted.rend() ? sorted.back() : *free;
}

Routine PlayerBase::ThinkSimply() {
    if (Offered(NakiType::TsumoAgari) || Offered(NakiType::Ron)) {
        Answer(asked.nakiType[0]);
    } else if (IsAsked()) {
        NakiPass();
    } else {
        daHai = GetUnspecifiedDahai();
        DaHaiSelect();
    }
    co_return;
}

Routine PlayerBase::JudgeWait(double startThinkTime) {
    constexpr double timeLimitWait = 0.25, atMost = 0.2;
    co_await engine::NextFrame();
    const double elapsed = table.services.clock.Real() - startThinkTime;
    const double wait = elapsed < timeLimitWait ? timeLimitWait - elapsed : std::min(elapsed - timeLimitWait, atMost);
    if (wait > 0) co_await engine::RealSeconds(wait);
}

}  // namespace table
