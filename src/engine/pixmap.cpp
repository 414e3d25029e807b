#include "engine/pixmap.h"

#include <cairo.h>

#include <algorithm>
#include <atomic>
#include <cmath>

namespace engine {

bool Pixmap::SavePng(const std::string& path) const {
    auto* data = const_cast<unsigned char*>(reinterpret_cast<const unsigned char*>(px.data()));
    cairo_surface_t* surface =
        cairo_image_surface_create_for_data(data, CAIRO_FORMAT_ARGB32, w, h, w * int(sizeof(Pixel)));
    const bool ok = cairo_surface_write_to_png(surface, path.c_str()) == CAIRO_STATUS_SUCCESS;
    cairo_surface_destroy(surface);
    return ok;
}

Picture Finish(Pixmap pixmap) {
    static std::atomic<std::uint64_t> next = 1;
    pixmap.id = next++;
    pixmap.opaque = std::ranges::all_of(pixmap.px, [](Pixel p) { return p >> 24 == 255; });
    return std::make_shared<const Pixmap>(std::move(pixmap));
}

Pixmap Shrunk(const Pixmap& from, int w, int h) {
    // First the rows, then the columns; each new pixel takes its share of the ones that it covers.
    const auto pass = [](const float* in, float* out, int count, int newCount, int step) {
        const float size = float(count) / float(newCount);
        for (int i = 0; i < newCount; i++) {
            const float begin = float(i) * size, end = std::min(begin + size, float(count));
            float sum[4] = {};
            for (int j = int(begin); j < count && float(j) < end; j++) {
                const float share = std::min(end, float(j + 1)) - std::max(begin, float(j));
                for (int k = 0; k < 4; k++) sum[k] += in[j * step + k] * share;
            }
            for (int k = 0; k < 4; k++) out[i * step + k] = sum[k] / size;
        }
    };
    std::vector<float> whole(std::size_t(from.w) * std::size_t(from.h) * 4),
        narrow(std::size_t(w) * std::size_t(from.h) * 4), small(std::size_t(w) * std::size_t(h) * 4);
    for (std::size_t i = 0; i < whole.size(); i++) whole[i] = float(from.px[i / 4] >> i % 4 * 8 & 255);
    for (int y = 0; y < from.h; y++)
        pass(&whole[std::size_t(y * from.w * 4)], &narrow[std::size_t(y * w * 4)], from.w, w, 4);
    for (int x = 0; x < w; x++) pass(&narrow[std::size_t(x * 4)], &small[std::size_t(x * 4)], from.h, h, w * 4);
    Pixmap out(w, h);
    for (std::size_t i = 0; i < small.size(); i++) out.px[i / 4] |= Pixel(small[i] + .5f) << i % 4 * 8;
    return out;
}

}  // namespace engine
