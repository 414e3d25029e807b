#include "engine/painter.h"
#include "engine/stage.h"

namespace engine {

void Stage::Draw(Painter& painter) {
    if (headroom > 0) painter.AddHeadroom(CanvasSize(), headroom);
    scene->DrawTree(painter);
    lasting->DrawTree(painter);
}

void Object::DrawTree(Painter& painter) {
    if (!active || alpha <= 0) return;
    painter.Save();
    painter.Move(ToParent());
    if (alpha < 1) painter.Fade(alpha);
    if (clips) painter.Clip(Bounds());
    Draw(painter);
    for (const auto& child : children) child->DrawTree(painter);
    painter.Restore();
}

void Object::Rehearse(Painter& painter) {
    if (parent && !parent->on) {  // the stage's layout ends above it, and its pictures would be as large as the canvas
        NoticeChanges(IsPortrait());
        ArrangeTree();
    }
    painter.Save();
    painter.Rehearse();
    painter.Move(ToParent());
    Draw(painter);
    for (const auto& child : children) child->Rehearse(painter);
    painter.Restore();
}

}  // namespace engine
