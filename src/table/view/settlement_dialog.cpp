#include "table/view/settlement_dialog.h"

#include "table/view/effect.h"
#include "table/view/game.h"
#include "table/view/game_table.h"
#include "ui/dialog.h"
#include "ui/sprite_manager.h"

namespace table {

using namespace engine;
namespace theme = ui::theme;

namespace {

constexpr Sizing pointColumn = Width(76), scoreColumn = Width(66);
constexpr StackStyle inLine{theme::tight, Padding::Sides(theme::gap)};

struct Line {
    Row& row;
    Image& rank;
};

// Below the name, which an upright row has no room to stand beside.
void AddHonours(Column& who, const PlayerBase& player) {
    Row& row = who.Add<Row>(theme::tight);
    if (player.member.grade >= 0)
        row.Add<Image>(Square(theme::sign), ui::SpriteManager::GetGradeSprite(player.member.grade));
    if (player.userDegree > 0)
        row.Add<Image>(Square(theme::sign), ui::SpriteManager::GetUserDegreeSprite(player.userDegree));
}

Line AddLine(Object& list, const HandResult::Seisan& seisan, int rank, bool online) {
    const PlayerBase& player = *seisan.player;
    const BoxStyle& look = !player.IsUser() ? theme::row : rank == 1 ? theme::rowWinner : theme::rowChosen;
    Row& row = list.Add<Row>(Height(54), inLine.On(look));
    Image& medal = row.Add<Image>(Square(38), "words/rank_" + std::to_string(rank));
    const bool hasIcon = online && player.userIcon > 0;
    if (hasIcon)
        row.Add<Image>(Square(34), ui::SpriteManager::GetUserIconSprite(player.userIcon))
            .Add<Image>(ui::SpriteManager::GetIconFrame(player.member.paid));
    if (!online && player.userDegree > 0)
        row.Add<Image>(Square(34), ui::SpriteManager::GetUserDegreeSprite(player.userDegree));

    constexpr TextStyle middle = theme::body.Sized(17);
    Column& who = row.Add<Column>(Grow(), StackStyle(0, Padding::Sides(theme::tight)));
    const Colour nameColour = !hasIcon ? theme::nameFree : player.member.paid ? theme::namePaid : theme::nameSettlement;
    who.Add<Text>(middle.In(nameColour).Left().Cut(), player.playerName);
    if (online) AddHonours(who, player);
    // Computer players share their names.
    static constexpr const char* seats[] = {"", "右の席", "向かいの席", "左の席"};
    if (!online && !player.IsUser()) who.Add<Text>(theme::small.Left(), seats[player.position]);

    row.Add<Text>(pointColumn, middle.In(theme::soft).Right().OneLine(), std::to_string(player.point + seisan.uma))
        .name = "point";
    const int score = player.seisanPoint;
    row.Add<Text>(scoreColumn, theme::title.In(theme::ranks[rank - 1]).Right().OneLine(),
                  (score > 0 ? "+" : "") + std::to_string(score))
        .name = "seisanPoint";
    return {row, medal};
}

void Celebrate(ui::Dialog& dialog, Film& film) {
    Object& behind = dialog.Add(Floating());
    behind.SetOrder(1);  // on the cover
    auto& rays = behind.Add<Image>("rays", Both({.width = 900, .height = 900}), "effects/rays", theme::gold);
    rays.shines = true;
    rays.alpha = 0;
    film.Move(0.3, 0.5, [&rays](float t) { rays.alpha = 0.4f * t; });
    behind.Add<Particles>(Place{}, Particles::Look{.sprite = "effects/petal",
                                                   .tint = theme::blossom,
                                                   .way = Particles::Rain,
                                                   .count = 50,
                                                   .size = {13, 13},
                                                   .reach = 820,
                                                   .delay = 0.3,
                                                   .seconds = 9,
                                                   .light = false});
}

}  // namespace

void ShowSettlement(GameTable& table, const HandResult& result) {
    auto& dialog = table.Dialogs().Add<ui::Dialog>("終局", ui::Dialog::Broad);
    dialog.name = "settlement";
    dialog.Frame().SetSizing(MostWidth(540));
    dialog.Title().style = theme::brush;
    Film& film = dialog.Attach<Film>();
    film.realTime = true;
    if (result.junban[0]->IsUser()) Celebrate(dialog, film);

    Column& list = dialog.Content().Add<Column>(theme::tight);
    Row& captions = list.Add<Row>(inLine, Align::End);
    captions.Add<Text>(pointColumn, theme::small.Right().OneLine(), "持ち点+ウマ");
    captions.Add<Text>(scoreColumn, theme::small.Right(), "スコア");
    double now = 0;
    for (std::size_t i = 0; i < result.seisan.size(); i++, now += 0.1) {
        const Line line = AddLine(list, result.seisan[i], int(i) + 1, table.Hand()->match.onlineMode);
        line.row.alpha = 0;
        film.Move(now, theme::eased, [&row = line.row](float t) { row.alpha = t, row.offset.x = -30 * (1 - t); });
        Slam(film, now + 0.25, line.rank, 2.4f);
    }
    list.Add<Text>(theme::small.OneLine(), "スコア ＝（持ち点＋ウマ－30000）÷1000　　1位は合計が0になる点");

    const Ways all = SettlementWays(table);
    Object& room = dialog.Buttons().Add(Grow().Height(all.empty() ? 0 : 48));
    Row& ways = room.Add<Row>(theme::roomy, Align::Centre, Align::Fill);
    ways.name = "ways";
    ways.SetActive(false);
    for (const Way& way : all) {
        Button& button = ui::AddButton(ways, Grow().MostWidth(theme::buttonWidth), way.style, way.label);
        button.name = way.name;
        button.clicked.Subscribe(table, way.go);
    }
    film.At(now + 0.3, [&] {
        ways.SetActive(true);
        table.SettlementStands(result, dialog);
    });
    PlaySe(table, ui::Sound::result);
}

}  // namespace table
