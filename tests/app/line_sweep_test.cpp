// A day of play is repeated with the line failing, the game killed or its window closed as some request leaves. Whoever
// plays it presses again and starts the game anew, as a person would, and has in the end what a calm day brings.
//
// SWEEP="lost:17x3 closed:40" plays one such day and tells of each press and request: no connection comes about for
// request 17 and the two behind it, and the window is closed as request 40 leaves. LONG_TESTS plays hundreds of them.
#include <fmt/chrono.h>

#include <list>
#include <regex>
#include <sstream>

#include "app/account/backup.h"
#include "app/program.h"
#include "server/accounts.h"
#include "server/economy/wallet.h"
#include "table/flow/table_services.h"
#include "wire/tournament.h"

namespace app {
namespace {

using namespace std::chrono_literals;

enum Kind {
    Lost,       // no connection comes about
    Failing,    // the server does nothing, and answers with an error
    ReplyLost,  // it does its work, and no reply arrives
    Killed,     // the game, as the request leaves
    Closed,     // the window; the reply is on its way
    Hangs,      // the window, too; the reply never comes
    Kinds
};
constexpr std::string_view names[] = {"lost", "failing", "reply", "killed", "closed", "hangs"};

struct Fault {
    Kind kind = Lost;
    int request = 0;  // the first that it strikes, counted from the morning
    int length = 1;   // how many it strikes

    bool Strikes(int number) const { return number >= request && number < request + length; }
};

// What happens on one day.
using Plan = std::vector<Fault>;

std::string NameOf(const Plan& plan) {
    std::string name;
    for (const Fault& fault : plan)
        name += fmt::format("{}{}:{}{}", name.empty() ? "" : " ", names[fault.kind], fault.request,
                            fault.length > 1 ? fmt::format("x{}", fault.length) : "");
    return name;
}

Plan ReadPlan(const std::string& text) {
    Plan plan;
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        const std::size_t colon = word.find(':'), times = word.find('x');
        const auto name = std::ranges::find(names, std::string_view(word).substr(0, colon));
        if (name == std::end(names) || colon == word.npos) throw std::runtime_error("No such fault: " + word);
        plan.push_back({Kind(name - names), std::stoi(word.substr(colon + 1)),
                        times == word.npos ? 1 : std::stoi(word.substr(times + 1))});
    }
    return plan;
}

// What lasts, each under its name.
using Traces = std::map<std::string, std::string>;

// Traces that a fault may leave: at this request, or where a game ends before its time.
constexpr std::string_view anEnd = "an end";
struct Exception {
    const char* traces;  // a pattern
    std::string_view request;
};
constexpr Exception rightly[] = {
    // The next time that the game is left, they are made again. The last key has the time of the diary's.
    {"server's (backups|diaries)|kr5GPUGspZRjsxAVNC4ktNUYwYxrzNRe", api::Save::SetUserSave.path},
    {"server's diaries|kr5GPUGspZRjsxAVNC4ktNUYwYxrzNRe", api::Diary::SaveDiaryData.path},
    // The list is asked for at each start.
    {"AdManager.LastData", api::Ad::GetAdList.path},
    // Analytics count by the server's time.
    {"(play|day)_getsurei.*", api::User::NewLogin.path},
    // The first two entries of the diary, of the same day, may change places: one waits for the login.
    {"fSXBsdwW6XZ25jAi2ScCiqFZMkfNwWQp[12]", api::User::NewLogin.path},
    // Where the game was installed from is looked up once; here nobody has sent the player.
    {"fWufWGvjkfQmqc3XRWytbms3PxzBm9GY|H22WCdCpXHHTq9y8iqYv6RyyYwtVYqjp", anEnd},
    // A newcomer is asked how to play in the first run only.
    {"TutorialRecommend.*|DefaultSetting.*|GameBackGround.*|Orientation.*|SingleTapDahai.*", anEnd},
    // How far the list was scrolled as the player left it.
    {"OnlineHomeScroll.*", anEnd},
    // The replay channel is offered a hand once, and again where the game goes back to before its end.
    {"server's won_hands", api::TVPicup::InsertPaifu.path},
    {"server's won_hands", anEnd},
};

class Day {
public:
    Day(Plan faults, bool tellsAll) : plan(std::move(faults)), aloud(tellsAll) {
        server.sending = [this] { Strike(); };
    }

