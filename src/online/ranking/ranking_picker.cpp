#include <algorithm>

#include "online/ranking/ranking_screen.h"
#include "ui/dialog.h"

namespace online {

using namespace engine;
namespace theme = ui::theme;

namespace {

void AddPickUp(ui::Dialog& dialog, const std::shared_ptr<League>& league) {
    const int pt = league->GetSeason().pt;
    Button& button = ui::AddButton(dialog.Content(), Height(64), pt < 0 ? theme::entry : theme::entryOn);
    button.name = "pickUpRanking";
    button.interactable = pt >= 0;
    button.clicked.Subscribe(dialog, [&dialog, league] { OpenPickUp(dialog, league); });
    Row& face = button.Add<Row>(StackStyle(theme::roomy, Padding::Sides(theme::roomy)));
    face.Add<Image>(Square(54), "tournament/cup").alpha = pt < 0 ? 0.35f : 1;
    Column& words = face.Add<Column>(Grow(), 0, Align::Centre);
    words.Add<Text>(theme::small.In(theme::ivory).Left(), "ピックアップランキング　上位に報酬あり");
    words.Add<Text>(theme::heading.In(pt < 0 ? theme::faint : theme::gold).Left(), PickUpTypeText(pt));
    face.Add<Image>(Square(theme::sign), pt < 0 ? "signs/lock" : "signs/next", theme::soft);
}

void AddType(ui::Dialog& dialog, Grid& grid, const std::shared_ptr<League>& league, RankingType type, bool isOpen) {
    Button& button = ui::AddButton(grid, Height(52), theme::rowButton);
    button.interactable = isOpen;
    button.clicked.Subscribe(
        dialog, [&dialog, league, type] { OpenRanking(dialog, league, type, league->differences.fromPicker); });
    Row& face = button.Add<Row>(theme::inRow);
    face.Add<Text>(Grow(), theme::strong.In(isOpen ? theme::ivory : theme::faint).Left().OneLine(), GetName(type));
    face.Add<Image>(Square(theme::signSmall), isOpen ? "signs/next" : "signs/lock", theme::faint);
}

}  // namespace

std::string PickUpTypeText(int pt) { return pt < 0 ? "準備中" : GetName(RankingType(pt)); }

void OpenRankingPicker(Actor& by, std::shared_ptr<League> league) {
    ui::Dialog& dialog =
        ui::OpenDialog(by, data::GetName(league->gameType) + std::string(" ランキング"), ui::Dialog::Broad);
    dialog.AddCloseSign();
    AddPickUp(dialog, league);
    Grid& grid = dialog.Content().Add<Grid>(ByLayout(2, 4), theme::tight);
    const std::vector<RankingType>& first = league->differences.pickedFirst;
    for (const RankingType type : first) AddType(dialog, grid, league, type, true);
    for (int i = int(RankingType::Top); i < int(RankingType::Max); i++)
        if (!std::ranges::count(first, RankingType(i)))
            AddType(dialog, grid, league, RankingType(i), league->HasAllTypes());
}

}  // namespace online
