#include "table/view/hand_scroller.h"

#include <algorithm>

#include "engine/layout.h"
#include "engine/painter.h"
#include "table/seat/player_base.h"
#include "ui/theme.h"

namespace table {

using namespace engine;

static constexpr float Glide = 0.3f, Margin = 6, Tile = 46;

// A shadow at each end beyond which there is more of the hand.
class HiddenTiles : public Object {
public:
    explicit HiddenTiles(const HandScroller& s) : Object("hiddenTiles", Place{}), scroller(s) { inert = true; }
    void Draw(Painter& painter) override {
        constexpr int Steps = 16;
        constexpr float Step = 2;
        const Rect all = Bounds();
        const auto shade = [&](float hidden, float end, float inwards) {
            for (int i = 0; i < Steps; i++) {
                const float strength = std::min(1.f, hidden / 20) * 0.75f * (1 - float(i) / Steps);
                const float x = end + inwards * Step * float(i);
                painter.Box({std::min(x, x + inwards * Step), all.y, Step, all.height},
                            BoxStyle::Plain(ui::theme::ink.Faded(strength)));
            }
        };
        if (scroller.Position().x > 0) shade(scroller.Position().x, all.x, 1);
        if (const float right = scroller.Most().x - scroller.Position().x; right > 0) shade(right, all.Right(), -1);
    }

private:
    const HandScroller& scroller;
};

HandScroller::HandScroller(GameTable& t, HandTouch& touched, Place p) : ScrollView("handScroller", p, true, false) {
    const HandRow::Measure measure{Tile, Margin, p.portrait.height - Margin};
    row = &Content().Add<HandRow>(t, touched, measure, measure);
    Content().along = Align::Centre;  // for a short hand
    Add<HiddenTiles>(*this);
}

void HandScroller::Draw(Painter& painter) {
    painter.Box(Bounds(), ui::theme::Framed(ui::theme::tray, ui::theme::goldDeep));
}

void HandScroller::Update(const PlayerBase& player, bool slide) {
    const std::size_t before = row->Tiles().size();
    row->Update(player, slide);
    row->SetSizing(Width(row->Length(int(player.teHai.size()) + 1) + 2 * Margin));
    if (player.tsumo && row->Tiles().size() > before) SelectionHai(*player.tsumo);
}

// The first tile shows the row's beginning, the last one its end.
void HandScroller::SelectionHai(const rules::HaiData& hai) {
    const auto& tiles = row->Tiles();
    const auto found = std::ranges::find(tiles, &hai, [](const HandTile* tile) { return &tile->hai; });
    if (found == tiles.end() || tiles.size() < 2) return;
    from = Position().x;
    to = float(found - tiles.begin()) / float(tiles.size() - 1);
    time = Glide;
}

void HandScroller::Raise(const rules::HaiData* hai) {
    row->Raise(hai);
    const HandTile* tile = hai ? row->Find(*hai) : nullptr;
    if (!tile) return;
    const float at = tile->CurrentSpot().x - Position().x;
    constexpr float Half = Tile / 2;  // a finger that sees a part of it should not lose it
    if (at < -Half || at > Size().x + Half) SelectionHai(*hai);
}

void HandScroller::OnFrame() {
    if (time <= 0) return;
    if (IsDragged()) {
        time = 0;
        return;
    }
    time = std::max(0.f, time - GetClock().RealDelta());
    ScrollTo({Mix(to * Most().x, from, time / Glide), 0});
}

void HandLens::Draw(Painter& painter) {
    if (!large.IsActive() || small.Tiles().empty()) return;
    constexpr float Around = 4;
    namespace theme = ui::theme;
    const auto inSmall = [this](float x) { return Bounds().x + small.TileArea((x - Margin) / Tile).x; };
    const float end = small.Tiles().back()->CanvasCentre().x + Bounds().x + small.TileArea(0).width / 2;
    const float from = large.Position().x;
    const float left = inSmall(std::max(from, Margin)), right = std::min(end, inSmall(from + large.Size().x));
    const Rect row = small.TileArea(0).Moved(Bounds().Corner());
    const Rect frame = Rect{left, row.y, right - left, row.height}.Grown(Around);
    const Point tray = Bounds().Corner() + large.CanvasPosition();
    painter.Area({{frame.x, frame.Bottom() - Around},
                  {frame.Right(), frame.Bottom() - Around},
                  tray + Point{large.Size().x - theme::tight, 1},
                  tray + Point{theme::tight, 1}},
                 theme::gold.Faded(0.28f));
    painter.Box(frame, BoxStyle::Plain(theme::gold.Faded(0.75f), theme::cornerSmall));
}

}  // namespace table
