#pragma once

#include "debug/hand_index.h"
#include "engine/widgets.h"
#include "ui/choice_bar.h"

namespace data {
class Debug;
}
namespace table {
class Game;
class MahjongManager;
}  // namespace table

namespace debug {

// The developer's panel over the table, for one hand. Folded it shows the log; open it sets hands and draws and runs
// analyses. The user's hand stays in sight.
class MahjongDebugManager : public engine::Object {
public:
    MahjongDebugManager(table::Game& g, table::MahjongManager& h, const IndexDictionary& d);
    MahjongDebugManager(const MahjongDebugManager&) = delete;

    engine::Column& AddPage(std::string_view label);

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    void BuildFolded();
    void BuildOpen();
    void AddLog(engine::Object& to, bool scrolls);
    void AddLogButtons(engine::Row& to);
    void AddAnalyses(engine::Column& page);
    void AddPlay(engine::Column& page);
    void ChengeDebugDialogActive();
    void ChengeLogIndex(int plus);
    void SetUseUserAi();
    void SetPlayerUserAiLevel(int level);
    void Hear(engine::Key key);
    void ShowView();

    table::Game& game;
    table::MahjongManager& hand;
    data::Debug& debug;
    const IndexDictionary& dictionary;
    engine::Object *folded = nullptr, *open = nullptr, *pages = nullptr;
    ui::ChoiceBar* tabs = nullptr;
    std::vector<engine::Text*> logTexts, logIndexPrints;
    engine::Text* status = nullptr;
    engine::Toggle* userUseAi = nullptr;
    engine::Panel* userUseAiFilter = nullptr;
};

}  // namespace debug
