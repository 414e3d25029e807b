#include "debug/title_tools.h"

#include "debug/tools.h"
#include "engine/stage.h"
#include "guide/lessons/tutorials.h"
#include "guide/support/defect_reports.h"
#include "online/match/online_result.h"
#include "services/ad_debug.h"
#include "services/prompts/review_dialogs.h"
#include "table/view/current_match.h"
#include "ui/choice_bar.h"
#include "ui/dialog.h"
#include "ui/dropdown.h"
#include "ui/labels.h"
#include "ui/main_manager.h"
#include "ui/title.h"

namespace debug {
namespace {

using namespace engine;
using table::ReproductionKyokuData;
using ui::SceneName;
namespace theme = ui::theme;

Button& AddAction(Object& to, std::string_view label, std::function<void()> act) {
    Button& button = ui::AddButton(to, Grow(), theme::button, label);
    button.style.label = button.style.label.Sized(theme::sizeSmall).OneLine();
    button.clicked.Subscribe(button, std::move(act));
    return button;
}

// Without a text, the last one holds.
std::optional<ReproductionKyokuData> ReadRecord(Stage& stage, std::string_view input) {
    std::string& text = stage.Shared<Tools>().reproductionDataTextTest;
    if (!input.empty()) text = input.substr(0, input.find_first_of("\r\n"));
    ReproductionKyokuData record;
    const int errorNum = record.SetStringFormat(text);
    const std::string_view unplayable = errorNum == 0 ? record.WhyNotPlayable() : "";
    if (errorNum == 0 && unplayable.empty()) return record;
    LogError("読み込めなかったよ・・\nerrorNum = " + std::to_string(errorNum) + (errorNum ? "" : "\n") +
             std::string(unplayable));
    return {};
}

// As a replay, or from its deal on as an interrupted match.
void Play(ui::Title& title, ReproductionKyokuData record, bool live) {
    if (live) record.recordReproductionList.clear();
    title.Leave([&title, record, live] {
        table::MatchState& match = title.GetStage().Shared<table::CurrentMatch>().state;
        match.InitializeReproductionPlayMode(ui::StoreOf(title), record);
        if (live) match.InitializeRestartHalwayMode({});
        ui::GoTo(title, SceneName::Game);
    });
}

void AddRecordTools(Stack& page, ui::Title& title) {
    ui::AddHeading(page, "牌譜");
    Flow& fields = page.Add<Flow>(theme::gap);
    auto& record = fields.Add<InputField>(ByLayout(Sizing(), Grow()), theme::field, "牌譜を貼り付ける");
    auto& notes = fields.Add<InputField>(ByLayout(Sizing(), Grow()), theme::field, "切断の記録");
    record.name = "record";
    notes.name = "notes";
    Row& buttons = page.Add<Row>(theme::gap);
    for (const bool live : {false, true})
        AddAction(buttons, live ? "この配牌から打つ" : "再生する", [&title, &record, &notes, live] {
            title.GetStage().Shared<Tools>().disconnections.SetInfo(notes.GetText());
            if (const auto read = ReadRecord(title.GetStage(), record.GetText())) Play(title, *read, live);
        });
}

void AddAdType(Object& to, data::SaveData& saved) {
    static constexpr const char* choices[] = {"ランダム", "ネットワークAのみ", "ネットワークBのみ"};
    Button& button =
        AddAction(to, "", [&saved] { saved.debugAdType = (std::clamp<int>(saved.debugAdType, 0, 2) + 1) % 3; });
    const auto label = [&button, &saved] {
        button.label = std::string("広告種類変更\n") + choices[std::clamp<int>(saved.debugAdType, 0, 2)];
    };
    button.clicked.Subscribe(button, label);
    label();
}

void AddTests(Stack& page, ui::Title& title) {
    Stage& stage = title.GetStage();
    ui::AddHeading(page, "送信と広告");
    Grid& grid = page.Add<Grid>(ByLayout(2, 4), theme::gap);
    AddAction(grid, "不具合報告を送る",
              [&stage] { stage.Shared<guide::DefectReports>().Send("説明だよ", "データだよ"); });
    AddAction(grid, "昇段イベントを送る", [&stage, &tools = stage.Shared<Tools>()] {
        online::GradeUp(stage, tools.gradeTest, tools.gradeTestTofu);
        if (!tools.gradeTestTofu) tools.gradeTest++;
        tools.gradeTestTofu = !tools.gradeTestTofu;
    });
    AddAction(grid, "ログに書く", [] { LogInfo("aa"); });
    std::vector<std::string> steps;
    for (int progress = 0; progress <= 7; progress++) steps.push_back("進捗 " + std::to_string(progress) + " を送る");
    auto& progress = grid.Add<ui::Dropdown>(steps);
    progress.chosen.Subscribe(
        progress, [&stage, &progress] { stage.Shared<guide::Tutorials>().UpdateTutorialProgress(progress.value); });
    AddAdType(grid, ui::SaveDataOf(title));
    AddAction(grid, "広告のテスト", [&title] { services::OpenAdDebug(title); });
    AddAction(grid, "レビューの質問", [&title] { services::OpenQuestion(title); }).name = "DialogDebugButton";
}

}  // namespace

void OpenTitleTools(ui::Title& title) {
    data::Debug& debug = ui::StoreOf(title).debug;
    ui::Dialog& dialog = ui::OpenDialog(title, "デバッグ", ui::Dialog::Broad);
    dialog.AddCloseSign();
    Stack& page = dialog.Content();
    page.style.gap = theme::gap;
    auto& seats = page.Add<ui::ChoiceBar>(std::vector<std::string>{"いつもの席", "席0", "席1", "席2", "席3"},
                                          ui::ChoiceBar::Values);
    seats.Choose(debug.userIndexOverride + 1);
    seats.changed.Subscribe(seats, [&debug](int choice) { debug.userIndexOverride = choice - 1; });
    AddRecordTools(page, title);
    AddTests(page, title);
    dialog.AddButton("デバッグを終える", theme::win, title, [&title, &debug] {
        debug.debugMode = false;
        title.SceneChenge(SceneName::Title);
    });
}

}  // namespace debug
