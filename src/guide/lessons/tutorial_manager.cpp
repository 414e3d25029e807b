#include "guide/lessons/tutorial_manager.h"

#include "engine/stage.h"
#include "guide/lessons/lights.h"
#include "guide/lessons/page_box.h"
#include "guide/lessons/spotlight.h"
#include "guide/lessons/tutorials.h"
#include "table/view/current_match.h"
#include "table/view/game_table.h"
#include "table/view/hand_row.h"
#include "table/view/table_header.h"
#include "ui/dialog.h"
#include "ui/main_manager.h"
#include "ui/theme.h"

namespace guide {

using namespace engine;
using data::SceneName;
namespace theme = ui::theme;

namespace {

constexpr double LeastReading = 0.3;  // seconds: the second tap of a double one turns no page
constexpr const char *LeaveTitle = "チュートリアルをやめますか？",
                     *LeaveText = "チュートリアルは、設定の「サポート」から\nいつでも見られます。";

}  // namespace

TutorialManager::TutorialManager(table::Game& g) : game(g), tutorials(g.GetStage().Shared<Tutorials>()) {
    table::GameTable& table = game.Table();
    Object& scene = game.GetObject();
    spotlight = &scene.Add<Spotlight>();
    spotlight->SetOrder(table.Effects().Order());
    table.Header().SetOrder(spotlight->Order());  // the ways out stay within reach
    help = &spotlight->Add<Panel>("helpExplained", table::TableHeader::HelpPlace(), theme::panel);
    help->Add<Image>("sign", Both({.width = theme::sign, .height = theme::sign}), "signs/help", theme::ivory);
    box = &scene.Add<PageBox>();
    box->SetActive(false);

    running = &spotlight->Add<Row>(StackStyle(theme::gap, {}, theme::toast), Align::Centre);
    running->place = {Spot::At({0.5f, 0}, 0, 556, 170, 34), Spot::At({0.5f, 0}, 0, 334, 170, 34)};
    running->Add<Image>(Square(theme::signSmall), "signs/speed", theme::gold);
    runningText = &running->Add<Text>(theme::body.OneLine());
}

void TutorialManager::OnCreated() {
    flow.emplace(GetStage().Shared<table::CurrentMatch>().Services(), tutorials.TutorialID());
    spotlight->tapped.Subscribe(*this, [this] { Tapped(); });
    GetStage().layoutChanged.Subscribe(*this, [this] { shownPage = -1; });
    game.Table().Header().skip.Subscribe(*this, [this] { AskToSkip(); });
    game.Events().homeWay.Subscribe(*this, [this](table::HomeWay& way) {
        way = {LeaveTitle, LeaveText, "続ける", "やめる", [this] {
                   if (tutorials.CallSettingMode())
                       ReturnSetting();
                   else
                       TutorialSkip();
               }};
    });
    game.Events().handEndWays.Subscribe(*this,
                                        [this](const table::HandResult&, table::Ways& ways) { ways = EndWays(); });
}

// --- The steps

void TutorialManager::OnLateFrame() {
    table::MahjongManager* hand = game.Hand();
    if (hand) flow->Watch(*hand);
    const TutorialFlow* step = hand ? flow->Shown() : nullptr;
    spotlight->dims = game.Table().UserHand().explained = step != nullptr;
    spotlight->lit.clear();
    spotlight->targets.clear();
    box->SetActive(step != nullptr);
    help->SetActive(step && step->lights[0].part == Light::Help);
    if (step) ShowStep(*step);

    constexpr double Pause = 0.8;  // shorter ones between two pages need no word
    running->SetActive(!step && hand && !hand->KyokuEnd() && GetClock().Real() > lastShown + Pause);
    runningText->text = GetClock().scale > 1 ? "早送り中" : "自動で進みます";
}

void TutorialManager::ShowStep(const TutorialFlow& step) {
    const table::GameTable& table = game.Table();
    lastShown = GetClock().Real();
    if (std::exchange(shownPage, flow->Page()) != flow->Page()) {
        shownSince = lastShown;
        box->Show(tutorials.TutorialID(), shownPage);
    }
    spotlight->targets = TargetsOf(step, table);
    for (const Light& light : std::span(step.lights).subspan(spotlight->targets.empty() ? 0 : 1))
        for (const Rect area : AreasOf(light, table)) spotlight->lit.push_back(area);
    if (help->IsActive()) spotlight->lit.push_back(help->CanvasBounds());

    std::vector<Rect> keepFree = spotlight->Taken();
    if (step.reproductionIndex == table::Lesson::AfterDraw) {  // its banner, and what that says of each seat
        for (const Rect area : AreasOf({Light::Round}, table)) keepFree.push_back(area.Grown(theme::margin));
        for (const Panel* note : table.Effects().All<Panel>()) keepFree.push_back(note->CanvasBounds());
    }
    box->Avoid(keepFree);
}

void TutorialManager::Tapped() {
    const TutorialFlow* step = flow->Shown();
    const bool seen = shownPage == flow->Page() && GetClock().Real() >= shownSince + LeastReading;
    if (!step || step->until != Until::Tap || !seen) return;
    PlaySe(*this, ui::Sound::button);
    flow->FlowNext();
}

// --- The ways out

table::Ways TutorialManager::EndWays() {
    const bool last = tutorials.TutorialID() + 1 == LessonCount;
    table::Ways ways{{"endTutorial", tutorials.CallSettingMode() ? "一覧へ戻る" : "終了する", theme::button,
                      [this] { EndTutorial(); }}};
    // A match that waits would be overwritten.
    if (ui::SaveDataOf(*this).restartHalfwayData.Get().empty())
        ways.push_back({"rightNowPlay", "すぐに対局", theme::button, [this] { RightNowPlay(); }});
    if (!last) ways.push_back({"next", "次へ進む", theme::button, [this] { NextTutorial(); }});
    ways.back().style = theme::primary;
    return ways;
}

void TutorialManager::AskToSkip() {
    ui::Confirm(*this, "チュートリアルをスキップしますか？", LeaveText, "スキップする", [this] { TutorialSkip(); });
}

void TutorialManager::NextTutorial() {
    const int next = tutorials.TutorialID() + 1;
    if (next >= LessonCount) return;
    flow->nextTutorialGoing = true;
    game.Leave(SceneName::Game, [&lessons = tutorials, next] { lessons.SetUpMatch(next); });
}

void TutorialManager::EndTutorial() {
    if (tutorials.CallSettingMode()) return ReturnSetting();
    MakeWizardDue();
    tutorials.SkipTutorialProgress();
    Leave(SceneName::Title);
}

void TutorialManager::ReturnSetting() {
    tutorials.openTutorialListManager = true;
    Leave(SceneName::Setting);
}

void TutorialManager::TutorialSkip() {
    MakeWizardDue();
    tutorials.UpdateTutorialProgress(tutorials.TutorialID() + 1);
    Leave(SceneName::Title);
}

void TutorialManager::RightNowPlay() {
    MakeWizardDue();
    game.IniRetry();
}

void TutorialManager::MakeWizardDue() {
    if (!tutorials.CallSettingMode()) ui::SaveDataOf(*this).defaultSettingOpen = true;
}

void TutorialManager::Leave(SceneName scene) {
    game.Leave(scene, [&match = game.Match()] { match = table::MatchState(); });
}

}  // namespace guide
