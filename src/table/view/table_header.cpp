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
    ui::AddSignButton(*play, "help", ToolPlace(3), "help").clicked.Subscribe(*this, [this] { help.Send(); });

    replay = &Add<Object>("replayTools");
    ui::AddSignButton(*replay, "tehaiOpen", ToolPlace(1), "user").clicked.Subscribe(*this, [this] {
        if (MahjongManager* hand = table.Hand()) hand->TehaiOpenChange();
    });
    Button& faster = ui::AddSignButton(*replay, "timeInterval", ToolPlace(2), "speed");
    timeInterval = &faster;
    faster.clicked.Subscribe(*this, [this] {
        if (MahjongManager* hand = table.Hand()) hand->TimeInterbalChenge(1);
    });
    speed = &replay->Add<Text>("speed", Both(Spot::At({1, 0}, -104, 49, 40, 14)), "", ui::theme::tiny);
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
    static constexpr const char* speeds[] = {"速い", "標準", "遅い"};
    const bool watched = hand->WatchedReplay();
    play->SetActive(!watched);
    replay->SetActive(watched);
    timeInterval->SetActive(!hand->match.tutorialMode);
    speed->text = speeds[table.Store().settings.GetTimeInterval()];
}

}  // namespace table
