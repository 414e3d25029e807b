#include "table/view/result_dialog.h"

#include <algorithm>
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

constexpr ByLayout<Sizing> scoreSize{Height(280), Width(272)};  // the wide one also lines up what is above and below it
constexpr ByLayout<Sizing> limitSize{Fixed(300, 75), Fixed(240, 60)}, limitAloneSize{Fixed(360, 90), Fixed(272, 68)};
constexpr Sizing lineSize = Grow().MostHeight(42);
constexpr float lineGap = 3;
constexpr StackStyle inLine{theme::gap, Padding::Sides(theme::roomy), theme::row};

constexpr TextStyle Line(float size, Colour colour) { return theme::strong.Sized(size).In(colour).Left().OneLine(); }
constexpr float TypeFor(std::size_t lines, float most) { return lines > 10 ? 12 : lines > 8 ? 14 : most; }

void Appear(Film& film, Object& object, double at, Point from, double seconds = 0.16) {
    object.alpha = 0;
    film.Move(at, seconds, [&object, from](float t) {
        object.alpha = t;
        object.offset = from * (1 - t);
    });
}

}  // namespace

ResultDialog::ResultDialog(const MahjongManager& hand, const HandResult& result, const HandResult::Win& win,
                           std::function<void()> next)
    : Modal("resultDialog", theme::scroll), film(&Attach<Film>()) {
    Attach<ui::BannerNeighbour>(ui::BannerNeighbour::LeavesRoom);
    film->realTime = true;
    Add<Image>("storm",
               Place{{.y = 240, .width = 560, .height = 560}, {.x = 236, .y = 30, .width = 520, .height = 520}},
               "effects/storm", White.Faded(0.035f));
    frame = &Add<Column>(StackStyle(theme::gap, Padding::Sides(20, theme::gap)));
    const TableSeat& winner = *win.winner;
    AddHeader(result, winner);
    Flow& tiles = frame->Add<Flow>(theme::gap);
    AddHand(tiles, winner);
    AddIndicators(tiles, hand, winner);
    Flow& worth = frame->Add<Flow>(Grow(), theme::gap);
    AddFu(worth, winner);
    AddLines(worth, ResultLines(result, win));
    AddScore(worth, result, winner);
    const bool countdown = hand.match.OnlineMode() && !result.shukyoku;
    goesOn = countdown && result.winners.size() > 1;
    AddButtons(std::move(next), countdown);
}

void ResultDialog::AddHeader(const HandResult& result, const TableSeat& winner) {
    Row& header = frame->Add<Row>(ByLayout(Height(60), Height(40)), theme::gap);
    header.Add<Image>(Square(40), ui::SpriteManager::GetUserIconSprite(winner.UserIcon()));
    if (winner.member.grade >= 0) header.Add<Image>(Square(34), ui::SpriteManager::GetGradeSprite(winner.member.grade));
    auto& who =
        header.Add<Stack>(Grow(), ByLayout(true, false), 0, Align::Start, ByLayout(Align::Start, Align::Centre));
    const Colour nameColour = winner.member.paid ? theme::namePaid : theme::nameResult;
    who.Add<Text>(Line(theme::sizeHeading, nameColour).Cut(), winner.playerName).name = "winPlayerName";
    Row& how = who.Add<Row>(theme::roomy);
    how.Add(ByLayout(Floating(), Width(0)));
    how.Add<Text>(Line(theme::sizeBody, winner.fan == rules::Fan::Ton ? theme::gold : theme::soft),
                  GetName(winner.fan) + "家");
    how.Add<Text>(Line(theme::sizeBody, theme::gold), result.agariType == rules::AgariType::Ron ? "ロン" : "ツモ");

    auto& round = header.Add<Stack>(ByLayout(true, false), 0, Align::Start, ByLayout(Align::End, Align::Centre));
    round.Add<Text>(theme::brush, rules::GetKyokuName(result.ba, result.kyoku));
    Row& counters = round.Add<Row>(StackStyle(theme::gap, {.left = theme::gap}));
    const auto count = [&](const char* sprite, const char* label, int number) {
        Row& counter = counters.Add<Row>(theme::tight);
        counter.Add<Image>(Fixed(17, 8.5f), sprite);
        counter.Add<Text>(theme::small.OneLine(), label);
        counter.Add<Text>(Line(theme::sizeBody, theme::ivory), std::to_string(number));
    };
    count("marks/counter_1000", "供託", result.kyotakuPoint / 1000);
    count("marks/counter_100", "本場", result.honba);
}

