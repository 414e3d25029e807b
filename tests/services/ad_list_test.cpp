/*
 * Checks which advert is chosen, where the list of adverts comes from, and what is reported when
 * the network starts. Judge, the language filters and the banner's layout are called directly; the
 * other tests run AdManager in a Rig, which sets the server's replies and records the requests.
 * Handing the preferences from one Rig to the next makes a series of starts on one device, so the
 * order of those starts matters.
 */
#include "services/ads/ad_manager.h"
#include "services/ads/network_a_views.h"
#include "services/language_filter.h"
#include "services/rig.h"

namespace services {
namespace {

using wire::AdDto;
using wire::AdSpot;

AdDto Row(int percent) { return {.spot = int(AdSpot::Video), .active = true, .percent = percent}; }

TEST(AdList, ChoosesEachRowByItsShareOfAHundred) {
    // Each of these would take 90 if its one mismatch were overlooked: not active, another spot,
    // another language.
    const AdDto inactive{.spot = 2, .percent = 90}, elsewhere{.spot = 1, .active = true, .percent = 90},
        foreign{.spot = 2, .active = true, .percent = 90, .language = "English"};
    // A row takes its percent from what the rows before it left of the hundred: three of 80 get
    // 80, 20 and 0, and 250 takes it all. Rows that do not apply take nothing.
    const struct {
        std::vector<AdDto> rows;
        std::vector<int> shares;
    } cases[] = {
        {{Row(30), Row(50)}, {30, 50}},
        {{Row(80), Row(80), Row(80)}, {80, 20, 0}},
        {{Row(250), Row(10)}, {100, 0}},
        {{Row(0)}, {0}},
        {{inactive, elsewhere, foreign, Row(40)}, {0, 0, 0, 40}},
    };
    for (const auto& [rows, shares] : cases) {
        engine::Random random(3);
        std::vector<int> chosen(rows.size());
        for (int i = 0; i < 10000; i++)
            if (const AdDto* row = Judge(AdSpot::Video, rows, "Japanese", random)) chosen[row - rows.data()]++;
        // A share of 30 means 3000 of the 10000 draws, give or take 150. Shares of 0 and 100 leave
        // nothing to chance and must be exact.
        for (std::size_t i = 0; i < rows.size(); i++)
            EXPECT_NEAR(chosen[i], shares[i] * 100, shares[i] % 100 ? 150 : 0);
    }
}

TEST(AdList, AdvertsAndPromptsReadAnExclamationMarkDifferently) {
    // With exclusions alone, a prompt goes to everyone else but an advert to nobody, as English
    // shows. Once a language is named without the mark, English is refused by both. Case, an empty
    // item and spaces, even the wide one, do not matter.
    const struct {
        const char *filter, *language;
        bool advert, prompt;
    } cases[] = {
        {"", "Japanese", true, true},
        {"JAPANESE", "Japanese", true, true},
        {"Japanese", "English", false, false},
        {",english", "English", true, true},
        {"!Japanese", "Japanese", false, false},
        {"!Japanese, !Korean", "English", false, true},
        {"!Japanese,　!Korean", "Korean", false, false},
        {"!Japanese,Korean", "English", false, false},
        {"ChineseSimplified", "Chinese", true, true},
    };
    for (const auto& [filter, language, advert, prompt] : cases) {
        EXPECT_EQ(AdvertAdmits(filter, language), advert) << filter;
        EXPECT_EQ(PromptAdmits(filter, language), prompt) << filter;
    }
}

TEST(AdList, FallsBackOnTheLastListAndThenOnTheBuiltInOne) {
    const ExpectedError away("GetAdList");
    engine::Preferences saved;
    // The percent of the list's first row; 0 for a list without rows, -1 for none.
    const auto start = [&](std::optional<std::vector<AdDto>> served, std::vector<AdDto> builtIn = {}) {
        Rig rig(saved);
        rig.replies[api::Ad::GetAdList.path] =
            served ? net::Response{.body = wire::Encode(wire::AdJson{.adList = *served})}
                   : net::Response{.status = 500};
        auto& list = rig.stage.Shared<AdManager>();
        list.useDefaultData = builtIn;
        // A second call must not send a second request, which the count below checks.
        list.Initialize();
        list.Initialize();
        rig.Wait(1);
        EXPECT_EQ(rig.requests.size(), 1u);
        saved = *rig.stage.preferences;
        if (list.Status() == AdStatus::FailedToLoad) return -1;
        return list.AdParameter().empty() ? 0 : list.AdParameter()[0].percent;
    };
    EXPECT_EQ(start({}), -1);
    EXPECT_EQ(start({}, {Row(7)}), 7);
    EXPECT_EQ(start({{Row(30)}}), 30);
    // The list saved by the start before goes ahead of the built-in one, which served only while
    // nothing was saved.
    EXPECT_EQ(start({}, {Row(7)}), 30);
    // Written out, because {} would mean that the server fails. This is a reply without rows; it
    // replaces the saved 30, so the next start finds 0.
    EXPECT_EQ(start(std::vector<AdDto>()), 0);
    EXPECT_EQ(start({}), 0) << "the server had switched them off";
    saved.SetString("AdManager.LastData", "damaged");
    EXPECT_EQ(start({}), -1);
}

TEST(AdList, AnAdvertisingIdIsPostedAtEachStartUntilItIsTaken) {
    const ExpectedError away("InsertAdvertisingId");
    engine::Preferences saved;
    // A post that failed is repeated at the next start. One that was taken is remembered in the
    // preferences, so the third start sends none.
    for (const auto& [serverFails, posts] : {std::pair(true, true), {false, true}, {false, false}}) {
        Rig rig(saved);
        rig.stage.Shared<Device>().advertisingId = "abc";
        if (serverFails) rig.replies[api::Ad::InsertAdvertisingId.path] = {.status = 500};
        rig.stage.Shared<AdManager>().Initialize();
        rig.Wait(1);
        EXPECT_EQ(net::EncodeForm(rig.requests.back().form), posts ? "advertisingId=abc" : "");
        saved = *rig.stage.preferences;
    }
}

TEST(AdList, ItsListenerWaitsForThreeAdaptersOrFiveSeconds) {
    // With three adapters the report comes after one second; with two, only the limit of five
    // seconds ends the wait. The checks lie 0.1 before and 0.2 after that moment.
    for (const auto& [adapters, seconds] : {std::pair(3, 1.0), {2, 5.0}}) {
        Rig rig;
        rig.stage.Shared<AdSimulation>().script.adapters = adapters;
        auto& list = rig.stage.Shared<AdManager>();
        list.StartNetworkA();
        list.Initialize();
        int reports = 0;
        rig.stage.Scene().Attach<AdManagerListener>(true).loaded.Subscribe(list, [&] { reports++; });
        rig.Wait(seconds - 0.1);
        EXPECT_EQ(reports, 0);
        rig.Wait(0.3);
        EXPECT_EQ(reports, 1);
    }
}

TEST(AdList, AFailedStartIsReportedToTheServer) {
    const ExpectedError failure("広告初期化失敗");
    Rig rig;
    rig.store.saveData.generateId = "me";
    rig.stage.Shared<AdSimulation>().script.starts = false;
    rig.stage.Shared<AdManager>().StartNetworkA();
    // A start that failed still counts as initialized.
    EXPECT_TRUE(rig.stage.Shared<AdManager>().IsNetworkAInitialized());
    EXPECT_EQ(rig.requests.at(0).Path(), api::History::InsertFrontErrorHistory.path);
    EXPECT_EQ(rig.requests.at(0).form.at(0), net::Field("generateId", "me"));
    EXPECT_TRUE(rig.requests.at(0).form.at(3).value.starts_with("MainManager: 広告初期化失敗。"));
}

TEST(BannerOfNetworkA, StandsAboveThePlayAreaOfATallScreen) {
    using Place = network_a::BannerPlace;
    // Only the tall screen gets a point to stand at; 1920 leaves the plain top. With true as the
    // first argument the banner goes to the corner, even on the tall screen.
    EXPECT_EQ(NetworkABannerView::Layout(false, 1080, 2400, 420), (Place{Place::Top, engine::Point{45, 91}}));
    EXPECT_EQ(NetworkABannerView::Layout(false, 1080, 1920, 420), Place{Place::Top});
    EXPECT_EQ(NetworkABannerView::Layout(true, 1080, 2400, 420), Place{Place::TopRight});
}

}  // namespace
}  // namespace services
