#include "table/seat/player_base.h"

#include <algorithm>
#include <array>

#include "data/store.h"
#include "engine/log.h"
#include "rules/hai_utility.h"
#include "rules/hora.h"
#include "rules/reach_info.h"
#include "rules/ryukyoku.h"
#include "rules/shanten.h"
#include "table/flow/mahjong_manager.h"
#include "table/flow/table_services.h"
#include "table/flow/table_view.h"
#include "table/seat/combinations.h"

namespace table {

using namespace rules;
using engine::Routine;

// What the server may answer to each question.
static constexpr std::array DahaiActionType{NakiType::Dahai, NakiType::Reach};
static constexpr std::array RonActionType{NakiType::Ron, NakiType::RonPass};
static constexpr std::array AfterNakiActionType{NakiType::Pon, NakiType::Chi, NakiType::DaiMinKan,
                                                NakiType::AfterNakiPass};
static constexpr std::array BeforeNakiActionType{NakiType::TsumoAgari, NakiType::AnKan, NakiType::KaKan,
                                                 NakiType::Dahai,      NakiType::Reach, NakiType::KyushuKyuhai};

std::string ToString(NakiType type) {
    static constexpr const char* names[] = {
        "RonPass", "BeforeNakiPass", "AfterNakiPass", "Chi",   "Pon",   "AnKan",        "DaiMinKan",   "KaKan",
        "Reach",   "TsumoAgari",     "Ron",           "Tsumo", "Dahai", "AgaridomeYes", "AgaridomeNo", "KyushuKyuhai"};
    const auto row = std::size_t(std::int64_t(type) - int(NakiType::RonPass));
    return row < std::size(names) ? names[row] : std::to_string(int(type));
}

PlayerBase::PlayerBase(MahjongManager& manager, int seatIndex)
    : mahjongManager(manager),
      index(seatIndex),
      random(manager.match.dice.Derive("seat", std::uint64_t(manager.match.kyokuBattleCount * 4 + seatIndex))),
      onlinePlayer(manager.match.OnlineMode()),
      routines(manager.services.clock) {}

PlayerBase::~PlayerBase() = default;

void PlayerBase::SetAiValue(int nowRank, int needPoint, int topPoint) {
    rank = nowRank;
    rankUpNeedPoint = needPoint;
    topNeedPoint = topPoint;
    if (aIParameters) aIParameters->scoreSituation = GetScoreSituation(aIParameters.get(), fan, rank, rankUpNeedPoint);
}

void PlayerBase::HaiPai(const HaiList& haiPai) { teHai = haiPai; }

void PlayerBase::Tsumo(HaiData& hai) {
    tsumo = &hai;
    doujunFuritenFlag = false;
    turnCount++;
    nakiType.clear();
    mahjongManager.Record(*this, NakiType::Tsumo, &hai);
    mahjongManager.PaifuIndexNext();
}

// --- Shanten

void PlayerBase::ShantenUpdate(int shanten) {
    lastShanten = shanten;
    if (shanten >= minShanten) return;
    minShanten = shanten;
    if (shanten == 0) recordShanten0Turn = mahjongManager.GetBestTurn();
    if (shanten == 1) recordShanten1Turn = mahjongManager.GetBestTurn();
}

void PlayerBase::NakiAfterShantenUpdate() { ShantenUpdate(GetBestShantenAll(teHai, furo)); }

// --- What the seat may do

bool PlayerBase::CanFuritenReach() const { return mahjongManager.match.settingValues.IsOn(SettingType::FuritenReach); }
bool PlayerBase::IsKuikae() const { return mahjongManager.match.Kuikae(); }

bool PlayerBase::HaveHai(const HaiData* hai) const { return hai && (hai == tsumo || std::ranges::count(teHai, hai)); }

std::vector<NakiType> PlayerBase::IsNaki_BeforeDaFHai(HaiData& hai) {
    const MatchState& match = mahjongManager.match;
    std::vector<NakiType> offered;
    HaiList all = teHai;
    all.push_back(&hai);
    const int shanten = GetBestShantenAll(all, furo);
    ShantenUpdate(shanten);
    if (shanten == -1) {
        const Hora hora = IsHora(match, *this, teHai, &hai, AgariType::Tsumo);
        if (hora) {
            bestTensuInfo = std::make_shared<TensuInfo>(*hora.tensuInfo);
            offered.push_back(NakiType::TsumoAgari);
        } else if (IsUser() && *hora.error) {
            mahjongManager.Toast(hora.error);
        }
    } else {
        if (auto unconnected = ShisanPuto(match, *this)) {
            bestTensuInfo = std::make_shared<TensuInfo>(std::move(*unconnected));
            offered.push_back(NakiType::TsumoAgari);
        }
        if (match.settingValues.IsOn(SettingType::Ryukyoku_KyushuKyuhai) && KyushuKyuhai(match, *this))
            offered.push_back(NakiType::KyushuKyuhai);
    }
    if (shanten <= 0 && IsUser())
        mahjongManager.match.debugSendString +=
            "shanten" + std::to_string(shanten) + " " + std::to_string(turnCount) + "\n";
    if (!reach && IsReach(shanten)) offered.push_back(NakiType::Reach);
    if (!mahjongManager.DoraAble() || match.turn <= 0) return offered;
    if (reach) {
        if (IsAnkanInReach(hai)) offered.push_back(NakiType::AnKan);
        return offered;
    }
    if (!GetKaKanCombination(teHai, &hai, furo).empty()) offered.push_back(NakiType::KaKan);
    if (furo.size() <= 3 && !GetAnKanCombination(teHai, &hai, false).empty()) offered.push_back(NakiType::AnKan);
    return offered;
}

bool PlayerBase::IsReach(int shanten) {
    const MatchState& match = mahjongManager.match;
    if (shanten > 0 || !IsMenzen()) return false;
    if (!CanFuritenReach() && FuritenReachCheck(match, *this).empty()) return false;
    const char* refusal = nullptr;
    if (match.turn <= 3)
        refusal = "自分のツモ番がないため\nリーチできません";
    else if (point < 1000 && match.settingValues.IsOn(SettingType::PointMinus))
        refusal = "リーチするための点数が足りません";
    if (refusal && IsUser()) mahjongManager.Toast(refusal);
    return !refusal;
}

// In riichi a closed kan must not change how the hand can be read: the four tiles are a triplet and the drawn one in
// every ready reading, never part of a run or a single pair.
bool PlayerBase::IsAnkanInReach(const HaiData& hai) const {
    if (furo.size() >= 4 || std::ranges::count(teHai, hai.id, &HaiData::id) != 3) return false;
    const auto readings = GetAllMentsuPaturn(teHai, furo, CombSearchType::Full, 0);
    return std::ranges::all_of(readings, [&](const MentsuCombination& reading) {
        if (reading.GetShanten() != 0) return true;
        int pairs = 0;
        const auto fits = [&](const Mentsu& meld) {
            if (std::ranges::none_of(meld.HaiList(), [&](const HaiData* tile) { return tile->id == hai.id; }))
                return true;
            pairs += meld.Is(MentsuType::Toitsu);
            return meld.Is(MentsuType::Kotsu) || meld.Is(MentsuType::Kantsu) || meld.Is(MentsuType::Toitsu);
        };
        return std::ranges::all_of(reading.mentsuList, fits) && std::ranges::all_of(reading.mentsuKouhoList, fits) &&
               pairs != 1;
    });
}

// Without those after which every tile left would be a forbidden swap.
MentsuList PlayerBase::ChiCandidates(HaiData& hai) const {
    MentsuList found = GetChiCombination(teHai, hai, true);
    if (IsKuikae())
        std::erase_if(found, [&](const Mentsu& run) {
            const std::vector<int> forbidden = GetKuikaeFixHaiIds(hai, run);
            return std::ranges::all_of(teHai, [&](HaiData* tile) {
                return std::ranges::count(forbidden, tile->id) || std::ranges::count(run.HaiList(), tile);
            });
        });
    return found;
}

std::vector<NakiType> PlayerBase::IsNaki_AfterDaHai(HaiData& hai, int who) {
    const MatchState& match = mahjongManager.match;
    std::vector<NakiType> offered;
    if (reach || match.turn <= 0 || furo.size() >= 4) return offered;
    const char* refusal = nullptr;
    const auto same = std::ranges::count(teHai, hai.id, &HaiData::id);
    if (same >= 3 && mahjongManager.DoraAble()) offered.push_back(NakiType::DaiMinKan);
    if (same >= 2) {
        if (!IsKuikae() || same < std::ssize(teHai))
            offered.push_back(NakiType::Pon);
        else
            refusal = "喰い替えで打牌できなくなるため、\nポンできません";
    }
    if (!match.IsSanmaMode() && who == 2 && !GetChiCombination(teHai, hai, false).empty()) {
        if (!ChiCandidates(hai).empty())
            offered.push_back(NakiType::Chi);
        else
            refusal = "喰い替えで打牌できなくなるため、\nチーできません";
    }
    if (refusal && IsUser() && !SkipsCalls()) mahjongManager.Toast(refusal);
    return offered;
}

bool PlayerBase::IsNagashiMangen() const {
    return std::ranges::all_of(daHaiAllList, [](const HaiData* tile) { return IsYaochu(*tile); }) &&
           std::ranges::none_of(kawa, &KawaHai::called);
}

// --- Questions

bool PlayerBase::Offered(NakiType type) const { return !answered && std::ranges::count(nakiType, type); }

void PlayerBase::Ask(NakiParam about, std::vector<NakiType> offered, NakiType pass) {
    nakiParam = about;
    nakiType = std::move(offered);
    nakiType.push_back(pass);
    IsAgari.reset();
    answered = false;
    replay.Stop();  // after the user's own answer to the last question, the recorded one must not hit this one
}

void PlayerBase::JudgeNakiBefore(HaiData& hai, std::vector<NakiType> offered) {
    Ask({.hai = &hai}, std::move(offered), NakiType::BeforeNakiPass);
    // The server answers with a discard when there is nothing else; the discard's own wait takes that again.
    if (!IsDecidedElsewhere(BeforeNakiActionType, false))
        Start(Think(ThinkNakiBefore(), PlayerBase::ThinkNakiBefore()));
}

void PlayerBase::JudgeNakiAfter(HaiData& hai, std::vector<NakiType> offered, int who) {
    Ask({.who = who, .hai = &hai}, std::move(offered), NakiType::AfterNakiPass);
    if (!IsDecidedElsewhere(AfterNakiActionType, true)) Start(Think(ThinkNakiAfter(), PlayerBase::ThinkNakiAfter()));
}

void PlayerBase::JudgeRon(HaiData& hai) {
    Ask({.hai = &hai}, {NakiType::Ron}, NakiType::RonPass);
    if (!IsDecidedElsewhere(RonActionType, true)) Start(Think(ThinkRon(), PlayerBase::ThinkRon()));
}

// By the record or by the server. The user is asked all the same: the server waits for what the user sends.
bool PlayerBase::IsDecidedElsewhere(std::span<const NakiType> serverTypes, bool remove) {
    if (const auto answer = RecordedAnswer()) {
        replay = Start(Replay(*answer));
        return true;
    }
    if (!onlinePlayer) return false;
    WaitForServer(serverTypes, remove);
    return answered || !IsUser();
}

void PlayerBase::JudgeAgariDome(int, std::function<void(bool)> finish) { finish(true); }

std::optional<NakiType> PlayerBase::RecordedAnswer() const {
    for (const NakiType type : nakiType) {
        const ReproductionAction* action = mahjongManager.Recorded(*this, {type});
        if (!action) continue;
        const bool holdsAll = std::ranges::all_of(action->haiOriginalIDList, [&](int id) {
            const auto is = [id](const HaiData* tile) { return tile && tile->originalID == id; };
            return is(nakiParam->hai) || is(tsumo) || std::ranges::any_of(teHai, is) ||
                   std::ranges::any_of(furo, [&](const Mentsu& m) { return std::ranges::any_of(m.HaiList(), is); });
        });
        if (holdsAll) return type;
    }
    // The pass comes last in every offer.
    if (mahjongManager.GoLiveAfterRecord(*this, nakiType.back())) return {};
    return nakiType.back();
}

Routine PlayerBase::Replay(NakiType answer) {
    const bool lesson = IsUser() && mahjongManager.match.TutorialMode();
    if (lesson) ShowOffer();
    const NakiType pass = nakiType.back();
    co_await PeproductionJudgeWait(pass != NakiType::RonPass);  // a ron comes at once
    if (lesson && pass == NakiType::BeforeNakiPass && mahjongManager.services.lesson->notCallNakiBeforeFinish)
        co_return;
    if (!answered) Answer(answer);
}

Routine PlayerBase::PeproductionJudgeWait(bool wait) {
    const MatchState& match = mahjongManager.match;
    if (wait && match.timeInterval > 0) co_await engine::RealSeconds(match.timeInterval);
    Lesson& lesson = *mahjongManager.services.lesson;
    while (match.TutorialMode() && (lesson.FlowWait(mahjongManager.GetPaifuIndex()) || lesson.nextTutorialGoing))
        co_await engine::NextFrame();
}

Routine PlayerBase::JudgeWait(double startThinkTime) {
    constexpr double timeLimitWait = 0.25, atMost = 0.2;
    co_await engine::NextFrame();
    const double elapsed = mahjongManager.services.clock.Real() - startThinkTime;
    const double wait = elapsed < timeLimitWait ? timeLimitWait - elapsed : std::min(elapsed - timeLimitWait, atMost);
    if (wait > 0) co_await engine::RealSeconds(wait);
}

void PlayerBase::WaitForServer(std::span<const NakiType> types, bool remove) {
    onlineLastNakiAction.reset();
    mahjongManager.services.online->ActionReceiveWait(
        *this, mahjongManager.GetPaifuIndex(), remove, types,
        [self = engine::Weak<PlayerBase>(this)](const ReproductionAction& action) {
            if (!self) return;
            self->onlineLastNakiAction = action;
            if (self->nakiType.back() == NakiType::AfterNakiPass)
                engine::LogDebug("OnlineAfterJudgeWait" + ToString(action.actionType));
            switch (action.actionType) {
                case NakiType::Reach:
                case NakiType::Dahai:
                    self->NakiPass();  // the discard itself is waited for next
                    break;
                default: self->Answer(action.actionType);
            }
            self->onlineLastNakiAction.reset();
        });
}

// --- Answers

void PlayerBase::Answer(NakiType type) {
    switch (type) {
        case NakiType::RonPass:
        case NakiType::BeforeNakiPass:
        case NakiType::AfterNakiPass: NakiPass(); break;
        case NakiType::Chi: Chi(); break;
        case NakiType::Pon: Pon(); break;
        case NakiType::AnKan: Ankan(); break;
        case NakiType::DaiMinKan: DaiMinKan(); break;
        case NakiType::KaKan: Kakan(); break;
        case NakiType::TsumoAgari: TsumoAgari(); break;
        case NakiType::Ron: Ron(); break;
        case NakiType::KyushuKyuhai: KyushuKyuHai(); break;
        case NakiType::Reach:
            Reach();
            EndQuestion();
            break;
        default: engine::LogError("A seat was told to answer with something that is no answer"); NakiPass();
    }
}

void PlayerBase::NakiPass() {
    if (nakiParam) nakiParam->mentsu.reset();
    IsAgari = false;
    EndQuestion();
}

void PlayerBase::Ron() {
    IsAgari = true;
    EndQuestion();
}

void PlayerBase::TsumoAgari() {
    IsAgari = true;
    EndQuestion();
}

void PlayerBase::KyushuKyuHai() {
    kyushuKyuhai = true;
    EndQuestion();
}

void PlayerBase::Chi() { Build(ChiCandidates(*nakiParam->hai), NakiType::Chi); }
void PlayerBase::Pon() { Build(GetPonCombination(teHai, *nakiParam->hai), NakiType::Pon); }
void PlayerBase::DaiMinKan() { Build(GetDaiMinKanCombination(teHai, *nakiParam->hai), NakiType::DaiMinKan); }
void PlayerBase::Kakan() { Build(GetKaKanCombination(teHai, nakiParam->hai, furo), NakiType::KaKan); }
void PlayerBase::Ankan() { Build(GetAnKanCombination(teHai, nakiParam->hai, reach), NakiType::AnKan); }

void PlayerBase::MentsuSelection(const MentsuList& mentsuList, NakiType, std::function<void(const Mentsu*)> choose) {
    choose(mentsuList.empty() ? nullptr : &mentsuList[0]);
}

void PlayerBase::Build(const MentsuList& mentsuList, NakiType type) {
    const auto build = [self = engine::Weak<PlayerBase>(this), type](const Mentsu* chosen) {
        if (!self || self->answered || !self->nakiParam) return;
        if (!chosen) {
            const char* source = self->mahjongManager.Replaying() ? "1" : "2";  // the record, or the server
            self->mahjongManager.Report(std::string("鳴いた後の面子の取り方がおかしいよ ") + source);
            self->NakiPass();
            return;
        }
        self->SetFuro(*chosen, type);
        self->EndQuestion();
    };
    const ReproductionAction* told = mahjongManager.Recorded(*this, {type});
    if (!told && onlineLastNakiAction) told = &*onlineLastNakiAction;
    if (!told) {
        MentsuSelection(mentsuList, type, build);
        return;
    }
    const auto named = std::ranges::find_if(mentsuList, [&](const Mentsu& meld) {
        return std::ranges::all_of(told->haiOriginalIDList, [&](int id) {
            return std::ranges::any_of(meld.HaiList(), [id](const HaiData* tile) { return tile->originalID == id; });
        });
    });
    build(named == mentsuList.end() ? nullptr : &*named);
}

// Who gave the called tile can be seen from its place in the meld.
static void PlaceCalled(Mentsu& meld, HaiData* called, std::size_t place) {
    std::vector<HaiData*> others;
    std::ranges::copy_if(meld.HaiList(), std::back_inserter(others), [&](HaiData* tile) { return tile != called; });
    if (meld.Is(MentsuType::Shuntsu)) std::ranges::reverse(others);
    others.insert(others.begin() + std::ptrdiff_t(std::min(place, others.size())), called);
    std::ranges::copy(others, meld.hai.begin());
}

void PlayerBase::SetFuro(const Mentsu& chosen, NakiType type) {
    const auto& tile = chosen.hai;
    Mentsu& meld = nakiParam->mentsu.emplace(chosen);
    if (type == NakiType::KaKan) tile[3]->isNaki = true;
    if (type == NakiType::KaKan || type == NakiType::AnKan) return;  // they lie as they were offered

    std::size_t place = std::size_t(nakiParam->who);
    if (type == NakiType::Chi) {
        meld = Shuntsu::Make(tile[0], tile[1], tile[2], true);
    } else if (type == NakiType::Pon) {
        meld = Kotsu::Make(tile[0], tile[1], tile[2], true);
    } else {
        meld = Kantsu::Make(tile[0], tile[1], tile[2], tile[3], type);
        if (place == 2) place = 3;
    }
    if (type != NakiType::DaiMinKan && IsKuikae()) daHaiRestriction = GetKuikaeFixHaiIds(*nakiParam->hai, meld);
    PlaceCalled(meld, nakiParam->hai, place);
}

void PlayerBase::Naki() {
    const Mentsu meld = *nakiParam->mentsu;
    HaiData* hai = nakiParam->hai;
    nakiParam.reset();
    if (meld.nakiType == NakiType::KaKan)  // grows from its triplet and moves to the end of the row
        std::erase_if(furo, [&](const Mentsu& m) {
            return m.Is(MentsuType::Kotsu) && m.identifierHai->id == meld.identifierHai->id;
        });
    else if (meld.nakiType != NakiType::AnKan)
        hai->isNaki = true;
    for (HaiData* tile : meld.HaiList()) {
        tile->isTsumoGiri = tile->isSengen = false;
        std::erase(teHai, tile);
    }
    furo.push_back(meld);
    mahjongManager.view.MeldLaid(*this, meld);
}

void PlayerBase::AddTsumoHai() {
    if (tsumo) teHai.push_back(tsumo);
    tsumo = nullptr;
}

void PlayerBase::TeHaiOpen(bool open) {
    isOpen = open;
    mahjongManager.view.HandOpened(*this);
}

// --- Riichi

// Whoever sits here in a replay may hold back where the one who declared did not.
HaiList PlayerBase::ReachDahai() const {
    return CanFuritenReach() || mahjongManager.Replaying() ? GetReachMoveAble(GetAllTeHai(), furo)
                                                           : FuritenReachCheck(mahjongManager.match, *this);
}

void PlayerBase::Reach() {
    if (reach) return;
    const HaiList able = ReachDahai();
    if (able.empty()) return;
    thisTurnReach = reach = true;
    for (HaiData* tile : GetAllTeHai())
        if (!std::ranges::count(able, tile)) tile->isFixed = true;
    recordReachTurn = mahjongManager.GetBestTurn();
    mahjongManager.view.HandChanged(*this);
}

void PlayerBase::ReachCancel() {
    if (!thisTurnReach) return;
    thisTurnReach = reach = false;
    for (HaiData* tile : GetAllTeHai()) tile->isFixed = std::ranges::count(daHaiRestriction, tile->id) > 0;
    recordReachTurn = -1;
    mahjongManager.view.HandChanged(*this);
}

void PlayerBase::ReachEffect() {
    point -= 1000;
    tenbo1000 = true;
}

void PlayerBase::ReachFailureEffect() {
    point += 1000;
    tenbo1000 = false;
}

// --- The discard

void PlayerBase::Restrict() {
    if (daHaiRestriction.empty()) return;
    for (HaiData* tile : GetAllTeHai())
        if (std::ranges::count(daHaiRestriction, tile->id)) tile->isFixed = true;
    mahjongManager.view.HandChanged(*this);
}

HaiData* PlayerBase::GetUnspecifiedDahai() const {
    if (tsumo && !tsumo->isFixed) return tsumo;
    const HaiList sorted = Sort(GetAllTeHai());
    const auto free = std::find_if(sorted.rbegin(), sorted.rend(), [](const HaiData* tile) { return !tile->isFixed; });
    return free == sorted.rend() ? sorted.back() : *free;
}

void PlayerBase::DaHaiSelect() {
    if (!decisionHai && HaveHai(daHai)) decisionHai = daHai;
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
            mahjongManager.Report("打牌がおかしい！！ " + seat + " id: " + std::to_string(action.haiOriginalIDList[0]));
        else if (mahjongManager.Replaying())
            mahjongManager.Report("打つ牌がないよお");
        else
            mahjongManager.Report("指定なし打牌 " + seat + " id:" + std::to_string(daHai->originalID));
    }
    if (action.actionType == NakiType::Reach) Reach();
}

