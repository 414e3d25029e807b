#include <fmt/format.h>

#include "engine/stage.h"
#include "online/home/explanations.h"
#include "online/session.h"
#include "ui/dialog.h"
#include "ui/sprite_manager.h"
#include "wire/grades.h"

namespace online {

using namespace engine;
namespace theme = ui::theme;

namespace {

constexpr Sizing badgeColumn = Width(theme::touch), needColumn = Grow(1.5f).LeastWidth(90),
                 placeColumn = Grow().LeastWidth(44);

std::vector<wire::MstGradeDto> GradesOf(const Session& session, data::GameType type) {
    if (!session.OnlineJsonData || session.OnlineJsonData->Get(type)->mstGradeDtoList.empty())
        return wire::DefaultGrades();
    return session.OnlineJsonData->Get(type)->mstGradeDtoList;
}

void AddRankText(Row& row, bool active, int p) {
    const Colour colour = !active || p == 0 ? theme::soft : p > 0 ? theme::gain : theme::loss;
    row.Add<Text>(placeColumn, theme::strong.In(colour).OneLine(),
                  !active ? " - " : (p > 0 ? "+" : "") + std::to_string(p));
}

Row& AddGrade(Object& list, const wire::MstGradeDto& grade, int reachedAt, int places, bool own) {
    const bool active = grade.active == 1;
    Row& row = list.Add<Row>(
        StackStyle(0, Padding::Sides(theme::roomy, theme::hair * 2), own ? theme::rowChosen : theme::row));
    row.Add<Image>(Square(theme::touch), ui::SpriteManager::GetGradeSprite(grade.id));
    row.Add<Text>(needColumn, (active ? theme::strong : theme::small).OneLine(),
                  active ? std::to_string(reachedAt) : "準備中");
    const int points[] = {grade.p1, grade.p2, grade.p3, grade.p4};
    for (int place = 0; place < places; place++) AddRankText(row, active, points[place]);
    return row;
}

}  // namespace

void OpenGradeHelp(Actor& by, data::GameType type) {
    const Session& session = by.GetStage().Shared<Session>();
    const int places = wire::PlayerCount(type == data::GameType::SanmaHanchan);
    const int own = session.OnlineJsonData ? session.OnlineJsonData->Get(type)->grade : -1;
    ui::Dialog& dialog = ui::OpenDialog(by, fmt::format("{} 段位", data::GetName(type)), ui::Dialog::Full);
    dialog.AddCloseSign();
    Row& head = dialog.Head().Add<Row>(StackStyle(0, Padding::Sides(theme::roomy)));
    head.Add<Text>(badgeColumn, theme::small, "段位");
    head.Add<Text>(needColumn, theme::small.OneLine(), "必要Pt");
    for (int place = 0; place < places; place++)
        head.Add<Text>(placeColumn, theme::small.In(theme::ranks[place]).Bold(), fmt::format("{}位", place + 1));

    Column& list = dialog.Content().Add<Column>(theme::tight);
    int reachedAt = 0;  // a grade names the points at which it is left
    for (const wire::MstGradeDto& grade : GradesOf(session, type)) {
        Row& row = AddGrade(list, grade, std::exchange(reachedAt, grade.need), places, grade.id == own);
        if (grade.id == own) row.Start(OneFrameLater([&dialog, &row] { dialog.View().Reveal(row); }));
    }
    dialog.Content().Add<Text>(theme::small, "順位ごとの段位Ptを積み重ねて昇格します。\n必要Ptを下回ると降格します。");
}

}  // namespace online
