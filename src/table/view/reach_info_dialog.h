#pragma once

#include <map>
#include <optional>
#include <vector>

#include "engine/widgets.h"
#include "rules/machi.h"

namespace table {

class Table;
class TableSeat;

// What the user's hand waits on after a discard, how many of each tile are still unseen, and whether it is furiten.
class ReachInfoDialog : public engine::Object {
public:
    explicit ReachInfoDialog(engine::Place p);  // its width follows from what it shows

    void Initialize();  // another hand begins
    enum class Waits { None, AllFuriten, Some };
    // `hai`: the tile that would be discarded; null tells of the hand as it is.
    Waits SetInfo(const Table& hand, const TableSeat& player, const rules::HaiData* hai);
    // As near to `x` as the canvas up to `right` allows; a tip may point down at it.
    void StandAbove(float x, float right, bool points);
    void Draw(engine::Painter& painter) override;
    void Open();
    void Close(bool later);

private:
    void Show(const std::vector<int>& kinds, const std::vector<int>& furiten, const Table& hand);

    engine::Object* content;
    engine::Text* furitenWarning;
    engine::Started closing;
    std::optional<float> tip;  // from its left edge

    // A finger that slides over the hand asks again and again.
    struct Known {
        std::vector<int> hand;                                  // of these tiles
        std::map<int, rules::MachiList> machiInfoDictionary{};  // by kind of the discard
        int countedAt = -1;
        rules::IDCount unOpenHaiCount{};
    };
    Known known;
};

}  // namespace table
