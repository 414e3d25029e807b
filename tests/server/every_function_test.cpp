#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>

#include "engine/files.h"
#include "net/configuration.h"
#include "net/http_transport.h"
#include "net/post.h"
#include "server/server.h"
#include "table/record/hand_text.h"
#include "wire/account.h"
#include "wire/battle_pass.h"
#include "wire/challenges.h"
#include "wire/diary.h"
#include "wire/general.h"
#include "wire/icons.h"
#include "wire/notices.h"
#include "wire/online_home.h"
#include "wire/online_user.h"
#include "wire/rankings.h"
#include "wire/replays.h"
#include "wire/tickets.h"
#include "wire/tournament.h"

namespace server {
namespace {

// The game's client and the server, with a real socket between them.
class Walk {
public:
    Walk() {
        stage.clock.SetNow(start);
        stage.Shared<net::Configuration>().url.mvc.domain = http.Address();
        stage.Shared<net::Client>().SetTransport(net::MakeHttpTransport());
        id = (*this)(api::User::Register).user.value().generateId;
    }

    template <class Record>
    Record operator()(api::Call<Record> call, net::Form form = {}) {
        form.emplace_back("generateId", id);
        std::optional<Record> answer;
        net::Post(stage, call, form, [&answer](auto reply) { answer = std::move(reply); });
        while (stage.Shared<net::Client>().ConnectNum() > 0) {
            http.Serve(std::chrono::milliseconds(1));
            stage.Step();
        }
        EXPECT_TRUE(answer) << call.path;
        visited.emplace(call.path);
        return wire::OrEmpty(answer);
    }

