#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {

using Pixel = std::uint32_t;  // ARGB, colours multiplied by alpha

struct Pixmap {
    int w = 0, h = 0;
    std::vector<Pixel> px;
    bool opaque = false;
    std::uint64_t id = 0;  // tells two pictures apart, also when one lies where the other was

    Pixmap() = default;
    Pixmap(int width, int height) : w(width), h(height), px(std::size_t(width) * std::size_t(height)) {}
    Pixel* Row(int y) { return px.data() + std::size_t(y) * std::size_t(w); }
    const Pixel* Row(int y) const { return px.data() + std::size_t(y) * std::size_t(w); }
    bool SavePng(const std::string& path) const;
};

// A finished picture never changes again; drawing lists and caches share it.
using Picture = std::shared_ptr<const Pixmap>;
Picture Finish(Pixmap pixmap);

// The mean of the covered pixels; for sizes below the picture's own.
Pixmap Shrunk(const Pixmap& from, int w, int h);

}  // namespace engine
