#include "net/outbox.h"

#include <gtest/gtest.h>

#include "data/save_data.h"
#include "engine/stage.h"
#include "net/post.h"
#include "support/folder.h"
#include "support/log_lines.h"
#include "wire/account.h"

namespace net {
namespace {

constexpr api::Call<wire::RestoreJson> First{"/first"}, Second{"/second"};

// A game over a store on disk. A crash leaves what has been synced.
struct Game {
    explicit Game(const TestFolder& folder) : stage(engine::OpenPreferences(folder / "store").preferences) {
        data::SaveData(*stage.preferences).generateId = "me";
        stage.Shared<Client>().SetTransport([this](const Request& request) {
            if (request.Path() == "/other") return Response{.body = wire::Encode(wire::MessagePackObjectBase())};
            sent += std::string(request.Path()) + "?" + EncodeForm(request.form) + " ";
            const auto own = answers.find(request.Path());
            return own == answers.end() ? answer : own->second;
        });
        outbox.OnReply(outbox, First, [this](const wire::RestoreJson& reply) { heard += reply.restore; });
    }
    void Run() {
        for (int frame = 0; frame < 9; frame++) stage.Step();
    }
    // Another call succeeds.
    std::string SentNext() {
        sent.clear();
        net::Post(stage, api::Call<>{"/other"});
        Run();
        return sent;
    }

    engine::Stage stage;
    Response answer{.body = wire::Encode(wire::RestoreJson{.restore = 7})};
    std::map<std::string_view, Response> answers;
    std::string sent;
    int heard = 0;
    Outbox& outbox = stage.Shared<Outbox>();
};

struct Outboxes : testing::Test {
    LogLines log;
    TestFolder folder;
};

TEST_F(Outboxes, RepeatWhatTheServerMayNotHaveTaken) {
    const Response good{.body = wire::Encode(wire::RestoreJson{.restore = 7})};
    const struct {
        const char* name;
        Response answer;
        bool repeats;
    } cases[] = {{"success", good, false},
                 {"refused for good", {.body = wire::Encode(wire::RestoreJson{.error = "no"})}, false},
                 {"unknown player", {.body = wire::Encode(wire::RestoreJson{.error = wire::UnknownPlayer})}, true},
                 {"server in trouble", {.status = 500}, true},
                 {"reply cut off", {.body = good.body.substr(0, 1)}, true},
                 {"no reply", {.status = 0, .error = "reset"}, true}};
    for (const auto& one : cases)
        for (const bool restarts : {false, true}) {
            SCOPED_TRACE(one.name + std::to_string(restarts));
            const TestFolder own;
            std::optional<Game> game(std::in_place, own);
            game->answer = one.answer;
            game->outbox.Post(First, {{"a", "1 &"}});
            game->Run();
            EXPECT_EQ(game->sent, "/first?a=1+%26 ");
            if (restarts) game.emplace(own);
            game->answer = good;
            EXPECT_EQ(game->SentNext(), one.repeats ? "/first?a=1+%26 " : "");
            EXPECT_EQ(game->heard, one.repeats || (one.answer.body == good.body && !restarts) ? 7 : 0);
            EXPECT_EQ(game->SentNext(), "");
        }
}

TEST_F(Outboxes, KeepTheOrderAndLetNoneBlockTheOthersForEver) {
    std::optional<Game> game(std::in_place, folder);
    game->answer = {.status = 0, .error = "refused"};
    game->outbox.Post(First, {{"n", 1}});
    game->outbox.Post(Second, {{"n", 2}});
    game->outbox.Post(First, {{"n", 3}});
    game->Run();
    EXPECT_EQ(game->sent, "/first?n=1 ") << "the others would fare no better";
    game.emplace(folder);
    game->answer = {.status = 500};
    game->answers[Second.path] = {.body = wire::Encode(wire::RestoreJson())};
    EXPECT_EQ(game->SentNext(), "/first?n=1 /second?n=2 /first?n=3 ");
    EXPECT_EQ(game->SentNext(), "/first?n=1 /first?n=3 ");
}

TEST_F(Outboxes, SendNothingThatACrashWouldTakeBack) {
    const TestFolder afterCrash;
    Game game(folder);
    game.stage.Shared<Client>().SetTransport([&](const Request&) {
        for (const char* file : {"store", "store-wal"}) std::filesystem::copy_file(folder / file, afterCrash / file);
        return Response{.body = wire::Encode(wire::RestoreJson())};
    });
    game.outbox.Post(First, {});
    game.Run();
    EXPECT_EQ(Game(afterCrash).SentNext(), "/first? ");
}

engine::Routine Ask(Outbox& outbox, std::string& said) {
    said += co_await outbox.Deliver(First) ? "through " : "waits ";
}

TEST_F(Outboxes, TellWhetherAllOfAKindIsThrough) {
    Game game(folder);
    std::string said;
    const auto ask = [&] {
        game.stage.Scene().Start(Ask(game.outbox, said));
        game.Run();
    };
    game.outbox.Post(Second, {});
    ask();
    game.answer = {.status = 500};
    game.outbox.Post(Second, {});
    game.outbox.Post(First, {});
    ask();
    game.answer = {.status = 0, .error = "reset"};
    ask();
    game.answer = {.body = wire::Encode(wire::RestoreJson())};
    ask();
    EXPECT_EQ(said, "through through waits through ") << "only a lost line makes anybody wait";
}

TEST_F(Outboxes, GiveUpWhatTheServerCannotAnswerForDays) {
    Game game(folder);
    game.answer = {.status = 500};
    game.outbox.Post(First, {});
    game.Run();
    engine::Clock& clock = game.stage.clock;
    int days = 0;
    for (; days < 9 && !(game.SentNext() + game.SentNext()).empty(); days++)
        clock.SetNow(clock.Now() + std::chrono::days(days == 0 ? 365 : 1));  // it may also have been wrong
    EXPECT_EQ(days, 5);
    EXPECT_TRUE(log.Holds("given up"));
}

TEST_F(Outboxes, WaitForANewcomersId) {
    Game game(folder);
    data::SaveData saved(*game.stage.preferences);
    saved.generateId = "";
    game.outbox.Post(First, {{"generate_id", ""}, {"generateId", "of another server"}});
    EXPECT_EQ(game.SentNext(), "");
    saved.generateId = "new";
    EXPECT_EQ(game.SentNext(), "/first?generate_id=new&generateId=new ");
}

}  // namespace
}  // namespace net
