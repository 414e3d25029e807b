#include "table/view/settlement_dialog.h"

#include "engine/animation.h"
#include "engine/stage.h"
#include "table/view/game_table.h"
#include "table/view/particles.h"
#include "ui/controls.h"
#include "ui/sprite_manager.h"
#include "ui/theme.h"

namespace table {

using namespace engine;
namespace theme = ui::theme;

namespace {

constexpr float RowHeight = 54, RowGap = 6;

Object& AddRow(Object& parent, const HandResult::Seisan& seisan, int rank, bool online) {
    const PlayerBase& player = *seisan.player;
    const float y = float(rank - 1) * (RowHeight + RowGap);
    const BoxStyle& look = !player.IsUser() ? theme::row : rank == 1 ? theme::rowWinner : theme::rowChosen;
    Panel& row = parent.Add<Panel>("row", Both({.y = y, .width = 0, .height = RowHeight, .anchor = {0, 0}, .pivot = {0, 0}, .stretch = {1, 0}}), look);
    const auto left = [](float x, float width, float height) { return Both(Spot::At({0, 0.5f}, x, 0, width, height)); };
    const auto right = [](float x, float width, float height) { return Both(Spot::At({1, 0.5f}, -x, 0, width, height)); };
    row.Add<Image>("rank", left(8, 38, 38), "words/rank_" + std::to_string(rank));
    float x = 56;
    const auto picture = [&](const char* name, const std::string& sprite) {
        row.Add<Image>(name, left(x, 34, 34), sprite);
        x += 38;
    };
    if (online && player.userIcon > 0) picture("icon", ui::SpriteManager::GetUserIconSprite(player.userIcon));
    if (player.userDegree > 0) picture("degree", ui::SpriteManager::GetUserDegreeSprite(player.userDegree));
    row.Add<Text>("name", left(x, 204 - x, 30), player.playerName,
                  TextStyle{.size = 17, .colour = online ? theme::nameSettlement : theme::nameFree, .across = Align::Start,
                            .wrap = false, .shrink = true, .plain = true});
    row.Add<Text>("point", right(78, 70, 26), std::to_string(player.point + seisan.uma),
                  TextStyle{.size = 17, .colour = theme::soft, .across = Align::End, .wrap = false, .shrink = true});
    const int score = player.seisanPoint;
    row.Add<Text>("seisanPoint", right(12, 62, 36), (score > 0 ? "+" : "") + std::to_string(score),
                  TextStyle{.size = 25, .colour = theme::ranks[rank - 1], .bold = true, .across = Align::End, .wrap = false, .shrink = true});
    row.SetActive(false);
    return row;
}

// In real time, also when the game runs fast.
Routine Open(std::vector<Object*> rows, Object& ways) {
    for (Object* row : rows) {
        row->SetActive(true);
        row->Start(TweenReal(theme::eased, [row](float t) { row->alpha = t, row->offset.x = -30 * (1 - t); }));
        co_await RealSeconds(0.1);
    }
    co_await RealSeconds(0.3);
    ways.SetActive(true);
}

}  // namespace

void ShowSettlement(GameTable& table, const HandResult& result, std::function<void()> leave) {
    Object& screen = table.GetObject().Need("dialogs").Add<Panel>("settlement", Place{}, BoxStyle::Plain(theme::veil));
    screen.touchable = true;
    const float rowsHeight = float(result.seisan.size()) * (RowHeight + RowGap) - RowGap;
    const float height = rowsHeight + 150;
    if (result.junban[0]->IsUser())
        screen.Add<Particles>(Place{}, Particles::Look{.sprite = "effects/petal", .tint = Colour::Hex(0xf7a8b8), .way = Particles::Rain,
                                                       .count = 50, .size = {13, 13}, .reach = 820, .delay = 0.3, .seconds = 9, .light = false});
    Panel& frame = screen.Add<Panel>("frame", Both({.width = 404, .height = height}), theme::dialog);
    frame.Add<Text>("title", Both({.y = 12, .width = 300, .height = 40, .anchor = {0.5f, 0}, .pivot = {0.5f, 0}}), "終局", theme::brush);
    Object& list = frame.Add<Object>("rows", Both({.y = 58, .width = -32, .height = rowsHeight, .anchor = {0.5f, 0}, .pivot = {0.5f, 0}, .stretch = {1, 0}}));
    std::vector<Object*> rows;
    const MatchState& match = table.Hand()->match;
    for (const HandResult::Seisan& seisan : result.seisan) rows.push_back(&AddRow(list, seisan, int(rows.size()) + 1, match.onlineMode));

    Object& ways = frame.Add<Object>("ways", Both(Spot::At({0.5f, 1}, 0, -18, -32, 50, {1, 0})));
    ways.SetActive(false);
    const auto add = [&](const char* name, const char* label, const ButtonStyle& style, float x, GameTable::Way way) {
        ui::AddButton(ways, name, Both({.x = x, .width = 176, .height = 50}), label, style).clicked.Subscribe(table, [&table, &screen, way, leave] {
            if (screen.inert) return;
            screen.inert = true;
            table.way = way;
            leave();
        });
    };
    // Where an online match leads, its server says.
    if (match.getsureiKaiMode) {
        add("toGetsureiKai", "大会へ戻る", theme::primary, 0, GameTable::Way::GetsureiKai);
    } else if (!match.onlineMode) {
        const bool waits = match.onlineMatchingWaitMode;
        if (!waits) add("toTitle", "タイトルへ", theme::button, -96, GameTable::Way::Title);
        add("again", "もう一度", theme::primary, waits ? 0 : 96, GameTable::Way::Again);
    }
    PlaySe(table, ui::Sound::result);
    screen.Start(Open(std::move(rows), ways));
}

}  // namespace table
