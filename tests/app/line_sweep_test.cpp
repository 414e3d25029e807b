// A day of play is repeated with the line failing at each request in turn. Whoever plays it may press again, but never
// starts the game anew, and has in the end what a day without a failure brings.
//
// SWEEP=lost:17 plays one such day and tells of each press; LONG_TESTS plays all of them.
#include <fmt/format.h>

#include "app/account/backup.h"
#include "app/online_visit.h"
#include "economy/wallet.h"
#include "server/accounts.h"
#include "server/economy/wallet.h"
#include "wire/tournament.h"

namespace app {
namespace {

enum Kind { Lost, ReplyLost, DozenRefused, Kinds };
constexpr const char* names[] = {"lost", "reply", "dozen"};

struct Fault {
    Kind kind = Lost;
    int request = -1;  // none

    std::string Name() const { return fmt::format("{}:{}", names[kind], request); }
    bool Strikes(int number) const {
        return request >= 0 && number >= request && number < request + (kind == DozenRefused ? 12 : 1);
    }
};

// What lasts, each under its name.
using Traces = std::map<std::string, std::string>;

// A trace that a failure of this request may leave.
struct Exception {
    std::string_view trace, request;
};
constexpr Exception rightly[] = {
    // The next time that the game is left, it is made again.
    {"server's backup", api::Save::SetUserSave.path},
};

class Day {
public:
    Day(const Fault& strikes, bool tellsAll) : fault(strikes), aloud(tellsAll) {
        server.sending = [this] {
            const bool fails = fault.Strikes(int(server.requests.size()) - 1);
            server.down = fails && fault.kind != ReplyLost;
            server.lossy = fails && fault.kind == ReplyLost;
            if (fails) failed.emplace(server.requests.back().Path());
        };
    }

    Traces Play() {
        game.emplace(folder, Launch{.server = &server, .newcomer = true});
        Begin();
        LocalMatch();
        TournamentGame();
        Purchase();
        OnlineHome();
        game->Run(150);  // what is still on its way arrives
        Traces traces = OfGame();
        const std::string id = game->Id();
        game.reset();
        traces.merge(OfServer(id));
        return traces;
    }
    const std::vector<net::Request>& Requests() const { return server.requests; }
    bool IsRight(const std::string& trace) const {
        return std::ranges::any_of(rightly, [&](const Exception& exception) {
            return exception.trace == trace && failed.contains(exception.request);
        });
    }

private:
    void Begin() {
        Need(game->Await([this] { return !game->Id().empty(); }), "an account");
        game->SpareChallenges();
        game->OnServer([](server::Call& call) { server::Grant(call, wire::RewardType::Coin, 1000); });
        // A server that stays away is asked seldom: a dozen requests can take minutes.
        const auto greets = [this] { return game->AwaitWords("麻雀嵐雀へようこそ"); };
        Need(greets() || greets(), "the lessons");
        Press("スキップ", [this] { return game->Shows("defaultSetting"); });
        Press("はじめる", [this] { return !game->Shows("defaultSetting"); }, {"次へ"});
        Press("play", [this] { return game->Hand() != nullptr; });
    }
    void LocalMatch() {
        Await("toTitle");
        BackToTitle("toTitle");
    }
    void TournamentGame() {
        Press("tournament", [this] { return Stands(SceneName::GetsureiKai) && Finds("tofuPlay"); });
        Press("tofuPlay", [this] { return game->Hand() != nullptr; }, {"tournament"});
        Await("月例会へ戻る");
        Press("月例会へ戻る", [this] { return Stands(SceneName::GetsureiKai); });
        BackToTitle("back");
    }
    // The first icon is a present.
    void Purchase() {
        const auto wears = [this](int icon) {
            return [this, icon] { return game->store.saveData.UserIcon() == icon; };
        };
        Press("受け取る", wears(3), {"shop", "iconShop", "icon3", "選ぶ"});
        Press("さっそく使う", wears(8), {"shop", "iconShop", "icon8", "購入"});
        Press("closeShop", [this] { return !game->Shows("shopWindow"); });
    }
    void OnlineHome() {
        Press("name", [this] { return game->stage.Focus() != nullptr; }, {"online"});
        game->stage.Text("すずめ");
        Press("決定", [this] { return !game->store.saveData.userName.Get().empty(); });
        Press("online", [this] { return Stands(SceneName::OnlineHome) && Finds("play0"); });
        BackToTitle("back");
    }

    Traces OfGame() {
        Traces traces;
        for (const net::Field& field : BackupSet(game->store)) traces["game " + field.name] = field.value;
        for (data::DiaryRecord record : game->store.diary.AllData()) {
            record.insertDatetime = data::UnsetDateTime;
            record.id = 0;
            traces["diary"] += record.ToSaveString() + "\n";
        }
        const data::SaveData& saved = game->store.saveData;
        traces["shown"] =
            fmt::format("{} coins, icon {}, {} pieces", saved.Coin(), saved.UserIcon(),
                        economy::WalletOf(game->stage.Lasting()).Balance(wire::RewardType::TicketPiece).value_or(-1));
        return traces;
    }
    Traces OfServer(const std::string& id) {
        Traces traces;
        server.As(id, [&](server::Call& call) {
            for (const auto& [name, query] : std::map<std::string, std::string>{
                     {"coins", "SELECT coins FROM coins"},
                     {"pieces", "SELECT group_concat(type || ':' || amount) FROM balances"},
                     {"tickets", "SELECT group_concat(tofu || ':' || tickets) FROM tickets"},
                     {"icons", "SELECT group_concat(type || ':' || id) FROM owned"},
                     {"worn", "SELECT group_concat(type || ':' || id) FROM worn"},
                     {"tournament",
                      "SELECT games || ' games, ranks ' || rank_sum || ', points ' || tensu || ', won ' || hora "
                      "|| ', dealt in ' || hoju FROM totals"},
                     {"free plays", "SELECT group_concat(league || ':' || free_plays_used) FROM entrants"},
                     {"backup", "SELECT senseki || getsureikai_senseki || icon_record FROM backups"}})
                traces["server's " + name] = call.database.Value<std::string>(query).value_or("");
        });
        return traces;
    }

