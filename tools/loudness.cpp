// Shows how loud every sound is, and what is heard together at the table:
//     loudness FOLDER        loudness build/sounds
// In decibels, of the loudest tenth of a second: on good speakers, and on a laptop's, which give no low tones. The peak
// must stay below 0, with the music's loudest moment under it.
#include <cstdio>
#include <filesystem>
#include <map>
#include <string>

#include "../assets/sounds/loudness.h"
#include "../assets/sounds/wave.h"
#include "usage.h"

using namespace sound;

namespace {

struct Part {
    const char* clip;
    float volume = 1;  // as the table plays it
};
const struct {
    const char* name;
    std::vector<Part> parts;
} moments[] = {
    {"start of a hand", {{"start"}}},
    {"discard", {{"decide3"}}},
    {"call word", {{"Normal"}}},
    {"ordinary ron", {{"Ron_1"}, {"win1"}}},
    {"ordinary tsumo", {{"Tumo_1", 0.5f}, {"win1"}}},
    {"ron, moment", {{"Ron_2"}, {"win1"}}},
    {"tsumo, moment", {{"Tumo_2"}, {"win1"}}},
    {"ron, baiman", {{"Ron_3"}, {"win1"}}},
    {"tsumo, baiman", {{"Tumo_3"}, {"win1"}}},
};

float Peak(const Clip& clip) {
    float peak = 0;
    for (const auto* ear : {&clip.left, &clip.right})
        for (const float s : *ear) peak = std::max(peak, std::abs(s));
    return peak;
}

void Print(const std::string& name, const Clip& clip, float under = 0) {
    std::printf("%-16s %6.1f %7.1f %6.1f\n", name.c_str(), Loudness(clip), Loudness(clip, Heard::OnLaptop),
                20 * std::log10(Peak(clip) + under));
}

Clip Mix(const std::map<std::string, Clip>& clips, const std::vector<Part>& parts) {
    Clip mix(5);
    for (const Part& part : parts) {
        const Clip& clip = clips.at(part.clip);
        for (std::size_t i = 0; i < clip.left.size(); i++) {
            mix.Add(i, part.volume * clip.left[i], -1);
            mix.Add(i, part.volume * clip.right[i], 1);
        }
    }
    return mix;
}

}  // namespace

int main(int count, char** arguments) {
    CheckUsage(count, arguments, 1, "loudness FOLDER    build/sounds has the game's own");
    std::map<std::string, Clip> clips;
    for (const auto& file : std::filesystem::directory_iterator(arguments[1]))
        if (const auto clip = LoadWave(file.path())) clips.emplace(file.path().stem(), *clip);
    if (clips.empty()) {
        std::fprintf(stderr, "There are no sounds in %s\n", arguments[1]);
        return 1;
    }
    std::printf("%-16s %6s %7s %6s\n", "clip", "all", "laptop", "peak");
    float music = 0;
    for (const auto& [name, clip] : clips) {
        Print(name, clip);
        if (name.starts_with("bgm")) music = std::max(music, Peak(clip));
    }
    std::printf("\nas played, over the music\n");
    for (const auto& moment : moments) Print(moment.name, Mix(clips, moment.parts), music);
}
