#include "table/view/table_header.h"

#include "data/store.h"
#include "engine/widgets.h"
#include "table/flow/table_services.h"
#include "table/view/game_table.h"
#include "table/view/overtake.h"
#include "ui/buttons.h"
#include "ui/theme.h"

namespace table {

using namespace engine;

// Counted from the right edge, where the way out is.
static Place ToolPlace(int n) { return Both(Spot::At({1, 0}, -8 - 48 * float(n), 8, 40, 40)); }

Place TableHeader::HelpPlace() { return ToolPlace(3); }

TableHeader::TableHeader(GameTable& t) : Object("header"), table(t) {
    Button& leave = ui::AddSignButton(*this, "leave", ToolPlace(0), "home");
    leave.clicked.Subscribe(*this, [this] { home.Send(); });
    leave.Attach<ui::BackKey>();
    play = &Add<Object>("playHeader");
    ui::AddSignButton(*play, "gyakuten", ToolPlace(1), "chart").clicked.Subscribe(*this, [this] {
        ShowGyakutenInfo(table);
    });
    ui::AddSignButton(*play, "settings", ToolPlace(2), "settings").clicked.Subscribe(*this, [this] {
        settings.Send();
    });
    ui::AddSignButton(*play, "help", HelpPlace(), "help").clicked.Subscribe(*this, [this] { help.Send(); });

    AddReplayTools();

    Button& skipping =
        ui::AddButton(*this, "skip", Both(Spot::At({1, 0}, -56, 8, 88, 40)), "スキップ", ui::theme::signButton);
    skipping.style.label.size = ui::theme::sizeBody;
    skipping.clicked.Subscribe(*this, [this] { skip.Send(); });
    lesson = &skipping;
    lesson->SetActive(false);
}

void TableHeader::AddReplayTools() {
    replay = &Add<Object>("replayTools");
    const auto add = [this](const char* called, int n) {
        Button& button = ui::AddButton(*replay, called, Both(Spot::At({1, 0}, -56 - 60 * float(n), 8, 52, 40)), "",
                                       ui::theme::signButton);
        button.style.label.size = ui::theme::sizeSmall;
        return &button;
    };
    timeInterval = add("timeInterval", 0);
    timeInterval->clicked.Subscribe(*this, [this] {
        if (MahjongManager* hand = table.Hand()) hand->TimeInterbalChenge(1);
    });
    tehaiOpen = add("tehaiOpen", 1);
    tehaiOpen->clicked.Subscribe(*this, [this] {
        if (MahjongManager* hand = table.Hand()) hand->TehaiOpenChange();
    });
    onlineLayout =
        &replay->Add<Image>("onlineLayout", Both(Spot::At({1, 0}, -178, 18, 20, 20)), "signs/online", ui::theme::gold);
    replay->SetActive(false);
}

// Also those that features have added.
void TableHeader::OnCreated() {
    for (Button* button : All<Button>()) {
        button->style.normal = ui::theme::onTable.normal;
        button->style.pressed = ui::theme::onTable.pressed;
    }
}

void TableHeader::Update() {
    const MahjongManager* hand = table.Hand();
    if (!hand) return;
    static constexpr const char* speeds[] = {"速度\n高速", "速度\n中速", "速度\n低速"};
    const MatchState& match = hand->match;
    play->SetActive(!hand->WatchedReplay());
    replay->SetActive(hand->WatchedReplay() && !match.TutorialMode());
    lesson->SetActive(match.TutorialMode());
    timeInterval->SetActive(!hand->KyokuEnd());
    timeInterval->label = speeds[table.Store().settings.GetTimeInterval()];
    tehaiOpen->SetActive(match.IsOnlineTab());
    tehaiOpen->label = hand->TehaiOpen() ? "手牌\n非公開" : "手牌\n公開";
    onlineLayout->SetActive(match.OnlineLayout());
}

}  // namespace table
