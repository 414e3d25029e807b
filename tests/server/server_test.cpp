/*
 * Drives the server through the game's client and through raw forms, and its database through
 * files that are outdated, too new, unreadable or on a failing disk. A Device registers when it is
 * made and keeps the id that Say puts into each later request. Setting ahead moves the server's
 * clock, and calling real.Start again repeats the work of a start, such as deleting accounts and
 * old hands. The variable failingDisk is shared by all tests, so whoever sets it must clear it
 * before using the disk normally again.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>

#include <fstream>
#include <regex>

#include "engine/files.h"
#include "net/post.h"
#include "rules/names.h"
#include "server/calendar.h"
#include "server/feature.h"
#include "support/expected_error.h"
#include "support/failing_disk.h"
#include "support/folder.h"
#include "support/full_disk.h"
#include "support/test_server.h"
#include "wire/account.h"
#include "wire/online_home.h"

namespace server {
namespace {

using namespace std::chrono;

// The game's own client, and nothing else of the game.
class Device {
public:
    // Connecting comes first, because registering is itself a request. It uses Ask and not Say, as
    // there is no id to send yet.
    explicit Device(TestServer& server) {
        server.Connect(stage);
        id = Ask(api::User::Register, {})->user->generateId;
    }
    template <class Record>
    std::optional<Record> Ask(api::Call<Record> call, net::Form form) {
        // Stays empty if no reply is handed over. The callback writes into this local variable, so
        // the loop must run until no connection is open.
        std::optional<Record> answer;
        net::Post(stage, call, std::move(form), [&answer](auto reply) { answer = std::move(reply); });
        while (stage.Shared<net::Client>().ConnectNum() > 0) stage.Step();
        return answer;
    }
    template <class Record>
    std::optional<Record> Say(api::Call<Record> call, net::Form form = {}) {
        form.insert(form.begin(), {"generate_id", id});
        return Ask(call, std::move(form));
    }
    bool BackUp(const std::string& mark) {
        net::Form form;
        // Each field gets a value of its own, such as "old settei" for the mark "old ", so two
        // fields stored in each other's place would show.
        for (const char* name : {"senseki", "getsureikai_senseki", "senseki_10", "settei", "icon_record",
                                 "daily_challenge", "weekly_challenge"})
            form.emplace_back(name, mark + name);
        return Say(api::Save::SetUserSave, form).has_value();
    }
    wire::DeviceChangeJson Code() { return Say(api::Device::CreateChangeCode).value(); }
    wire::DeviceChangeJson TakeOver(const wire::DeviceChangeJson& code) {
        return Say(api::Device::ExecuteDeviceChange, {{"name", code.name}, {"password", code.password}}).value();
    }

    engine::Stage stage;
    std::string id;
};

std::string ErrorOf(const Reply& reply) { return wire::Decode<wire::MessagePackObjectBase>(reply.body).value().error; }

TEST(Server, HandsProgressToAnotherDeviceAfterARestart) {
    const TestFolder folder;
    // Quotes and a statement for SQL, the divider of the diary's text, the signs of a form and a
    // line break: all must come back unchanged.
    const std::string odd = "'); DROP TABLE players; --\u2182&=+%\n";
    wire::DeviceChangeJson code;
    std::string oldId, registered;
    {
        // The block closes this server and its client, so the second server knows only what the
        // file holds.
        TestServer server(folder / "server.db");
        Device old(server);
        ASSERT_TRUE(old.BackUp(odd));
        ASSERT_TRUE(old.Say(api::Diary::SaveDiaryData, {{"data", "日記"}}));
        ASSERT_TRUE(old.Say(api::TVGetsureiKai::UpdateUserName, {{"name", "すずめ"}}));
        code = old.Code();
        oldId = old.id;
        registered = old.Say(api::User::NewLogin)->user->insertDateTime_s;
    }
    // Zeroed, so that a stat that fails leaves a mode the check rejects.
    struct stat file{};
    stat((folder / "server.db").c_str(), &file);
    EXPECT_EQ(file.st_mode & 0777, 0600u);
    // The id alone lets a device speak for its player, so the file must not contain it as it is
    // sent.
    const std::string bytes = engine::ReadFile(folder / "server.db");
    EXPECT_EQ(bytes.find(oldId), bytes.npos);

    TestServer server(folder / "server.db");
    // A day later, so that the new device has another registration date and finding the old one
    // below proves that it moved along.
    server.ahead = days(1);
    Device fresh(server);
    ASSERT_TRUE(fresh.BackUp("fresh "));
    const wire::DeviceChangeJson taken = fresh.TakeOver(code);
    ASSERT_EQ(taken.errorCode, 0);
    EXPECT_EQ(taken.dto->senseki, odd + "senseki");
    EXPECT_EQ(taken.dto->weekly_challenge, odd + "weekly_challenge");
    EXPECT_EQ(taken.dto->name, "すずめ");
    EXPECT_EQ(taken.diarySaveData, "日記");
    EXPECT_EQ(fresh.Say(api::Online::GetOnline)->name, "すずめ");
    EXPECT_EQ(fresh.Say(api::User::NewLogin)->user->insertDateTime_s, registered);

    // Until the device says that it has all of it.
    EXPECT_EQ(fresh.Say(api::Device::GetUserRestore)->restore, 1);
    // Until the device confirms, a save could put its own old progress over what it has just been
    // given. Only the id is sent here, and the answer is still about the restore.
    EXPECT_EQ(ErrorOf(server.real.Answer(api::Save::SetUserSave.path, "generateId=" + fresh.id, {})), "restore");
    EXPECT_EQ(ErrorOf(server.real.Answer(api::Diary::SaveDiaryData.path, "data=&generateId=" + fresh.id, {})),
              "restore");
    // The progress can be fetched again until it is confirmed. Encoding compares all fields at
    // once.
    EXPECT_EQ(wire::Encode(fresh.Say(api::Save::GetUserSave)->dto), wire::Encode(taken.dto));
    ASSERT_TRUE(fresh.Say(api::Device::SetRestoreZero));
    EXPECT_EQ(fresh.Say(api::Device::GetUserRestore)->restore, 0);
    EXPECT_TRUE(fresh.BackUp("later "));
}

TEST(Server, SaysWhyACodeIsOfNoUse) {
    // The members are made in this order: without a backup stored before the code, a transfer
    // would end in error 3. The pointer leads into the object itself, so a copy would point to the
    // wrong device.
    struct Transfer {
        TestServer server;
        Device old{server}, fresh{server};
        bool backedUp = old.BackUp("old ");
        wire::DeviceChangeJson code = old.Code();
        Device* to = &fresh;
    };
    // A code lasts seven days: a minute less still works, a minute more gives 2. Wrong, used and
    // replaced codes all give 1.
    const struct {
        const char* name;
        void (*spoil)(Transfer&);
        int errorCode;
    } cases[] = {
        {"wrong password", [](Transfer& t) { t.code.password += "x"; }, 1},
        {"used", [](Transfer& t) { Device(t.server).TakeOver(t.code); }, 1},
        {"replaced", [](Transfer& t) { t.old.Code(); }, 1},
        {"just in time", [](Transfer& t) { t.server.ahead = days(7) - minutes(1); }, 0},
        {"too late", [](Transfer& t) { t.server.ahead = days(7) + minutes(1); }, 2},
        {"no backup", [](Transfer& t) { t.code = Device(t.server).Code(); }, 3},
        {"to the same device", [](Transfer& t) { t.to = &t.old; }, 4},
        {"from a leaver", [](Transfer& t) { t.old.Say(api::User::UpdateUserDeleteRequest); }, 6},
        {"to a leaver", [](Transfer& t) { t.fresh.Say(api::User::UpdateUserDeleteRequest); }, 6},
    };
    for (const auto& [name, spoil, errorCode] : cases) {
        Transfer transfer;
        spoil(transfer);
        EXPECT_EQ(transfer.to->TakeOver(transfer.code).errorCode, errorCode) << name;
        // Only a transfer that worked may set the restore mark, since the mark keeps a device from
        // saving.
        EXPECT_EQ(transfer.to->Say(api::Device::GetUserRestore)->restore, errorCode == 0) << name;
    }
}

TEST(Server, DeletesAnAccountAtItsNextStart) {
    TestServer server;
    Device leaver(server), other(server);
    leaver.BackUp("leaver ");
    other.BackUp("other ");
    // The request only marks the account, with status 1; the next start carries it out. After that
    // a login answers 2, while other calls no longer know the id.
    ASSERT_EQ(leaver.Say(api::User::UpdateUserDeleteRequest)->errorCode, 0);
    EXPECT_EQ(leaver.Say(api::User::NewLogin)->user->account_status, 1);
    server.real.Start(server.Now());
    EXPECT_EQ(leaver.Say(api::User::NewLogin)->user->account_status, 2);
    EXPECT_EQ(ErrorOf(server.real.Answer(api::Save::GetUserSave.path, "generateId=" + leaver.id, {})),
              "unknown player");
    server.With([](Call& call) {
        // A second backup would appear after a comma, so this proves both that the leaver's is
        // gone and that the other is kept.
        EXPECT_EQ(call.database.Value<std::string>("SELECT group_concat(settei) FROM backups"), "other settei");
    });
    // Two characters that can begin a terminal command, then DEL and the rest of the command that
    // clears the screen. The pattern below wants a space before [2J, where the stored name has
    // DEL.
    server.With([](Call& call) { call.database.Run("UPDATE players SET name = ?", "\x1b\u009b\x7f[2J"); });
    EXPECT_TRUE(std::regex_match(server.Run({"players"}), std::regex(R"( +2  2026/01/1.* \[2J\n)")))
        << "no escape reaches the terminal";
}

TEST(Server, ForgetsAtItsNextStartTheHandsThatNoListCanShow) {
    const TestFolder folder;
    TestServer server(folder / "server.db");
    server.Register();
    // The fixed seed gives the same hands in each run.
    server.With([dice = engine::Random(1)](Call& call) mutable {
        for (int hand = 0; hand < 5000; hand++) {
            std::string yaku;  // the first in every hand, the last in very few
            // Sign i is set in one hand out of 1 + i * i: in each for 0, in one of ten for 3.
            for (int i = 0; i < rules::YakuNameLength; i++) yaku += dice.Range(0, 1 + i * i) == 0 ? '1' : '0';
            // Each hand is padded to 2000 characters, so removing some frees enough pages to
            // measure.
            call.database.Run(
                "INSERT INTO won_hands(player, point, mangan_type, filter_yaku, data) "
                "VALUES(1, ?, ?, ?, printf('%2000d', 0))",
                dice.Range(0, 100), dice.Range(0, 7), yaku);
        }
    });
    const auto lists = [&server] {
        const std::string_view path = api::TVPicup::GetPaifuPicUp.path;
        return server.real.Answer(path, "tableIndex=0", {}).body + server.real.Answer(path, "tableIndex=1", {}).body;
    };
    const auto count = [&server](const char* sql) {
        int found = 0;
        server.With([&](Call& call) { found = *call.database.Value<int>(sql); });
        return found;
    };
    const std::string shown = lists();
    // Makes sure that the lists are long, with room for more than 50 + YakuNameLength hands,
    // before they serve as the measure.
    EXPECT_GT(shown.size(), 2000u * (50 + rules::YakuNameLength));
    const int full = count("PRAGMA page_count");
    {
        // With no room at all the server must still start, and say once that tidying failed.
        const FullDisk disk;
        const ExpectedError told("The server's file was not tidied");
        server.real.Start(server.Now());
        EXPECT_EQ(told.Count(), 1);
    }
    {
        const std::string log = folder / "server.db-wal";
        const ExpectedError told("The server's file was not tidied");
        // Writes to the log succeed until the 2000th, from which on each one fails, so the disk
        // fills up in the middle of the tidying.
        failingDisk = {.files = log, .operation = FailingDisk::Write, .first = 2000, .lasts = true, .error = ENOSPC};
        server.real.Start(server.Now());
        // Cleared before the checks, which use the database again.
        failingDisk = {};
        EXPECT_EQ(told.Count(), 1);
        EXPECT_EQ(std::filesystem::file_size(log), 0u) << "others need the room";
        EXPECT_LT(count("SELECT count(*) FROM won_hands"), 5000) << "a nearly full disk has room for some at a time";
    }
    server.real.Start(server.Now());
    // After an undisturbed start the lists are the same to the last byte, and the file itself has
    // shrunk, not only the number of rows.
    EXPECT_EQ(lists(), shown);
    EXPECT_LT(count("PRAGMA page_count"), full / 3);
}

TEST(Server, DeletionAndTransferMissNoTableOfPlayers) {
    // A new table with a player column fails this test until a feature names it or it is added
    // here.
    std::set<std::string> handled = {"players",   "waiting_restores", "transfer_codes", "defect_reports",
                                     "won_hands", "open_stakes",      "paid_claims"};  // these stay behind
    for (const Feature& feature : Features())
        for (const auto& tables : {feature.transferred, feature.moved}) handled.insert(tables.begin(), tables.end());
    TestServer().With([&](Call& call) {
        // The left join keeps tables that have no foreign key, which would otherwise escape the
        // check.
        const auto tables = call.database.Rows<std::string, std::string>(
            "SELECT t.name, k.on_delete FROM sqlite_schema t JOIN pragma_table_info(t.name) c ON c.name = 'player' "
            "LEFT JOIN pragma_foreign_key_list(t.name) k WHERE t.type = 'table'");
        // Catches a name that is handled but has no table any more, which the loop would not
        // notice.
        EXPECT_EQ(tables.size(), handled.size());
        for (const auto& [table, onDelete] : tables) {
            EXPECT_TRUE(handled.contains(table)) << table;
            EXPECT_TRUE(onDelete == "CASCADE" || table == "players") << table;
        }
    });
}

TEST(Server, RefusesBadForms) {
    TestServer server;
    const std::string id = "generateId=" + Device(server).id;
    // The first form is right, so the others fail for their own fault. Both spellings of the id
    // count as one field, hence the doubled one. A name of 11 letters breaks the rule for names,
    // one of 300 a limit on the length of a field.
    const std::pair<std::string, const char*> cases[] = {
        {id + "&name=a", ""},
        {"name=a", "missing field generate_id"},
        {"generate_id=&name=a", "unknown player"},
        {id + "0&name=a", "unknown player"},
        {id, "missing field name"},
        {id + "&name=a&name=b", "doubled field"},
        {id + "&name=a&generate_id=b", "doubled field"},
        {id + "&name=%4", "broken form"},
        {id + "&name=%-1", "broken form"},
        {id + "&name=", "bad name"},
        {id + "&name=%ff", "bad name"},
        {id + "&name=a%00b", "bad name"},
        {id + "&name=" + std::string(11, 'a'), "bad name"},
        {id + "&name=" + std::string(300, 'a'), "too long field name"},
        {id + "&name=a&more=" + std::string(Form::Long + 1, 'a'), "form too large"},
    };
    for (const auto& [body, error] : cases)
        EXPECT_EQ(ErrorOf(server.real.Answer(api::TVGetsureiKai::UpdateUserName.path, body, {})), error);
    EXPECT_EQ(server.real.Answer("/Mahjong/User/Nothing", id, {}).status, 404);
}

TEST(Database, KeepsNothingOfWorkThatFails) {
    Database database(Database::InMemory);
    database.Script("CREATE TABLE numbers(number UNIQUE)");
    // The second insert breaks UNIQUE and throws; the first had worked and must be undone with it.
    const auto twice = [&] {
        for (int i = 0; i < 2; i++) database.Run("INSERT INTO numbers VALUES(?)", 7);
    };
    EXPECT_THROW(database.Transaction(twice), std::runtime_error);
    EXPECT_EQ(database.Value<int>("SELECT count(*) FROM numbers"), 0);
}

TEST(Database, TakesEachUpgradeOnce) {
    const TestFolder folder;
    const char* const steps[] = {"ALTER TABLE purses ADD silver DEFAULT 1", "UPDATE purses SET silver = 2 * silver"};
    // Opens a file like a program that knows only the first steps. A result that is not kept
    // closes the file at once, so the next call has to learn from the file what was done.
    const auto open = [&](const char* file, std::size_t known) {
        Database database(folder / file);
        database.Upgrade(std::span(steps).first(known));
        return database;
    };
    Database(folder / "old").Script("CREATE TABLE purses(gold); INSERT INTO purses VALUES(7)");
    // The first step sets silver to 1 and the second doubles it. Taken again, the first would fail
    // on the existing column and the second would give 4.
    for (const std::size_t known : {0, 1, 1, 2, 2}) open("old", known);
    EXPECT_EQ((open("old", 2).Row<int, int>("SELECT gold, silver FROM purses")), std::tuple(7, 2));
    EXPECT_THROW(open("old", 1), std::runtime_error);

    // An empty file counts the known steps as taken without running them, as there is no table to
    // alter yet. Only the second step runs later: 2 * 3 = 6.
    open("new", 1).Script("CREATE TABLE purses(gold, silver); INSERT INTO purses VALUES(7, 3)");
    EXPECT_EQ(open("new", 2).Value<int>("SELECT silver FROM purses"), 6);
}

TEST(Database, IsLeftAloneIfItCannotBeRead) {
    const TestFolder folder;
    std::ofstream(folder / "none") << "no database";
    // The version says that the file has taken more upgrades than the server knows.
    Database(folder / "newer").Script("CREATE TABLE coins(purse); PRAGMA user_version = 1000");
    for (const std::string& file : {folder / "none", folder / "newer"}) {
        const std::string before = engine::ReadFile(file);
        try {
            Server server(file);
            ADD_FAILURE() << file;
        } catch (const std::runtime_error& error) {
            const std::string told = error.what();
            EXPECT_TRUE(told.starts_with(file) && told.ends_with("to begin with a new one.")) << told;
        }
        EXPECT_EQ(engine::ReadFile(file), before);
    }
}

TEST(Database, IsSoundIfOnlyTheDiskFails) {
    const TestFolder folder;
    const std::string file = folder / "server.db";
    // Returns the error's text, nothing if the server started, or "no more reads" if the start
    // made fewer reads than the one that was to fail.
    const auto start = [&](int failing, bool lasts) -> std::string {
        failingDisk = {.files = file, .operation = FailingDisk::Read, .first = failing, .lasts = lasts};
        std::string problem;
        try {
            Server server(file);
        } catch (const std::runtime_error& error) {
            problem = error.what();
        }
        const bool hasFailed = failingDisk.operations[FailingDisk::Read] >= failing;
        failingDisk = {};
        return hasFailed ? problem : "no more reads";
    };
    start(1, false);  // makes the file
    EXPECT_EQ(start(1, false), "");
    // Moves the fault along by one read at a time until a start needs fewer. A single failure must
    // be survived at each place, and a lasting one reported.
    for (int read = 1; read < 500; read++)
        for (const bool lasts : {false, true}) {
            const std::string problem = start(read, lasts);
            if (problem == "no more reads") return;
            EXPECT_EQ(problem.empty(), !lasts) << problem;
            // A failing disk proves nothing against the file, so nobody may be told to move it
            // away.
            EXPECT_EQ(problem.find("Move it away"), problem.npos) << problem;
        }
    ADD_FAILURE() << "The reads never end";
}

TEST(Season, CountsMonths) {
    // This is the season's last second and still counts, so 1s is left and not 0. One second later
    // January begins, which ends on the 31st.
    const Season last = Season::At(*data::ReadDateTime("2025/12/31 23:59:59"));
    EXPECT_EQ(last.id, 102);
    EXPECT_EQ(last.rest, 1s);
    EXPECT_EQ(data::ToText(Season::At(last.end + 1s).end), "2026/01/31 23:59:59");
}

}  // namespace
}  // namespace server
