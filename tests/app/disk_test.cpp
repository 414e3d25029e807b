/*
 * Makes the file of saved values fail in several ways and checks that no value is lost and that
 * the user is told when saving or loading does not work. DiskFault lives through the same two days
 * once without a fault and then with one failing operation at a time, and compares the stored
 * rows. The StoreWarning tests damage, fill up, replace or block the file and look for the
 * message. Faults are set in the global failingDisk, which has to be cleared before the file is
 * read for a comparison or by a later start.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <map>
#include <optional>

#include "app/program.h"
#include "app/store_warning.h"
#include "server/database.h"
#include "support/failing_disk.h"
#include "support/full_disk.h"
#include "ui/setting_page.h"

namespace app {
namespace {

using Values = std::map<std::string, std::string>;

// Reads the rows directly from the database, without starting a program that might change them.
Values Stored(const std::string& file) {
    Values values;
    server::Database database(file);
    for (auto& [key, value] : database.Rows<std::string, std::string>("SELECT key, value FROM preferences"))
        values[key] = value;
    values.erase("QM.User.UserManager.GenerateIdKey");  // drawn anew for each newcomer
    return values;
}

// Empty exactly when both are equal. A changed value differs as two pairs with one key, of which
// the map keeps the first: a=1 against a=2 gives a=1.
Values Differences(const Values& expected, const Values& found) {
    Values differences;
    std::ranges::set_symmetric_difference(expected, found, std::inserter(differences, differences.end()));
    return differences;
}

struct Fault {
    const char* name;
    FailingDisk::Operation operation;
    int error;  // 0: half of it is done
};

// The same two days are played again and again: a newcomer's first start; then a setting, and a match into its second
// hand. Each time another operation on the saved data fails, once. Nobody notices, and the next start finds every value
// as after days without a fault.
class DiskFault : public testing::TestWithParam<Fault> {
protected:
    // The first is read from copies made while the program was still running, the second after it
    // has ended normally.
    struct Found {
        Values afterACrash, afterTheEnd;
    };
    // The argument is the number of the operation that fails, counted from 1; with 0 none does,
    // which gives the values to compare with.
    Found Live(int failing) {
        const TestFolder folder, crashed;
        failingDisk = {.files = folder / "preferences.db",
                       .operation = GetParam().operation,
                       .first = failing,
                       .error = GetParam().error};
        // This program is a temporary and ends with the statement, which closes the first day
        // before the second begins.
        const std::string id = Program(folder).Id();
        {
            Program program(folder);
            EXPECT_EQ(program.Id(), id);
            program.Tap("settings");
            program.AwaitScene(SceneName::Setting);
            program.finger.Touch(program.stage.Scene().All<ui::SettingRow>()[0]);
            program.Run(0.5);
            program.Tap("back");
            program.AwaitTitle();
            program.Tap("play");
            program.Until([&] {
                const table::MatchState& match = program.current.state;
                // Stops in the middle of the second hand, so that there is a half-played match to
                // be saved.
                return program.Hand() && match.kyokuBattleCount > 0 && match.turn > 0 && match.turn < 60;
            });
            program.stage.inBackground = true;
            program.Run(3);
            // Recent changes may be only in the write-ahead log, so both files are copied, as a
            // crash would leave them. SQLite takes up the log when the copy is opened.
            for (const char* part : {"preferences.db", "preferences.db-wal"})
                std::filesystem::copy_file(folder / part, crashed / part);
        }
        // Read after the second program has ended, so that the operations of its closing count
        // too, and before the next line clears the counter.
        operations = failingDisk.operations[GetParam().operation];
        failingDisk = {};
        // A passing fault must not lead the program to put the file aside as damaged.
        for (const auto& file : std::filesystem::directory_iterator(folder / ""))
            EXPECT_EQ(file.path().string().find("damaged"), std::string::npos) << file.path();
        return {Stored(crashed / "preferences.db"), Stored(folder / "preferences.db")};
    }

    int operations = 0;  // of this kind, in the last two days
};

TEST_P(DiskFault, LosesNothing) {
    const Found expected = Live(0);
    // Has to be read right after the faultless run, as each further run overwrites operations.
    // With 100 operations the step is 1 + 16 = 17, which tries 1, 18, 35, 52, 69 and 86;
    // LONG_TESTS tries every one.
    const int all = operations, step = std::getenv("LONG_TESTS") ? 1 : 1 + all / 6;
    ASSERT_GT(all, 0);
    RecordProperty("operations", all);
    for (int failing = 1; failing <= all && !HasFailure(); failing += step) {
        SCOPED_TRACE(std::to_string(failing) + " of " + std::to_string(all));
        const Found found = Live(failing);
        EXPECT_EQ(Differences(expected.afterACrash, found.afterACrash), Values());
        EXPECT_EQ(Differences(expected.afterTheEnd, found.afterTheEnd), Values());
    }
}

INSTANTIATE_TEST_SUITE_P(
    Each, DiskFault,
    testing::Values(Fault{"Read", FailingDisk::Read, EIO}, Fault{"HalfARead", FailingDisk::Read, 0},
                    Fault{"Write", FailingDisk::Write, EIO}, Fault{"FullDisk", FailingDisk::Write, ENOSPC},
                    Fault{"HalfAWrite", FailingDisk::Write, 0}, Fault{"Sync", FailingDisk::Sync, EIO},
                    Fault{"Truncate", FailingDisk::Truncate, EIO}),
    [](const auto& info) { return std::string(info.param.name); });

TEST(StoreWarning, TellsEachTroubleOnceAndAnewWhenItReturns) {
    const TestFolder folder;
    TestServer server;
    // Not a database at all, so the start finds a damaged file on a disk that is full as well.
    std::ofstream(folder / "preferences.db") << std::string(5000, 'x');
    const ExpectedError full("could not be written");
    std::optional<FullDisk> disk(std::in_place);
    Program program(folder, Launch{.server = &server});
    // Closes the message it has found, so that a later call can succeed only on one shown anew.
    const auto isTold = [&](std::string_view words) {
        program.Run(5);
        return program.Says(words) && program.finger.Press("閉じる");
    };
    EXPECT_TRUE(isTold("保存データが壊れていた"));
    for (int time = 0; time < 2; time++) {
        EXPECT_TRUE(isTold("データを保存できません"));
        EXPECT_FALSE(isTold("データを"));
        disk.reset();
        program.Run(3);
        EXPECT_TRUE(program.stage.preferences->Flush());
        disk.emplace();
        // Gives the program a new value to write while the disk is full again, which is what
        // brings the message back in the second round.
        program.store.saveData.doraMark = time == 0;
    }
}

TEST(StoreWarning, TellsInTheMatchThatTheFileWasReplaced) {
    const TestFolder folder;
    const std::string id = Program(folder).Id();
    // Copied between two programs, when the first has closed the file and its id is in it.
    std::filesystem::copy_file(folder / "preferences.db", folder / "copy");
    {
        Program program(folder);
        program.Tap("play");
        ASSERT_TRUE(program.Until([&] { return program.Hand() && program.current.state.turn > 3; }));
        // The running program still has the old file open, while the path now leads to the copy.
        std::filesystem::rename(folder / "copy", folder / "preferences.db");
        EXPECT_TRUE(program.Until([&] { return program.Says("データを保存できません"); }));
        EXPECT_EQ(program.stage.CurrentScene(), SceneName::Game);
        EXPECT_TRUE(program.Hand());
    }
    EXPECT_EQ(Program(folder).Id(), id);
}

TEST(StoreWarning, BringsBackWhatCouldNotBeReadAtTheStart) {
    const TestFolder folder;
    TestServer server;
    const std::string id = Program(folder, Launch{.server = &server}).Id();
    {
        // Fails from the first read on and goes on failing until it is cleared, unlike the single
        // faults above.
        failingDisk = {.files = folder / "preferences.db", .operation = FailingDisk::Read, .first = 1, .lasts = true};
        Program program(folder, Launch{.server = &server, .newcomer = true});
        EXPECT_TRUE(program.AwaitWords("保存データを開けません"));
        program.Tap("閉じる");
        EXPECT_EQ(program.Id(), "");
        // The file has to be readable again before the user asks to load it.
        failingDisk = {};
        program.Tap("読み込む");
        EXPECT_TRUE(program.Await([&] { return program.stage.HasQuit(); }));
        EXPECT_TRUE(program.stage.Shared<StoreWarning>().startsAnew);
    }
    EXPECT_EQ(Program(folder, Launch{.server = &server, .newcomer = true}).Id(), id);
    // The server outlasts all three programs, so this covers every start: even the one that could
    // not read its id has registered no new user.
    EXPECT_EQ(server.Sent(api::User::Register).size(), 0u);
}

}  // namespace
}  // namespace app
