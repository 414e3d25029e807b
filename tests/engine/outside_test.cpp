#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <optional>

#include "engine/file_extensions.h"
#include "engine/links.h"
#include "engine/stage.h"
#include "support/folder.h"
#include "support/log_lines.h"

namespace engine {
namespace {

TEST(Links, OnlyHarmlessKindsAreOpenedAndNoneIsLogged) {
    using namespace std::string_literals;
    LogLines log;
    Stage stage;
    auto& links = stage.Shared<Links>();
    std::string taken;
    const auto tell = [&taken](bool yes) { taken += yes ? 'y' : 'n'; };

    const std::vector<std::string> good = {"https://a.example/?q=$(id); x", "HTTP://a.example",
                                           "market://details?id=a"};
    for (const std::string& url : good) links.Open(url, tell);
    for (const std::string& url : {""s, "file:///secret"s, "/secret"s, "--secret"s, " https://secret"s,
                                   "httpx://secret"s, "mailto:secret@a.example"s, "https://a\0secret"s})
        links.Open(url, tell);
    links.OpenMail("file:///secret", tell);
    EXPECT_EQ(links.Opened(), good);
    EXPECT_FALSE(log.Holds("secret"));
    links.OpenMail("mailto:help@a.example", tell);
    EXPECT_EQ(taken, "yyynnnnnnnnny");
}

TEST(Links, TellWhetherAProgramHasTakenThem) {
    const TestFolder folder;
    const std::string browser = folder / "browser", runs = folder / "runs";
    std::ofstream(browser) << "#!/bin/sh\ntouch " + runs + "; while [ -e " + runs + " ]; do sleep 0.01; done\n";
    std::filesystem::permissions(browser, std::filesystem::perms::owner_all);
    const std::pair<std::string, bool> cases[] = {
        {"true", true}, {"false", false}, {folder / "missing", false}, {browser, true}};
    for (const auto& [opener, expected] : cases) {
        const LogLines warnings;
        Stage stage;
        stage.Shared<Links>().opener = opener;
        std::optional<bool> taken;
        stage.Shared<Links>().Open("https://a.example", [&taken](bool yes) { taken = yes; });
        while (!taken) stage.Step(std::filesystem::exists(runs) ? 1 : 0);
        EXPECT_EQ(taken, expected) << opener;
    }
}

TEST(FileExtensions, WritesAndReadsTexts) {
    LogLines log;
    const TestFolder folder;
    const FileExtensions files(folder / "base");
    EXPECT_EQ(files.ReadTextFile("none"), "");
    EXPECT_FALSE(std::filesystem::exists(files.BasePath()));

    files.WriteTextFile("deep/a", "\xef\xbb\xbf東\n南");
    EXPECT_EQ(files.ReadTextFile("deep/a.txt"), "東\n南");
    EXPECT_TRUE(FileExtensions::CreateFile(folder / "base/deep/a.txt", false));
    EXPECT_EQ(files.ReadTextFile("deep/a"), "東\n南");
    files.WriteTextFile("deep/a", "");
    EXPECT_EQ(files.ReadTextFile("deep/a"), "");

    files.WriteTextFile("b.txt.old", "b");
    EXPECT_TRUE(std::filesystem::exists(folder / "base/b.txt.old"));
    files.WriteTextFile("b.txt.old/c", "c");
    EXPECT_TRUE(log.Holds("フォルダ作成失敗\nPath : "));
}

}  // namespace
}  // namespace engine
