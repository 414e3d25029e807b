#include <gtest/gtest.h>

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
    std::vector<std::string> handedOn;
    links.opener = [&](const std::string& url) { return handedOn.push_back(url), true; };

    const std::vector<std::string> good = {"https://a.example/?q=$(id); x", "HTTP://a.example",
                                           "market://details?id=a"};
    for (const std::string& url : good) EXPECT_TRUE(links.Open(url)) << url;
    for (const std::string& url : {""s, "file:///secret"s, "/secret"s, "--secret"s, " https://secret"s,
                                   "httpx://secret"s, "mailto:secret@a.example"s, "https://a\0secret"s})
        EXPECT_FALSE(links.Open(url)) << url;
    EXPECT_FALSE(links.OpenMail("file:///secret"));
    EXPECT_EQ(handedOn, good);
    EXPECT_FALSE(log.Holds("secret"));
    EXPECT_TRUE(links.OpenMail("mailto:help@a.example"));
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
