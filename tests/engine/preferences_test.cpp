#include "engine/preferences.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <fstream>
#include <limits>
#include <thread>

#include "engine/log.h"
#include "engine/stage.h"
#include "support/expected_error.h"
#include "support/failing_disk.h"
#include "support/folder.h"
#include "support/full_disk.h"

namespace engine {
namespace {

TEST(Preferences, KeepEveryKindOfValue) {
    const TestFolder folder;
    const std::string file = folder / "saved", text("半荘\0'\n", 9);
    {
        const auto opened = OpenPreferences(file);
        ASSERT_TRUE(opened.preferences);
        EXPECT_EQ(opened.notice, "");
        Preferences& saved = *opened.preferences;
        saved.SetInt("int", std::numeric_limits<int>::min());
        saved.SetFloat("float", 0.1f);
        saved.SetFloat("whole", 2);
        saved.SetString("text", text);
        saved.SetString("empty", "");
        saved.SetInt("gone", 1);
        saved.Save();
        saved.Delete("gone");
        saved.SetInt("late", 5);  // the end of the game saves, too
    }
    const auto opened = OpenPreferences(file);
    const Preferences& saved = *opened.preferences;
    EXPECT_EQ(saved.GetInt("int"), std::numeric_limits<int>::min());
    EXPECT_EQ(saved.GetFloat("float"), 0.1f);
    EXPECT_EQ(saved.GetFloat("whole"), 2);
    EXPECT_EQ(saved.GetString("text"), text);
    EXPECT_TRUE(saved.Has("empty"));
    EXPECT_FALSE(saved.Has("gone"));
    EXPECT_EQ(saved.GetInt("late"), 5);
    EXPECT_EQ(saved.GetInt("text", 7), 7);  // of another kind
    for (const char* part : {"saved", "saved-wal"})
        EXPECT_EQ(std::filesystem::status(folder / part).permissions(), std::filesystem::perms(0600)) << part;
}

TEST(Preferences, ServeOneGameAtATime) {
    const TestFolder folder;
    const auto first = OpenPreferences(folder / "saved");
    first.preferences->SetInt("key", 1);
    first.preferences->Save();
    const pid_t child = fork();  // locks only hold between processes
    if (child == 0) {
        const auto second = OpenPreferences(folder / "saved");
        _exit(!second.preferences && second.notice.find("already running") != std::string::npos ? 0 : 1);
    }
    int status = 0;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0);
    EXPECT_FALSE(OpenPreferences(folder / "saved").preferences);
}

TEST(Preferences, DamagedFileIsSetAside) {
    const TestFolder folder;
    const std::string file = folder / "saved";
    const auto damage = [&](std::size_t from, std::size_t length) {
        std::fstream stream(file, std::ios::in | std::ios::out | std::ios::binary);
        stream.seekp(std::streamoff(from));
        stream << std::string(length, 'x');
    };
    const auto fill = [](Preferences& saved) {
        for (int i = 0; i < 2000; i++) saved.SetString("key" + std::to_string(i), std::string(50, 'a'));
        saved.Tidy();
    };
    fill(*OpenPreferences(file).preferences);
    int set = 0;
    for (const auto& [from, length] : {std::pair{0, 100}, {18, 1}, {47, 1}, {9000, 3000}}) {
        damage(std::size_t(from), std::size_t(length));
        const auto opened = OpenPreferences(file);
        ASSERT_TRUE(opened.preferences);
        const std::string aside = file + ".damaged" + std::to_string(++set);
        EXPECT_NE(opened.notice.find(aside), std::string::npos) << opened.notice;
        EXPECT_TRUE(std::filesystem::exists(aside));
        EXPECT_FALSE(opened.preferences->Has("key0"));
        EXPECT_EQ(opened.preferences->GetPast(), Preferences::Past::Damaged);
        EXPECT_FALSE(opened.preferences->IsFailing());
        fill(*opened.preferences);
    }

    damage(0, 100);
    std::unique_ptr<Preferences> saved;
    {
        const FullDisk full;
        saved = OpenPreferences(file).preferences;
        saved->SetInt("key", 4);
        EXPECT_FALSE(saved->Flush());
        EXPECT_FALSE(std::filesystem::exists(file + ".damaged5")) << "without a new file in its place";
        EXPECT_EQ(saved->GetPast(), Preferences::Past::Damaged);
        EXPECT_TRUE(saved->IsFailing());
    }
    EXPECT_TRUE(saved->Flush());
    EXPECT_FALSE(saved->IsFailing());
    EXPECT_TRUE(std::filesystem::exists(file + ".damaged5"));
    saved.reset();
    EXPECT_EQ(OpenPreferences(file).preferences->GetInt("key"), 4);
}

// What was saved before weighs more than what a game has set that knows nothing of it.
TEST(Preferences, AFileThatCanBeOpenedLaterLosesNothing) {
    using enum Preferences::Past;
    const struct {
        int before;
        Preferences::Past past;
        int after;
    } cases[] = {{0, Known, 1}, {500, Readable, 500}};
    for (const auto& [before, past, after] : cases) {
        const TestFolder folder;
        const std::string file = folder / "missing/saved";
        const auto opened = OpenPreferences(file);
        ASSERT_TRUE(opened.preferences);
        EXPECT_NE(opened.notice, "");
        Preferences& saved = *opened.preferences;
        saved.SetInt("matches", saved.GetInt("matches") + 1);
        EXPECT_FALSE(saved.Flush());
        EXPECT_EQ(saved.GetPast(), Unread);

        std::filesystem::create_directory(folder / "missing");
        if (before) OpenPreferences(file).preferences->SetInt("matches", before);
        for (int frame = 0; frame < 300; frame++) saved.Save();
        EXPECT_EQ(saved.GetPast(), past);
        EXPECT_EQ(saved.IsFailing(), past == Readable);
        EXPECT_EQ(saved.GetInt("matches"), 1);
        saved.SetInt("matches", 2);
        EXPECT_EQ(saved.Flush(), past == Known);
    }
}

// Another process, which ends without closing what it has opened. True if it has said so.
bool Elsewhere(const std::function<void()>& work) {
    const pid_t child = fork();
    if (child == 0) {
        work();
        _exit(2);
    }
    int status = 0;
    waitpid(child, &status, 0);
    return status == 0;
}

TEST(Preferences, AreOnDiskAfterTheirFrame) {
    const TestFolder folder;
    ASSERT_TRUE(Elsewhere([&] {
        Stage stage(OpenPreferences(folder / "saved").preferences);
        stage.preferences->SetInt("key", 4);
        stage.Step();
        _exit(0);
    }));
    EXPECT_EQ(OpenPreferences(folder / "saved").preferences->GetInt("key"), 4);
}

TEST(Preferences, MakeUpForAFailedWrite) {
    using Store = std::unique_ptr<Preferences>;
    const struct {
        const char* when;
        void (*then)(Store&);
        int stored;
    } cases[] = {
        {"not in the next frame", [](Store& saved) { saved->Save(); }, 0},
        {"within seconds",
         [](Store& saved) {
             for (int frame = 0; frame < 300; frame++) saved->Save();
         },
         4},
        {"at a flush", [](Store& saved) { saved->Flush(); }, 4},
        {"at the end", [](Store& saved) { saved.reset(); }, 4},
    };
    for (const auto& one : cases) {
        const TestFolder folder;
        ASSERT_TRUE(Elsewhere([&] {
            std::string logged;
            SetLogSink([&](Level, std::string_view line) { logged += line; });
            Store saved = OpenPreferences(folder / "saved").preferences;
            {
                const FullDisk full;
                saved->SetInt("key", 4);
                saved->Save();
            }
            const bool failed = saved->IsFailing();
            one.then(saved);
            const bool over = !saved || saved->IsFailing() == (one.stored == 0);
            _exit(!failed || !over || logged.find("disk") == std::string::npos);
        }));
        EXPECT_EQ(OpenPreferences(folder / "saved").preferences->GetInt("key"), one.stored) << one.when;
    }
}

TEST(Preferences, AreReadWhereTheyCannotBeWritten) {
    enum Log { None, Own, Another };
    for (const Log log : {None, Own, Another}) {
        const TestFolder folder;
        const std::string file = folder / "saved?#%41", copy = folder / "copy";
        if (log == Another) {
            OpenPreferences(file).preferences->SetInt("key", 4);
            std::filesystem::copy_file(file, copy);
        }
        ASSERT_TRUE(Elsewhere([&] {
            auto saved = OpenPreferences(file).preferences;
            saved->SetInt("key", log == Another ? 3 : 4);
            if (log == None)
                saved.reset();
            else
                saved->Save();
            _exit(0);
        }));
        if (log == Another) std::filesystem::rename(copy, file);
        using std::filesystem::perms;
        for (const auto& part : std::filesystem::directory_iterator(folder / "")) permissions(part, perms(0444));
        std::filesystem::permissions(folder / "", perms(0555));
        EXPECT_TRUE(Elsewhere([&] {
            constexpr uid_t Nobody = 65534;  // root may write everywhere
            const uid_t before = getuid();
            if (before == 0 && setresuid(Nobody, Nobody, 0) != 0) return;
            const auto saved = OpenPreferences(file).preferences;
            const bool read = saved->GetInt("key") == 4;
            saved->SetInt("key", 5);
            saved->Tidy();
            const bool refused = !saved->Flush() && saved->IsFailing();
            if (before == 0 && setresuid(0, 0, 0) != 0) return;
            std::filesystem::permissions(folder / "", perms(0700));
            for (const auto& part : std::filesystem::directory_iterator(folder / "")) permissions(part, perms(0600));
            _exit(!read || !refused || !saved->Flush() || saved->IsFailing());
        })) << log;
        EXPECT_EQ(OpenPreferences(file).preferences->GetInt("key"), 5);
    }
}

TEST(Preferences, TellWhenTheirFileIsReplacedAndLeaveTheOtherAsItIs) {
    using std::filesystem::copy_file, std::filesystem::copy_options, std::filesystem::rename;
    const ExpectedError told("written over");
    const struct {
        const char* how;
        void (*replace)(const TestFolder&);
        const char* file;
        int stored;
    } cases[] = {
        {"moved there", [](const TestFolder& in) { rename(in / "copy", in / "data/saved"); }, "data/saved", 1},
        {"written over it",
         [](const TestFolder& in) { copy_file(in / "copy", in / "data/saved", copy_options::overwrite_existing); },
         "data/saved", 1},
        {"removed", [](const TestFolder& in) { std::filesystem::remove(in / "data/saved"); }, "data/saved", 0},
        {"moved away with its folder", [](const TestFolder& in) { rename(in / "data", in / "moved"); }, "moved/saved",
         3},
    };
    for (const auto& [how, replace, file, stored] : cases) {
        const TestFolder folder;
        std::filesystem::create_directory(folder / "data");
        OpenPreferences(folder / "data/saved").preferences->SetInt("key", 1);
        copy_file(folder / "data/saved", folder / "copy");
        auto saved = OpenPreferences(folder / "data/saved").preferences;
        saved->SetInt("key", 2);
        saved->Save();
        EXPECT_FALSE(saved->IsFailing());
        replace(folder);
        saved->Tidy();
        saved->SetInt("key", 3);
        for (int frame = 0; frame < 300; frame++) {
            saved->Save();
            EXPECT_TRUE(saved->IsFailing()) << how;
        }
        EXPECT_FALSE(saved->Flush()) << how;
        saved.reset();
        EXPECT_EQ(OpenPreferences(folder / file).preferences->GetInt("key"), stored) << how;
    }
    EXPECT_EQ(told.Count(), 1);
}

TEST(Preferences, FindWhatACrashHasLeftAlsoIfTheDiskFailsOnce) {
    using std::filesystem::copy_file, std::filesystem::copy_options;
    const TestFolder folder, crashed;
    ASSERT_TRUE(Elsewhere([&] {
        const auto saved = OpenPreferences(crashed / "saved").preferences;
        saved->SetInt("key", 4);
        saved->Save();
        _exit(0);
    }));
    for (const auto operation : {FailingDisk::Read, FailingDisk::Write, FailingDisk::Sync, FailingDisk::Truncate})
        for (int failing = 1;; failing++) {
            for (const char* part : {"saved", "saved-wal"})
                copy_file(crashed / part, folder / part, copy_options::overwrite_existing);
            failingDisk = {.files = folder / "saved", .operation = operation, .first = failing};
            EXPECT_EQ(OpenPreferences(folder / "saved").preferences->GetInt("key"), 4) << operation << " " << failing;
            if (std::exchange(failingDisk, {}).operations[operation] < failing) break;
            EXPECT_EQ(OpenPreferences(folder / "saved").preferences->GetInt("key"), 4) << operation << " " << failing;
        }
}

TEST(Preferences, AreNotReadWithoutTheLogThatHoldsTheNewest) {
    const TestFolder folder;
    const std::string file = folder / "saved";
    ASSERT_TRUE(Elsewhere([&] {
        OpenPreferences(file).preferences->SetInt("key", 1);
        const auto saved = OpenPreferences(file).preferences;
        saved->SetInt("key", 5);
        saved->Save();
        _exit(0);
    }));
    {
        failingDisk = {.files = file + "-wal", .operation = FailingDisk::Read, .first = 1, .lasts = true};
        const auto saved = OpenPreferences(file).preferences;
        EXPECT_EQ(saved->GetPast(), Preferences::Past::Unread);
        saved->SetInt("key", saved->GetInt("key") + 1);
        failingDisk = {};
        saved->Flush();
    }
    EXPECT_EQ(OpenPreferences(file).preferences->GetInt("key"), 5);
}

TEST(Preferences, LeaveTheDiskAloneWhileNothingIsSet) {
    const TestFolder folder;
    failingDisk = {.files = folder / "saved"};
    const auto saved = OpenPreferences(folder / "saved").preferences;
    for (int screen = 0; screen < 2; screen++) {
        const auto before = failingDisk.operations;
        for (int time = 0; time < 3; time++) {
            saved->Save();
            saved->Tidy();
        }
        EXPECT_EQ(failingDisk.operations, before);
        saved->SetInt("key", screen);
        saved->Save();
        saved->Tidy();
        EXPECT_GT(failingDisk.operations[FailingDisk::Sync], before[FailingDisk::Sync]);
    }
    failingDisk = {};
    std::filesystem::remove(folder / "saved");
    saved->Save();
    EXPECT_FALSE(saved->IsFailing()) << "no frame asks for the file";
    EXPECT_FALSE(saved->Flush());
    EXPECT_TRUE(saved->IsFailing());
}

TEST(Preferences, LoseNothingFlushedInAPowerCutWhateverSyncHasFailed) {
    constexpr int Rounds = 20, Keys = 40;
    const ExpectedError told("could not be written");
    for (const bool lasts : {false, true})
        for (int failing = 1; failing < 25; failing++) {
            const TestFolder folder;
            const std::string file = folder / "saved", left = folder / "left";
            PowerCut powerCut;
            failingDisk = {
                .files = file, .operation = FailingDisk::Sync, .first = failing, .lasts = lasts, .powerCut = &powerCut};
            const auto saved = OpenPreferences(file).preferences;
            int flushed = 0;
            for (int round = 1; round <= Rounds; round++) {
                if (round == Rounds - 5) failingDisk.first = 0;
                for (int key = 0; key < Keys; key++)
                    saved->SetString(std::to_string(key), std::to_string(round) + std::string(400, ' '));
                if (round % 3 != 2) {
                    saved->Save();
                    if (round % 7 == 0) saved->Tidy();
                    continue;
                }
                if (saved->Flush()) flushed = round;
                for (const char* part : {"", "-wal"}) std::ofstream(left + part) << powerCut.files[file + part];
                const auto found = OpenPreferences(left).preferences;
                EXPECT_GE(std::atoi(found->GetString("0").c_str()), flushed) << failing << " " << lasts << " " << round;
                for (int key = 1; key < Keys; key++)
                    EXPECT_EQ(found->GetString(std::to_string(key)), found->GetString("0"));
            }
            EXPECT_EQ(flushed, Rounds);
            failingDisk = {};
        }
}

TEST(Preferences, KeepTheirLogFromOldCopiesThoughASyncFailsOnce) {
    using std::filesystem::copy_file;
    for (int failing = 1; failing < 12; failing++) {
        const TestFolder folder;
        const std::string file = folder / "saved", copy = folder / "copy";
        OpenPreferences(file).preferences->SetInt("key", 1);
        copy_file(file, copy);
        failingDisk = {.files = file, .operation = FailingDisk::Sync, .first = failing};
        const auto saved = OpenPreferences(file).preferences;
        saved->SetInt("key", 2);
        saved->Save();
        failingDisk = {};
        copy_file(file + "-wal", copy + "-wal");
        EXPECT_EQ(OpenPreferences(copy).preferences->GetInt("key"), 1) << failing;
    }
}

TEST(Preferences, TellOfADiskThatNeverSyncs) {
    const ExpectedError told("could not be written");
    const TestFolder folder;
    const auto saved = OpenPreferences(folder / "saved").preferences;
    failingDisk = {.files = folder / "saved", .operation = FailingDisk::Sync, .first = 1, .lasts = true};
    for (int frame = 0; frame < 500; frame++) {
        saved->SetInt("key", frame);
        if (frame % 100 == 0) EXPECT_FALSE(saved->Flush());
        saved->Save();
        EXPECT_TRUE(saved->IsFailing());
    }
    failingDisk = {};
    EXPECT_TRUE(saved->Flush());
    EXPECT_EQ(told.Count(), 1);
}

// A game that is killed at any moment leaves a whole frame's values, and none older than those it flushed. What its log
// holds never reaches a copy from before that start, put back in the place of the file.
TEST(Preferences, SurviveKillsAndCopiesPutBack) {
    constexpr int Keys = 30;
    const TestFolder folder, restored;
    const std::string file = folder / "saved";
    const int kills = std::getenv("LONG_TESTS") ? 300 : 25;
    std::vector<int> reached;  // after each start
    const auto copy = [&](std::size_t start) { return folder / "copy" + std::to_string(start); };
    const auto read = [](const std::string& from) {
        const auto opened = OpenPreferences(from);
        EXPECT_EQ(opened.notice, "");
        const int round = opened.preferences->GetInt("0");
        for (int key = 0; key < Keys; key++) EXPECT_EQ(opened.preferences->GetInt(std::to_string(key)), round);
        return round;
    };
    for (int kill = 0; kill < kills && !HasFailure(); kill++) {
        int flushed[2];
        ASSERT_EQ(pipe(flushed), 0);
        const pid_t child = fork();
        if (child == 0) {
            const auto opened = OpenPreferences(file);
            for (int round = opened.preferences->GetInt("0"); true;) {
                round++;
                for (int key = 0; key < Keys; key++) opened.preferences->SetInt(std::to_string(key), round);
                if (round % 5) {
                    opened.preferences->Save();
                } else {
                    opened.preferences->Flush();
                    if (write(flushed[1], &round, sizeof round) < 0) _exit(1);
                }
                if (round % 7 == 0) opened.preferences->Tidy();
            }
        }
        close(flushed[1]);
        int last = 0;
        const bool started = ::read(flushed[0], &last, sizeof last) == sizeof last;
        std::this_thread::sleep_for(std::chrono::microseconds(997 * (kill % 20)));
        ::kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        ASSERT_TRUE(started);
        while (::read(flushed[0], &last, sizeof last) == sizeof last) {
        }
        close(flushed[0]);

        if (!reached.empty()) {
            const std::size_t start = kill % 2 ? reached.size() - 1 : std::size_t(kill) / 2;
            using enum std::filesystem::copy_options;
            std::filesystem::copy_file(copy(start), restored / "saved", overwrite_existing);
            std::filesystem::copy_file(file + "-wal", restored / "saved-wal", overwrite_existing);
            EXPECT_EQ(read(restored / "saved"), reached[start]);
        }
        const int round = read(file);
        EXPECT_GE(round, last);
        if (!reached.empty()) EXPECT_GT(round, reached.back());
        std::filesystem::copy_file(file, copy(reached.size()));
        reached.push_back(round);
    }
}

}  // namespace
}  // namespace engine
