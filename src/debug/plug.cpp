#include "debug/plug.h"

#include "cpu/ai_player.h"
#include "cpu/dahai_select.h"
#include "cpu/naki_select.h"
#include "debug/online_panel.h"
#include "debug/table_panel.h"
#include "debug/title_tools.h"
#include "debug/tools.h"
#include "engine/files.h"
#include "engine/stage.h"
#include "guide/lessons/lessons.h"
#include "online/match/online_match.h"
#include "rules/debug_log.h"
#include "table/view/current_match.h"
#include "table/view/game.h"
#include "ui/main_manager.h"
#include "ui/notice_dialog.h"
#include "ui/shell.h"
#include "ui/title.h"

namespace debug {
namespace {

using namespace engine;
using table::PlayerBase;

// Gives each hand of a match its panel.
class AtTheTable : public Component {
public:
    explicit AtTheTable(table::Game& g) : game(g), debug(ui::StoreOf(g).debug), tools(g.GetStage().Shared<Tools>()) {}

protected:
    void OnCreated() override {
        table::MatchState& match = game.Match();
        // A lesson speaks of the tiles of one seat, and waits until they are touched.
        if (debug.userIndexOverride >= 0 && !match.OnlineMode() && !match.TutorialMode())
            match.userIndex = debug.userIndexOverride % match.PlayerCount();
        rules::debugLog = [this](const std::string& text) { debug.DebugLogPrint(text); };
        game.Events().handStarts.Subscribe(*this, [this](table::MahjongManager& hand) { Begin(hand); });
        game.Events().handLeaves.Subscribe(*this, [this] {
            if (panel) panel->Destroy();
        });
    }
    void OnDestroyed() override { rules::debugLog = nullptr; }

    void OnFrame() override {
        const table::MahjongManager* hand = game.Hand();
        if (!hand || !hand->Replaying()) return;
        const int from = std::exchange(toldIndex, hand->GetPaifuIndex());
        for (const auto& note : tools.disconnections.nodes)
            if (note.paifuIndex > from && note.paifuIndex <= toldIndex)
                GetStage().Shared<ui::NoticeDialog>().SetUp(note.GetLogString(), true);
    }

private:
    void Begin(table::MahjongManager& hand) {
        toldIndex = 0;
        panel = GetObject().Add<MahjongDebugManager>(game, hand, tools.dictionary);
        if (auto* match = GetObject().Get<online::OnlineMatch>())
            panel->AddPage("通信").Add<OnlineGameDebugManager>(hand, match->Manager());
    }

    table::Game& game;
    data::Debug& debug;
    Tools& tools;
    Weak<MahjongDebugManager> panel;
    int toldIndex = 0;
};

Task<rules::NakiType> AnswerFor(PlayerBase& seat) {
    co_return (co_await cpu::NakiSelect(cpu::Look(seat), seat.Asked().nakiType, seat.Asked().hai)).type;
}

}  // namespace

void Plug(Stage& stage, std::function<void(Actor&)> openWizard) {
    Tools& tools = stage.Shared<Tools>();
    data::Debug& debug = ui::StoreOf(tools).debug;
    tools.dictionary.Initialize(ReadAsset("debug/index_shanten.txt"));
    tools.reproductionDataTextTest = guide::TutorialReproductionData.back();

    auto& current = stage.Shared<table::CurrentMatch>();
    current.Services().substitute = {[](PlayerBase& seat) { return cpu::DahaiSelectThink(cpu::Look(seat)); },
                                     AnswerFor};
    current.gameBuilt.Subscribe(tools, [&debug](table::Game& game) {
        if (debug.debugMode) game.GetObject().Attach<AtTheTable>(game);
    });
    stage.Shared<ui::Shell>().titleOpened.Subscribe(tools, [&debug, openWizard](ui::Title& title) {
        title.Offer(ui::Title::Debug, [&debug, &title, openWizard] {
            if (std::exchange(debug.debugMode, true))
                OpenTitleTools(title);
            else
                openWizard(title);
        });
    });
}

}  // namespace debug
