#include <filesystem>
#include <fstream>
#include <thread>

#include "app/program.h"
#include "engine/links.h"
#include "net/http_transport.h"
#include "net/socket_peer.h"
#include "services/ads.h"
#include "services/prompts/prompt_clip.h"
#include "services/prompts/review_dialogs.h"
#include "support/clip.h"
#include "support/expected_error.h"
#include "ui/dialog.h"
#include "ui/orientation.h"
#include "ui/scenes.h"
#include "wire/general.h"
#include "wire/notices.h"
#include "wire/spots.h"

namespace app {
namespace {

using wire::AdSpot;
using wire::AdType;
using Links = std::vector<std::string>;

const std::string storePage = "https://store.test/game";

void StartMatch(Program& game) {
    game.store.settings.SetKey(rules::SettingType::BattleType, 0);
    game.current.state.Initialize(game.store, game.stage.random);
    game.current.state.playerPoint.assign(4, 25000);
    game.stage.Load(ui::SceneName::Game);
    game.stage.Step();
}

// Its last hand only.
void StartShortMatch(Program& game) {
    StartMatch(game);
    game.current.state.kyoku = 4;
}

void PlayToSettlement(Program& game) {
    ASSERT_TRUE(game.Until([&] { return game.Shows("settlement"); }));
    game.Run(2);
}

std::size_t OpenDialogs(Program& game) { return game.stage.Scene().All<ui::Dialog>().size(); }
bool Muted(Program& game) { return game.stage.Shared<ui::SoundManager>().Music().IsMuted(); }
const Links& OpenedLinks(Program& game) { return game.stage.Shared<engine::Links>().Opened(); }

struct WithAdverts : testing::TestWithParam<std::tuple<AdType, bool>> {};
INSTANTIATE_TEST_SUITE_P(, WithAdverts,
                         testing::Combine(testing::Values(AdType::NetworkA, AdType::NetworkB), testing::Bool()));

TEST_P(WithAdverts, AMatchPlaysToItsEnd) {
    const auto [network, portrait] = GetParam();
    TestServer server;
    wire::AdJson list;
    for (const AdSpot spot : {AdSpot::Banner, AdSpot::Interstitial})
        list.adList.push_back({.spot = int(spot), .type = int(network), .active = true, .percent = 100});
    server.Script(api::Ad::GetAdList, list);
    const TestFolder folder;
    Program game(folder, {.portrait = portrait, .server = &server});
    game.store.saveData.adInfoTofu.startIndex = 3;
    game.stage.Shared<net::Configuration>().hitHost = "http://hits.test";
    const ExpectedError refusedHits("/collect");
    StartMatch(game);
    game.current.state.kyoku = 3;

    int interstitials = 0;
    bool banner = false;
    ASSERT_TRUE(game.Until([&] {
        const bool shown = game.stage.headroom > 0;
        banner |= shown;
        if (game.Shows("pointChange")) EXPECT_EQ(shown, portrait || !game.Hand()->Result().winners.empty());
        if (game.stage.Lasting().Find("advert")) {
            interstitials++;
            EXPECT_TRUE(game.Hand()->KyokuEnd() && Muted(game));
            game.Tap("close");
        }
        return game.Shows("settlement");
    }));
    EXPECT_EQ(interstitials, 2);
    EXPECT_TRUE(banner);
    EXPECT_FALSE(Muted(game) || game.stage.Shared<ui::DeviceOrientationDetector>().ForceStop());
    const auto isHit = [](const net::Request& request) { return request.url.ends_with("&cd=NormalGame"); };
    EXPECT_EQ(std::ranges::count_if(server.requests, isHit), game.current.state.kyokuBattleCount);
}

TEST(ByDefault, FiveStartsAndFiveMatchesShowNothingAndAskNobodyElse) {
    TestServer server;
    const TestFolder folder;
    for (int start = 0; start < 5; start++) {
        Program game(folder, {.portrait = start % 2 == 0, .server = &server});
        game.Run(8);
        EXPECT_EQ(OpenDialogs(game), 0u);
        EXPECT_FALSE(game.stage.Shared<services::Ads>().CanShowVideos());
        StartShortMatch(game);
        ASSERT_TRUE(game.Until([&] { return game.Shows("settlement") || game.stage.Lasting().Find("advert"); }));
        game.Run(3);
        game.Tap("takeReward");
        EXPECT_EQ(OpenDialogs(game), 1u) << "the settlement";
        EXPECT_FALSE(game.Says("模擬広告"));
    }
    for (const net::Request& request : server.requests) EXPECT_TRUE(request.url.starts_with("http://server.test/"));
    EXPECT_EQ(server.Sent(api::InstallReferrer::Register).size(), 1u);
    EXPECT_TRUE(server.Sent(api::Ad::InsertAdvertisingId).empty());
}

TEST(WithTheServersOption, ThereAreBannersVideosAndAPromptAtTheThirdStart) {
    TestServer server(server::Database::InMemory, {.adverts = true});
    const TestFolder folder;
    for (const bool prompts : {false, false, true}) {
        Program game(folder, {.portrait = true, .server = &server});
        game.Run(8);
        EXPECT_TRUE(game.Says("模擬広告") && game.stage.Shared<services::Ads>().CanShowVideos());
        ASSERT_EQ(game.Says("お知らせの見本"), prompts);
        if (prompts) game.Tap("見てみる");
        EXPECT_EQ(OpenedLinks(game).size(), prompts ? 1u : 0u);
    }
}

TEST(VideoPrompt, ItsClipIsFetchedOverLoopbackAndPlaysUnlessItIsDamaged) {
    const ExpectedError damaged("再生できない動画です。");
    for (const bool sound : {true, false}) {
        const TestFolder folder;
        ASSERT_TRUE(MakeClip(folder / "made.webm"));
        if (!sound) std::filesystem::resize_file(folder / "made.webm", 100);
        std::ifstream made(folder / "made.webm");
        const std::string bytes(std::istreambuf_iterator<char>(made), {});
        net::SocketPeer host;
        host.Serve("\r\n\r\n",
                   "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(bytes.size()) + "\r\n\r\n" + bytes);

        TestServer server;
        const std::string link = "http://127.0.0.1:" + host.Port() + "/clips/new.webm";
        const wire::IncentiveDto prompt{.spot = int(wire::PromptSpot::SettlementVideo),
                                        .active = true,
                                        .textOk = "もっと見る",
                                        .url = "https://more.test/",
                                        .video_url = link};
        server.Script(api::Incentive::GetIncentiveList, {.incentiveList = {prompt}});
        server.Intercept(api::Call<>{"/clips/new.webm"}, [](const net::Request& request) {
            std::optional<net::Response> answer;
            const auto socket = net::MakeHttpTransport();
            socket->Send(request, [&](net::Response response) { answer = response; });
            for (; !answer; std::this_thread::yield()) socket->Poll();
            return *answer;
        });
        Program game(folder, {.server = &server});
        StartShortMatch(game);
        auto& clip = game.stage.Shared<services::PromptClip>();
        ASSERT_TRUE(game.Until([&] { return clip.IsLoading(); }));
        while (clip.IsLoading()) game.stage.Step(0);
        ASSERT_TRUE(game.Until([&] { return game.Shows("settlement"); }));

        const bool played = game.Await([&] {
            game.finger.Press("takeReward");
            return game.Says("もっと見る");
        });
        ASSERT_EQ(played, sound);
        EXPECT_EQ(std::filesystem::exists(folder / "cache/new.webm"), sound);
        if (!sound) continue;
        EXPECT_TRUE(Muted(game));
        while (Muted(game)) game.stage.Step(0);  // the clip plays to its end
        game.Tap("もっと見る");
        EXPECT_EQ(OpenedLinks(game), Links{"https://more.test/"});
    }
}

Launch WithStorePage(TestServer& server) {
    return {.server = &server,
            .prepare = [](engine::Stage& stage) { stage.Shared<net::Configuration>().storePage = storePage; }};
}

TEST(TheQuestion, ComesAfterTheThirdMatchAndTakesNoForAnAnswer) {
    TestServer server;
    const TestFolder folder;
    Program game(folder, WithStorePage(server));
    game.store.saveData.appRateCount = 2;
    StartShortMatch(game);
    PlayToSettlement(game);
    game.Tap("あんまり");
    game.Tap("送信する");
    EXPECT_TRUE(server.Sent(api::FeedBack::Send).empty());
    game.finger.Touch(game.stage.Scene().All<engine::InputField>().at(0));
    game.stage.Text("音が");
    game.stage.Press({engine::Key::Enter});
    game.stage.Text("大きい");
    game.Tap("送信する");
    EXPECT_EQ(server.Sent(api::FeedBack::Send).at(0).at(2), net::Field("comment", "音が\n大きい"));
    game.Tap("閉じる");
    game.Tap("takeReward");
    EXPECT_EQ(OpenDialogs(game), 1u) << "the settlement";

    services::OpenQuestion(game.current);
    game.Tap("はい");
    game.Tap("あとで");
    EXPECT_EQ(game.store.saveData.appRateCount, 0);
    EXPECT_EQ(OpenedLinks(game), Links());
}

TEST(TheTitlesRequest, ComesEveryThirdVisitUntilItIsAnswered) {
    for (const std::string answer : {"応援する", "しない"}) {
        TestServer server;
        const TestFolder folder;
        Program game(folder, WithStorePage(server));
        for (int visit = 1; visit <= 9; visit++) {
            game.Run(1);
            ASSERT_EQ(game.Says("レビューのお願い"), visit == 3 || visit == 6) << visit;
            if (visit == 3 || visit == 6) game.Tap(visit == 3 ? "あとで" : answer);
            game.stage.Load(ui::SceneName::Title);
        }
        EXPECT_EQ(OpenedLinks(game), answer == "しない" ? Links() : Links{storePage});
    }
}

TEST(TheUpdatePrompt, StaysWhileTheStoreOpensAndCanBeClosedUnlessItIsForced) {
    for (const int forced : {0, 1}) {
        TestServer server;
        server.Script(
            api::General::GetGeneralList,
            {.generalList = {{.id = 1, .int1 = 1, .int4 = forced, .string1 = "100.0", .string2 = "新版です"}}});
        const TestFolder folder;
        Program game(folder, WithStorePage(server));
        game.Tap("ストアを開く");
        EXPECT_EQ(OpenedLinks(game), Links{storePage});
        EXPECT_TRUE(game.Says("新版です"));
        EXPECT_EQ(game.finger.Press("閉じる"), !forced);
    }
}

}  // namespace
}  // namespace app
