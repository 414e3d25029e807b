#pragma once

#include "ui/theme.h"

// The season pass is gold where it is paid for, and has the calm of the table where it is free.
namespace economy::looks {

using namespace ui::theme;

inline constexpr BoxStyle freeFrame{
    .top = surfaceRaised.Lit(1.25f), .bottom = surface, .radius = corner, .border = hair, .borderColour = line};
inline constexpr BoxStyle paidFrame{
    .top = goldDeep.Lit(0.6f), .bottom = railSide, .radius = corner, .border = hair, .borderColour = goldDeep};
constexpr BoxStyle Glowing(BoxStyle frame) {
    frame.border = 2;
    frame.borderColour = gold;
    frame.shadow = gold.Faded(0.75f);
    frame.shadowBlur = gap;
    frame.shadowBy = {};
    return frame;
}

inline constexpr BoxStyle paidLane = BoxStyle::Plain(goldDeep.Lit(0.33f)),
                          freeLane = BoxStyle::Plain(night.Faded(0.45f));
inline constexpr BoxStyle notice = Glowing(gaugeFilled);
inline constexpr StackStyle paidCard{roomy, Padding::Even(roomy), paidFrame};
inline constexpr TextStyle onReward = onGauge.Sized(sizeSmall + 2).OneLine().MarkedUpFor(17);

inline constexpr const char *emblem = "pass/emblem", *points = "rewards/11";

}  // namespace economy::looks
