#include "online/ranking/ranking_entry.h"

#include <fmt/format.h>

#include "engine/stage.h"
#include "online/home/home.h"
#include "ui/main_manager.h"

namespace online {

RankingEntry EntryOf(const engine::Actor& viewer, const wire::OnlineRankingDto& row, data::GameType type, int rank,
                     int myRank) {
    constexpr float LeastRateShown = 1500;
    const data::SaveData& saved = ui::SaveDataOf(viewer);
    const bool isUser = rank == myRank;
    return {.userId = row.userId,
            .rank = rank,
            .isUser = isUser,
            .name = row.name,
            .icon = row.icon > 0 ? row.icon : saved.UserIcon(),
            .degree = row.degree > 0 ? row.degree : saved.userDegree,
            .paid = row.paid_battlepass > 0 || (isUser && viewer.GetStage().Shared<HomePlugs>().isPaid()),
            .rating = {{type, std::max(LeastRateShown, row.rate), row.grade}}};
}

std::string GetRankString(int rank) { return rank <= 0 ? "-" : fmt::format("{}<size=16>位</size>", rank); }

std::string GetEnglishRankString(int rank) {
    constexpr const char* endings[] = {"th", "st", "nd", "rd"};
    if (rank <= 0) return "-";
    return std::to_string(rank) + endings[rank % 10 > 3 || rank / 10 == 1 ? 0 : rank % 10];
}

std::string MinimumText(int kyokuMin) { return fmt::format("規定数{}回以上", kyokuMin); }

std::string NeedText(int kyokuMin, int kyoku) {
    return kyoku >= kyokuMin ? "" : fmt::format("規定数まで\n<size=25>{}回</size>", std::int64_t(kyokuMin) - kyoku);
}

}  // namespace online
