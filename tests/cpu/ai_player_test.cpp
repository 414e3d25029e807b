#include "cpu/ai_player.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>

#include "cpu/unseen.h"
#include "table/flow/table_fixture.h"

namespace cpu {
namespace {

using rules::SettingType;
using table::MahjongManager;
using table::PlayerBase;

// The levels of the seats, which change places from match to match, and where they end.
struct Levels : table::TableView {
    Levels(std::array<int, 4> levels, int match) : levels(levels) {
        std::ranges::rotate(this->levels, this->levels.begin() + match % 4);
    }
    void HandStarts(MahjongManager& manager) override {
        hand = &manager;
        for (PlayerBase* player : hand->AllPlayer()) {
            const auto& table = hand->services.aIParameterTable;
            player->aIParameters = table.GetAIParaMeters(levels[std::size_t(player->index)]);
            player->SetAiValue(player->rank, player->rankUpNeedPoint, player->topNeedPoint);
        }
    }
    void TileDiscarded(PlayerBase& player, const Discard& discard, Finish landed) override {
        EXPECT_FALSE(discard.hai->isFixed);
        EXPECT_TRUE(player.HaveHai(discard.hai));
        landed();
    }
    void HandEnds(const table::HandResult&, Finish goOn) override {
        const auto ranking = hand->Junban();
        for (std::size_t i = 0; i < ranking.size(); i++) ranks[std::size_t(ranking[i]->index)] = int(i) + 1;
        goOn();
    }

    std::array<int, 4> levels;
    std::array<int, 4> ranks{};  // by seat, after the latest hand
    MahjongManager* hand = nullptr;
};

// LONG_TESTS=1 plays a thousand half games in each mode.
TEST(AIPlayer, StrongerLevelsRankHigher) {
    const int matches = std::getenv("LONG_TESTS") ? 1000 : 8;
    for (const auto& [exMode, usuallyChanged] : {std::pair(false, false), {true, false}, {true, true}}) {
        std::array<double, 3> sum{};
        std::array<int, 3> count{};
        for (int match = 0; match < matches; match++) {
            Levels view({0, 1, 2, match / 4 % 3}, match);
            table::TestTable table(std::uint64_t(match) + 1, &view, MakeAIPlayer);
            table.services.aIParameterTable.UseExMode = exMode;
            table.services.aIParameterTable.AIUsuallyChenged = usuallyChanged;
            table.NewMatch();
            table.match.settingValues[SettingType::BattleType] = 2;
            ASSERT_TRUE(table.Play()) << "match " << match << " hangs";
            for (std::size_t seat = 0; seat < 4; seat++) {
                sum[std::size_t(view.levels[seat])] += view.ranks[seat];
                count[std::size_t(view.levels[seat])]++;
            }
        }
        std::array<double, 3> average;
        for (std::size_t level = 0; level < 3; level++) average[level] = sum[level] / count[level];
        printf("extended %d, changed %d: average ranks %.2f %.2f %.2f\n", exMode, usuallyChanged, average[0],
               average[1], average[2]);
        EXPECT_GT(average[0], average[2]);
        if (matches < 1000) continue;
        EXPECT_GT(average[0], average[1]);
        EXPECT_GT(average[1], average[2]);
    }
}

TEST(AIPlayer, PlaysEveryKindOfMatch) {
    for (const bool sanma : {false, true})
        for (const int rounds : {1, 2}) {
            Levels view({0, 1, 2, 2}, 0);
            table::TestTable table(5, &view, MakeAIPlayer);
            table.NewMatch();
            table.match.settingValues[SettingType::Sanma] = sanma;
            table.match.settingValues[SettingType::BattleType] = rounds;
            table.match.playerPoint.assign(std::size_t(table.match.PlayerCount()), 0);
            EXPECT_TRUE(table.Play());
        }
}

// Looks at the table as soon as the tiles are dealt.
struct AtTheDeal : Levels {
    AtTheDeal(std::function<void(MahjongManager&)> look) : Levels({2, 2, 2, 2}, 0), look(std::move(look)) {}
    void Dealt() override {
        if (look) look(*hand);
        look = nullptr;
    }
    std::function<void(MahjongManager&)> look;
};

TEST(AIPlayer, SeesNeitherTheWallNorOtherHands) {
    AtTheDeal view([](MahjongManager& hand) {
        const PlayerBase& player = *hand.AllPlayer()[1];
        const rules::HaiList unseen = GetUnOpenhaiList(hand, player);
        EXPECT_EQ(unseen.size(), 136u - 13 - 1);
        for (const rules::HaiData* hai : player.teHai) EXPECT_EQ(std::ranges::count(unseen, hai), 0);
    });
    table::TestTable table(3, &view, MakeAIPlayer);
    table.NewMatch();
    EXPECT_TRUE(table.Play());
    EXPECT_FALSE(view.look);
}

TEST(AIPlayer, EndsTheMatchOnlyAsFirstWhereLevelsThinkHarder) {
    AtTheDeal view([](MahjongManager& hand) {
        const auto answers = [&](int rank) {
            bool answer = false;
            hand.AllPlayer()[1]->JudgeAgariDome(rank, [&](bool yes) { answer = yes; });
            return answer;
        };
        EXPECT_TRUE(answers(0) && answers(1));
        hand.services.aIParameterTable.AIUsuallyChenged = true;
        EXPECT_TRUE(answers(0));
        EXPECT_FALSE(answers(1));
    });
    table::TestTable table(3, &view, MakeAIPlayer);
    table.NewMatch();
    EXPECT_TRUE(table.Play());
}

TEST(MentsuEqual, SamePhysicalTilesInAnyOrder) {
    std::vector<rules::HaiData> set = rules::MakeHaiSet(false, true);
    const auto run = [&](std::size_t a, std::size_t b, std::size_t c) {
        return rules::Shuntsu::Make(&set[a], &set[b], &set[c]);
    };
    const rules::Mentsu first = run(0, 4, 8);
    rules::Mentsu turned = first;
    std::swap(turned.hai[0], turned.hai[2]);
    EXPECT_TRUE(MentsuEqual(first, turned));
    EXPECT_FALSE(MentsuEqual(first, run(1, 4, 8)));
    turned.nakiType = rules::NakiType::Chi;
    EXPECT_FALSE(MentsuEqual(first, turned));
}

}  // namespace
}  // namespace cpu
