#include "table/view/tiles.h"

#include <cmath>
#include <numbers>

#include "data/save_data.h"
#include "engine/animation.h"
#include "rules/dora.h"
#include "rules/match.h"
#include "ui/theme.h"

namespace table {

using engine::Mix;

static std::string Name(const rules::HaiData& hai) {
    const int number = hai.isAka ? 0 : hai.haiType == rules::HaiType::Sangen ? hai.number + 4 : hai.number;
    return "mpszz"[std::size_t(hai.haiType)] + std::to_string(number);
}

std::string FaceSprite(const rules::HaiData& hai) { return "tiles/" + Name(hai); }
std::string FrontSprite(const rules::HaiData& hai) { return "tiles/front/" + Name(hai); }

engine::Colour DoraTint(const rules::Match& match, const data::SaveData& saveData, const rules::HaiData& hai) {
    return saveData.doraMark && rules::IsDora(match, hai) ? ui::theme::tileDora : engine::White;
}

TileBox::TileBox(const Pose& pose)
    : Box("", {.face = "", .back = "tiles/back", .body = ui::theme::tileIvory, .rear = ui::theme::tileBack}),
      from(pose),
      to(pose) {
    Show(pose);
}

void TileBox::Show(const Pose& pose) {
    at = pose.at;
    yaw = pose.yaw;
    tilt = pose.tilt;
    look.size = engine::Point3{TileWidth, TileHeight, 0.19f} * pose.scale;
}

void TileBox::MoveTo(const Pose& pose, float seconds) {
    if (to == pose && (duration == 0 || seconds > 0)) return;
    from = Now();
    to = pose;
    from.yaw -= 360 * std::round((from.yaw - to.yaw) / 360);  // the short way round
    time = 0;
    duration = seconds;
    if (seconds <= 0) {
        Show(to);
        duration = 0;
    }
}

void TileBox::Sink(float seconds) {
    sinks = true;
    MoveTo({{to.at.x * 0.12f, to.at.y * 0.12f, 0}, to.yaw, to.tilt, to.scale}, seconds);
}

void TileBox::OnFrame() {
    if (duration <= 0) return;
    time += GetClock().GameDelta();
    if (time >= duration) {
        duration = 0;
        Show(to);
        if (sinks) Destroy();
        return;
    }
    const float t = engine::ease::Out(time / duration);
    const engine::Point3 way = to.at - from.at;
    // Longer ways go higher, and the last part comes down like a hand that lays the tile.
    const float arc = std::min(0.45f, 0.16f * std::hypot(way.x, way.y)) * std::sin(std::numbers::pi_v<float> * t);
    Pose pose{Mix(from.at, to.at, t), Mix(from.yaw, to.yaw, t), Mix(from.tilt, to.tilt, t),
              Mix(from.scale, to.scale, t)};
    pose.at.z += arc;
    Show(pose);
}

}  // namespace table