    Traces Play() {
        Morning();
        Matches();
        Purchases();
        OnlineHome();
        Evening();
        const std::string id = game->Id(), shown = Shown();
        game.reset();
        Traces traces = Saved();
        traces.merge(OnServer(id));
        traces["shown"] = shown;
        const std::regex own(R"(\d{4}/\d\d/\d\d \d+:\d\d:\d\d|\b1\d{9}(\d{9})?\b|[0-9a-f]{32,})");  // moments and ids
        for (auto& [name, value] : traces) value = std::regex_replace(value, own, "*");
        return traces;
    }
    const std::vector<net::Request>& Requests() const { return server.requests; }
    const std::map<std::string_view, int>& Presses() const { return presses; }
    int Strikes() const { return strikes; }
    bool IsRight(const std::string& trace) const {
        return std::ranges::any_of(rightly, [&](const Exception& exception) {
            return std::regex_match(trace, std::regex(exception.traces)) && struck.contains(exception.request);
        });
    }

private:
    // --- What happens ---

    // A request is about to leave.
    void Strike() {
        const net::Request& request = server.requests.back();
        const int number = int(server.requests.size()) - 1;
        std::set<Kind> now;
        for (const Fault& fault : plan)
            if (!killed && fault.Strikes(number)) now.insert(fault.kind);
        std::string told = fmt::format("{}", number);
        for (const Kind kind : now) told += fmt::format(" {}", names[kind]);
        Tell(told, request.Path());

        server.down = killed || now.contains(Lost);  // what still runs of a killed game reaches nobody
        server.failing = now.contains(Failing);
        server.lossy = now.contains(ReplyLost);
        if (now.empty()) return;
        strikes++;
        struck.emplace(request.Path());
        struckAt = server.Now();
        if (now.contains(Hangs) && !server.down && !server.failing) {
            server.Serve(request);
            server.silent = true;
        }
        if (now.contains(Killed)) Kill();
        if (*now.rbegin() < Killed) return;
        struck.emplace(anEnd);
        ended = true;
    }
    // The next game finds what lies on the disk at this moment.
    void Kill() {
        const std::string disk = disks.back() / "";
        std::filesystem::copy(disk, disks.emplace_back() / "", std::filesystem::copy_options::recursive);
        killed = true;
    }
    void StartGame() {
        if (game) game->killed = killed;
        game.reset();
        ended = killed = server.silent = false;
        game.emplace(disks.back(), Launch{.server = &server, .newcomer = true, .toTitle = false});
    }

    // --- What the player does ---

    void Morning() {
        Until("an account", {}, [this] { return !game->Id().empty(); });
        game->SpareChallenges();
        game->OnServer([](server::Call& call) { server::Grant(call, wire::RewardType::Coin, 1000); });
    }
    void Matches() {
        Until("the end of a match", {"再開する", "play"}, HasPlayed(1));
        Until("the title", {"toTitle"}, [this] { return Finds("records"); });
        for (const int matches : {2, 3})
            Until("the end of a tournament game",
                  {"再開する", "対局を始める", "月例会へ戻る", "tofuPlay", "tournament"}, HasPlayed(matches));
        Until("the title", {"月例会へ戻る", "back"}, [this] { return Finds("records"); });
    }
    // The first icon is a present.
    void Purchases() {
        Until("a present", {"受け取る", "選ぶ", "icon3", "iconShop", "shop"}, Wears(3));
        Until("a purchase", {"さっそく使う", "購入", "icon8", "iconShop", "shop"}, Wears(8));
        Until("the title", {"closeShop"}, [this] { return Finds("records"); });
    }
    void OnlineHome() {
        while (game->store.saveData.userName.Get().empty()) {
            Until("the field of the name", {"name", "online"}, [this] { return game->stage.Focus(); });
            game->stage.Press({engine::Key::SelectAll});
            game->stage.Text("すずめ");
            Until("a name", {"決定"}, [this] { return !Finds("決定"); });
        }
        Until("the online home", {"online"}, [this] { return Finds("play0"); });
        Until("the title", {"back"}, [this] { return Finds("records"); });
    }
    // What is still on its way arrives.
    void Evening() {
        const server::Time begins = server.Now();
        Until("the evening", {}, [&] { return server.Now() > std::max(begins, struckAt) + 150s; });
    }

