#include "table/view/analysis_frame.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/log.h"
#include "engine/painter.h"
#include "table/seat/player_base.h"
#include "table/view/effect.h"
#include "ui/theme.h"

namespace table {

using namespace engine;
namespace theme = ui::theme;

namespace {

constexpr int MaxStatusRank = 5;
constexpr float MaxLineLength = 41, LineSize = 1;
constexpr const char* Axes[] = {"攻撃", "守備", "速度", "対応", "直感"};

// The first axis points up, the others follow clockwise.
Point Position(std::size_t axis, float value) {
    const float angle = 2 * std::numbers::pi_v<float> * float(axis) / 5, radius = value * MaxLineLength / MaxStatusRank;
    return {radius * std::sin(angle), -radius * std::cos(angle)};
}
std::vector<Point> Outline(const PlayStyle::Values& values) {
    std::vector<Point> points;
    for (std::size_t i = 0; i < values.size(); i++) points.push_back(Position(i, float(values[i])));
    return points;
}

// The values are the server's. One beyond the scale would be drawn across the table.
bool Drawable(const PlayStyle& style) {
    const auto onScale = [](const std::optional<PlayStyle::Values>& values) {
        return !values || std::ranges::all_of(*values, [](int value) { return value >= 0 && value <= MaxStatusRank; });
    };
    return style.locked || style.gamesToGo > 0 || (onScale(style.now) && onScale(style.before));
}

Place Beside(int position) {
    static constexpr Point upright[] = {{225, 501}, {374, 350}, {225, 200}, {76, 350}},
                           wide[] = {{400, 338}, {564, 203}, {400, 68}, {236, 203}}, size{138, 134};
    return Centred(upright[position], wide[position], size, size);
}

}  // namespace

AnalysisFrame::AnalysisFrame(int position, const PlayStyle& s)
    : Object("analysisFrame", Beside(position)), style(s), isUser(position == 0) {}

void AnalysisFrame::Draw(Painter& painter) {
    painter.Box(Bounds(), theme::panel);
    if (!style.locked && style.gamesToGo > 0) {
        const std::string text = isUser ? "あと" + std::to_string(style.gamesToGo) + "回対局で\nステータス表示"
                                        : "規定回数に\n到達していません";
        return painter.Text(text, Bounds(), theme::body);
    }
    for (const int ring : {1, 3, 5}) painter.Line(Outline({ring, ring, ring, ring, ring}), LineSize, theme::line, true);
    for (std::size_t i = 0; i < 5; i++) {
        painter.Line(std::vector{Point{}, Position(i, MaxStatusRank)}, LineSize, theme::line);
        const Point at = Position(i, MaxStatusRank + 1.8f);
        painter.Text(Axes[i], {at.x - 20, at.y - 8, 40, 16}, theme::small);
    }
    if (style.locked) return painter.Text("？", {-20, -20, 40, 40}, theme::title);
    const auto polygon = [&](const std::optional<PlayStyle::Values>& values, Colour colour) {
        if (!values) return;
        painter.Polygon(Outline(*values), colour.Faded(0.45f));
        painter.Line(Outline(*values), LineSize, colour, true);
    };
    polygon(style.before, theme::info);
    polygon(style.now, theme::gold);
}

void ShowAnalysis(Object& layer, const std::vector<PlayerBase*>& players, const std::vector<PlayStyle>& styles,
                  std::function<void()> finish) {
    constexpr double ShowTime = 2;
    const auto hasData = [](const PlayStyle& style) { return style.now || style.before; };
    if (!layer.IsActive() || std::ranges::none_of(styles, hasData)) return finish();
    auto& root = layer.Add<Object>("analysis", Place{});
    for (std::size_t i = 0; i < std::min(players.size(), styles.size()); i++) {
        if (!Drawable(styles[i]))
            LogError("分析チャートの表示に失敗");
        else if (hasData(styles[i]) || styles[i].locked)
            root.Add<AnalysisFrame>(players[i]->position, styles[i]);
    }
    root.alpha = 0;
    auto& film = root.Attach<Film>();
    film.Move(0, theme::eased, [&root](float t) { root.alpha = t; });
    film.Move(ShowTime - theme::eased, theme::eased, [&root](float t) { root.alpha = 1 - t; });
    film.At(ShowTime, [&root, call = std::move(finish)] {
        root.Destroy();
        call();
    });
}

}  // namespace table
