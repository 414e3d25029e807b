#include <gtest/gtest.h>

#include "replays/hand_list.h"
#include "replays/posts.h"
#include "support/log_lines.h"
#include "support/test_server.h"
#include "table/flow/eager_seat.h"
#include "table/flow/table_fixture.h"

namespace replays {
namespace {

using namespace table;

// Hands from the table to the server and back, with no window.
struct RoundTrip : testing::Test, ServerPosts, TableView {
    template <class Reply>
    Reply Ask(api::Call<Reply> call, const net::Form& form) {
        return wire::Decode<Reply>(server.real.Answer(call.path, net::EncodeForm(form), server.Now()).body).value();
    }
    void KyokuResult(const MatchState& match, const ServerHistoryData& history) override {
        EXPECT_EQ(Ask(api::History::InsertKyokuResultNewNew, KyokuResultForm(id, match, history)).error, "");
    }
    void Paifu(const ReproductionKyokuData& record, const PaifuHanemanInfo& win) override {
        EXPECT_EQ(Ask(api::TVPicup::InsertPaifu, PaifuForm(id, record, win)).error, "");
        posted = record.GetStringFormat(true);
        won[posted].win = win;
    }
    void HandEnds(const HandResult& result, Finish goOn) override {
        changes.clear();
        for (const HandResult::PointChange& row : result.points) changes.push_back(row.change);
        if (!posted.empty()) won[std::exchange(posted, "")].changes = changes;
        goOn();
    }
    std::vector<int> Replayed(const PaifuTvNode& row) {
        TestTable table(1, this);
        table.services.posts = this;
        ReproductionKyokuData record;
        record.SetStringFormat(row.data);
        record.pickedYakuman = row.pickedYakuman;
        table.match.InitializeReproductionPlayMode(table.store, record);
        EXPECT_TRUE(table.Play());
        return changes;
    }

    TestServer server;
    const std::string id = server.Register();
    struct Won {
        PaifuHanemanInfo win;
        std::vector<int> changes;
    };
    std::map<std::string, Won> won;  // by record
    std::string posted;
    std::vector<int> changes;
};

TEST_F(RoundTrip, WhatFiftyMatchesPostComesBackAndReplaysToItsLivePoints) {
    LogLines log;
    for (int number = 0; number < 50; number++) {
        TestTable table(std::uint64_t(number), this, Eager);
        table.services.posts = this;
        const rules::SettingValues rules = Rules(number);
        table.NewMatch(&rules);
        ASSERT_TRUE(table.Play());
    }
    const auto limits = std::ranges::count_if(won, [](const auto& hand) { return int(hand.second.win.mankanType); });
    const std::size_t wins = won.size();

    const HandList byValue = ListPicked(Ask(api::TVPicup::GetPaifuPicUp, {{"tableIndex", 0}}), TvTabType::highPoint);
    ASSERT_GT(limits, 5);
    EXPECT_EQ(std::ssize(byValue.rows), std::min<long>(limits, 50));
    EXPECT_TRUE(std::ranges::is_sorted(byValue.rows, std::greater(), [&](const PaifuTvNode& row) {
        return std::pair(won.at(row.data).win.mankanType, won.at(row.data).win.point);
    }));

    const auto reply = Ask(api::TVPicup::GetPaifuPicUp, {{"tableIndex", 1}});
    std::vector<int> shown, listed;
    for (std::size_t place = 0; place < reply.paifuPicUpList.Positions(); place++)
        if (const wire::PaifuPicUpDto* entry = reply.paifuPicUpList.AtPosition(place)) {
            EXPECT_EQ(won.at(entry->data).win.yakuNameInfo[place], 1);
            if (place != 14 && place != 16) shown.push_back(entry->id);
        }
    const HandList byYaku = ListPicked(reply, TvTabType::yaku);
    for (const PaifuTvNode& row : byYaku.rows) listed.push_back(row.id);
    EXPECT_GT(listed.size(), 8u);
    EXPECT_EQ(listed, shown);

    for (const HandList* list : {&byValue, &byYaku})
        for (const PaifuTvNode& row : list->rows) EXPECT_EQ(Replayed(row), won.at(row.data).changes) << row.id;
    EXPECT_EQ(won.size(), wins);
    EXPECT_EQ(log.Take(), "");
}

TEST_F(RoundTrip, TheServerKeepsNoHandThatCannotBePlayed) {
    PaifuHanemanInfo win;
    win.mankanType = rules::ManganType(1);
    EXPECT_NE(Ask(api::TVPicup::InsertPaifu, PaifuForm(id, {}, win)).error, "");
    EXPECT_TRUE(Ask(api::TVPicup::GetPaifuPicUp, {{"tableIndex", 0}}).paifuPicUpList.empty());
}

}  // namespace
}  // namespace replays