    std::function<bool()> HasPlayed(int matches) {
        return [this, matches] { return int(game->store.history.GetAllData().size()) == matches; };
    }
    std::function<bool()> Wears(int icon) {
        return [this, icon] { return game->store.saveData.UserIcon() == icon; };
    }

    // Until it is there, presses the first of these that can be pressed, answers what has opened by itself, and plays.
    void Until(const char* what, const std::vector<std::string_view>& ways, const std::function<bool()>& reached) {
        while (true) {
            if (!game || ended) StartGame();
            if (IsCalm() && reached()) return;
            if (server.Now() > morning + 1h)
                throw std::runtime_error(fmt::format("The day does not get to {}. {}", what, Seen()));
            const std::string_view pressed = IsCalm() ? Press(ways) : "";
            if (!pressed.empty())
                presses[pressed]++;
            else if (!IsCalm() || Press(answers).empty())
                game->finger.Act();
            game->stage.Step(0.25);
        }
    }
    const std::vector<std::string_view> answers{"閉じる",   "close", "takeReward", "スキップ",
                                                "はじめる", "次へ",  "あとで",     "タイトルへ"};
    std::string_view Press(const std::vector<std::string_view>& ways) {
        if (game->Hand() && !game->Hand()->Shukyoku()) return "";
        // The same matches, whatever came before.
        game->stage.random = engine::Random(5);
        game->current.Services().matches = game->store.history.GetAllData().size();
        const auto way = std::ranges::find_if(ways, [this](std::string_view word) { return game->finger.Press(word); });
        if (way == ways.end()) return "";
        Tell("press", *way);
        for (int frame = 0; frame < 30 && !ended; frame++) game->stage.Step();
        return *way;
    }

    bool IsCalm() {
        const engine::Object* loading = game->stage.Lasting().Find("loading");
        return !(loading && loading->IsActive()) && !game->stage.Shared<engine::SceneChange>().IsRunning();
    }
    bool Finds(const char* word) { return sight::FindReachable(game->stage, word); }
    std::string Seen() {
        std::string seen = "The screen shows: ";
        for (const engine::Text* text : game->stage.Scene().All<engine::Text>())
            if (text->IsActive()) seen += text->text + "|";
        return seen;
    }
    void Tell(std::string_view what, std::string_view of) {
        if (aloud) fmt::print(stderr, "{:%T} {} {}\n", server.Now(), what, of);
    }

    // --- What it leaves ---

    std::string Shown() {
        return fmt::format("{} coins, {} pieces", game->Coins(),
                           game->Balance(wire::RewardType::TicketPiece).value_or(-1));
    }
    Traces Saved() {
        Traces traces;
        server::Database saved(disks.back() / "preferences.db");
        for (const auto& [key, value] : saved.Rows<std::string, std::string>("SELECT key, value FROM preferences"))
            traces[key] = value;
        return traces;
    }
    // The rows of that player, in each table that has such.
    Traces OnServer(const std::string& id) {
        Traces traces;
        server.As(id, [&traces](server::Call& call) {
            for (const auto& [table, columns] : call.database.Rows<std::string, std::string>(
                     "SELECT t.name, group_concat('quote(' || c.name || ')', ' || '','' || ') "
                     "FROM sqlite_schema t, pragma_table_info(t.name) c WHERE c.name <> 'player' "
                     "AND EXISTS(SELECT 1 FROM pragma_table_info(t.name) WHERE name = 'player') GROUP BY t.name"))
                traces["server's " + table] =
                    call.database
                        .Value<std::string>(fmt::format("SELECT group_concat({}, ' | ') FROM {} "
                                                        "WHERE player = ?",
                                                        columns, table),
                                            call.player)
                        .value_or("");
        });
        return traces;
    }

    const Plan plan;
    const bool aloud;
    TestServer server;
    const server::Time morning = server.Now();
    server::Time struckAt = morning;
    std::list<TestFolder> disks{1};
    bool ended = false, killed = false;  // the running game
    std::optional<Program> game;

