/*
 * Writes clips to wave files and reads them back through one fixed header of 44 bytes. SaveWave
 * interleaves left and right as 16-bit samples behind that header. LoadWave builds the header it
 * would have written for the same size and takes the file only if both match byte for byte, so
 * other rates or layouts are refused. It returns a clip that is not round.
 */
#pragma once
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "instruments.h"

// Clips as files: two ears, 16 bits, uncompressed.
namespace sound {

struct WaveHeader {
    char riff[4] = {'R', 'I', 'F', 'F'};
    std::uint32_t rest;
    char kind[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
    std::uint32_t formatSize = 16;
    std::uint16_t pcm = 1, ears = 2;
    std::uint32_t rate = Rate, bytesPerSecond = Rate * 4;
    std::uint16_t bytesPerStep = 4, bits = 16;
    char data[4] = {'d', 'a', 't', 'a'};
    std::uint32_t size;

    // `rest` counts everything after its own field: the 44 bytes less the first 8, plus the
    // samples.
    explicit WaveHeader(std::uint32_t bytes = 0) : rest(36 + bytes), size(bytes) {}
};
// The struct is written and compared as raw memory, so there must be no padding.
static_assert(sizeof(WaveHeader) == 44);

using WaveFile = std::unique_ptr<std::FILE, decltype(&std::fclose)>;

inline bool SaveWave(const std::string& path, const Clip& clip) {
    std::vector<std::int16_t> samples;
    for (std::size_t i = 0; i < clip.left.size(); i++)
        for (const float s : {clip.left[i], clip.right[i]})
            samples.push_back(std::int16_t(std::lround(std::clamp(s, -1.f, 1.f) * 32767)));
    const WaveHeader header(std::uint32_t(samples.size() * 2));
    WaveFile file(std::fopen(path.c_str(), "wb"), std::fclose);
    // Closing can fail too, when buffered data is written out, so its result counts. An empty clip
    // gives false, as fwrite returns 0 for size 0.
    return file && std::fwrite(&header, sizeof header, 1, file.get()) == 1 &&
           std::fwrite(samples.data(), header.size, 1, file.get()) == 1 && std::fclose(file.release()) == 0;
}

// Only files that are made here.
inline std::optional<Clip> LoadWave(const std::string& path) {
    const WaveFile file(std::fopen(path.c_str(), "rb"), std::fclose);
    WaveHeader header;
    if (!file || std::fread(&header, sizeof header, 1, file.get()) != 1) return {};
    const WaveHeader made(header.size);
    std::vector<std::int16_t> samples(header.size / 2);
    if (std::memcmp(&header, &made, sizeof made) != 0 || std::fread(samples.data(), header.size, 1, file.get()) != 1)
        return {};
    Clip clip(0);
    for (std::size_t i = 0; i < samples.size(); i += 2) {
        clip.left.push_back(float(samples[i]) / 32767);
        clip.right.push_back(float(samples[i + 1]) / 32767);
    }
    return clip;
}

}  // namespace sound