bool PlayerBase::LessonLeavesDaHai() const {
    return IsUser() && mahjongManager.match.TutorialMode() && !mahjongManager.services.lesson->autoSetDahai;
}

// Ends when a tile is committed.
Routine PlayerBase::DecideDaHai(bool tsumoDraw) {
    const ReproductionAction* recorded = mahjongManager.Recorded(*this, {NakiType::Dahai, NakiType::Reach});
    if (recorded || !mahjongManager.GoLiveAfterRecord(*this, NakiType::Dahai)) {
        TakeDahai(recorded ? *recorded : ReproductionAction{});
        HaiData* const told = LessonLeavesDaHai() ? nullptr : daHai;
        daHai = told;
        co_await PeproductionJudgeWait(true);
        if (told) {
            daHai = told;  // whatever the user has touched meanwhile
            DaHaiSelect();
        }
    } else {
        if (onlinePlayer)
            mahjongManager.services.online->ActionReceiveWait(
                *this, mahjongManager.GetPaifuIndex(), true, DahaiActionType,
                [self = engine::Weak<PlayerBase>(this)](const ReproductionAction& action) {
                    if (!self) return;
                    self->TakeDahai(action);
                    self->DaHaiSelect();
                });
        if (!decisionHai && (!onlinePlayer || IsUser()))
            Start(Think(ThinkDaHai(tsumoDraw), PlayerBase::ThinkDaHai(tsumoDraw)));
    }
    co_await engine::Until([this] { return decisionHai != nullptr; });
}

