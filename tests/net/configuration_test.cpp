#include "net/configuration.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/stage.h"
#include "support/folder.h"
#include "support/log_lines.h"

namespace net {
namespace {

TEST(Configuration, OptionsHoldOverTheFileAndNonsenseChangesNothing) {
    LogLines log;
    const TestFolder folder;
    std::ofstream(folder / "c.txt")
        << "\xEF\xBB\xBF# server=no\n\n server = https://a.example/ \r\nstore-page=https://s.example/?id=1\n"
           "hub-port=1\ncolour=red\nhub-test-mode=perhaps\nmail-domain\n";
    engine::Stage stage;
    auto& configuration = stage.Shared<Configuration>();
    configuration.ReadFile(folder / "absent.txt");
    configuration.ReadFile(folder / "c.txt");
    configuration.ReadOptions(std::vector{"--hub-port=2", "--hub-port=x", "--server-test-mode"});

    EXPECT_EQ(configuration.url.mvc.domain, "https://a.example");
    EXPECT_EQ(configuration.storePage, "https://s.example/?id=1");
    EXPECT_EQ(configuration.hubPort, 2);
    EXPECT_TRUE(configuration.url.mvc.testMode);
    EXPECT_FALSE(configuration.url.roomHub.testMode);
    EXPECT_EQ(configuration.mailDomain, Configuration().mailDomain);
    EXPECT_EQ(std::ranges::count(log.Take(), '\n'), 4);
}

TEST(Url, EachServerHasItsOwnSwitch) {
    Url url{.mvc = {.domain = "D", .test = "T"}, .roomHub = {.prefix = "hub", .suffix = ".example", .test = "H"}};
    const auto all = [&url] {
        return url.Address(api::Service::Game, "/a") + " " + url.Address(api::Service::AdList, "/b") + " " +
               url.RoomHub(12);
    };
    EXPECT_EQ(all(), "D/a D/b hub12.example");
    url.mvc.testMode = true;
    url.adList = "A";
    EXPECT_EQ(all(), "T/a A/b hub12.example");
    url.mvc.testMode = false;
    url.roomHub.testMode = true;
    EXPECT_EQ(all(), "D/a A/b H");
}

}  // namespace
}  // namespace net
