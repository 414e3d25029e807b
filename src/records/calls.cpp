#include "records/calls.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "data/reading.h"
#include "engine/lifetime.h"
#include "engine/version.h"
#include "net/player.h"
#include "net/post.h"
#include "records/ranking_point.h"
#include "ui/main_manager.h"
#include "wire/diary.h"

namespace records {

using data::DiaryRecord;
using data::GameMode;
using data::MahjongType;

namespace {

template <class Reply, class Keep>
void PostAndKeep(engine::Actor& asker, api::Call<Reply> call, net::Form form, Done done, Keep keep) {
    net::Post(asker.GetStage(), call, std::move(form),
              [&store = ui::StoreOf(asker), done = WhileThere(asker, std::move(done)), keep](auto reply) {
                  if (reply) keep(store, *reply);
                  done(reply.has_value());
              });
}

void SetOnlineRecord(data::Store& store, std::string_view text, bool isSanma) {
    data::RecordData copy = store.Statistics();
    copy.SetPrefsKey(false, isSanma);
    copy.SetInheritanceString(text);
}

// A date that is missing counts as the earliest of all, so it leaves the result unset.
template <class... Texts>
data::DateTime Earliest(const Texts&... texts) {
    return std::min({data::ReadDateTime(texts).value_or(data::UnsetDateTime)...});
}

// The two separators have each other's part here, compared with the diary's own text.
std::string SpecialRankingPostParams(const std::vector<DiaryRecord>& placeholders) {
    return data::Join(placeholders, "ↂ", [](const DiaryRecord& record) {
        return fmt::format("{}ↇ{}ↇ{}", int(record.gameMode), int(record.mahjongType), record.eventId);
    });
}

bool TakeResult(DiaryRecord& record, const auto& rankings) {
    for (const auto& ranking : rankings) {
        const auto& event = ranking.mstPickUpRankingDto;
        if (!event || !ranking.myRankingDto || event->event_id != record.eventId) continue;
        record.eventType = event->pick_up;
        record.eventPoint = GetPoint(*ranking.myRankingDto, RankingType(event->pick_up));
        record.eventRank = ranking.myRank;
        return std::isfinite(record.eventPoint);  // else the stored record could not be read again
    }
    return false;
}

bool FindResult(DiaryRecord& record, const wire::SpecialRankingJson& reply) {
    if (record.gameMode == GameMode::GetsureiKai)
        return TakeResult(record,
                          record.mahjongType == MahjongType::Hanchan ? reply.getsureiKaiHanchan : reply.getsureiKai);
    if (record.gameMode != GameMode::FreeGame) return false;
    switch (record.mahjongType) {
        case MahjongType::Tompu: return TakeResult(record, reply.onlineRanking);
        case MahjongType::Hanchan: return TakeResult(record, reply.onlineRankingHanchan);
        case MahjongType::SanmaHanchan: return TakeResult(record, reply.onlineRankingSanmaHanchan);
    }
    return false;
}

}  // namespace

void GetOnlineRecord(engine::Actor& asker, Done done) {
    PostAndKeep(asker, api::Online::GetOnlineRecord,
                {{"generateId", net::PlayerId(asker)}, {"ver", engine::programVersion}}, std::move(done),
                [](data::Store& store, const wire::RecordJson& reply) {
                    SetOnlineRecord(store, reply.record, false);
                    SetOnlineRecord(store, reply.record_sanma, true);
                });
}

void CreateDiaryData(engine::Actor& asker, Done done) {
    if (ui::StoreOf(asker).diary.IsCreateDiaryData()) {
        if (done) done(true);
        return;
    }
    PostAndKeep(asker, api::Diary::CreateDiaryData, {{"generate_id", net::PlayerId(asker)}}, std::move(done),
                [](data::Store& store, const wire::CreateDiaryJson& first) {
                    store.diary.SetIsCreateDiaryData(true);
                    store.diary.SaveStartDate(GameMode::GetsureiKai, Earliest(first.getsureiKaiFirstDateTime,
                                                                              first.getsureiKaiHanchanFirstDateTime));
                    store.diary.SaveStartDate(GameMode::FreeGame,
                                              Earliest(first.freeGameFirstDateTime, first.freeGameHanchanFirstDateTime,
                                                       first.freeGameSanmaHanchanFirstDateTime));
                });
}

void SaveDiaryDataToServer(engine::Actor& asker, Done done) {
    SaveDiaryDataToServer(asker, ui::StoreOf(asker).diary.ToSaveString(), std::move(done));
}

void SaveDiaryDataToServer(engine::Actor& asker, std::string_view data, Done done) {
    PostAndKeep(asker, api::Diary::SaveDiaryData, {{"generate_id", net::PlayerId(asker)}, {"data", data}},
                std::move(done),
                [](data::Store& store, const auto&) { store.diary.SetLastBackupDateTime(store.now()); });
}

void SaveSpecialRanking(engine::Actor& asker, const std::function<void()>& start, Done done) {
    const data::DiaryData& diary = ui::StoreOf(asker).diary;
    std::vector<DiaryRecord> placeholders;
    std::ranges::copy_if(diary.AllData(), std::back_inserter(placeholders), &DiaryRecord::IsPlaceholder);
    if (placeholders.empty()) return done(true);

    start();
    const auto keep = [placeholders, imports = diary.ImportCount()](data::Store& store, const auto& reply) {
        if (store.diary.ImportCount() != imports) return;
        for (DiaryRecord record : placeholders)
            if (FindResult(record, reply)) store.diary.Save(record);
    };
    PostAndKeep(asker, api::Diary::GetSpecialRanking,
                {{"generate_id", net::PlayerId(asker)},
                 {"version", engine::programVersion},
                 {"data", SpecialRankingPostParams(placeholders)}},
                std::move(done), keep);
}

}  // namespace records