Routine PlayerBase::DaHaiSelect(bool tsumoDraw) {
    DaHaiStarts();
    co_await DecideDaHai(tsumoDraw);

    HaiData& hai = *decisionHai;
    const bool fromDraw = &hai == tsumo;
    if (thisTurnReach) co_await mahjongManager.ReachEffect(*this, hai);
    // Where a called tile leaves the river, the next discard lies sideways in place of the riichi tile.
    const bool sideways =
        thisTurnReach || (reach && !mahjongManager.services.store.saveData.nakiHaiStayKawa &&
                          std::ranges::none_of(kawa, [](const KawaHai& k) { return k.sideways && !k.called; }));
    hai.isSengen = sideways;
    hai.isTsumoGiri = fromDraw && (thisTurnReach || !reach);
    kawa.push_back({&hai, sideways});
    daHaiAllList.push_back(&hai);
    mahjongManager.Record(*this, thisTurnReach ? NakiType::Reach : NakiType::Dahai, &hai);
    mahjongManager.PaifuIndexNext();
    co_await engine::Called(
        [&](auto landed) { mahjongManager.view.TileDiscarded(*this, {&hai, fromDraw, thisTurnReach}, landed); });

    if (fromDraw) {
        tsumo = nullptr;
    } else {
        std::erase(teHai, &hai);
        AddTsumoHai();
    }
    daHaiRestriction.clear();
    for (HaiData* tile : teHai) tile->isFixed = reach;
    daHai = decisionHai = nullptr;
    mahjongManager.view.HandChanged(*this);
    DaHaiFinished();
}

// --- Heads

// The others must not wait for ever for a head that fails.
Routine PlayerBase::Think(Routine head, Routine simplest) {
    try {
        co_await head;
        co_return;
    } catch (...) {
        engine::LogException("A seat could not decide");
    }
    co_await simplest;
}

Routine PlayerBase::ThinkDaHai(bool) {
    daHai = GetUnspecifiedDahai();
    DaHaiSelect();
    co_return;
}

Routine PlayerBase::ThinkNakiBefore() {
    Answer(nakiType[0] == NakiType::TsumoAgari ? NakiType::TsumoAgari : NakiType::BeforeNakiPass);
    co_return;
}

Routine PlayerBase::ThinkNakiAfter() {
    NakiPass();
    co_return;
}

Routine PlayerBase::ThinkRon() {
    Ron();
    co_return;
}

}  // namespace table
