/*
 * Checks when the player is shown a prompt, asked for a review or offered an update, and how the
 * clips for prompts are fetched. The rules come as rows from the simulated server, whose replies
 * must be in place before a load. Timing is tested by playing a series of occasions and writing
 * one character for each, so that a whole run compares as one string.
 */
#include <filesystem>

#include "net/general.h"
#include "services/prompts/incentive.h"
#include "services/prompts/prompt_clip.h"
#include "services/prompts/reviews.h"
#include "services/rig.h"
#include "support/folder.h"
#include "wire/general.h"

namespace services {
namespace {

using wire::IncentiveDto;
using wire::PromptSpot;

TEST(Prompts, ComeAsOftenAsTheirRulesSay) {
    const ExpectedError badDate("A prompt has the date");
    const struct {
        std::vector<IncentiveDto> entries;
        bool accepted;
        std::string shown;  // the id at each occasion
    } cases[] = {
        {{{.id = 1, .firstView = 2}}, false, "..1111"},
        {{{.id = 1, .interval = 3}}, false, "1...1...1"},
        {{{.id = 1, .interval = -1}}, false, "1...."},
        {{{.id = 1, .last = true}}, true, "1..."},
        {{{.id = 1, .last = true, .interval = 1}}, false, "1.1."},
        {{{.id = 1}}, true, "111"},
        {{{.id = 1, .interval = 2}, {.id = 2, .interval = 1}}, false, "2.212.2"},
        {{{.id = 1, .spot = 7}, {.id = 2, .language = "!Japanese"}}, false, ".."},
        {{{.id = 1, .start = "2000-01-01", .end = "2999/01/01 0:00"}}, false, "11"},
        {{{.id = 1, .start = "2999/01/01 0:00:00"}, {.id = 2, .end = "2000/01/01 0:00:00"}}, false, ".."},
        {{{.id = 1, .end = "soon"}, {.id = 2}}, false, ".."},
    };
    // firstView 2 leaves out two occasions, interval 3 leaves three between showings, and interval
    // -1 allows a single one. An entry marked last ends once it is accepted, which Last reports.
    // An unreadable date holds back the other entry as well. The row is copied because active is
    // set on its entries.
    for (auto [entries, accepted, expected] : cases) {
        Rig rig;
        auto& incentive = rig.stage.Shared<Incentive>();
        for (IncentiveDto& entry : entries) entry.active = true;
        incentive.Hold(entries);
        std::string shown;
        while (shown.size() < expected.size()) {
            const IncentiveDto* entry = incentive.Judge(PromptSpot::Title);
            shown += entry ? std::to_string(entry->id) : ".";
            if (entry && accepted) incentive.Last(*entry);
        }
        EXPECT_EQ(shown, expected);
    }
}

TEST(Prompts, AreFetchedUntilThereAreSome) {
    Rig rig;
    auto& incentive = rig.stage.Shared<Incentive>();
    // The second Load of a pass must not send another request. The first reply holds no list, so
    // the second pass asks again; by then a list is in place, and the third pass stays at 2.
    for (const std::size_t requests : {1, 2, 2}) {
        incentive.Load();
        incentive.Load();
        rig.Wait(0.1);
        EXPECT_EQ(rig.requests.size(), requests);
        rig.replies[api::Incentive::GetIncentiveList.path].body =
            wire::Encode(wire::IncentiveJson{.incentiveList = {IncentiveDto{.id = 1}}});
    }
}

TEST(PromptClips, OnlyADirectLinkResolvesAndOnlyToANameWithoutAPath) {
    const std::pair<const char*, const char*> links[] = {
        {"https://host.test/a/clip.webm?key=b/c#d", "clip.webm"},
        {"http://host.test/../../.config/clip.mp4", "clip.mp4"},
        {"http://host.test/..\\..\\clip.mp4", "clip.mp4"},
        {"http://host.test/..%2Fclip.mp4", "..%2Fclip.mp4"},
        {"https://host.test/watch?v=a.webm", ""},
        {"https://host.webm", ""},
        {"https://host.test/..", ""},
        {"file:///home/clip.webm", ""},
        {"", ""},
    };
    // The name is what follows the last slash or backslash of the path, so ".." cannot lead out of
    // a folder, and %2F stays undecoded. Query and fragment are cut off first, which is why
    // "watch?v=a.webm" gives nothing.
    for (const auto& [url, name] : links) EXPECT_EQ(ResolveVideoName(url).value_or(""), name) << url;
}

TEST(PromptClips, LeaveNothingInTheCacheWhenTheyCannotBePlayed) {
    const ExpectedError refused("動画");
    const std::pair<std::string, net::Response> clips[] = {
        {"/a.WEBM", {}},
        {"/b.webm", {.status = 404}},
        {"/c.webm", {.body = "half", .error = "cut"}},
        {"/d.webm", {.body = std::string(33 << 20, 'x')}},
        {"/e.webm", {.body = "no video"}},
    };
    const TestFolder folder;
    Rig rig;
    rig.stage.Shared<ui::MainManager>().dataFolder = folder / "";
    auto& clip = rig.stage.Shared<PromptClip>();
    for (const auto& [path, response] : clips) {
        rig.replies[path] = response;
        clip.Load("http://clips.test" + path);
        while (clip.IsLoading()) rig.stage.Step();
        EXPECT_FALSE(clip.Take()) << path;
    }
    EXPECT_EQ(refused.Count(), 5);
    // Even the clip cut off halfway must leave no file. The cache folder itself has to exist,
    // since is_empty throws for a missing path.
    EXPECT_TRUE(std::filesystem::is_empty(folder / "cache"));
}

struct ReviewRig : Rig {
    explicit ReviewRig(std::vector<wire::GeneralDto> rows) {
        configuration.storePage = "https://store.test/game";
        replies[api::General::GetGeneralList.path].body = wire::Encode(wire::GeneralJson{.generalList = rows});
    }
    void LoadGeneral() {
        stage.Shared<net::General>().Load(reviews);
        Wait(0.1);
    }
    Reviews& reviews = stage.Shared<Reviews>();
};

TEST(Reviews, AreAskedForAtTheMomentsThatTheServerSets) {
    const wire::GeneralDto other{.id = 99}, once{.id = 2, .int3 = 3, .int4 = 2},
        again{.id = 2, .int3 = 2, .int4 = 2, .int5 = 1};
    // A digit is a match with that rank, T a visit of the title, x a refusal.
    // Q: the question, R: the title's request, S: the store's own review.
    const struct {
        std::vector<wire::GeneralDto> rows;
        bool storePage;
        std::string steps, asked;
    } cases[] = {
        {{other}, true, "T41411", "...Q.."},        {{other}, true, "TTTTxT111", "..RR....."},
        {{other}, false, "T111TTT", "......."},     {{}, true, "TTTT111", "......Q"},
        {{once}, true, "T11T3T2T1T", ".......S.."}, {{again}, true, "T11T1T2T", "...S...S"},
        {{again}, true, "Tx11T", "....."},          {{again}, false, "T11T", "...."},
    };
    // In the row of once, the title asks nothing after two matches, as int3 wants 3, nor after the
    // third, whose rank 3 is worse than int4's 2. After the fourth, with rank 2, the store's
    // review comes, and then no more. With again, int5 is set and the count starts over: two
    // matches, a review, two more, another.
    for (const auto& [rows, storePage, steps, expected] : cases) {
        ReviewRig rig(rows);
        if (!storePage) rig.configuration.storePage.clear();
        std::string asked;
        for (const char step : steps) {
            if (step == 'x') rig.store.saveData.appRateFlg = 1;
            if (step == 'T') rig.LoadGeneral();
            // The short circuit keeps each check to its own kind of step. The rows are loaded just
            // before, so TitleCheck judges by them.
            const bool request = step == 'T' && rig.reviews.TitleCheck();
            const bool question = std::isdigit(step) && rig.reviews.RateCheck(step - '0');
            rig.Wait(0.1);
            asked += request ? 'R' : question ? 'Q' : std::exchange(rig.sdkLines, {}).empty() ? '.' : 'S';
        }
        EXPECT_EQ(asked, expected) << steps;
    }
}

TEST(Reviews, AnUpdateIsOfferedOnceARunAndOnlyForANewerVersion) {
    const struct {
        const char* version;
        int show;
        bool storePage, offered;
    } cases[] = {{"100.0.0", 1, true, true},
                 {"100.0.0", 0, true, false},
                 {"100.0.0", 1, false, false},
                 {"1.0.0", 1, true, false},
                 {"new", 1, true, false}};
    const ExpectedError notAVersion("new");
    for (const auto& [version, show, storePage, offered] : cases) {
        ReviewRig rig({{.id = 1, .int1 = show, .string1 = version}});
        if (!storePage) rig.configuration.storePage.clear();
        // Both passes belong to one run, so loading the rows again must not bring the offer back.
        // Each row of the table has a new rig and thus a new run.
        for (const bool first : {true, false}) {
            rig.LoadGeneral();
            EXPECT_EQ(rig.reviews.UpdateCheck(), offered && first) << version;
        }
    }
}

}  // namespace
}  // namespace services
