/*
 * Runs the whole program against a scripted server, taps its way to the rankings, and compares the
 * words on screen and the requests sent with what is expected. Replies, rivals and changed server
 * state are put in place before the visit or tap that asks for them. Small helpers build a reply,
 * open the table of totals and read the fields of a sent form. The later tests follow what comes
 * along with such visits: prizes from the season before, the question for a missing name, and an
 * event that ends by the clock.
 */
#include <gtest/gtest.h>

#include "app/tournament_visit.h"
#include "online/ranking/player_tag.h"
#include "online/ranking/season_list.h"
#include "records/ranking_type.h"
#include "ui/shell.h"

namespace app {
namespace {

using namespace std::chrono_literals;

// The rows are all equal, so a row can be told from its neighbours by its place alone. An empty
// name is shown as 名無し.
wire::GetsureiKaiRankingJson PageOf(int rows, const char* name = "") {
    wire::GetsureiKaiRankingJson page;
    page.rankingDtoList.assign(std::size_t(rows), {.name = name, .totalTensu = 1});
    return page;
}

void OpenTotals(Program& game) {
    VisitTournament(game);
    game.Tap("tofuRanking");
    game.Tap("総合得点");
}

// Puts a space after each value, the last one too, so the result reads like "103 1 6 1 ". Every
// name must be a field of the form, because the field found is read at once.
std::string Asked(const net::Form& form, std::initializer_list<const char*> names) {
    std::string values;
    for (const char* name : names) values += std::ranges::find(form, name, &net::Field::name)->value + " ";
    return values;
}

TEST(Ranking, OnlyTheNewestRequestIsShown) {
    struct ByHand : net::Transport {
        // Keeps the callback instead of answering, so the test decides when and in which order
        // replies arrive.
        void Send(const net::Request&, Done done) override { waiting.push_back(std::move(done)); }
        void Poll() override {}
        std::vector<Done> waiting;
    };
    const TestFolder folder;
    Program game(folder);
    OpenTotals(game);
    auto line = std::make_unique<ByHand>();
    // Taken before the move below, which hands over the pointer but leaves the object where it is,
    // so the reference stays good.
    auto& waiting = line->waiting;
    // Swapped in once the table is open, so that just the requests of the next two taps end up
    // waiting.
    game.stage.Shared<net::Client>().SetTransport(std::move(line));
    game.Tap("前回");
    game.Tap("規定数3回以上");
    ASSERT_EQ(waiting.size(), 2u);
    // The newer request is answered first. The older reply then comes late and must change
    // nothing.
    for (const auto& [request, name] : {std::pair(1u, "second"), {0u, "first"}}) {
        waiting[request]({.body = wire::Encode(PageOf(1, name))});
        game.Run(0.1);
        EXPECT_TRUE(game.Says("second") && !game.Says("first"));
    }
}

TEST(Ranking, TenThousandRowsTakeNoMoreObjectsThanAHundred) {
    const auto objectsFor = [](int rows) {
        const TestFolder folder;
        Program game(folder);
        game.server.Script(TournamentRanking, PageOf(rows));
        OpenTotals(game);
        auto& view = *game.stage.Scene().Need("rankingScreen").All<engine::ScrollView>().front();
        // At the end of the list its last row must be filled, which the words below prove. Equal
        // counts alone could also come from two lists that show nothing.
        view.ScrollTo(view.Most());
        game.Run(0.1);
        EXPECT_TRUE(WordsOf(game, "rank" + std::to_string(rows))
                        .starts_with(std::to_string(rows) + "<size=16>位</size>|名無し|"));
        return view.All<online::PlayerTag>().size();
    };
    EXPECT_EQ(objectsFor(10'000), objectsFor(100));
}

TEST(Ranking, EmptyRowsGoAndMissingPartsAreEmpty) {
    const TestFolder folder;
    Program game(folder);
    VisitHome(game);
    game.server.Script(api::Online::GetOnlineRanking,
                       {.rankingDtoList = {{.name = "less", .average_top = 0.0099f},
                                           {.name = "<b>x</b>", .rate = 1432.5f, .average_top = 0.01f},
                                           {.name = "y", .rate = 1523.25f, .average_top = 1}},
                        .myRankingDto = {},
                        .pr = {}});
    game.Tap("ranking");
    game.Tap("トップ率");
    EXPECT_EQ(WordsOf(game, "rank1"), "1|<b>x</b>|1500|1.00<size=18>％</size>|");
    EXPECT_EQ(WordsOf(game, "rank2"), "2|y|1523.25|100.00<size=18>％</size>|");
    EXPECT_TRUE(game.Says("規定数まで\n<size=25>3回"));

    const ExpectedError refused("refused");
    game.server.Refuse(api::Online::GetOnlineRanking);
    // Changing the tab asks anew, and when that fails the rows of the earlier reply must not stay
    // under the new tab.
    game.Tap("すべて");
    EXPECT_TRUE(game.Says("ランキングの取得に失敗しました") && !game.Shows("rank1"));
}

TEST(Ranking, TabsSeasonsAndProfilesAskForWhatTheySay) {
    const TestFolder folder;
    Program game(folder);
    AddRival(game.server, server::League::TournamentHanchan, GoodSeason(), "甲");
    VisitTournament(game);
    game.Tap("hanchanRanking");
    // The steps build on each other. From 前回 (102) the mode button leads back to the current
    // season 103 and to everyone. Season 102 picked from the list lights 歴代, not 前回, although both
    // ask for the same. The last step changes the type from 6 to 8 by way of a profile.
    const struct {
        std::vector<const char*> touches;
        const char *asked, *lit;  // season, everyone, type, length; the tab
    } steps[] = {{{"平均順位"}, "103 1 6 1 ", "すべて"},
                 {{"rankingMode"}, "103 0 6 1 ", "規定数3回以上"},
                 {{"前回"}, "102 0 6 1 ", "前回"},
                 {{"rankingMode"}, "103 1 6 1 ", "すべて"},
                 {{"歴代", "season99"}, "99 0 6 1 ", "歴代"},
                 {{"歴代", "season102"}, "102 0 6 1 ", "歴代"},
                 {{"規定数3回以上", "rank1", "満貫回数", "移動する"}, "103 0 8 1 ", "規定数3回以上"}};
    for (const auto& step : steps) {
        for (const char* touch : step.touches) game.Tap(touch);
        EXPECT_EQ(Asked(game.server.Sent(TournamentRanking).back(), {"eventId", "currentAll", "type", "hanchan"}),
                  step.asked);
        for (const engine::Toggle* tab : game.stage.Scene().Need("rankingScreen").All<engine::Toggle>())
            EXPECT_EQ(bool(tab->on), tab->label == step.lit) << tab->label;
    }
    EXPECT_TRUE(game.Says("半荘戦 満貫回数") && !game.Shows("profile"));

    // Opens the list again on each call, so the position read is that of a newly opened list and
    // not one left standing.
    const auto seasons = [&]() -> engine::ScrollView& {
        game.Tap("歴代");
        return *game.stage.Scene().All<online::SeasonList>().front()->All<engine::ScrollView>().front();
    };
    seasons().ScrollTo({0, 500});
    game.Tap("前回");
    EXPECT_EQ(seasons().Position().y, 500);
    game.Tap("back");
    game.Tap("平均順位");
    EXPECT_EQ(seasons().Position().y, 500) << "in the next visit, too";
}

// The row from the season before brings the prize, and the one from the running season brings the
// mark on its mode.
TEST(Ranking, TheHomeHandsOutAPrizeAndAnEmptyOneClosesAgain) {
    const TestFolder folder;
    Program game(folder);
    AddRival(game.server, server::League::SanmaHanchan, GoodSeason(1), "すずめ", TestSeason - 1);
    AddRival(game.server, server::League::Tonpu, GoodSeason(1), "すずめ");
    VisitHome(game);
    const auto marked = [&game](data::GameType type) {
        return game.stage.Scene().Need(data::GetName(type)).Need("pickUp").Need("attention").IsActive();
    };
    EXPECT_TRUE(marked(data::GameType::Tonpu) && !marked(data::GameType::Hanchan)) << "only after enough games";
    ASSERT_TRUE(game.AwaitWords("三麻戦で1位に入賞しました！"));
    EXPECT_EQ(game.Coins(), 4500);

    // Announces a tournament prize although no tournament row was added, so the ranking is asked
    // once and its screen closes by itself.
    Amend(game.server, TournamentState, [](wire::GetsureiKaiJson& state) { state.HanchanData.lc = 1; });
    game.stage.Load(SceneName::Title);
    game.AwaitTitle();
    VisitTournament(game);
    game.Run(0.3);
    EXPECT_EQ(game.server.Sent(TournamentRanking).size(), 1u);
    EXPECT_FALSE(game.Shows("rankingScreen"));
}

TEST(Ranking, ASecondPrizeIsAnnouncedAlsoWhereThePickerLeadsToIt) {
    const TestFolder folder;
    Program game(folder);
    for (const auto league : {server::League::TournamentTonpu, server::League::TournamentHanchan})
        AddRival(game.server, league, GoodSeason(1), "すずめ", TestSeason - 1);
    // Three rivals with higher totals, 400'001 to 400'003, push the player down to the fourth
    // place announced below.
    for (const int ahead : {1, 2, 3}) {
        server::Totals better = GoodSeason(0, 400'000 + ahead);
        better.top = 6;
        better.rankSum = 15;
        AddRival(game.server, server::League::TournamentHanchan, better, "甲", TestSeason - 1);
    }
    VisitTournament(game);
    // Refers into the shared state, so lc is read after the prize has been handed out and not as
    // it was here.
    const wire::GetsureiKaiJsonData& half = *game.stage.Shared<online::Tournament>().Get(false);
    for (const char* step : {"受け取る", "閉じる", "back", "hanchanRanking"}) game.Tap(step);
    // The prize belongs to one ranking type, which the state names, so the tap goes there and not
    // to a fixed one.
    game.Tap(records::GetName(records::RankingType(half.lpt)));
    game.Tap("前回");
    EXPECT_TRUE(game.AwaitWords("半荘戦で4位に入賞しました！"));
    EXPECT_EQ(std::tuple(half.lc, game.Balance(wire::RewardType::HanchanTicket)), std::tuple(0, 3));
}

TEST(Ranking, AsksOnceForAMissingName) {
    const TestFolder folder;
    Program game(folder);
    int asked = 0;
    // Replaces the dialog before the visit and never gives a name, so the second table still lacks
    // one and could ask again.
    game.stage.Shared<ui::Shell>().openNameDialog = [&asked](const ui::NameRequest&) { asked++; };
    VisitTournament(game, "");
    game.Tap("tofuRanking");
    game.Tap("総合得点");
    game.Tap("前回");
    EXPECT_EQ(asked, 1);
}

TEST(Event, IsRankedOnceAVisitAndGoesWithItsTime) {
    const TestFolder folder;
    Program game(folder);
    // Places 1 and 2 and taking part have rewards. Third place has none, so it is missing from the
    // reward list, and its row shows no amount.
    const wire::MstEventDto event{.id = 7, .reward_number1 = 1000, .reward_number2 = 500, .reward_join = 50};
    Amend(game.server, api::Online::GetOnline,
          [&](wire::OnlineJson& reply) { reply.mstEventDto = {{event, event, 1h, 500}}; });
    game.server.Script(api::Event::GetRankingList,
                       {.ranking_list = {{.get_point = 9}, {.get_point = 8}, {.get_point = 7}},
                        .my_data = {{.get_point = 8, .ranking_number = 2}}});
    VisitHome(game);
    EXPECT_TRUE(game.Says("イベント参加報酬 【2位】"));
    game.Tap("受け取る");
    game.Tap("イベント");
    game.Tap("報酬");
    EXPECT_TRUE(game.Says("参加賞") && !game.Says("3位"));
    game.Tap("ランキング");
    game.Tap("close");
    game.Tap("ランキング");
    EXPECT_EQ(game.server.Sent(api::Event::GetRankingList).size(), 1u);
    EXPECT_EQ(WordsOf(game, "rank1") + WordsOf(game, "rank3"), "1|名無し|×1000|9|3|名無し|7|");
    EXPECT_TRUE(WordsOf(game, "userInfo").ends_with("2<size=16>位</size>|8|この順位の報酬|×500|"));
    // The event was sent with one hour left, and 3600 seconds use that up. Its button and the open
    // ranking both have to go.
    game.stage.clock.Miss(3600);
    game.Run(0.3);
    EXPECT_FALSE(game.Shows("イベント") || game.Shows("userInfo"));
}

}  // namespace
}  // namespace app
