#include "online/match/result_dialogs.h"

#include <fmt/format.h>

#include "online/season.h"
#include "table/view/effect.h"
#include "ui/sprite_manager.h"

namespace online {

using namespace engine;
namespace theme = ui::theme;
namespace sprites = ui::SpriteManager;

namespace {

constexpr float Medal = 104, Sign = 32;
constexpr const char* Coin = "rewards/3";

Colour ColourOf(std::int64_t change) { return change > 0 ? theme::gain : change < 0 ? theme::loss : theme::ivory; }

void AddArrow(Object& row) { row.Add<Image>(Square(theme::signSmall), "signs/next", theme::faint); }

// With light behind it, if it is good news. It falls into place at that moment.
void AddMedal(Object& parent, table::Film& film, double at, const std::string& sprite, bool shines) {
    Object& spot = parent.Add(Square(Medal).Aligned(Align::Centre));
    if (shines) {
        // No further than the margin around it, where the dialog's content ends.
        auto& rays = spot.Add<Image>("rays", Both(Spot::Full(-0.4f * Medal)), "effects/rays", theme::gold);
        rays.shines = true;
        rays.alpha = 0;
        film.Move(at, 0.4, [&rays](float t) { rays.alpha = 0.7f * t; });
    }
    table::Slam(film, at, spot.Add<Image>("medal", Place{}, sprite), 2.2f);
}

table::Film& AddFilm(Object& dialog) {
    auto& film = dialog.Attach<table::Film>();
    film.realTime = true;
    return film;
}

void AddGradeToGo(Object& list, const char* label, int grade, const std::string& points) {
    Row& row = list.Add<Row>(StackStyle(theme::gap, Padding::Sides(theme::roomy)), Align::End);
    row.Add<Image>(Square(theme::margin), sprites::GetGradeSprite(grade));
    row.Add<Text>(theme::small, label);
    row.Add<Text>(theme::strong.OneLine(), points);
}

ui::Dialog& AddNews(Object& layer, const char* name, const char* title) {
    auto& dialog = layer.Add<ui::Dialog>(title);
    dialog.name = name;
    dialog.AddCloseButton("閉じる", theme::primary);
    return dialog;
}

}  // namespace

RankedResultDialog::RankedResultDialog(const wire::OnlineResultJson& j, data::GameType type)
    : Dialog("対局結果", Broad) {
    name = "onlineResult";
    Frame().SetSizing(MostWidth(600));
    Flow& halves = Content().Add<Flow>(theme::wide);
    const int rank = std::clamp(j.rank, 1, 4);
    const StackStyle podium(theme::tight, {.top = rank == 1 ? theme::margin : 0});
    Column& standing = halves.Add<Column>(LeastWidth(150), podium, Align::Centre);
    AddMedal(standing, AddFilm(*this), 0.3, sprites::GetText(fmt::format("rank_{}", rank)), rank == 1);
    standing.Add<Text>(theme::title.In(theme::ranks[rank - 1]), fmt::format("{}位", rank));
    standing.Add<Text>(theme::small, GetName(type));

    Column& values = halves.Add<Column>(Grow(), theme::tight);
    // Only a stake can cost coins, or leave the winner without a gain.
    const bool staked = j.getCoin < (rank == 1 ? 1 : 0);
    AddValue(values, Coin, staked ? "コイン\n<size=11>参加コイン込み</size>" : "コイン", j.coin, j.getCoin,
             data::Grouped);
    if (j.magnificationRate > 100 && j.magnificationDifference > 0) {
        Row& row = values.Add<Row>(StackStyle(theme::gap, Padding::Sides(theme::roomy)), Align::End);
        row.Add<Text>(theme::small, "倍率ボーナス");
        row.Add<Text>(theme::strong.In(theme::gold), GetRateString(j.magnificationRate));
        row.Add<Text>(theme::strong.In(theme::gain), "+" + data::Grouped(j.magnificationDifference));
        row.alpha = 0;
        magnification = &row;
    }
    AddValue(values, sprites::GetRateIcon(int(type)), "レート", j.rate, j.getRate);
    AddValue(values, sprites::GetGradeSprite(j.prevGrade), "段位Pt", std::int64_t(j.prevGradePoint) + j.getGradePoint,
             j.getGradePoint);
    const int grade = std::clamp(j.prevGrade, 0, 1000);
    if (j.needGradePoint > 0) AddGradeToGo(values, "昇格まで", grade + 1, fmt::format("+{}Pt", j.needGradePoint));
    if (j.needGradePointDown > 0)
        AddGradeToGo(values, "降格まで", grade - 1, fmt::format("-{}Pt", j.needGradePointDown));

    close = &AddCloseButton("閉じる", theme::primary);
    close->interactable = false;
}

void RankedResultDialog::AddValue(Object& list, std::string_view picture, const char* label, std::int64_t after,
                                  int change, NumberText* text) {
    Row& row = list.Add<Row>(Height(theme::touch + theme::tight), theme::listRow);
    row.Add<Image>(Square(Sign), picture);
    row.Add<Text>(Grow(), theme::body.In(theme::soft).Left().OneLine().MarkedUp(), label);
    const std::string before = text(double(after - change));
    row.Add<Text>(theme::body.In(theme::soft).OneLine(), before);
    AddArrow(row);
    Text& have = row.Add<Text>(Width(72), theme::number.In(ColourOf(change)).Right().OneLine(), before);
    row.Add<Text>(Width(46), theme::small.In(ColourOf(change)).Right().OneLine(),
                  change == 0 ? "±0" : (change > 0 ? "+" : "") + text(change));
    dataList.push_back({&have, text, after - change, change});
}

Routine RankedResultDialog::CountUp() {
    constexpr int steps = 25;
    while (std::ranges::any_of(dataList, [](const Data& value) { return value.num != value.getNum; })) {
        co_await RealSeconds(0.05);
        for (Data& value : dataList) {
            const std::int64_t step = std::max<std::int64_t>(std::abs(value.getNum) / steps, 1);
            value.num += std::clamp(value.getNum - value.num, -step, step);
            value.haveText->text = value.text(double(value.before + value.num));
        }
    }
    if (magnification) magnification->alpha = 1;
    close->interactable = true;
}

void ShowGradeChange(Object& layer, int prevGrade, int grade) {
    const bool up = grade > prevGrade;
    ui::Dialog& dialog = AddNews(layer, "gradeChange", up ? "昇格しました！" : "降格しました");
    table::Film& film = AddFilm(dialog);
    Row& row = dialog.Content().Add<Row>(StackStyle(theme::margin, Padding::Even(theme::margin)), Align::Centre);
    row.Add<Image>(Square(Medal * 0.6f), sprites::GetGradeSprite(prevGrade)).alpha = 0.7f;
    AddArrow(row);
    AddMedal(row, film, 0.45, sprites::GetGradeSprite(grade), up);
    if (up) film.Sound(0.45, ui::Sound::result);
}

void ShowFirstBonus(Object& layer, int coins) {
    ui::Dialog& dialog = AddNews(layer, "firstBonus", "初対局ボーナス");
    Row& row = dialog.Content().Add<Row>(StackStyle(theme::roomy, Padding::Even(theme::margin)), Align::Centre);
    AddMedal(row, AddFilm(dialog), 0.2, Coin, true);
    row.Add<Text>(theme::title.OneLine(), "x" + data::Grouped(coins));
}

void ShowBestScore(Object& layer, int before, int after) {
    ui::Dialog& dialog = AddNews(layer, "bestScore", "最高得点を更新！");
    AddMedal(dialog.Content().Add<Row>(StackStyle(0, {.top = theme::margin}), Align::Centre), AddFilm(dialog), 0.2,
             "tournament/cup", true);
    Row& row = dialog.Content().Add<Row>(StackStyle(theme::roomy, Padding::Even(theme::gap)), Align::Centre);
    row.Add<Text>(theme::number.In(theme::soft), std::to_string(before));
    AddArrow(row);
    row.Add<Text>(theme::title.OneLine(), std::to_string(after));
    dialog.Content().Add<Text>(theme::small, "ウマを加えた最終得点です。");
}

}  // namespace online