    int strikes = 0;
    std::set<std::string, std::less<>> struck;  // requests
    std::map<std::string_view, int> presses;
};

// Errors that a failing line explains. All others still fail the test.
class LineErrors {
public:
    LineErrors() {
        before = engine::SetLogSink([this](engine::Level level, std::string_view line) {
            const auto holds = [line](const char* words) { return line.find(words) != line.npos; };
            const bool expected = level == engine::Level::Error && std::ranges::any_of(words, holds);
            if (!expected) before(level, line);
        });
    }
    ~LineErrors() { engine::SetLogSink(before); }
    LineErrors(const LineErrors&) = delete;

private:
    static constexpr const char* words[] = {"ResponseCode:0\n", "ResponseCode:500\n", "通信エラー", "通信失敗",
                                            "アナリティクス"};
    engine::LogSink before;
};

// Often close to each other: what the first one has left undone is still under way then.
Plan TwoFaults(engine::Random dice, int requests) {
    const auto fault = [&dice](int from, int to) {
        constexpr int lengths[] = {1, 1, 3, 12};
        const Kind kind = Kind(dice.Range(0, Kinds));
        return Fault{kind, dice.Range(from, to), kind < Killed ? lengths[dice.Range(0, 4)] : 1};
    };
    const Fault first = fault(0, requests);
    return {first, fault(first.request, dice.Range(0, 2) ? requests : first.request + 8)};
}

std::vector<Plan> Plans(int requests) {
    if (const char* one = std::getenv("SWEEP")) return {ReadPlan(one)};
    std::vector<Plan> all;
    for (int request = 0; request < requests; request++) {
        for (int kind = 0; kind < Kinds; kind++) all.push_back({{Kind(kind), request}});
        for (const int length : {3, 12}) all.push_back({{Lost, request, length}});
    }
    for (int day = 0; day < 400; day++) all.push_back(TwoFaults(engine::Random(5).Derive("day", day), requests));
    if (std::getenv("LONG_TESTS")) return all;
    std::vector<Plan> sample;
    for (std::size_t i = 0; i < all.size(); i += 113) sample.push_back(all[i]);
    return sample;
}

// Some values are long.
std::string Difference(const std::string& name, const std::string& is, const std::string& expected) {
    const std::size_t same = std::size_t(std::ranges::mismatch(is, expected).in1 - is.begin());
    const std::size_t from = same < 40 ? 0 : same - 40;
    return fmt::format("{} is {:.200}, not {:.200}\n", name, is.substr(from), expected.substr(from));
}

// Empty if the day ends like the calm one, and each further press has a fault that explains it.
std::string Compare(Day& day, const Day& calm, Traces expected) {
    std::string found;
    try {
        Traces traces = day.Play();
        for (const auto& [name, value] : traces) expected.try_emplace(name);
        for (const auto& [name, value] : expected)
            if (traces[name] != value && !day.IsRight(name)) found += Difference(name, traces[name], value);
    } catch (const std::exception& stuck) {
        return stuck.what();
    }
    for (const auto& [word, times] : day.Presses()) {
        const auto usual = calm.Presses().find(word);
        if (times > (usual == calm.Presses().end() ? 0 : usual->second) + day.Strikes())
            found += fmt::format("{} is pressed {} times\n", word, times);
    }
    return found;
}

// The days are shared out, to be played side by side.
constexpr std::size_t Shares = 4;
class LineSweep : public testing::TestWithParam<std::size_t> {};

TEST_P(LineSweep, ADayEndsTheSameWhateverFails) {
    Day calm({}, false);
    const Traces expected = calm.Play();
    const LineErrors failing;
    const std::vector<Plan> plans = Plans(int(calm.Requests().size()));
    int days = 0, traces = 0;
    for (std::size_t i = GetParam(); i < plans.size(); i += Shares, days++) {
        Day day(plans[i], std::getenv("SWEEP"));
        const std::string found = Compare(day, calm, expected);
        traces += !found.empty();
        EXPECT_TRUE(found.empty()) << "SWEEP=\"" << NameOf(plans[i]) << "\"\n" << found;
    }
    fmt::print("{} days; {} leave a trace\n", days, traces);
}
INSTANTIATE_TEST_SUITE_P(Share, LineSweep, testing::Range(std::size_t(0), Shares));

}  // namespace
}  // namespace app
