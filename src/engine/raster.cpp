#include "engine/raster.h"

#include <cairo.h>

#include <cstring>

namespace engine::raster {
namespace {

// Loops over whole rows gain two to three times from wider registers, where the processor has them.
#if defined(__x86_64__) && !__has_feature(address_sanitizer) && !__has_feature(thread_sanitizer)
#define WIDE __attribute__((target_clones("avx2", "default")))
#else
#define WIDE
#endif

// x * k / 256 for all four parts of a pixel, written so that whole rows become vector code; k up to 256
inline Pixel Scale(Pixel x, Pixel k) {
    return (((x & 0xff00ff) * k + 0x800080) >> 8 & 0xff00ff) | (((x >> 8 & 0xff00ff) * k + 0x800080) & 0xff00ff00);
}
inline Pixel Rest(Pixel colour) { return 256 - (colour >> 24) - (colour >> 31); }

WIDE void BlendRow(Pixel* __restrict to, const Pixel* __restrict from, int n) {
    for (int i = 0; i < n; i++) to[i] = from[i] + Scale(to[i], Rest(from[i]));
}
WIDE void BlendRow(Pixel* __restrict to, const Pixel* __restrict from, int n, Pixel alpha) {
    for (int i = 0; i < n; i++) {
        const Pixel p = Scale(from[i], alpha);
        to[i] = p + Scale(to[i], Rest(p));
    }
}
WIDE void FillRow(Pixel* __restrict to, int n, Pixel colour) {
    const Pixel rest = Rest(colour);
    for (int i = 0; i < n; i++) to[i] = colour + Scale(to[i], rest);
}
// cover from 0 to 1 for each pixel
WIDE void MaskRow(Pixel* __restrict to, const float* __restrict cover, int n, Pixel colour) {
    for (int i = 0; i < n; i++) {
        const Pixel p = Scale(colour, Pixel(int(cover[i] * 256)));
        to[i] = p + Scale(to[i], Rest(p));
    }
}
constexpr int MaxRun = 64;  // pixels that are worked out at once

WIDE void TintRow(Pixel* __restrict px, int n, const Tint& tint) {
    const Pixel b = tint[0], g = tint[1], r = tint[2], a = tint[3];
    for (int i = 0; i < n; i++) {
        const Pixel p = px[i];
        px[i] = ((p & 255) * b >> 8) | ((p >> 8 & 255) * g & 0xff00) | ((p >> 16 & 255) * r << 8 & 0xff0000) |
                ((p >> 24) * a << 16 & 0xff000000);
    }
}
// No part can be brighter than white.
WIDE void ShineRow(std::uint8_t* __restrict to, const std::uint8_t* __restrict light, int n) {
    for (int i = 0; i < 4 * n; i++) to[i] = std::uint8_t(std::min(255, to[i] + light[i]));
}
void Lay(Pixel* to, const Pixel* from, int n, const Tint& tint) {
    if (tint[3])
        BlendRow(to, from, n);
    else
        ShineRow(reinterpret_cast<std::uint8_t*>(to), reinterpret_cast<const std::uint8_t*>(from), n);
}

// Places between four pixels of a picture, two above two, and how far they lie to the right and down, of 256.
struct Between {
    int first[MaxRun];  // where the upper left pixel is
    std::uint32_t right[MaxRun], down[MaxRun];
    std::uint64_t upper[MaxRun], lower[MaxRun];
};
// A straight way through a picture, in 1/65536 of a pixel.
struct Way {
    int u, v, du, dv, minU, maxU, minV, maxV;
};
WIDE void FindRow(Between& p, const Way& way, int width, int n) {
    for (int i = 0; i < n; i++) {
        const int u = std::max(way.minU, std::min(way.maxU, way.u + way.du * i));
        const int v = std::max(way.minV, std::min(way.maxV, way.v + way.dv * i));
        p.first[i] = (v >> 16) * width + (u >> 16);
        p.right[i] = std::uint32_t(u >> 8 & 255);
        p.down[i] = std::uint32_t(v >> 8 & 255);
    }
}
WIDE void MixRow(Pixel* __restrict out, const Between& p, int n) {
    constexpr Pixel Half = 0x800080, Parts = 0xff00ff;  // two parts of a pixel at a time
    const auto mix = [](Pixel x, Pixel y, Pixel share) { return (x * (256 - share) + y * share + Half) >> 8 & Parts; };
    for (int i = 0; i < n; i++) {
        const Pixel right = p.right[i], down = p.down[i];
        const Pixel a = Pixel(p.upper[i]), b = Pixel(p.upper[i] >> 32), c = Pixel(p.lower[i]),
                    d = Pixel(p.lower[i] >> 32);
        const Pixel even = mix(mix(a & Parts, b & Parts, right), mix(c & Parts, d & Parts, right), down);
        const Pixel odd =
            mix(mix(a >> 8 & Parts, b >> 8 & Parts, right), mix(c >> 8 & Parts, d >> 8 & Parts, right), down);
        out[i] = even | odd << 8;
    }
}

// Distances to a convex quad's edges, positive inside; a row takes them apart once.
struct Edges {
    float a[4], b[4], c[4], area = 0;
    explicit Edges(const std::array<Point, 4>& p) {
        for (int i = 0; i < 4; i++) area += p[i].x * p[(i + 1) % 4].y - p[(i + 1) % 4].x * p[i].y;
        const float turn = area < 0 ? -1.f : 1.f;
        area *= turn / 2;
        for (int i = 0; i < 4; i++) {
            const Point from = p[i], d = p[(i + 1) % 4] - from;
            const float k = turn / (d.Length() + 1e-6f);
            a[i] = -d.y * k;
            b[i] = d.x * k;
            c[i] = -(a[i] * from.x + b[i] * from.y);
        }
    }
    // The pixels of row y that lie more than `depth` inside every edge, as [first, end) within the given ones.
    std::pair<int, int> Run(float y, float depth, int first, int end) const {
        float low = float(first), high = float(end - 1);
        for (int i = 0; i < 4; i++) {
            const float rest = b[i] * y + c[i] - depth;
            if (a[i] > 1e-5f)
                low = std::max(low, -rest / a[i] - .5f);
            else if (a[i] < -1e-5f)
                high = std::min(high, -rest / a[i] - .5f);
            else if (rest <= 0)
                return {first, first};
        }
        const int from = int(std::ceil(low)), to = int(std::floor(high)) + 1;
        return from < to ? std::pair(from, to) : std::pair(first, first);
    }
    float Inside(float x, float y) const {
        float inside = 1e9f;
        for (int i = 0; i < 4; i++) inside = std::min(inside, a[i] * x + b[i] * y + c[i]);
        return inside;
    }
};

Area Around(const std::array<Point, 4>& p, float more) {
    const auto [left, right] = std::minmax({p[0].x, p[1].x, p[2].x, p[3].x});
    const auto [top, bottom] = std::minmax({p[0].y, p[1].y, p[2].y, p[3].y});
    return Area::Around(left - more, top - more, right + more, bottom + more);
}

WIDE void ShadeCover(float* __restrict cover, int n, float x, float y, const Edges& e, float blur) {
    float at[4], step[4];
    const float k = .5f / blur;
    for (int i = 0; i < 4; i++) {
        at[i] = (e.a[i] * x + e.b[i] * y + e.c[i]) * k + .5f;
        step[i] = e.a[i] * k;
    }
    for (int i = 0; i < n; i++) {
        float all = 1;
        for (int j = 0; j < 4; j++) {
            const float t = std::min(1.f, std::max(0.f, at[j] + step[j] * float(i)));
            all *= t * t * (3 - 2 * t);
        }
        cover[i] = all;
    }
}

WIDE void BoxCover(float* __restrict cover, int n, Point at, Point step, const Box& box) {
    const float radius = box.radius, hx = box.half.x - radius, hy = box.half.y - radius, soft = .5f / box.blur,
                ring = box.ring;
    const float inner = ring > 0 ? 1.f : 0.f;
    for (int i = 0; i < n; i++) {
        const float x = std::abs(at.x + step.x * float(i)) - hx, y = std::abs(at.y + step.y * float(i)) - hy;
        const float ox = std::max(x, 0.f), oy = std::max(y, 0.f);
        const float out = std::sqrt(ox * ox + oy * oy) + std::min(std::max(x, y), 0.f) - radius;
        const float t = std::min(1.f, std::max(0.f, .5f - out * soft));
        const float hole = std::min(1.f, std::max(0.f, .5f - (out + ring) * soft));
        cover[i] = t - hole * inner;
    }
}

}  // namespace

Area Area::Around(float l, float t, float r, float b) {
    const auto whole = [](float v) { return int(std::clamp(v, -30000.f, 30000.f)); };
    return {whole(std::floor(l)), whole(std::floor(t)), whole(std::ceil(r)), whole(std::ceil(b))};
}

Tint ToTint(Colour c) {
    const auto part = [](float v) { return std::uint16_t(std::clamp(v, 0.f, 1.f) * 256 + .5f); };
    return {part(c.b * c.a), part(c.g * c.a), part(c.r * c.a), part(c.a)};
}

Pixel ToPixel(Colour c) {
    const float a = std::clamp(c.a, 0.f, 1.f);
    const auto part = [a](float v) { return Pixel(std::clamp(v, 0.f, 1.f) * a * 255 + .5f); };
    return Pixel(a * 255 + .5f) << 24 | part(c.r) << 16 | part(c.g) << 8 | part(c.b);
}

void Blend(Pixel* to, const Pixel* from, int n, int alpha) {
    if (alpha >= 256)
        BlendRow(to, from, n);
    else if (alpha > 0)
        BlendRow(to, from, n, Pixel(alpha));
}

Area Quad::Bounds() const { return Around(corner, 1); }
Area Shade::Bounds() const { return Around(corner, blur); }
Area Box::Bounds() const {
    const Transform back = toLocal.Inverse();
    const float x = half.x + blur + .5f, y = half.y + blur + .5f;
    const float dx = std::abs(back.a) * x + std::abs(back.c) * y, dy = std::abs(back.b) * x + std::abs(back.d) * y;
    return Area::Around(back.x0 - dx, back.y0 - dy, back.x0 + dx, back.y0 + dy);
}
Area Path::Bounds() const {
    Point low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (const Point p : points) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    const float more = width / 2 + 1;
    return Area::Around(low.x - more, low.y - more, high.x + more, high.y + more);
}

void Blit::Draw(const Target& to, const Pixmap& from) const {
    const Area area = to.clip.Common({x, y, x + w, y + h});
    const int n = area.right - area.left;
    if (area.Empty()) return;
    const bool plain = tint[0] == tint[3] && tint[1] == tint[3] && tint[2] == tint[3];
    Pixel tinted[MaxRun];
    for (int row = area.top; row < area.bottom; row++) {
        const Pixel* source = from.Row(row - y + fromY) + area.left - x + fromX;
        Pixel* target = to.Row(row) + area.left;
        if (plain && tint[3] == 256 && from.opaque)
            std::memcpy(target, source, std::size_t(n) * sizeof(Pixel));
        else if (plain)
            Blend(target, source, n, tint[3]);
        else
            for (int i = 0; i < n; i += MaxRun) {
                const int run = std::min(MaxRun, n - i);
                std::copy_n(source + i, run, tinted);
                TintRow(tinted, run, tint);
                Lay(target + i, tinted, run, tint);
            }
    }
}

void Quad::Draw(const Target& to, const Pixmap& from) const {
    const Edges edges(corner);
    if (edges.area < .25f || from.w < 2 || from.h < 2) return;
    // From the screen to the picture: the inverse of the map from the unit square to the quad.
    const auto& p = corner;
    const Point s = p[0] - p[1] + p[2] - p[3], d1 = p[1] - p[2], d2 = p[3] - p[2];
    const float den = d1.x * d2.y - d2.x * d1.y;
    if (den == 0) return;
    const float g = (s.x * d2.y - d2.x * s.y) / den, h = (d1.x * s.y - s.x * d1.y) / den;
    const float a = p[1].x - p[0].x + g * p[1].x, b = p[3].x - p[0].x + h * p[3].x, c = p[0].x;
    const float d = p[1].y - p[0].y + g * p[1].y, e = p[3].y - p[0].y + h * p[3].y, f = p[0].y;
    const float G = d * h - e * g, I = b * g - a * h, J = a * e - b * d;
    const float A = (e - f * h) * part.width + part.x * G, B = (c * h - b) * part.width + part.x * I,
                C = (b * f - c * e) * part.width + part.x * J;
    const float D = (f * g - d) * part.height + part.y * G, E = (a - c * g) * part.height + part.y * I,
                F = (c * d - a * f) * part.height + part.y * J;
    // Positions in the picture are whole numbers of 1/65536 pixel; the last row and column are reached by their share
    // alone.
    constexpr float One = 65536;
    const int endU = int((from.w - 1) * One) - 1, endV = int((from.h - 1) * One) - 1;
    const int minU = std::min(int(part.x * One), endU), minV = std::min(int(part.y * One), endV);
    const int maxU = std::min(int((part.x + part.width - 1) * One), endU);
    const int maxV = std::min(int((part.y + part.height - 1) * One), endV);
    const bool flat = std::abs(G) + std::abs(I) < 1e-7f * std::abs(J);
    Between places;
    Pixel out[MaxRun];

    const Area area = Bounds().Common(to.clip);
    for (int y = area.top; y < area.bottom; y++) {
        const float py = float(y) + .5f;
        const auto [first, end] = edges.Run(py, -.5f, area.left, area.right);
        if (first >= end) continue;
        const auto [whole, wholeEnd] = edges.Run(py, .5f, first, end);
        Pixel* target = to.Row(y);
        const auto place = [&](float px) {
            const float z = One / (G * px + I * py + J);
            return std::pair((A * px + B * py + C) * z - One / 2, (D * px + E * py + F) * z - One / 2);
        };
        auto [u, v] = place(float(first) + .5f);
        // Perspective is exact every 16 pixels and straight in between.
        for (int x = first; x < end;) {
            const int n = std::min(flat ? MaxRun : 16, end - x);
            const auto [nextU, nextV] = place(float(x + n) + .5f);
            FindRow(places,
                    {int(u), int(v), int((nextU - u) / float(n)), int((nextV - v) / float(n)), minU, maxU, minV, maxV},
                    from.w, n);
            std::uint64_t any = 0;
            for (int i = 0; i < n; i++) {
                const Pixel* o = from.px.data() + places.first[i];
                std::memcpy(&places.upper[i], o, 8);
                std::memcpy(&places.lower[i], o + from.w, 8);
                any |= places.upper[i] | places.lower[i];
            }
            if (any) {  // much of a light or a word is empty
                MixRow(out, places, n);
                if (tint != NoTint) TintRow(out, n, tint);
                const auto soften = [&](int begin, int stop) {
                    for (int i = std::max(x, begin); i < std::min(x + n, stop); i++)
                        out[i - x] = Scale(out[i - x],
                                           Pixel(std::clamp(edges.Inside(float(i) + .5f, py) + .5f, 0.f, 1.f) * 256));
                };
                soften(first, whole);
                soften(std::max(whole, wholeEnd), end);
                Lay(target + x, out, n, tint);
            }
            x += n;
            u = nextU;
            v = nextV;
        }
    }
}

void Box::Draw(const Target& to) const {
    const Transform back = toLocal.Inverse();
    const Area area = Bounds().Common(to.clip);
    // Where an upright box has nothing but its colour, rows are filled at once.
    const float rim = std::max(radius, ring) + blur;
    const float solid = Upright() && ring == 0 ? half.x - rim : -1;
    const int solidFrom = int(std::ceil(back.x0 - solid)), solidTo = int(std::floor(back.x0 + solid));
    const Point step{toLocal.a, toLocal.b};
    const bool plain = top == bottom, upright = Upright();
    const int run = plain || upright ? MaxRun : 8;  // in a turned box the colour also changes along the row
    float cover[MaxRun];
    for (int row = area.top; row < area.bottom; row++) {
        const Point start = toLocal({.5f, float(row) + .5f});
        const auto colourAt = [&](int x) {
            if (plain) return ToPixel(top);
            return ToPixel(Mix(top, bottom, std::clamp((start.y + step.y * float(x)) / (2 * half.y) + .5f, 0.f, 1.f)));
        };
        Pixel* target = to.Row(row);
        const auto soft = [&](int from, int end) {
            for (; from < end; from += run) {
                const int n = std::min(run, end - from);
                BoxCover(cover, n, start + step * float(from), step, *this);
                MaskRow(target + from, cover, n, colourAt(from + n / 2));
            }
        };
        if (solid <= 0 || std::abs(start.y) > half.y - blur) {
            soft(area.left, area.right);
            continue;
        }
        const int from = std::clamp(solidFrom, area.left, area.right), end = std::clamp(solidTo, from, area.right);
        const Pixel colour = colourAt(from);
        soft(area.left, from);
        if (colour >> 24 < 255)
            FillRow(target + from, end - from, colour);
        else if (plain)
            std::fill(target + from, target + end, colour);
        else {
            // A long run between two dark colours would show as stripes: four neighbours share the odd steps.
            static constexpr float steps[4][4] = {{0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};
            const Colour exact = Mix(top, bottom, std::clamp(start.y / (2 * half.y) + .5f, 0.f, 1.f));
            Pixel four[4];
            for (int i = 0; i < 4; i++) {
                const float more = (steps[row & 3][i] - 7.5f) / 16 / 255;
                four[i] = ToPixel({exact.r + more, exact.g + more, exact.b + more, 1});
            }
            for (int x = from; x < end; x++) target[x] = four[x & 3];
        }
        soft(end, area.right);
    }
}

void Shade::Draw(const Target& to) const {
    const Edges edges(corner);
    const Area area = Bounds().Common(to.clip);
    const Pixel pixel = ToPixel(colour);
    float cover[MaxRun];
    for (int y = area.top; y < area.bottom; y++) {
        const float py = float(y) + .5f;
        Pixel* target = to.Row(y);
        const auto soft = [&](int from, int end) {
            for (; from < end; from += MaxRun) {
                const int n = std::min(MaxRun, end - from);
                ShadeCover(cover, n, float(from) + .5f, py, edges, blur);
                MaskRow(target + from, cover, n, pixel);
            }
        };
        const auto [first, end] = edges.Run(py, -blur, area.left, area.right);
        const auto [whole, wholeEnd] = edges.Run(py, blur, first, end);
        soft(first, whole);
        if (pixel >> 24 == 255)
            std::fill(target + whole, target + wholeEnd, pixel);
        else
            FillRow(target + whole, wholeEnd - whole, pixel);
        soft(wholeEnd, end);
    }
}

void Path::Draw(const Target& to) const {
    const Area& clip = to.clip;
    auto* data = reinterpret_cast<unsigned char*>(to.Row(clip.top) + clip.left);
    cairo_surface_t* surface = cairo_image_surface_create_for_data(
        data, CAIRO_FORMAT_ARGB32, clip.right - clip.left, clip.bottom - clip.top, to.pitch * int(sizeof(Pixel)));
    cairo_t* cairo = cairo_create(surface);
    cairo_translate(cairo, -clip.left, -clip.top);
    for (const Point p : points) cairo_line_to(cairo, p.x, p.y);
    if (closed) cairo_close_path(cairo);
    cairo_set_source_rgba(cairo, colour.r, colour.g, colour.b, colour.a);
    if (width > 0) {
        cairo_set_line_width(cairo, width);
        cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
        cairo_set_line_cap(cairo, CAIRO_LINE_CAP_ROUND);
        cairo_stroke(cairo);
    } else {
        cairo_fill(cairo);
    }
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
}

}  // namespace engine::raster
