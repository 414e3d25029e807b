#pragma once

#include <string>

#include "engine/boxes.h"
#include "rules/hai.h"
#include "table/view/places.h"

namespace data {
class SaveData;
}
namespace rules {
struct Match;
}

namespace table {

// The picture of a tile's face: as it lies on the table, or the whole tile seen from the front.
std::string FaceSprite(const rules::HaiData& hai);
std::string FrontSprite(const rules::HaiData& hai);

// The colour that the player's settings give a dora.
engine::Colour DoraTint(const rules::Match& match, const data::SaveData& saveData, const rules::HaiData& hai);

// A tile on the table. It shows its face only when it is told one.
class TileBox : public engine::Box {
public:
    explicit TileBox(const Pose& pose);
    void MoveTo(const Pose& pose, float seconds);  // 0: at once
    void Sink(float seconds);                      // into the middle of the table, and out of the game
    const Pose& Target() const { return to; }
    bool IsMoving() const { return duration > 0; }
    Pose Now() const { return {at, yaw, tilt, look.size.x / TileWidth}; }

protected:
    void OnFrame() override;

private:
    void Show(const Pose& pose);
    Pose from, to;
    float time = 0, duration = 0;
    bool sinks = false;
};

}  // namespace table
