#include "table/view/result_dialog.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "data/store.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "rules/tensu_info.h"
#include "table/flow/mahjong_manager.h"
#include "table/flow/table_services.h"
#include "table/view/brush_number.h"
#include "table/view/effect.h"
#include "table/view/hai_row.h"
#include "table/view/tiles.h"
#include "table/view/winning_hand.h"
#include "ui/buttons.h"
#include "ui/orientation.h"
#include "ui/sprite_manager.h"
#include "ui/theme.h"

namespace table {

using namespace engine;
using rules::ManganType;
using rules::TensuInfo;
namespace theme = ui::theme;

namespace {

// A rectangle of the parent; its pivot is its middle, so that it can grow where it stands.
Spot In(Rect r) {
    return {.x = r.Centre().x, .y = r.Centre().y, .width = r.width, .height = r.height, .anchor = {0, 0}};
}
Place In(Rect portrait, Rect landscape) { return {In(portrait), In(landscape)}; }

constexpr Point TallFrame{438, 788}, FlatFrame{788, 438};
constexpr Rect TallList{14, 200, 410, 252}, FlatList{14, 136, 478, 238};

TextStyle Line(float size, Colour colour, Align across = Align::Start) {
    return {.size = size, .colour = colour, .bold = true, .across = across, .wrap = false, .shrink = true};
}

// Rows below each other, in one column or two.
Place Cell(int index, int count, int columns) {
    constexpr float Gap = 3, MostHeight = 42;
    const auto spot = [&](Rect area) {
        const int rows = (count + columns - 1) / columns;
        const float width = (area.width - float(columns - 1) * 10) / float(columns);
        const float height = std::min(MostHeight, (area.height + Gap) / float(rows) - Gap);
        return In({float(index / rows) * (width + 10), float(index % rows) * (height + Gap), width, height});
    };
    return {spot(TallList), spot(FlatList)};
}

void Appear(Film& film, Object& object, double at, Point from, double seconds = 0.16) {
    object.alpha = 0;
    film.Move(at, seconds, [&object, from](float t) { object.alpha = t, object.offset = from * (1 - t); });
}

}  // namespace

ResultDialog::ResultDialog(const MahjongManager& hand, const HandResult& result, const HandResult::Win& win,
                           std::function<void()> next)
    : Object("resultDialog", Place{}), film(&Attach<Film>()) {
    touchable = true;
    Attach<ui::BannerNeighbour>(ui::BannerNeighbour::LeavesRoom);
    film->realTime = true;
    film->Move(0, theme::quick, [this](float t) { alpha = t; });
    Add<Panel>("ground", Place{}, theme::scroll);
    Add<Image>("storm",
               Place{{.y = 240, .width = 560, .height = 560}, {.x = 236, .y = 30, .width = 520, .height = 520}},
               "effects/storm", White.Faded(0.035f));
    frame = &Add<Object>(
        "frame", Place{{.width = TallFrame.x, .height = TallFrame.y}, {.width = FlatFrame.x, .height = FlatFrame.y}});
    const PlayerBase& winner = *win.winner;
    const TensuInfo& info = *winner.bestTensuInfo;
    AddHeader(result, winner);
    AddHand(hand, winner);
    AddIndicators(hand, winner);
    AddFu(info);
    AddLines(ResultLines(info, win.tsumibouPlus, win.kyotakuPlus, hand.match.IsSanmaMode()));
    AddScore(winner);
    AddButtons(std::move(next));
}

void ResultDialog::AddHeader(const HandResult& result, const PlayerBase& winner) {
    frame->Add<Image>("icon", In({14, 12, 44, 44}, {14, 9, 38, 38}),
                      ui::SpriteManager::GetUserIconSprite(winner.userIcon));
    frame->Add<Text>("winPlayerName", In({66, 10, 214, 28}, {114, 12, 250, 32}), winner.playerName,
                     Line(theme::sizeHeading, theme::nameResult).Plain());
    frame->Add<Text>("winPlayerFanText", In({66, 36, 60, 22}, {62, 12, 48, 32}), GetName(winner.fan) + "家",
                     Line(theme::sizeBody, winner.fan == rules::Fan::Ton ? theme::gold : theme::soft));
    frame->Add<Text>("agariType", In({124, 36, 60, 22}, {376, 12, 60, 32}),
                     winner.agariType == rules::AgariType::Ron ? "ロン" : "ツモ", Line(theme::sizeBody, theme::gold));
    frame->Add<Text>("topText", In({284, 8, 140, 30}, {480, 10, 150, 36}), rules::GetKyokuName(result.ba, result.kyoku),
                     theme::brush.Right());
    const auto sticks = [&](const char* sprite, int count, float tall, float flat) {
        frame->Add<Image>("stick", In({tall, 46, 28, 4.2f}, {flat, 26, 28, 4.2f}), sprite);
        frame->Add<Text>("sticks", In({tall + 32, 38, 18, 20}, {flat + 32, 18, 18, 20}), std::to_string(count),
                         Line(theme::sizeBody, theme::ivory));
    };
    sticks("marks/stick_1000", result.kyotakuPoint / 1000, 320, 664);
    sticks("marks/stick_100", result.honba, 376, 722);
}

void ResultDialog::AddHand(const MahjongManager& hand, const PlayerBase& winner) {
    constexpr double TimeInterval = 0.02;
    Object& tray = frame->Add<Object>("mentsuContent", In({12, 66, 414, 74}, {14, 54, 562, 74}));
    auto& ink = tray.Add<Image>("ink", Both({.x = 10, .width = 86, .height = 30, .stretch = {1, 1}}), "effects/stroke",
                                theme::brushInk);
    film->Move(0, 0.2, [&ink](float t) { ink.fill.amount = t; });
    const std::vector<HandColumn> columns = LayOutHand(hand.match, winner, *winner.bestTensuInfo);
    Object& row = tray.Add<Object>("row", Both({.y = -4, .width = -16, .height = -14, .stretch = {1, 1}}));
    const std::vector<HaiColumnView*> views = AddHaiRow(row, columns, {398, 28}, {546, 36});
    const bool doraMark = hand.services.store.saveData.doraMark;
    for (HaiColumnView* view : views) {
        const auto red = std::ranges::count_if(view->column.hai, [](const rules::HaiData* hai) { return hai->isAka; });
        if (doraMark && view->column.dora > red) view->tint = theme::tileDora;
        now += view == views.back() ? 0.16 : TimeInterval;
        Appear(*film, *view, now, {0, -16}, 0.12);
    }
    now += 0.1;
}

void ResultDialog::AddIndicators(const MahjongManager& hand, const PlayerBase& winner) {
    constexpr std::size_t Shown = 5;
    const auto row = [&](const char* name, const char* label, const rules::HaiList& tiles, Place place) {
        Object& root = frame->Add<Object>(name, place);
        root.Add<Text>("label", Both({.width = 42, .height = 24, .anchor = {0, 0.5f}, .pivot = {0, 0.5f}}), label,
                       Line(13, theme::soft, Align::End));
        for (std::size_t i = 0; i < Shown; i++) {
            const bool open = i < tiles.size();
            auto& tile = root.Add<Image>(
                "hai",
                Both({.x = 48 + 24.5f * float(i),
                      .width = 23,
                      .height = 23 * HaiHigh,
                      .anchor = {0, 0.5f},
                      .pivot = {0, 0.5f}}),
                open ? FrontSprite(*tiles[i]) : ui::SpriteManager::HaiFront.Back(),
                open ? DoraTint(hand.match, hand.services.store.saveData, *tiles[i]) : theme::tileFixed);
            Appear(*film, tile, now += 0.02, {0, -8}, 0.1);
        }
    };
    const rules::Match& match = hand.match;
    const bool ura = winner.reach && !match.uraDoraHyoujiHai.empty();
    row("doraContent", "ドラ", match.doraHyoujiHaiList,
        In({ura ? 22.f : 133.f, 150, 172, 36}, {594, ura ? 56.f : 73.f, 176, 36}));
    if (ura) row("uraDoraRoot", "裏ドラ", match.uraDoraHyoujiHai, In({234, 150, 172, 36}, {594, 93, 176, 36}));
    now += 0.12;
}

void ResultDialog::AddLines(const std::vector<ResultLine>& lines) {
    hanInfo = &frame->Add<Object>("hanInfo", In(TallList, FlatList));
    const int columns = lines.size() > 7 ? 2 : 1;
    const double pause = columns > 1 ? 0.12 : 0.17;
    int all = 0;
    for (std::size_t i = 0; i < lines.size(); i++) {
        const ResultLine& line = lines[i];
        if (line.name.empty()) continue;
        auto& row = hanInfo->Add<Panel>("line", Cell(int(i), int(lines.size()), columns), theme::row);
        const auto half = [](float from, float width) {
            return Both({.width = -24, .height = 6, .anchor = {from + width / 2, 0.5f}, .stretch = {width, 1}});
        };
        row.Add<Text>("pointName", half(0, 0.56f), line.name, Line(19, theme::ivory));
        row.Add<Text>("point", half(0.5f, 0.5f), line.value, Line(19, theme::gold, Align::End));
        Appear(*film, row, now, {-26, 0});
        film->Sound(now, ui::Sound::set2);
        if (line.han > 0) {
            all += line.han;
            film->At(now, [this, all] { han->text = std::to_string(all) + "翻"; });
            film->Move(now, 0.16, [this](float t) { han->offset.y = -7 * (1 - t); });
        }
        now += pause;
    }
}

void ResultDialog::AddFu(const TensuInfo& info) {
    fuInfo = &frame->Add<Object>("fuInfo", In(TallList, FlatList));
    fuInfo->SetActive(false);
    std::vector<rules::FuType> lines = info.fuTypeList;
    int rest = info.fuPoint;
    for (const rules::FuType& fu : lines) rest -= fu.point;
    if (!lines.empty() && rest > 0) lines.push_back({"切り上げ", rest, {}, {}});
    for (std::size_t i = 0; i < lines.size(); i++) {
        const rules::FuType& fu = lines[i];
        const Place cell = Cell(int(i), int(lines.size()), 1);
        auto& row = fuInfo->Add<Panel>("line", cell, theme::row);
        const auto part = [](float from, float to) {
            return Both({.width = -14, .height = -4, .anchor = {(from + to) / 2, 0.5f}, .stretch = {to - from, 1}});
        };
        row.Add<Text>("name", part(0, 0.4f), fu.name, Line(15, theme::ivory));
        row.Add<Text>("point", part(0.82f, 1), std::to_string(fu.point) + "符", Line(16, theme::gold, Align::End));
        std::vector<HandColumn> columns;
        for (rules::HaiData* hai : fu.hai) columns.push_back({.hai = {hai}, .dora = hai->isAka});
        if (!fu.mentsu.empty()) std::ranges::copy(LayOutMeld(fu.mentsu.front()), std::back_inserter(columns));
        const bool stacked = std::ranges::any_of(columns, [](const HandColumn& c) { return c.hai.size() > 1; });
        const auto room = [stacked](const Spot& spot) {
            return RowRoom{90, std::min(22.f, (spot.height - 4) / (stacked ? 2 : HaiHigh)), Align::Centre, 0};
        };
        AddHaiRow(row.Add<Object>("resultFuInfoContent", part(0.42f, 0.82f)), columns, room(cell.portrait),
                  room(cell.landscape));
    }
}

void ResultDialog::AddLimit(Object& score, ManganType type, bool alone) {
    static constexpr const char* names[] = {"mangan",       "haneman", "baiman",       "sanbaiman",
                                            "kazoeyakuman", "yakuman", "daburuyakuman"};
    const int limit = int(type) - int(ManganType::Mangan);
    const Place place = alone ? In({25, 20, 360, 90}, {0, 24, 272, 68}) : In({55, 43, 300, 75}, {16, 41, 240, 60});
    const Place around = alone ? In({-6, 4, 420, 122}, {-12, 6, 300, 106}) : In({20, 36, 370, 90}, {-8, 35, 288, 72});
    auto& glow = score.Add<Image>("glow", around, "effects/glow", theme::gold);
    auto& ink = score.Add<Image>("ink", around, "effects/stroke", theme::limitInks[limit]);
    auto& word = score.Add<Image>("yakumanImage", place, ui::SpriteManager::GetText(names[limit]));
    glow.shines = glow.glides = true;
    glow.alpha = ink.fill.amount = 0;
    film->Move(now, 0.14, [&ink](float t) { ink.fill.amount = t; });
    film->Sound(now + 0.14, ui::Sound::Normal);
    now += 0.21;
    Slam(*film, now, word, 2.2f);
    film->Move(now, 0.5, [&glow](float t) { glow.alpha = 1 - t, glow.scale = Point{1 + 0.5f * t, 1.6f + t}; });
    now += 0.17;
}

void ResultDialog::AddScore(const PlayerBase& winner) {
    const TensuInfo& info = *winner.bestTensuInfo;
    const bool yakuman = info.IsYakuman(), limit = info.manganType != ManganType::None;
    Object& score = frame->Add<Object>("score", In({14, 462, 410, 252}, {502, 136, 272, 244}));
    if (!yakuman) {
        // Without a limit they stand in the middle.
        const auto at = [&](float x) {
            return In({x, limit ? 0.f : 50.f, 84, 36}, {x - 69, limit ? 0.f : 40.f, 84, 32});
        };
        Object& fu = score.Add<Text>("winPlayerFuText", at(118), std::to_string(info.fuPoint) + "符",
                                     Line(24, theme::ivory, Align::End));
        han = &score.Add<Text>("winPlayerHanText", at(210), "", Line(24, theme::ivory));
        Appear(*film, fu, now, {0, 6});
        now += 0.2;
    }
    if (limit) AddLimit(score, info.manganType, yakuman);
    auto& point = score.Add<BrushNumber>("winPlayerPointText", In({5, 130, 400, 88}, {0, 112, 272, 76}), 0);
    point.alpha = 0;
    film->Move(now, 0.35, [&point, all = info.point](float t) {
        point.value = t < 1 ? int(float(all) * t) / 100 * 100 : all;
        point.alpha = std::min(1.f, t * 4);
    });
    now += 0.35;
    film->Move(now, 0.2, [&point](float t) { point.scale = Point{1, 1} * (1.16f - 0.16f * t); });
    auto& total = score.Add<Object>("total", In({95, 224, 220, 28}, {26, 200, 220, 32}));
    total.Add<Text>("label", Both({.width = 90, .height = 26, .anchor = {0, 0.5f}, .pivot = {0, 0.5f}}), "持ち点",
                    Line(theme::sizeBody, theme::soft, Align::End));
    total.Add<Text>("winPlayerTotalPointText",
                    Both({.width = 120, .height = 26, .anchor = {1, 0.5f}, .pivot = {1, 0.5f}}),
                    std::to_string(winner.point), Line(20, theme::ivory));
    Appear(*film, total, now, {});

    if (!limit || !winner.IsUser()) return;
    const bool great = info.manganType >= ManganType::KazoeYakuman;
    const Particles::Look joy{.sprite = great ? "effects/feather" : "effects/petal",
                              .tint = great ? theme::gold : theme::blossom,
                              .way = Particles::Rain,
                              .count = great ? 40 : 10 * int(info.manganType),
                              .size = great ? Point{12, 31} : Point{13, 13},
                              .reach = 820,
                              .seconds = great ? 9.0 : 7.0,
                              .light = false};
    film->At(now, [this, joy] { frame->Add<Particles>(Place{}, joy).MoveToBack(); });
}

void ResultDialog::AddButtons(std::function<void()> next) {
    change = &ui::AddButton(*frame, "change", In({14, 722, 150, 54}, {14, 386, 160, 44}), "符詳細", theme::button);
    change->clicked.Subscribe(*this, [this] { ChengeInfo(); });
    auto& go = ui::AddButton(*frame, "next", In({178, 722, 246, 54}, {502, 386, 272, 44}), "次へ", theme::primary);
    go.clicked.Subscribe(*this, [this, call = std::move(next)] {
        if (IsDestroyed()) return;
        const auto goOn = call;  // outlives the dialog
        Destroy();
        goOn();
    });
    // While the result is still being read out, a touch anywhere only finishes that.
    change->inert = go.inert = true;
    film->At(film->Length(), [this, &go] { change->inert = go.inert = false; });
}

void ResultDialog::ChengeInfo() {
    const bool fu = hanInfo->IsSwitchedOn();
    hanInfo->SetActive(!fu);
    fuInfo->SetActive(fu);
    change->label = fu ? "翻詳細" : "符詳細";
}

void ResultDialog::OnShown() { ui::PlaySe(*this, ui::Sound::lineup); }

void ResultDialog::OnPress(const Pointer&) { film->Skip(); }

void ShowResult(Object& parent, const MahjongManager& hand, const HandResult& result, const HandResult::Win& win,
                std::function<void()> next) {
    if (!win.winner->bestTensuInfo) {
        LogError("winPlayer.bestTensuInfoがnull！！！！！！！！！！！！！！！！！！");
        return next();
    }
    parent.Add<ResultDialog>(hand, result, win, std::move(next));
}

}  // namespace table