    // Until it is there, presses what leads on: the word itself, or else what has to be done before. What opens by
    // itself is closed. Where one request fails, the second press must do.
    void Press(const char* word, const std::function<bool()>& reached, std::vector<const char*> before = {}) {
        for (int tries = 0, presses = 0;; tries++) {
            if (game->Await([&] { return reached() || IsCalm(); }) && reached()) return;
            Need(tries < 60 && (presses < 2 || fault.kind == DozenRefused), word);
            bool pressed = Touch(word);
            presses += pressed;
            for (std::size_t i = before.size(); !pressed && i > 0; i--) pressed = Touch(before[i - 1]);
            for (const char* way : {"閉じる", "close", "takeReward", "あとで", "タイトルへ"})
                pressed = pressed || Touch(way);
            game->Run(0.5);
        }
    }
    bool Touch(const char* word) {
        game->stage.random = engine::Random(5);  // the same matches, whatever came before
        if (!game->finger.Press(word)) return false;
        if (aloud) fmt::print(stderr, "{:.1f} {}\n", game->stage.clock.Real(), word);
        return true;
    }
    void Await(const char* shown) {
        for (int frame = 0; !game->Shows(shown) && !Finds(shown); frame++) {
            Need(frame < 36'000, shown);
            game->finger.Act();
            game->stage.Step(0.1);
        }
    }
    void BackToTitle(const char* way) {
        Press(way, [this] { return Stands(SceneName::Title); });
        Press("records", [this] { return Finds("records"); });
    }
    bool IsCalm() {
        const engine::Object* loading = game->stage.Lasting().Find("loading");
        return !(loading && loading->IsActive()) && !game->stage.Shared<engine::SceneChange>().IsRunning();
    }
    bool Stands(SceneName scene) { return game->stage.CurrentScene() == scene && IsCalm(); }
    bool Finds(const char* word) { return sight::FindReachable(game->stage, word); }
    void Need(bool reached, const std::string& what) {
        if (reached) return;
        std::string seen;
        for (const engine::Text* text : game->stage.Scene().All<engine::Text>())
            if (text->IsActive()) seen += text->text + "|";
        throw std::runtime_error("The day does not get to " + what + ". The screen shows: " + seen);
    }

    Fault fault;
    bool aloud;
    TestFolder folder;
    TestServer server;
    std::set<std::string, std::less<>> failed;
    std::optional<Program> game;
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
    static constexpr const char* words[] = {"ResponseCode:0\n", "通信エラー", "通信失敗", "アナリティクス"};
    engine::LogSink before;
};

std::vector<Fault> Faults(int requests) {
    if (const char* one = std::getenv("SWEEP")) {
        const std::string_view wanted(one);
        for (int kind = 0; kind < Kinds; kind++)
            if (wanted.starts_with(names[kind])) return {{Kind(kind), std::atoi(one + wanted.find(':') + 1)}};
    }
    std::vector<Fault> all;
    for (int request = 0; request < requests; request++)
        for (int kind = 0; kind < Kinds; kind++) all.push_back({Kind(kind), request});
    if (std::getenv("LONG_TESTS")) return all;
    std::vector<Fault> sample;
    for (std::size_t i = 0; i < all.size(); i += 29) sample.push_back(all[i]);
    return sample;
}

// Empty if the day ends as it should.
std::string Compare(Day& day, const Traces& expected) {
    std::string found;
    try {
        for (const auto& [name, value] : day.Play())
            if (value != expected.at(name) && !day.IsRight(name))
                found += fmt::format("{} is {}, not {}\n", name, value, expected.at(name));
    } catch (const std::exception& stuck) {
        found = stuck.what();
    }
    return found;
}

TEST(LineSweep, ADayEndsTheSameWhicheverRequestFails) {
    Day undisturbed({}, false);
    const Traces expected = undisturbed.Play();
    const LineErrors failing;
    const std::vector<Fault> faults = Faults(int(undisturbed.Requests().size()));
    int traces = 0;
    for (const Fault& fault : faults) {
        Day day(fault, std::getenv("SWEEP"));
        const std::string found = Compare(day, expected);
        traces += !found.empty();
        EXPECT_TRUE(found.empty()) << "SWEEP=" << fault.Name() << " "
                                   << undisturbed.Requests().at(std::size_t(fault.request)).Path() << "\n"
                                   << found;
    }
    fmt::print("{} faults; {} days leave a trace\n", faults.size(), traces);
}

}  // namespace
}  // namespace app
