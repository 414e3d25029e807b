#include <gtest/gtest.h>

#include "app/program.h"
#include "net/general.h"
#include "wire/general.h"

namespace app {
namespace {

TEST(Tuning, ReachesTheComputerPlayersWithTheNextHand) {
    const TestFolder folder;
    Program program(folder);
    const auto tune = [&](const char* ranges) {
        program.server.Script(api::General::GetGeneralList,
                              {.generalList = {{.id = 4, .int2 = 1, .int3 = 1, .string2 = ranges}}});
        program.stage.Shared<net::General>().Load(program.stage.Lasting());
        program.AwaitReplies();
    };
    const auto worstPicks = [&] {
        std::vector<int> picks;
        for (const table::PlayerBase* player : program.Hand()->AllPlayer())
            if (!player->IsUser()) picks.push_back(player->GetAIParameters()->dahaiBadValue);
        return picks;
    };
    const auto reachesHand = [&](int number) {
        return program.Until([&] {
            const table::MahjongManager* hand = program.Hand();
            return hand && program.current.state.kyokuBattleCount == number && !hand->KyokuEnd() &&
                   !hand->AllPlayer().empty();
        });
    };

    tune("1,5|1,5|1,5");
    ASSERT_TRUE(program.finger.Press("play"));
    ASSERT_TRUE(reachesHand(0));
    tune("2,7|2,7|2,7");
    EXPECT_EQ(worstPicks(), std::vector(3, 5));
    ASSERT_TRUE(reachesHand(1));
    EXPECT_EQ(worstPicks(), std::vector(3, 7));
}

}  // namespace
}  // namespace app
