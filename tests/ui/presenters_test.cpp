/*
 * Drives the presenters through a Stage without opening a window. The tests that need a Stage
 * build one each, advance time with Step, click points on the canvas and look at the objects that
 * result. Notices and the loading cover are sought under Lasting(), the other objects under
 * Scene(). Where a presenter reacts frame by frame, Step has to come before the check.
 */
#include <gtest/gtest.h>

#include "data/scene_name.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "ui/dialog.h"
#include "ui/load_effect.h"
#include "ui/main_manager.h"
#include "ui/notice_dialog.h"
#include "ui/sound_manager.h"
#include "ui/sprite_manager.h"

namespace {

using namespace engine;

// Keeps the order in which All yields the texts; the first notice test depends on it.
std::vector<std::string> TextsUnder(Object& object) {
    std::vector<std::string> texts;
    for (const Text* text : object.All<Text>()) texts.push_back(text->text);
    return texts;
}

TEST(NoticeDialog, ShowsThreeAtATimeForTwoRealSecondsEach) {
    Stage stage;
    // At scale 0 the game clock stands still, so only real time can make the notices go.
    stage.clock.scale = 0;
    auto& notices = stage.Shared<ui::NoticeDialog>();
    // Four go in but three are kept: a, the oldest, is gone at 0.6 s. Repeats are allowed by
    // default, while false turns down a text that is already up.
    for (const char* text : {"a", "b", "c", "c"}) notices.SetUp(text);
    EXPECT_FALSE(notices.SetUp("c", false));
    stage.Step(0.5);
    stage.Step(0.1);
    EXPECT_EQ(TextsUnder(stage.Lasting()), (std::vector<std::string>{"b", "c", "c"}));
    // 0.6 s have passed; these 60 steps make it 1.8 s, still under two seconds, and the next 30
    // make it 2.4 s.
    for (int i = 0; i < 60; i++) stage.Step(0.02);
    EXPECT_EQ(TextsUnder(stage.Lasting()).size(), 3u);
    for (int i = 0; i < 30; i++) stage.Step(0.02);
    EXPECT_TRUE(TextsUnder(stage.Lasting()).empty());
}

TEST(NoticeDialog, GoesWithItsSceneUnlessItConfirms) {
    Stage stage;
    auto& notices = stage.Shared<ui::NoticeDialog>();
    notices.SetUp("a");
    notices.Confirm("done");
    stage.AddScene(data::SceneName::Title, [](Object&) {});
    stage.Load(data::SceneName::Title);
    stage.Step();
    EXPECT_EQ(TextsUnder(stage.Lasting()), std::vector<std::string>{"done"});
    // Accepted despite false, because the scene change has taken the earlier a away.
    notices.SetUp("a", false);
    EXPECT_EQ(TextsUnder(stage.Lasting()).size(), 2u);
}

TEST(SoundManager, VariesDiscards) {
    Stage stage;
    std::set<std::string> played;
    for (int i = 0; i < 4; i++) {
        ui::PlaySe(stage.Scene(), ui::Sound::decide3);
        const std::string& clip = stage.Shared<ui::SoundManager>().Effect(ui::Sound::decide3)->Clip();
        EXPECT_TRUE(Sound::Exists(clip)) << clip;
        // A failed insert means that one of the four plays repeated a clip.
        EXPECT_TRUE(played.insert(clip).second) << clip;
    }
}

TEST(SoundManager, KeepsVolumesAndMutes) {
    Stage stage;
    auto& sounds = stage.Shared<ui::SoundManager>();
    // The fallback -1 tells a stored default from a missing key.
    EXPECT_EQ(stage.preferences->GetFloat("SoundManager.Volume.SeKey", -1), 1);
    EXPECT_EQ(stage.preferences->GetInt("SoundManager.Mute.BgmKey", -1), 0);
    sounds.SetVolumeSe(0.8f);
    for (const float share : {0.5f, 1.f}) {
        sounds.PlaySe(ui::Sound::button, share);
        EXPECT_EQ(sounds.Effect(ui::Sound::button)->Volume(), share * 0.8f);
    }

    sounds.PlayBgm(ui::Sound::bgm2);
    EXPECT_EQ(sounds.Music().Clip(), "bgm2");
    sounds.ForceMuteBgm(true);
    EXPECT_TRUE(sounds.Music().IsMuted());
    // Switching the setting off lifts a forced mute, but ending a forced mute does not lift one
    // that the setting asks for.
    sounds.SetMuteBgm(false);
    EXPECT_FALSE(sounds.Music().IsMuted());
    sounds.SetMuteBgm(true);
    sounds.ForceMuteBgm(false);
    EXPECT_TRUE(sounds.Music().IsMuted());
    // Counts up to bgm2, so a sound numbered above it would not be checked.
    for (int i = 0; i <= ui::Sound::bgm2; i++) EXPECT_TRUE(engine::Sound::Exists(ui::Sound::Text(ui::Sound::Name(i))));
}

TEST(SpriteManager, FindsAPictureOrItsStandIn) {
    using namespace ui::SpriteManager;
    EXPECT_EQ(GetText("BT_5_1"), "words/bt_5_1");
    EXPECT_EQ(GetText("nothing"), "");
    EXPECT_EQ(GetUserIconSprite(34), "icons/usericon_34");
    EXPECT_EQ(GetUserIconSprite(99), "icons/usericon_1");
    EXPECT_EQ(GetBackGroundSprite(-1, true), "tables/0_tall");
    EXPECT_EQ(GetDiaryIcon(1), "");
    EXPECT_EQ(HaiFront.Sangen(3), "tiles/front/z7");
}

TEST(IconImage, FollowsThePlayersIcon) {
    Stage stage;
    auto& icon = stage.Scene().Add<ui::IconImage>("icon", Place{});
    EXPECT_EQ(icon.sprite, "icons/usericon_1");
    ui::SaveDataOf(icon).SetUserIcon(7);
    stage.Step();
    EXPECT_EQ(icon.sprite, "icons/usericon_7");
}

TEST(Dialog, AnswersOnceAndOnlyToALivingOwner) {
    Stage stage;
    Object& owner = stage.Scene().Add<Object>("owner");
    int answers = 0;
    ui::Confirm(owner, "確認", "続けますか。", "はい", [&] { answers++; });
    stage.Step();
    // Taken before the first click, since looking the button up again could fail once the dialog
    // starts to close.
    const Point yes = stage.Scene().Need("はい").CanvasPosition();
    stage.Click(yes);
    stage.Click(yes);
    EXPECT_EQ(answers, 1);
    for (int i = 0; i < 30; i++) stage.Step();
    EXPECT_EQ(stage.Scene().Find("dialog"), nullptr);

    ui::TempDialog::Open(owner, "", "通信に失敗しました", [&] { answers++; });
    // The owner goes before the button is pressed, so the callback must be dropped and answers
    // stays at 1.
    owner.Destroy();
    stage.Step();
    stage.Click(stage.Scene().Need("閉じる").CanvasPosition());
    EXPECT_EQ(answers, 1);
}

TEST(LoadEffect, KeepsTouchesAway) {
    Stage stage;
    auto& button = stage.Scene().Add<Button>("under", Place{}, ButtonStyle{});
    int clicks = 0;
    button.clicked.Subscribe(button, [&] { clicks++; });
    auto& loading = stage.Shared<ui::LoadEffect>();
    // A Close without a Show must not count against the next Show, or that one would let touches
    // through.
    loading.Close();
    stage.Click({400, 200});
    loading.Show();
    stage.Click({400, 200});
    EXPECT_EQ(clicks, 1);
}

TEST(LoadEffect, IsSeenOnlyInALongWaitAndStaysUntilTheLastOneEnds) {
    Stage stage;
    std::optional<ui::Loading> first(stage.Scene()), second(stage.Scene());
    const Object& cover = *stage.Lasting().Find("loading");
    const auto wait = [&](int frames) {
        while (frames-- > 0) stage.Step();
    };
    wait(3);
    EXPECT_EQ(cover.alpha, 0);
    first.reset();
    // This Close has no Show of its own and must not end the wait that second still holds.
    stage.Shared<ui::LoadEffect>().Close();
    wait(30);
    EXPECT_TRUE(cover.IsActive());
    EXPECT_EQ(cover.alpha, 1);
    second.reset();
    EXPECT_FALSE(cover.IsActive());
    wait(1);
    first.emplace(stage.Scene());
    EXPECT_EQ(cover.alpha, 0);
}

TEST(MainManager, TellsTheTimeThatIsLeft) {
    EXPECT_EQ(ui::MainManager::GetRestTimeString(90061), "1日");
    EXPECT_EQ(ui::MainManager::GetRestTimeString(3725), "01:02:05");
    EXPECT_EQ(ui::MainManager::GetRestTimeString(-5), "00:00:00");
    // Huge values are capped before conversion: 11574 days are 999,993,600 seconds.
    EXPECT_EQ(ui::MainManager::GetRestTimeString(1e30f), "11574日");
}

}  // namespace
