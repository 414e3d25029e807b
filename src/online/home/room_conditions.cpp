#include "engine/stage.h"
#include "online/home/explanations.h"
#include "online/home/home.h"
#include "online/session.h"
#include "ui/dialog.h"
#include "ui/labels.h"
#include "ui/sprite_manager.h"

namespace online {

using namespace engine;
namespace theme = ui::theme;
namespace sprites = ui::SpriteManager;

namespace {

constexpr Colour frameColor[] = {theme::good, theme::info, theme::blossom, theme::fire, theme::gold};

void AddConditions(Row& to, const wire::MstRoomDto& room, data::GameType type) {
    const auto addDescription = [&](const char* otherwise) {
        to.Add<Text>(theme::body.In(theme::soft), room.des.empty() ? otherwise : room.des.c_str());
    };
    if (room.active != 1) return addDescription("準備中です");
    if (room.rate <= 0 && room.grade <= 0) return addDescription("条件なし");
    if (room.rate > 0) {
        to.Add<Image>(Square(theme::sign), sprites::GetRateIcon(int(type)));
        to.Add<Text>(theme::number.OneLine(), std::to_string(room.rate));
    }
    if (room.rate > 0 && room.grade > 0)
        to.Add<Text>(theme::small.In(theme::gold).OneLine(), room.is_or == 1 ? "または" : "かつ");
    if (room.grade > 0) to.Add<Image>(Square(38), sprites::GetGradeSprite(room.grade));
    to.Add<Text>(theme::small.OneLine(), "以上");
}

void AddRoom(Object& list, const wire::MstRoomDto& room, data::GameType type, Colour frame, bool own) {
    const BoxStyle look = theme::Framed(own ? theme::rowChosen : theme::tray, own ? theme::gold : frame.Faded(0.6f));
    constexpr float High = theme::rowHeight + theme::gap;  // the badge lies above the sign of the grade
    Row& row = list.Add<Row>(LeastHeight(High), theme::listRow.On(look));
    row.Add<Image>(Fixed(110, 40), sprites::GetTakuImageSprite(room.name, true));
    AddConditions(row.Add<Row>(Grow(), theme::tight, Align::Centre), room, type);
    if (own)
        row.Add<Row>(Floating(), StackStyle(0, Padding::Sides(theme::gap)), Align::End, Align::Start)
            .Add<ui::Badge>(Aligned(Align::Start), "いまの卓", theme::gold)
            .offset.y = -theme::gap;
}

}  // namespace

void OpenRoomConditions(Home& home, data::GameType type) {
    const std::optional<Season>& season = HeldSeason(home);
    if (!season) return;
    ui::Dialog& dialog = ui::OpenDialog(home, std::string(data::GetName(type)) + " 卓条件", ui::Dialog::Broad);
    dialog.Content().Add<Text>(theme::small, "条件を満たすと、自動で上の卓に移ります。");
    Grid& list = dialog.Content().Add<Grid>(ByLayout(1, 2), theme::gap);
    const std::vector<wire::MstRoomDto>& rooms = season->Get(type)->mstRoomDtoList;
    for (std::size_t i = 0; i < rooms.size(); i++)
        if (rooms[i].active != 0 || rooms[i].name != "段位卓")
            AddRoom(list, rooms[i], type, frameColor[std::min(i, std::size(frameColor) - 1)],
                    &rooms[i] == season->GetNowRoom(type));
    dialog.AddCloseButton();
    const HomePlugs& plugs = home.GetStage().Shared<HomePlugs>();
    if (!plugs.isVip(type))
        dialog.AddButton("会員特典を見る", theme::button, home,
                         [&home, &plugs, type] { plugs.openMembership(home, type); });
}

}  // namespace online
