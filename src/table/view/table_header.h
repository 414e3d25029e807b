#pragma once

#include "engine/widgets.h"

namespace table {

class GameTable;

// The buttons at the top of the table: those of a running match, or the tools for somebody who watches a record.
class TableHeader : public engine::Object {
public:
    explicit TableHeader(GameTable& t);
    void Update();  // to the hand that is played now

    engine::Subject<> home, settings, help;  // clicked

protected:
    void OnCreated() override;

private:
    GameTable& table;
    Object *play, *replay, *timeInterval;
    engine::Text* speed;
};

}  // namespace table
