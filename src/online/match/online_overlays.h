#pragma once

#include "engine/widgets.h"

namespace table {
class GameTable;
}
namespace ui {
class Dialog;
}

namespace online {

class OnlineMatch;

// Shows what the coordinator of the running hand has to say, over everything else of the table. It decides nothing.
class OnlineOverlays : public engine::Object {
public:
    OnlineOverlays(OnlineMatch& m, table::GameTable& t);

protected:
    void OnStart() override { Start(CallBackToTheTable()); }
    void OnLateFrame() override;

private:
    // A line of text on a dark band; without words it is not there.
    class Notice : public engine::Object {
    public:
        explicit Notice(engine::Place where);
        void Say(const std::string& words, bool busy);

    private:
        engine::Object* spinner;
        engine::Text* text;
    };
    engine::Routine CallBackToTheTable();
    void ShowDialog(const std::string& title, const std::string& words, bool busy);

    OnlineMatch& match;
    table::GameTable& table;
    Notice *onTable, *onResult, *banner;
    engine::Weak<ui::Dialog> dialog;
    std::string dialogWords;
};

}  // namespace online