void ResultDialog::AddHand(Object& to, const TableSeat& winner) {
    constexpr double TimeInterval = 0.02;
    Object& tray = to.Add(Grow().Height(74));
    auto& ink = tray.Add<Image>("ink", Both({.x = 10, .width = 86, .height = 30, .stretch = {1, 1}}), "effects/stroke",
                                theme::brushInk);
    film->Move(0, 0.2, [&ink](float t) { ink.fill.amount = t; });
    const std::vector<HandColumn> columns = LayOutHand(winner);
    Object& row = tray.Add<Object>("mentsuContent", Both({.y = -4, .width = -16, .height = -14, .stretch = {1, 1}}));
    const std::vector<HaiColumnView*> views = AddHaiRow(row, columns, {398, 28}, {546, 36});
    const bool doraMark = winner.table.services.store.saveData.doraMark;
    for (HaiColumnView* view : views) {
        const auto red = std::ranges::count_if(view->column.hai, [](const rules::HaiData* hai) { return hai->isAka; });
        if (doraMark && view->column.dora > red) view->tint = theme::tileDora;
        now += view == views.back() ? 0.16 : TimeInterval;
        Appear(*film, *view, now, {0, -16}, 0.12);
    }
    now += 0.1;
}

void ResultDialog::AddIndicators(Object& to, const MahjongManager& hand, const TableSeat& winner) {
    constexpr std::size_t Shown = 5;
    constexpr float Tile = 23;
    auto& both = to.Add<Stack>(ByLayout(false, true), theme::tight, Align::Centre, Align::End);
    const auto row = [&](const char* name, const char* label, const rules::HaiList& tiles) {
        Row& line = both.Add<Row>(1.5f);
        line.name = name;
        line.Add<Text>(Width(46), Line(13, theme::soft).With(&TextStyle::across, Align::Centre), label);
        for (std::size_t i = 0; i < Shown; i++) {
            const bool open = i < tiles.size();
            auto& tile = line.Add<Image>(
                Fixed(Tile, Tile * HaiHigh), open ? FrontSprite(*tiles[i]) : ui::SpriteManager::HaiFront.Back(),
                open ? DoraTint(hand.match, hand.services.store.saveData, *tiles[i]) : theme::tileFixed);
            Appear(*film, tile, now += 0.02, {0, -8}, 0.1);
        }
    };
    const rules::Match& match = hand.match;
    row("doraContent", "ドラ", match.doraHyoujiHaiList);
    if (winner.reach && !match.uraDoraHyoujiHai.empty()) row("uraDoraRoot", "裏ドラ", match.uraDoraHyoujiHai);
    now += 0.12;
}

void ResultDialog::AddLines(Object& to, const std::vector<ResultLine>& lines) {
    hanInfo = &to.Add<Row>(Grow(), theme::gap, Align::Start, Align::Fill);
    hanInfo->name = "hanInfo";
    const bool two = lines.size() > 7;
    const std::size_t rows = two ? (lines.size() + 1) / 2 : lines.size();
    const float size = TypeFor(rows, theme::sizeHeading);
    Object* column = nullptr;
    int all = 0;
    for (std::size_t i = 0; i < rows * (two ? 2 : 1); i++) {
        if (i % rows == 0) column = &hanInfo->Add<Column>(Grow(), lineGap);
        if (i >= lines.size() || lines[i].name.empty()) {
            column->Add(lineSize);
            continue;
        }
        const ResultLine& line = lines[i];
        Row& row = column->Add<Row>(lineSize, inLine);
        row.name = "line";
        row.Add<Text>(Grow(), Line(size, theme::ivory), line.name).name = "pointName";
        row.Add<Text>(Line(size, theme::gold).Right(), line.value).name = "point";
        Appear(*film, row, now, {-26, 0});
        film->Sound(now, ui::Sound::set2);
        if (line.han > 0) {
            all += line.han;
            film->At(now, [this, all] { han->text = std::to_string(all) + "翻"; });
            film->Move(now, 0.16, [this](float t) { han->offset.y = -7 * (1 - t); });
        }
        now += two ? 0.12 : 0.17;
    }
}

