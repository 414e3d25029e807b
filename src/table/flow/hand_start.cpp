// How a hand starts: who sits where, what each seat is told, the wall and the deal.
#include "data/store.h"
#include "rules/names.h"
#include "table/flow/mahjong_manager.h"
#include "table/flow/preset_deal.h"
#include "table/flow/table_services.h"
#include "table/flow/table_view.h"

namespace table {

using namespace rules;
using engine::Called;
using engine::Routine;

void MahjongManager::SetPlayerIndex(const SeatFactory& factory) {
    const int count = match.PlayerCount();
    if (match.startUserBa < 0) match.startUserBa = match.dice.Derive("seating").Range(0, count);
    // With three players the place stays empty that would be North in the match's first hand.
    const int empty = match.IsSanmaMode() ? 3 - (match.startUserBa + match.kyoku - 1 + match.userIndex) % count : -1;
    players.resize(std::size_t(count));
    for (int place = 0, next = match.userIndex; place < 4; place++) {
        if (place == empty) continue;
        const int index = next++ % count;
        seats.push_back(factory(*this, index, place == 0));
        PlayerBase& player = *seats.back();
        player.position = place;
        player.fan = Fan((match.startUserBa + index) % count);
        player.chicha = Fan((match.startUserBa + match.kyoku - 1 + index) % count);
        screen[std::size_t(place)] = players[std::size_t(index)] = &player;
    }
    match.seats.assign(players.begin(), players.end());
}

void MahjongManager::StartKyoku() {
    result.ba = match.ba;
    result.kyoku = match.kyoku;
    result.honba = match.honba;
    result.watched = WatchedReplay() && !match.TutorialMode();
    match.reproduction.SetCount(match.PlayerCount());
    const bool firstHand = match.ba == Fan::Ton && match.kyoku == 1 && match.honba == 0;
    if (firstHand && !Replaying() && !match.OnlineMode())
        match.playerPoint.assign(players.size(), match.DefaultPlayerPoint());
    for (PlayerBase* player : players) player->point = match.playerPoint[std::size_t(player->index)];
    SetNames();
    SetIcons();
    SetStanding();
    services.interstitials->KyokuStarts(match);
    if (result.watched) TimeInterbalChenge(0);

    data::Store& store = services.store;
    if (match.DiarySaveActive() && (match.OnlineMode() || match.GetsureiKaiMode())) {
        const int event = match.OnlineMode() ? store.features.online->EventId(match.GameType())
                                             : store.features.tournament->EventId(match.TofuMode());
        if (event > 0) store.diary.SaveSpecialRanking(GameModeOf(match.Kind()), MahjongTypeOf(match.Kind()), event);
    }
    if (CatchingUp() && !match.OnlineMode()) UncountRecordedWin();
    SaveRestartHalfwayData();
}

void MahjongManager::SetNames() {
    int level = int(SettingType::Player1_CPULevel);
    for (PlayerBase* player : players) {
        const std::string& recorded = match.reproduction.userName[std::size_t(player->index)];
        if (!recorded.empty()) {
            player->playerName = GetGameUserName(recorded);
        } else if (!player->IsUser()) {
            player->aIParameters = services.aIParameterTable.GetAIParaMeters(match.settingValues.At(level++));
            if (player->aIParameters) player->playerName = player->aIParameters->name;
        } else {
            player->playerName = GetGameUserName(services.store.saveData.userName);
        }
        if (player->IsUser())  // for automatic play, and for aids that ask what a computer would do
            player->aIParameters = services.aIParameterTable.GetAIParaMeters(data::Debug::UserAiLevel);
    }
}

void MahjongManager::SetIcons() {
    const ReproductionKyokuData& record = match.reproduction;
    if (match.restartHalfwayMode) match.userIcon = record.userIcon;  // the hands that follow keep the faces
    for (PlayerBase* player : players) {
        const std::size_t i = std::size_t(player->index);
        if (record.userIcon[i] > 0 || match.OnlineMode())
            player->userIcon = record.userIcon[i];
        else if (!match.userIcon.empty())
            player->userIcon = match.userIcon[i];
        else if (!Replaying())
            player->userIcon = player->IsUser() ? services.store.saveData.UserIcon()
                                                : services.store.saveData.GetAiIconSave(player->index);
        player->userDegree = record.userDegree[i];
    }
}

// The seats' places in the ranking, which computer players play by.
void MahjongManager::SetStanding() {
    const std::vector<PlayerBase*> ranking = Junban();
    for (std::size_t i = 0; i < ranking.size(); i++) {
        const int gap = i == 0 ? ranking[0]->point - ranking[1]->point : ranking[i - 1]->point - ranking[i]->point;
        ranking[i]->SetAiValue(int(i) + 1, gap, ranking[0]->point - ranking[i]->point);
    }
}

Routine MahjongManager::Begin() {
    view.HandStarts(*this);
    view.HeaderChanged();
    if (match.OnlineMatchingWaitMode() && match.kyokuBattleCount == 0)
        co_await Called([this](auto finish) { view.MatchingWaitStarts(finish); });
    if (!match.TutorialMode()) {
        co_await Called([this](auto finish) { view.ShowCharts(finish); });
        co_await engine::Seconds(0.15);
        const std::string text = GetKyokuName(match.ba, match.kyoku, match.honba);
        co_await Called([&](auto finish) { view.ShowStart(text, User().fan, finish); });
    }
    if (CatchingUp()) RestartHalfwaySetUp(true);
    HaiPai();
}

std::string MahjongManager::GetGameUserName(const std::string& name) const {
    const bool nameless = match.TutorialMode() || match.tvTab == TvTabType::yaku;
    return nameless || name.empty() ? MatchState::DefaultGameUserName : name;
}

// How the match stands, with a freshly shuffled wall: the hand that is dealt next.
ReproductionKyokuData MahjongManager::NewRecord() const {
    ReproductionKyokuData record;
    record.SetCount(match.PlayerCount());
    record.ba = match.ba;
    record.kyoku = match.kyoku;
    record.honba = match.honba;
    record.kyotakuPoint = match.kyotakuPoint;
    record.startUserBa = match.startUserBa;
    record.extraLastBa = match.extraLastBa;
    record.playerPoint = match.playerPoint;
    for (int i = 0; i < ReproductionSettingTypeLength; i++)
        record.settingValues[std::size_t(i)] = match.settingValues.At(i);
    for (const PlayerBase* player : players) {
        record.userIcon[std::size_t(player->index)] = player->userIcon;
        record.userDegree[std::size_t(player->index)] = player->userDegree;
    }
    std::vector<int>& wall = record.startYamaHaiOriginalIDList;
    for (const HaiData& tile : tiles) wall.push_back(tile.originalID);
    engine::Random dice = match.dice.Derive("wall", std::uint64_t(match.kyokuBattleCount));
    dice.Shuffle(std::span(wall));
    return record;
}

void MahjongManager::HaiPai() {
    // Every hand is dealt from a record. A live one writes it first.
    if (!Replaying() && !match.OnlineMode()) {
        match.reproduction = NewRecord();
        PresetDeal(services.store.debug, match.reproduction.startYamaHaiOriginalIDList, tiles, match.PlayerCount());
    }
    match.reproduction.paifuIndex = 0;
    for (const int id : match.reproduction.startYamaHaiOriginalIDList) yama.push_back(&tiles[std::size_t(id)]);
    GetNextDora();
    for (PlayerBase* player : players) {
        const auto end = yama.begin() + MatchState::TeHaiCount;
        player->HaiPai(HaiList(yama.begin(), end));
        yama.erase(yama.begin(), end);
        if (player->fan == Fan::Ton) SetCurrentPlayer(*player);
    }
    match.turn = int(yama.size()) - MatchState::WanPai;
    dealt = true;
    CheckInvariants();
    view.Dealt();
    if (match.HanShibari() && match.honba >= 5) Toast(std::to_string(match.honba) + "本場です\n二翻縛りが有効です");
}

}  // namespace table
