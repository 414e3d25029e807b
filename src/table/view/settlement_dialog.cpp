#include "table/view/settlement_dialog.h"

#include "table/view/effect.h"
#include "table/view/game.h"
#include "table/view/game_table.h"
#include "ui/buttons.h"
#include "ui/sprite_manager.h"
#include "ui/theme.h"

namespace table {

using namespace engine;
namespace theme = ui::theme;

namespace {

constexpr float RowHeight = 54, RowGap = 6, Margin = 16;
constexpr float ScoreWidth = 66, PointWidth = 72, PointRight = ScoreWidth + 16;  // columns, from the right of a row

Object& AddRow(Object& parent, const HandResult::Seisan& seisan, int rank, bool online) {
    const PlayerBase& player = *seisan.player;
    const float y = float(rank - 1) * (RowHeight + RowGap);
    const BoxStyle& look = !player.IsUser() ? theme::row : rank == 1 ? theme::rowWinner : theme::rowChosen;
    Panel& row = parent.Add<Panel>("row", Both(Spot::At({0, 0}, 0, y, 0, RowHeight, {1, 0})), look);
    float x = 8;
    const auto picture = [&](const char* name, const std::string& sprite, float size) {
        row.Add<Image>(name, Both(Spot::At({0, 0.5f}, x, 0, size, size)), sprite);
        x += size + 4;
    };
    picture("rank", "words/rank_" + std::to_string(rank), 38);
    if (online && player.userIcon > 0) picture("icon", ui::SpriteManager::GetUserIconSprite(player.userIcon), 34);
    if (player.userDegree > 0) picture("degree", ui::SpriteManager::GetUserDegreeSprite(player.userDegree), 34);

    constexpr TextStyle middle{.size = 17, .wrap = false, .shrink = true};
    const Colour colour = online ? theme::nameSettlement : theme::nameFree;
    const auto line = [x](float y, float height) {
        return Both(Spot::At({0, 0.5f}, x + 4, y, -x - PointRight - PointWidth - 8, height, {1, 0}));
    };
    // Computer players share their names.
    static constexpr const char* seats[] = {"", "右の席", "向かいの席", "左の席"};
    const bool tells = !online && !player.IsUser();
    if (tells) row.Add<Text>("seat", line(13, 16), seats[player.position], theme::small.Left());
    row.Add<Text>("name", line(tells ? -7 : 0, 26), player.playerName, middle.In(colour).Left().Plain());
    row.Add<Text>("point", Both(Spot::At({1, 0.5f}, -PointRight, 0, PointWidth, 26)),
                  std::to_string(player.point + seisan.uma), middle.In(theme::soft).Right());
    const int score = player.seisanPoint;
    row.Add<Text>("seisanPoint", Both(Spot::At({1, 0.5f}, -10, 0, ScoreWidth, 36)),
                  (score > 0 ? "+" : "") + std::to_string(score),
                  theme::title.In(theme::ranks[rank - 1]).Right().Shrinking().With(&TextStyle::wrap, false));
    return row;
}

void Celebrate(Object& screen, Film& film) {
    auto& rays = screen.Add<Image>("rays", Both({.width = 900, .height = 900}), "effects/rays", theme::gold);
    rays.shines = true;
    rays.alpha = 0;
    film.Move(0.3, 0.5, [&rays](float t) { rays.alpha = 0.4f * t; });
    screen.Add<Particles>(Place{}, Particles::Look{.sprite = "effects/petal",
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
    Object& screen = table.Dialogs().Add<Panel>("settlement", Place{}, BoxStyle::Plain(theme::veil));
    screen.touchable = true;
    Film& film = screen.Attach<Film>();
    film.realTime = true;
    if (result.junban[0]->IsUser()) Celebrate(screen, film);

    const float rowsHeight = float(result.seisan.size()) * (RowHeight + RowGap) - RowGap, height = rowsHeight + 172;
    Panel& frame = screen.Add<Panel>("frame", Place{{.width = 430, .height = height}, {.width = 520, .height = height}},
                                     theme::dialog);
    frame.Add<Text>("title", Both(Spot::At({0.5f, 0}, 0, 12, 300, 40)), "終局", theme::brush);
    const auto caption = [&frame](const char* text, float right) {
        frame.Add<Text>("caption", Both(Spot::At({1, 0}, -Margin - right, 39, 90, 16)), text, theme::small.Right());
    };
    caption("持ち点+ウマ", PointRight);
    caption("スコア", 10);
    Object& list = frame.Add<Object>("rows", Both(Spot::At({0.5f, 0}, 0, 58, -2 * Margin, rowsHeight, {1, 0})));
    frame.Add<Text>("formula", Both(Spot::At({0.5f, 0}, 0, 64 + rowsHeight, -2 * Margin, 18, {1, 0})),
                    "スコア ＝（持ち点＋ウマ－30000）÷1000　　1位は合計が0になる点", theme::small.Shrinking());
    const MatchState& match = table.Hand()->match;
    double now = 0;
    for (std::size_t i = 0; i < result.seisan.size(); i++, now += 0.1) {
        Object& row = AddRow(list, result.seisan[i], int(i) + 1, match.onlineMode);
        row.alpha = 0;
        film.Move(now, theme::eased, [&row](float t) { row.alpha = t, row.offset.x = -30 * (1 - t); });
        Slam(film, now + 0.25, row.Need<Image>("rank"), 2.4f);
    }

    Object& ways = frame.Add<Object>("ways", Both(Spot::At({0.5f, 1}, 0, -18, -32, 50, {1, 0})));
    ways.SetActive(false);
    film.At(now + 0.3, [&] {
        ways.SetActive(true);
        table.SettlementStands(result, screen);
    });
    const Ways all = SettlementWays(table);
    float x = -96 * (float(all.size()) - 1);
    for (const Way& way : all) {
        ui::AddButton(ways, way.name, Both({.x = x, .width = 176, .height = 50}), way.label, way.style)
            .clicked.Subscribe(table, way.go);
        x += 192;
    }
    PlaySe(table, ui::Sound::result);
}

}  // namespace table
