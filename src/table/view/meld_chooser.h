#pragma once

#include <functional>
#include <vector>

#include "engine/widgets.h"
#include "rules/mentsu.h"

namespace table {

class GameTable;
class TableSeat;

// Lies over the hand when a call can be made in several ways. A tap on a tile goes through the melds that it is part
// of; tiles of no meld are grey.
class MeldChooser : public engine::Object {
public:
    MeldChooser(GameTable& t, engine::Place largeRow);  // of the hand, upright

    void SetInfo(const TableSeat& player, const rules::MentsuList& mentsuList, rules::NakiType type,
                 std::function<void(const rules::Mentsu&)> finish);
    void Select(std::size_t index);
    void Decision();
    void Close();
    void Forget() { lastSelectIndex = selectionProgress = 0; }
    const rules::MentsuList& List() const { return list; }
    const rules::Mentsu& Chosen() const { return mentsuComb[lastSelectIndex][selectionProgress]; }
    engine::Object* TileOf(const rules::HaiData& hai) const;

    engine::Button* cancel;

protected:
    void OnLateFrame() override;

private:
    class Tile;
    void AddLarge();
    void ShowSet(rules::HaiSpan chosen);
    GameTable& table;
    engine::Object *content, *large, *chosenSet;
    engine::Button* decide;
    std::vector<Tile*> tiles;
    rules::MentsuList list;
    std::vector<rules::MentsuList> mentsuComb;  // for each tile the melds that hold it
    std::function<void(const rules::Mentsu&)> finish;
    // Kept when it closes: in the same hand, the same call offered again begins with the next meld.
    std::size_t lastSelectIndex = 0, selectionProgress = 0;
};

}  // namespace table
