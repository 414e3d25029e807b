#include "table/view/seat_plates.h"

#include "engine/painter.h"
#include "engine/stage.h"
#include "table/view/game_table.h"
#include "ui/sprite_manager.h"
#include "ui/theme.h"

namespace table {

using namespace engine;
namespace theme = ui::theme;

namespace {

// Upright the name stands beside the face, else below it.
struct Parts {
    Rect face, tag, name, reach, grade;
};

Parts Divide(Rect all, bool portrait) {
    if (portrait) {
        const Rect face{all.x, all.y, all.height, all.height};
        const Rect tag{face.Centre().x, all.y + 5, all.width - face.width / 2, all.height - 10};
        const Rect name{face.Right() + 3, tag.y, tag.Right() - face.Right() - 11, tag.height};
        return {
            face, tag, name, {tag.Right() - 46, tag.y - 12, 42, 17}, {face.Right() - 17, face.Bottom() - 19, 22, 22}};
    }
    const float size = all.height - 16;
    const Rect face{all.Centre().x - size / 2, all.y, size, size}, tag{all.x, all.Bottom() - 20, all.width, 20};
    return {face,
            tag,
            {tag.x + 6, tag.y, tag.width - 12, tag.height},
            {face.Right() - 18, face.y + 1, 42, 17},  // within what lies over the plate
            {face.x - 16, tag.y - 27, 26, 26}};
}

}  // namespace

Rect SeatPlates::Area(int position, bool portrait) {
    static constexpr Rect upright[] = {{10, 598, 136, 38}, {304, 62, 138, 38}, {156, 62, 138, 38}, {8, 62, 138, 38}};
    static constexpr Rect wide[] = {{14, 300, 96, 66}, {676, 98, 96, 66}, {506, 48, 96, 66}, {28, 110, 96, 66}};
    return (portrait ? upright : wide)[position];
}

// Over the plate, where there is room.
Place SeatNotePlace(int position) {
    static constexpr Rect upright[] = {{8, 582, 140, 56}, {303, 53, 140, 56}, {155, 53, 140, 56}, {7, 53, 140, 56}};
    static constexpr Rect wide[] = {{172, 292, 132, 71}, {666, 95, 128, 71}, {481, 46, 126, 71}, {6, 107, 126, 71}};
    return OnCanvas(upright[position], wide[position]);
}

void SeatPlates::Draw(Painter& painter) {
    const MahjongManager* hand = table.Hand();
    if (!hand) return;
    for (const TableSeat* player : hand->AllPlayer())
        DrawPlate(painter, *player, !hand->KyokuEnd() && hand->match.currentPlayer == player);
}

void SeatPlates::DrawPlate(Painter& painter, const TableSeat& player, bool turn) const {
    const bool portrait = GetStage().IsPortrait();
    const Parts parts = Divide(Area(player.position, portrait).Moved(Bounds().Corner()), portrait);
    const BoxStyle& look = turn ? theme::seatOnTurn : theme::seat;
    if (portrait) painter.Box(parts.tag, look);
    painter.Box(parts.face, look);
    painter.Image(ui::SpriteManager::GetUserIconSprite(player.UserIcon()), parts.face.Grown(-2));
    const TableSeat::Member& member = player.member;
    if (member.paid) painter.Image(ui::SpriteManager::GetIconFrame(true), parts.face);
    if (!portrait) painter.Box(parts.tag, look);
    const bool away = !member.absence.empty();
    if (away) painter.Box(parts.face.Grown(-2), BoxStyle::Plain(theme::veil, parts.face.width / 2));
    if (member.grade >= 0) painter.Image(ui::SpriteManager::GetGradeSprite(member.grade), parts.grade);
    painter.Text(away ? member.absence : player.playerName, parts.name,
                 theme::small.In(member.paid && !away ? theme::namePaid : theme::nameFree).Cut());
    if (!player.Tenbo1000()) return;
    painter.Box(parts.reach, theme::reachMark);
    painter.Text("立直", parts.reach, theme::small.In(theme::ivory).Bold().OneLine());
}

}  // namespace table