void ResultDialog::AddFu(Object& to, const TableSeat& winner) {
    const TensuInfo& info = *winner.BestTensuInfo();
    fuInfo = &to.Add<Column>(Grow(), lineGap);
    fuInfo->name = "fuInfo";
    fuInfo->SetActive(false);
    std::vector<rules::FuType> lines = info.fuTypeList;
    int rest = info.fuPoint;
    for (const rules::FuType& fu : lines) rest -= fu.point;
    if (!lines.empty() && rest > 0) lines.push_back({"切り上げ", rest, {}, {}});
    const float size = TypeFor(lines.size(), theme::sizeBody), tilesHigh = lines.size() > 7 ? 20 : 30;
    for (const rules::FuType& fu : lines) {
        Row& row = fuInfo->Add<Row>(lineSize, inLine);
        row.Add<Text>(Grow(2), Line(size, theme::ivory), fu.name);
        std::vector<HandColumn> columns;
        for (rules::HaiData* hai : fu.hai) columns.push_back({.hai = {hai}, .dora = hai->isAka});
        if (!fu.mentsu.empty()) std::ranges::copy(LayOutMeld(winner, fu.mentsu.front()), std::back_inserter(columns));
        const bool stacked = std::ranges::any_of(columns, [](const HandColumn& c) { return c.hai.size() > 1; });
        const RowRoom room{90, tilesHigh / (stacked ? 2 : HaiHigh), Align::Centre, 0};
        AddHaiRow(row.Add(Grow(2).Height(tilesHigh)), columns, room, room);
        row.Add<Text>(Grow(), Line(size, theme::gold).Right(), std::to_string(fu.point) + "符").name = "point";
    }
}

void ResultDialog::AddLimit(Object& score, ManganType type, bool alone) {
    static constexpr const char* names[] = {"mangan",       "haneman", "baiman",       "sanbaiman",
                                            "kazoeyakuman", "yakuman", "daburuyakuman"};
    const int limit = int(type) - int(ManganType::Mangan);
    Object& spot = score.Add(alone ? limitAloneSize : limitSize);
    const Place around = Both({.stretch = {alone ? 1.1f : 1.18f, alone ? 1.45f : 1.2f}});
    auto& glow = spot.Add<Image>("glow", around, "effects/glow", theme::gold);
    auto& ink = spot.Add<Image>("ink", around, "effects/stroke", theme::limitInks[limit]);
    auto& word = spot.Add<Image>("yakumanImage", Place{}, ui::SpriteManager::GetText(names[limit]));
    glow.shines = glow.glides = true;
    glow.alpha = ink.fill.amount = 0;
    film->Move(now, 0.14, [&ink](float t) { ink.fill.amount = t; });
    film->Sound(now + 0.14, ui::Sound::Normal);
    now += 0.21;
    Slam(*film, now, word, 2.2f);
    film->Move(now, 0.5, [&glow](float t) {
        glow.alpha = 1 - t;
        glow.scale = Point{1 + 0.5f * t, 1.6f + t};
    });
    now += 0.17;
}

// After a ron one seat pays all of it, after a tsumo each its share.
void ResultDialog::AddPayers(Object& score, const HandResult& result, bool ron) {
    Row& row = score.Add<Row>(theme::roomy, Align::Centre);
    row.name = "payers";
    if (ron) row.Add<Text>(Line(theme::sizeBody, theme::loss), "放銃");
    for (const HandResult::PointChange& paid : result.points) {
        if (paid.change >= 0) continue;
        Row& payer = row.Add<Row>(theme::tight);
        payer.Add<Image>(Square(theme::margin), ui::SpriteManager::GetUserIconSprite(paid.player->UserIcon()));
        payer.Add<Text>(Line(theme::sizeBody, theme::ivory).Cut(),
                        ron ? paid.player->playerName : std::to_string(paid.change));
    }
    Appear(*film, row, now, {});
}

