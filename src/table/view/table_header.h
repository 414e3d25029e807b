#pragma once

#include "engine/widgets.h"

namespace table {

class GameTable;

// The buttons at the top of the table: those of a running match, of a watched record, or of a lesson.
class TableHeader : public engine::Object {
public:
    explicit TableHeader(GameTable& t);
    void Update();                       // to the hand that is played now
    static engine::Place HelpPlace();    // in a match
    static constexpr float Bottom = 48;  // of its buttons

    engine::Subject<> home, settings, help, skip;  // clicked

protected:
    void OnCreated() override;

private:
    void AddReplayTools();

    GameTable& table;
    Object *play, *replay, *lesson, *onlineLayout;
    engine::Button *timeInterval, *tehaiOpen;
};

}  // namespace table
