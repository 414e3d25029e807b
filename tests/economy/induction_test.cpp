/*
 * Checks when a player returning to the home after a match is prompted to buy a membership or a
 * pass. Player fills the shared objects of its stage with one situation, records the match result
 * and then asks for the prompts due. What has been shown is remembered across matches on the same
 * stage, so a test of timing keeps one Player while the others take a new one per case.
 */
#include "economy/shop/induction.h"

#include <gtest/gtest.h>

#include "economy/pass/held_pass.h"
#include "engine/stage.h"
#include "net/balances.h"
#include "net/general.h"
#include "online/home/home.h"
#include "online/session.h"
#include "ui/main_manager.h"

namespace economy {
namespace {

using enum ConditionType;

struct Player {
    // A match on that day, and the visit of the home after it.
    std::vector<Induction> Plays(int rank, int day = 0) {
        stage.Shared<ui::MainManager>().SetServerTime(std::chrono::local_days(std::chrono::days(20'000 + day)));
        stage.Shared<net::General>().Features().vipInduction = conditions;
        stage.Shared<online::Session>().Accept(
            {.TofuData = {.eventId = season, .mstRoomDtoList = {{.id = room, .active = 1}}, .vip = vip}});
        stage.Shared<net::Balances>().Replace(wire::RewardType::Coin, coins);
        stage.Shared<online::HomePlugs>().LastPlayUseCoin = paid;
        stage.Shared<InductionManager>().SetShukyokuData(rank, data::GameType::Tonpu);
        return stage.Shared<InductionManager>().OnlineHomeCheck();
    }

    // The defaults describe someone who is prompted after coming first or second, so a test names
    // just what differs. Designated initializers must follow the order of these members.
    const char* conditions = "1,1,1";
    int coins = 150, room = 4, vip = 0, season = 100;
    bool paid = true;
    engine::Stage stage{};
};

TEST(Induction, FollowsTheFirstEnabledConditionThatHolds) {
    const auto condition = [](Player&& player, int rank) {
        const auto due = player.Plays(rank);
        return due.empty() ? std::nullopt : std::optional(due[0].condition);
    };
    EXPECT_EQ(condition({.coins = 50}, 3), NoCoin);
    // The flags stand for NoCoin, RankTop and RankRentai in that order. With the first off, the 50
    // coins no longer matter and first place decides; with two off, first place still counts as
    // RankRentai.
    EXPECT_EQ(condition({.conditions = "0,1,1", .coins = 50}, 1), RankTop);
    EXPECT_EQ(condition({.conditions = "0,0,1"}, 1), RankRentai);
    EXPECT_EQ(condition({}, 2), RankRentai);
    EXPECT_FALSE(condition({}, 3));
    EXPECT_FALSE(condition({.conditions = ""}, 1));
    EXPECT_FALSE(condition({.conditions = "1"}, 1));
    EXPECT_FALSE(condition({.room = 3}, 1));
    EXPECT_FALSE(condition({.vip = 1}, 1));
    EXPECT_FALSE(condition({.paid = false}, 1));
}

TEST(Induction, ComesAfterMoreThanAWeekAndTwiceASeason) {
    Player player;
    // Unreadable saved data counts as no earlier prompts, so day 0 still shows one.
    player.stage.preferences->SetString("VipInductionDataSave", "damaged");
    const struct {
        int day, season;
        std::size_t prompts;
    } days[] = {{0, 1, 1}, {7, 1, 0}, {8, 1, 1}, {15, 2, 0}, {20, 1, 0}, {21, 2, 1}};
    // Day 7 is exactly a week after day 0, which is too soon; day 8 is not. Day 15 is again seven
    // days later, even though the season changed. On day 20 enough days have passed, but season 1
    // has had its two prompts, while season 2 gets its first on day 21.
    for (const auto& [day, season, prompts] : days) {
        player.season = season;
        EXPECT_EQ(player.Plays(1, day).size(), prompts) << day;
    }
}

TEST(Induction, OffersThePassToWhoeverCouldTakeIt) {
    for (const auto& [season, paid] : {std::pair(1, 0), {1, 1}, {0, 0}}) {
        // Empty conditions silence the membership prompts, so whatever is returned concerns the
        // pass.
        Player player{.conditions = ""};
        player.stage.Shared<net::General>().Features().battlePassInduction = "0,1";
        player.stage.Shared<HeldPass>().BattlePassJson =
            PassRecord({.userData = {{.season_id = season, .paid = paid}}});
        EXPECT_EQ(player.Plays(1).size(), season && !paid ? 1u : 0u);
    }
}

}  // namespace
}  // namespace economy