    static constexpr Time start = std::chrono::sys_days(std::chrono::year(2026) / 1 / 15) + std::chrono::minutes(5);
    Server server;
    std::set<std::string> visited;

private:
    HttpListener http{0, [this](auto path, auto body) { return server.Answer(path, body, stage.clock.Now()); }};
    engine::Stage stage;
    std::string id;
};

// The paths in the header that declares them: no list here could know of one that is added there.
std::set<std::string> AllFunctions() {
    const auto source = canonical(std::filesystem::path(engine::AssetFolder())).parent_path();
    std::ifstream header(source / "src/wire/api.h");
    std::set<std::string> paths;
    for (std::string text; std::getline(header, text, '"') && std::getline(header, text, '"');) paths.insert(text);
    return paths;
}

TEST(Server, AnswersEveryFunctionWithItsRecord) {
    const net::Form backup = {{"senseki", std::string(200'000, '+')},
                              {"getsureikai_senseki", ""},
                              {"senseki_10", ""},
                              {"settei", ""},
                              {"icon_record", ""},
                              {"daily_challenge", ""},
                              {"weekly_challenge", ""}};
    Walk walk;
    const net::Form ranking = {{"eventId", 103}, {"type", 14},   {"all", 1},      {"currentAll", 1},
                               {"pickUp", 0},    {"hanchan", 0}, {"isHanchan", 0}};
    walk(api::User::Register);
    walk(api::User::NewLogin);
    walk(api::User::UpdateDefaultSetting);
    walk(api::User::UpdateTutorialProgress);
    walk(api::InstallReferrer::Register);
    walk(api::General::GetGeneralList);
    walk(api::Incentive::GetIncentiveList);
    walk(api::History::InsertKyokuResultNewNew);
    walk(api::History::InsertFrontErrorHistory);
    walk(api::History::InsertDefectReport, {{"ver", "1"}, {"description", ""}, {"data", ""}});
    walk(api::History::InsertOfferSubscription);
    walk(api::History::InsertOfferBattlePass);
    walk(api::Save::SetUserSave, backup);
    walk(api::Save::GetUserSave);
    walk(api::Device::GetUserRestore);
    walk(api::Device::SetRestoreZero);
    walk(api::Device::CreateChangeCode);
    walk(api::Device::ExecuteDeviceChange, {{"name", "1"}, {"password", "2"}});
    walk(api::Icon::GetIconList);
    walk(api::Icon::BuyIcon, {{"mst_id", 2}, {"free", 1}});
    walk(api::Icon::SetIcon, {{"mst_id", 2}});
    walk(api::Degree::GetDegreeList);
    walk(api::Degree::BuyDegree, {{"mst_id", 2}});
    walk(api::Degree::SetDegree, {{"mst_id", 1}});
    walk(api::Diary::CreateDiaryData);
    walk(api::Diary::SaveDiaryData, {{"data", "diary"}});
    walk(api::Diary::GetSpecialRanking, {{"data", ""}});
    walk(api::News::GetNews);
    walk(api::Offerwall::AddPoint);
    walk.server.Run(std::vector<std::string_view>{"pass", "1"}, Walk::start);
    walk.server.Run(std::vector<std::string_view>{"grant", "1", "11", "20"}, Walk::start);
    const int reward = walk(api::BattlePass::GetSeasonData).battlePassRewardList.at(0).id;
    walk(api::BattlePass::GetReward, {{"reward_id", reward}, {"isVideo", 0}});
    walk(api::FeedBack::Send);
    walk(api::TVPicup::GetPaifuPicUp, {{"tableIndex", 1}});
    walk(api::TVPicup::InsertTvWatchHistory);
    walk(api::TVPicup::InsertPaifu, {{"data", SomeHand().GetStringFormat(true)},
                                     {"ver", "3.0.0"},
                                     {"description", " "},
                                     {"han", 1},
                                     {"point", 1000},
                                     {"manganType", 0},
                                     {"filterYaku", "1"}});
    const int season = walk(api::TVGetsureiKai::GetGetsureiKai, {{"home", 1}}).TofuData.eventId;
    walk(api::TVGetsureiKai::SetGetsureiKaiRank,
         {{"eventId", season}, {"hanchan", 0}, {"startKyoku", 1}, {"useTicket", 0}});
    walk(api::TVGetsureiKai::GetUserGetsureiKai, {{"userId", -1}, {"eventId", season}, {"hanchan", 0}});
    walk(api::TVGetsureiKai::GetGetsureiKaiRankingFromEventIdAndType, ranking);
    walk(api::TVGetsureiKai::UpdateUserName, {{"name", "すずめ"}});
    walk.server.Run(std::vector<std::string_view>{"grant", "1", "1", "10"}, {});
    walk(api::TVGetsureiKai::ConvertTicket, {{"hanchan", 0}, {"convertNum", 1}});
    walk(api::TVGetsureiKai::DebugCheckRankIn, ranking);
    walk(api::TVGetsureiKai::DebugRankingBugCheck, ranking);
    walk(api::TVGetsureiKai::DebugGetRankingData, ranking);
    walk(api::TVGetsureiKai::DebugGetSeasonRanking, ranking);
    walk(api::Ticket::GetMstTicket);
    walk(api::Ticket::GetTicket, {{"video", 0}, {"rank", 1}, {"hanchan", 1}});
    walk(api::Ticket::GetDailyVideoCoin);
    walk(api::Coin::GetLoginBonus);
    walk(api::Online::GetOnline);
    walk(api::Online::GetUserOnline, {{"userId", -1}, {"hanchan", 0}});
    walk(api::Online::GetOnlineUser);
    walk(api::Online::GetOnlineRanking, ranking);
    walk(api::Online::GetManagerList);
    walk(api::Online::GetOnlineBattlePassRanking, {{"eventId", season}, {"type", 5}, {"hanchan", "Tonpu"}});
    walk(api::Online::GetOnlineBattlePassRankingFirst, {{"eventId", season}, {"hanchan", 2}});
    walk(api::Online::GetLegalText);
    walk(api::Online::SetMailAddress);
    walk(api::Online::GetPaifu);
    walk(api::Online::GetOnlineRecord);
    walk(api::Event::GetRankingList);
    walk(api::DailyChallenge::GetDailyChallengeBattlePass);
    walk(api::DailyChallenge::ExchangeBattlePass, {{"c_no", 1}, {"use_video", 0}});
    walk(api::DailyChallenge::ClearBattlePass, {{"c_no", 1}});
    walk(api::DailyChallenge::GetWeeklyChallenge);
    walk(api::DailyChallenge::ClearWeekly, {{"c_no", 1}});
    walk(api::Ad::GetAdList);
    walk(api::Ad::InsertAdvertisingId);
    walk(api::User::UpdateUserDeleteRequest);
    std::vector<std::string> notCalled;
    std::ranges::set_symmetric_difference(AllFunctions(), walk.visited, std::back_inserter(notCalled));
    EXPECT_EQ(notCalled, std::vector<std::string>());
}

}  // namespace
}  // namespace server