void ResultDialog::AddScore(Object& to, const HandResult& result, const TableSeat& winner) {
    const TensuInfo& info = *winner.BestTensuInfo();
    const bool yakuman = info.IsYakuman(), limit = info.manganType != ManganType::None;
    Column& score = to.Add<Column>(scoreSize, theme::gap, Align::Centre);
    if (!yakuman) {
        Row& both = score.Add<Row>(theme::gap);
        Text& fu = both.Add<Text>(Grow(), Line(24, theme::ivory).Right(), std::to_string(info.fuPoint) + "符");
        han = &both.Add<Text>(Grow(), Line(24, theme::ivory));
        fu.name = "winPlayerFuText";
        han->name = "winPlayerHanText";
        Appear(*film, fu, now, {0, 6});
        now += 0.2;
    }
    if (limit) AddLimit(score, info.manganType, yakuman);
    auto& point = score.Add<BrushNumber>(ByLayout(Height(80), Height(72)), "winPlayerPointText", Place{}, 0);
    point.alpha = 0;
    film->Move(now, 0.35, [&point, all = info.point](float t) {
        point.value = t < 1 ? int(float(all) * t) / 100 * 100 : all;
        point.alpha = std::min(1.f, t * 4);
    });
    now += 0.35;
    film->Move(now, 0.2, [&point](float t) { point.scale = Point{1, 1} * (1.16f - 0.16f * t); });
    AddPayers(score, result, result.agariType == rules::AgariType::Ron);
    Row& total = score.Add<Row>(theme::roomy, Align::Centre);
    total.Add<Text>(Line(theme::sizeBody, theme::soft), "持ち点");
    total.Add<Text>(Line(20, theme::ivory), std::to_string(winner.Point())).name = "winPlayerTotalPointText";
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
    film->At(now, [this, joy] { frame->Add<Particles>(Floating(), Place{}, joy).MoveToBack(); });
}

void ResultDialog::AddButtons(std::function<void()> next, bool countdown) {
    Row& buttons = frame->Add<Row>(ByLayout(Height(54), Height(theme::touch)), theme::gap, Align::Start, Align::Fill);
    change = &ui::AddButton(buttons, ByLayout(Width(countdown ? 84 : 150), Width(150)), theme::button, "符詳細");
    change->clicked.Subscribe(*this, [this] { ChengeInfo(); });
    buttons.Add(ByLayout(Width(countdown ? 166 : 0), Grow()));
    auto& go = ui::AddButton(buttons, {Grow(), scoreSize.landscape}, theme::primary, "次へ");
    change->name = "change";
    go.name = "next";
    go.clicked.Subscribe(*this, [this] { CloseAtOnce(); });
    closed.Subscribe(*this, std::move(next));
    // While the result is still being read out, a touch anywhere only finishes that.
    change->inert = go.inert = true;
    film->At(film->Length(), [this, &go] { change->inert = go.inert = false; });
}

void ResultDialog::ChengeInfo() {
    goingOn.Stop();
    const bool fu = hanInfo->IsSwitchedOn();
    hanInfo->SetActive(!fu);
    fuInfo->SetActive(fu);
    change->label = fu ? "翻詳細" : "符詳細";
}

// Whoever only reads sees every winner and the points, too, before the server deals the next hand.
void ResultDialog::OnShown() {
    constexpr double Rest = 1.5;  // once all of it is there; the pause must do for the largest hands, too
    ui::PlaySe(*this, ui::Sound::lineup);
    if (goesOn) goingOn = Start(AfterReal(film->Length() + Rest, [this] { CloseAtOnce(); }));
}

void ResultDialog::OnPress(const Pointer&) { film->Skip(); }

void ShowResult(Object& parent, const MahjongManager& hand, const HandResult& result, const HandResult::Win& win,
                std::function<void()> next) {
    if (!win.winner->BestTensuInfo()) {
        LogError("winPlayer.bestTensuInfoがnull！！！！！！！！！！！！！！！！！！");
        return next();
    }
    parent.Add<ResultDialog>(hand, result, win, std::move(next));
}

}  // namespace table
