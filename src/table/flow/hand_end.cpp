// How a hand ends: points, the next hand, the end of the match.
#include <algorithm>

#include "data/store.h"
#include "rules/hora.h"
#include "rules/shanten.h"
#include "table/flow/bookkeeping.h"
#include "table/flow/mahjong_manager.h"
#include "table/flow/settlement.h"
#include "table/flow/table_services.h"
#include "table/flow/table_view.h"

namespace table {

using namespace rules;
using engine::Called;
using engine::Routine;

// Moves the points, given in turn order, and says how low the lowest seat has come.
int MahjongManager::Pay(const std::vector<int>& change) {
    int lowest = 0;
    for (PlayerBase* player : screen) {
        if (!player) continue;
        const std::size_t i = std::size_t(player->index);
        result.points.push_back({player, player->point, change[i]});
        match.playerPoint[i] = player->point += change[i];
        lowest = std::min(lowest, player->point);
        view.PointsChanged(*player);
    }
    result.junban = Junban();
    return lowest;
}

bool MahjongManager::IsBust(int lowestPoint) {
    const bool bust = lowestPoint < 0 && match.settingValues.IsOn(SettingType::PointMinus);
    if (!bust && !services.store.debug.FastKyokuEnd()) return false;
    services.store.debug.DebugLogPrint("箱てん");
    Toast("とびで終局になりました");
    return true;
}

Routine MahjongManager::Hora(AgariType agariType, std::vector<PlayerBase*> winnerList, HaiData& last) {
    const bool sanma = match.IsSanmaMode();
    const int others = int(players.size()) - 1;
    const int honbaPoint = match.GetTsumibouPoint();
    PlayerBase& topWinner = *winnerList[0];
    const std::size_t top = std::size_t(topWinner.index);
    result.ba = match.ba;
    result.kyoku = match.kyoku;
    result.honba = match.honba;
    result.kyotakuPoint = match.kyotakuPoint;
    result.watched = WatchedReplay();

    std::vector<int> change(players.size());
    for (PlayerBase* winner : winnerList) {
        winner->ShantenUpdate(-1);
        winner->agariType = agariType;
        result.showUraDora |= winner->reach && !match.uraDoraHai.empty();
        int& value = winner->bestTensuInfo->point;
        if (agariType == AgariType::Tsumo) {
            const TsumoPay pay = GetTsumoPayPoint(sanma, winner->fan == Fan::Ton, value);
            for (PlayerBase* payer : players)
                change[std::size_t(payer->index)] -=
                    payer == winner ? -pay.total - honbaPoint
                                    : (payer->fan == Fan::Ton ? pay.oya : pay.ko) + honbaPoint / others;
            value = pay.total;
        } else {
            const int paid = value + (winner == &topWinner ? honbaPoint : 0);
            change[std::size_t(currentPlayer->index)] -= paid;
            change[std::size_t(winner->index)] += paid;
        }
    }
    change[top] += match.kyotakuPoint;
    for (PlayerBase* winner : winnerList)
        result.winners.push_back({winner, change[std::size_t(winner->index)], winner == &topWinner ? honbaPoint : 0,
                                  winner == &topWinner ? match.kyotakuPoint : 0});
    const int lowest = Pay(change);

    RecordHora(*this, serverHistoryData, winnerList, agariType, last, change[std::size_t(User().index)]);
    kyokuEnd = true;
    KyokuEndAction();
    // An interrupted hand is only won in its catch-up if the dealer's answer was still to come. Then everything was
    // counted before.
    const bool alreadyCounted = CatchingUp();
    if (!Replaying() || alreadyCounted) match.renchanOyaCount = topWinner.fan == Fan::Ton ? match.renchanOyaCount + 1 : 0;
    if (services.store.saveData.agariHaiBlock) {
        std::vector<int> kinds;
        for (const PlayerBase* winner : winnerList)
            if (winner != &User())
                for (const int kind : MachiIds(winner->bestTensuInfo->allMachiInfo))
                    if (!std::ranges::count(kinds, kind)) kinds.push_back(kind);
        if (!kinds.empty()) view.AgariHaiBlock(kinds);
    }
    if (alreadyCounted) RestartHalfway();

    const bool oyaWins = topWinner.fan == Fan::Ton;
    const bool agariDome = match.settingValues.IsOn(SettingType::AgariDome);
    bool passes = !oyaWins;
    if (IsBust(lowest)) {
        EndMatch();
    } else {
        if (oyaWins && agariDome && match.IsOras()) {
            if (match.onlineMode) {
                passes = result.junban[0] == &topWinner;
                if (passes) view.AgariDomeNotice("アガリ止めで終局になりました。");
            } else {
                const int rank = int(std::ranges::find(result.junban, &topWinner) - result.junban.begin());
                agariDomeOpen = true;
                passes = co_await Called<bool>([&](auto finish) { topWinner.JudgeAgariDome(rank, finish); });
                agariDomeOpen = false;
            }
        }
        if (passes) NextKyoku();
        if (result.shukyoku && oyaWins && !match.onlineMode && &topWinner != &User() && topWinner.aIParameters &&
            topWinner.aIParameters->exMode)
            view.AgariDomeNotice("親がアガリ止めを選択しました。");
    }
    match.honba = oyaWins ? match.honba + 1 : 0;
    match.kyotakuPoint = 0;
    if (!alreadyCounted) SendHistory(*this, serverHistoryData);
    User().ReachInfoDialogUpdate(false);
}

Routine MahjongManager::TochuRyukyoku(RyukyokuType type) {
    co_await ShowWord(RyukyokuSpriteStrings[std::size_t(type)], *currentPlayer);
    Ryukyoku(type);
}

// Nagashi mangan, else what the ready hands get from the others.
std::vector<int> MahjongManager::SettleExhaustiveDraw(std::vector<HandResult::Label>& labels, bool& oyaStays) {
    using enum HandResult::Label;
    std::vector<int> change(players.size());
    const bool nagashiMangan = match.settingValues.IsOn(SettingType::NagashiMangan);
    if (!nagashiMangan && User().IsNagashiMangen()) Toast("流し満貫が無効になっています");
    bool any = false;
    for (PlayerBase* player : players) {
        if (!nagashiMangan || !player->IsNagashiMangen()) continue;
        any = true;
        labels[std::size_t(player->index)] = NagashiMangan;
        const bool oya = player->fan == Fan::Ton;
        oyaStays |= oya;
        const TsumoPay pay = GetTsumoPayPoint(match.IsSanmaMode(), oya, oya ? 12000 : 8000);
        for (PlayerBase* other : players)
            change[std::size_t(other->index)] += other == player ? pay.total : -(other->fan == Fan::Ton ? pay.oya : pay.ko);
    }
    if (any) return change;

    int tenpai = 0;
    data::RecordData statistics = services.store.Statistics(match.Kind());
    for (PlayerBase* player : players) {
        const int shanten = GetBestShantenAll(player->teHai, player->furo);
        player->ShantenUpdate(shanten);
        const bool ready = shanten < 1;
        labels[std::size_t(player->index)] = ready ? Tenpai : Noten;
        if (!ready) continue;
        tenpai++;
        oyaStays |= player->fan == Fan::Ton;
        statistics.UpdateKey(player->index, data::RecordType::userRyukyokuTenpaiKyokuCount, 1);
        player->TeHaiOpen(true);
    }
    const int noten = int(players.size()) - tenpai;
    if (tenpai > 0 && noten > 0)
        for (std::size_t i = 0; i < change.size(); i++) change[i] = labels[i] == Tenpai ? 3000 / tenpai : -3000 / noten;
    return change;
}

void MahjongManager::Ryukyoku(RyukyokuType type) {
    if (CatchingUp()) RestartHalfway();  // a draw is never saved: this one happens now
    result.ryukyokuType = type;
    result.ba = match.ba;
    result.kyoku = match.kyoku;
    result.honba = match.honba;
    result.kyotakuPoint = match.kyotakuPoint;
    result.watched = WatchedReplay();
    if (type == RyukyokuType::KyushuKyuhai) currentPlayer->TeHaiOpen(true);

    bool oyaStays = false;
    std::vector<HandResult::Label> labels(players.size());
    const int lowest = Pay(type == RyukyokuType::Normal ? SettleExhaustiveDraw(labels, oyaStays)
                                                        : std::vector<int>(players.size()));
    for (HandResult::PointChange& row : result.points) row.label = labels[std::size_t(row.player->index)];

    data::RecordData statistics = services.store.Statistics(match.Kind());
    const int user = User().index;
    if (labels[std::size_t(user)] == HandResult::Label::NagashiMangan)
        statistics.UpdateKey(user, data::RecordType::nagasiMangenCount, 1);
    statistics.UpdateKey(user, data::RecordType::ryukyokuCount, 1);
    if (User().reach) statistics.UpdateKey(user, data::RecordType::userReachRyukyokuCount, 1);
    RecordRyukyoku(*this, serverHistoryData);
    kyokuEnd = true;
    KyokuEndAction();
    if (!Replaying()) match.renchanOyaCount = 0;

    if (IsBust(lowest)) {
        EndMatch();
    } else {
        const bool byOya = currentPlayer->fan == Fan::Ton;
        bool passes = false;
        switch (type) {
            case RyukyokuType::Normal: {
                const int oyaNagare = match.settingValues[SettingType::OyaNagare];
                passes = oyaNagare == 2 || (oyaNagare == 1 && !oyaStays);
                break;
            }
            case RyukyokuType::SufuRenda:
            case RyukyokuType::SukanNagare: passes = true; break;
            case RyukyokuType::KyushuKyuhai:
            case RyukyokuType::TripleRon: passes = !byOya; break;
            case RyukyokuType::FourReach: break;
        }
        match.honba++;
        if (passes) {
            NextKyoku();
        } else {
            statistics.UpdateKey(0, data::RecordType::rensouKyokuCount, 1);
            if (match.honba + 1 > statistics.GetKey(data::RecordType::maxRensouCount))
                statistics.SetKey(user, data::RecordType::maxRensouCount, match.honba + 1);
        }
    }
    SendHistory(*this, serverHistoryData);
    User().ReachInfoDialogUpdate(false);
}

void MahjongManager::KyokuEndAction() {
    if (services.store.debug.ReproductionLocalSave())
        services.store.debug.SaveText("/_Debug/reproductionKyokuData_Local.txt", match.reproduction.GetStringFormat());
    if (match.TVMode() && !match.tutorialMode && !match.onlineMode && !match.onlineMatchingWaitMode)
        services.interstitials->KyokuEnds(match, match.ba, match.kyoku, result.shukyoku);
    if (match.onlineMode) {
        services.online->SetOnlineFilter(false);
        services.online->Log("\n" + match.debugSendString + "\n");
    }
}

// The deal passes on. True when the match is over.
bool MahjongManager::NextKyoku() {
    const Fan ba = match.ba;
    const int kyoku = match.kyoku;
    const int count = match.PlayerCount();
    match.startUserBa = (match.startUserBa + count - 1) % count;
    match.kyoku++;
    if (match.kyoku > count) {
        const int next = int(match.ba) + 1;
        const int target = match.settingValues[SettingType::ShibariEncho];
        if (next == match.LastBa() + match.extraLastBa && target != OFF && next <= int(Fan::Pe) &&
            std::ranges::all_of(players, [&](const PlayerBase* player) { return player->point < target; })) {
            result.shibariEncho = true;
            match.extraLastBa++;
        }
        if (next < match.LastBa() + match.extraLastBa) {
            match.ba = Fan(next);
            match.kyoku = 1;
        } else {
            EndMatch();
        }
    }
    if (!Replaying() && !match.onlineMode && !match.onlineMatchingWaitMode)
        services.interstitials->KyokuEnds(match, ba, kyoku, result.shukyoku);
    return result.shukyoku;
}

void MahjongManager::EndMatch() {
    result.shukyoku = true;
    result.junban = Junban();
    result.seisan = Settle(result.junban, match.settingValues[SettingType::Uma]);
    serverHistoryData.isLastGame = true;
    RecordShukyoku(*this);
    if (!Replaying() && !match.onlineMode) services.store.saveData.restartHalfwayData = "";
}

}  // namespace table
