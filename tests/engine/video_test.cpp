/*
 * Plays short clips made on the spot and checks the states that a video passes through, the
 * picture it shows and how it fails. The state is asked for with Poll until it changes, and only a
 * video that is ready is told to play.
 */
#include "engine/video.h"

#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/painter.h"
#include "support/clip.h"
#include "support/folder.h"

namespace engine {
namespace {

using enum Video::State;

Video::State StateAfter(Video& video, Video::State passing) {
    while (video.Poll() == passing) std::this_thread::sleep_for(std::chrono::milliseconds(2));
    return video.Poll();
}

TEST(Video, IsPreparedPlaysToItsEndAndCanBeDrawn) {
    const TestFolder folder;
    ASSERT_TRUE(MakeClip(folder / "a clip #1.webm"));
    // The space and the # would have to be escaped if the path were turned into a URI.
    Video video(folder / "a clip #1.webm");
    ASSERT_EQ(StateAfter(video, Preparing), Ready) << video.Error();
    const Picture first = video.Frame();
    EXPECT_EQ(first->w, 160);
    video.Play(1);
    ASSERT_EQ(StateAfter(video, Playing), Ended) << video.Error();
    EXPECT_NE(video.Frame(), first);

    Painter painter;
    painter.Begin(64, 64, {64, 64});
    painter.Image(video.Frame(), {0, 0, 64, 36});
    painter.End();
    // Compression shifts colours slightly, so only the top three bits of each channel are
    // compared. Row 50 lies below the picture.
    EXPECT_EQ(painter.Frame().Row(18)[32] & 0xe0e0e0, 0xe00000u) << "red";
    EXPECT_EQ(painter.Frame().Row(50)[32] & 0xffffff, 0u);
}

TEST(Video, FailsWithWordsWhenItsFileIsNoVideo) {
    const TestFolder folder;
    std::ofstream(folder / "text.webm") << "This is no video.";
    std::ofstream(folder / "empty.webm").flush();
    ASSERT_TRUE(MakeClip(folder / "cut.webm"));
    std::filesystem::resize_file(folder / "cut.webm", 100);
    for (const char* name : {"text.webm", "empty.webm", "cut.webm", "missing.webm"}) {
        Video video(folder / name);
        EXPECT_EQ(StateAfter(video, Preparing), Failed) << name;
        EXPECT_NE(video.Error(), "") << name;
    }
}

}  // namespace
}  // namespace engine
