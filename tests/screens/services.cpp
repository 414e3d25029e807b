/*
 * Opens adverts, prompts and requests that normally wait for an occasion, straight from the
 * program's current actor or the shared advert simulation. Most rows just open something and
 * return, which leaves the look to Walk; the full-screen video is looked at twice as it goes on.
 * Where a dialog depends on state, such as a loaded scene, a decoded clip or the update notice,
 * the row sets that up first.
 */
#include <thread>

#include "engine/video.h"
#include "net/general.h"
#include "screens/screens.h"
#include "services/ad_debug.h"
#include "services/prompts/prompt_dialogs.h"
#include "services/prompts/review_dialogs.h"
#include "services/simulated/ad_simulation.h"
#include "support/clip.h"
#include "ui/scenes.h"

namespace screens {
namespace {

using namespace services;

// Used by the prompt with a video and the one without, so a change of its text shows in both.
const wire::IncentiveDto prompt{.title = "新しい対局モードのお知らせ",
                                .message =
                                    "いつも遊んでいただき、ありがとうございます。\n今月から三人麻雀の大会が始まります。"
                                    "参加方法と賞品は、お知らせのページでご覧いただけます。",
                                .textOk = "くわしく見る",
                                .textNg = "あとで"};

AdSimulation& Simulation(Visit& visit) { return visit.Game().stage.Shared<AdSimulation>(); }

// The current actor is read inside the lambda, when the row is walked, because the program doesn't
// exist yet while the list is built.
Screen Opened(const char* name, void (*open)(const engine::Actor&)) {
    return {name, [=](Visit& visit) { open(visit.Game().current); }};
}

void Banner(Visit& visit) {
    app::Program& game = visit.Game();
    // The state is initialised before the game scene is loaded, and the banner comes after that
    // scene has run for a while.
    game.current.state.Initialize(game.store, game.stage.random);
    game.stage.Load(ui::SceneName::Game);
    game.Run(6);
    Simulation(visit).ShowBanner("A", !visit.portrait, [](AdSignal) {});
}

void VideoAdvert(Visit& visit) {
    Simulation(visit).ShowFullScreen("B", AdFormat::Rewarded, [](AdSignal) {});
    visit.Look(visit.Game().stage, "", 2);
    // Time adds up over the looks: 2 before the first and 4 more before this one, so it sees the
    // advert after 6.
    visit.Look(visit.Game().stage, "watched", 4);
}

void VideoPrompt(Visit& visit) {
    const TestFolder folder;
    MakeClip(folder / "clip.webm", "smpte");
    // The clip is polled in a loop until it leaves Preparing, as no stage is stepped meanwhile.
    // Without a first frame the row throws the video's own error instead of opening a prompt with
    // no picture.
    auto video = std::make_unique<engine::Video>(folder / "clip.webm");
    while (video->Poll() == engine::Video::State::Preparing) std::this_thread::yield();
    if (!video->Frame()) throw std::runtime_error(video->Error());
    // The prompt takes over the video, which can't be used here afterwards.
    OpenVideoPrompt(visit.Game().current, prompt, std::move(video));
}

void Update(Visit& visit) {
    auto& update = visit.Game().stage.Shared<net::General>().Features().updatePrompt;
    // Written into the shared features before the prompt is opened with them.
    update.ServerAppVer = "10.12.0";
    update.ServerAppMessage = "新しいバージョンが届いています。\nオンライン対局の不具合を直しました。";
    OpenUpdatePrompt(visit.Game().current);
}

const List list{
    {"advert_banner", Banner},
    {"advert_full_screen",
     [](Visit& visit) { Simulation(visit).ShowFullScreen("A", AdFormat::Interstitial, [](AdSignal) {}); }},
    {"advert_video", VideoAdvert},
    Opened("advert_test", OpenAdDebug),
    Opened("ask_prompt", [](const engine::Actor& by) { OpenPrompt(by, prompt); }),
    {"ask_video_prompt", VideoPrompt},
    Opened("ask_question", OpenQuestion),
    Opened("ask_feedback", OpenFeedback),
    Opened("ask_thanks", OpenThanks),
    Opened("ask_review", [](const engine::Actor& by) { OpenReviewRequest(by, ReviewPlace::Title); }),
    {"ask_update", Update},
};

}  // namespace
}  // namespace screens
