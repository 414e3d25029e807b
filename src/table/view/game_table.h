#pragma once

#include <array>
#include <vector>

#include "engine/boxes.h"
#include "engine/widgets.h"
#include "table/flow/mahjong_manager.h"
#include "table/flow/table_view.h"
#include "table/view/game_events.h"
#include "table/view/places.h"
#include "table/view/tiles.h"

namespace data {
struct Store;
}

namespace table {

class HandRow;
class TableHeader;
class TableMiddle;
class UserSide;

// The table of a running match as players see it. What stands on it is read from the hand itself, so that it is right
// at any moment, also after the window has turned; what moves is told by the match.
class GameTable : public engine::Component, public TableView {
public:
    MahjongManager* Hand() const { return hand; }  // null between two hands
    const data::Store& Store() const;
    engine::BoxTable& Boxes() const { return *boxes; }
    UserSide& Controls() const { return *controls; }  // for the user's seat
    HandRow& UserHand() const { return *userHand; }
    TableHeader& Header() const { return *header; }
    const TableMiddle& Middle() const { return *middle; }
    const engine::Object& Dora() const { return *dora; }
    // Above the table, the dialogs above the effects. What lies in them may refer to the hand, and goes before it.
    engine::Object& Effects() const { return *effects; }
    engine::Object& Dialogs() const { return *dialogs; }
    bool IsDealt() const { return dealt; }
    const rules::HaiData* LastDiscard() const { return lastDiscard; }
    bool IsLeaving(const rules::HaiData& hai) const { return leaving == &hai; }  // no longer seen in the hand
    TileBox* BoxOf(const rules::HaiData& hai, bool river) const;
    // The colour that the player's settings give a tile on the table: a mark of its kind, or of dora.
    engine::Colour Tint(const rules::HaiData& hai) const;
    void SelectMark(int haiId);  // marks all visible tiles of the kind; -1 none

    GameEvents events;
    bool PointsTold() const { return pointsTold; }  // the user has seen what the hand's end changes
    void SettlementStands(const HandResult& result, engine::Object& dialog);  // told by the settlement

    void SettingsChanged();  // marks and aids may have come or gone

    bool Horizontal() const override;
    bool IsSeen() const override;
    void HandStarts(MahjongManager& newHand) override;
    void HandLeaves() override;
    void MatchingWaitStarts(Finish finish) override { events.matchingWaitStarts(std::move(finish)); }
    void ShowCharts(Finish finish) override;
    void ShowStart(const std::string& text, rules::Fan userFan, Finish finish) override;
    void Dealt() override;
    void HeaderChanged() override;
    void CatchUp(bool running) override;
    void SpeedChanged(bool nowFast) override { fast = nowFast; }
    void Toast(const std::string& text, bool duplicateAllow = true) override;
    void DoraShown() override;
    void TileDrawn(const TableSeat& player) override;
    void TileDiscarded(const TableSeat& player, const Discard& discard, Finish landed) override;
    void HandChanged(const TableSeat& player) override;
    void MeldLaid(const TableSeat& player, const rules::Mentsu& meld) override;
    void KawaChanged(const TableSeat& player) override;
    void HandOpened(const TableSeat& player) override;
    void ShowWord(const char* spriteName, const TableSeat& player, rules::HaiData* ronHai, Finish finish) override;
    void AgariHaiBlock(const std::vector<int>& haiIds) override;
    void AgariDomeNotice(const std::string& text) override { Toast(text); }
    void HandEnds(const HandResult& result, Finish goOn) override;

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    friend GameTable& BuildGameTable(engine::Object& scene);
    // A tile that everybody sees. A tile that was called can lie in a river and in a meld at once.
    struct Lying {
        const rules::HaiData* hai;
        bool river;
        int owner;
        TileBox* box;
        bool gone = false;  // only within LayVisible
    };
    void Clear();
    void LayAll(float seconds = 0);
    // Brings what lies before a seat to where it belongs.
    void Lay(const TableSeat& player, float seconds);
    void LayVisible(const TableSeat& player, float seconds);
    void LayHidden(const TableSeat& player, float seconds);
    void Put(const rules::HaiData& hai, bool river, const Pose& pose, engine::Colour tint, int owner, float seconds);
    // Where a tile comes from that lay hidden or in the user's hand.
    Pose Origin(const TableSeat& player, const rules::HaiData& hai) const;
    engine::Colour KawaTint(const KawaHai& tile) const;
    Places GetPlaces() const;
    engine::Routine EndOfHand(const HandResult& result, Finish goOn);
    engine::Routine ALook(double seconds);
    engine::Routine ShowDraw(const HandResult& result);

    MahjongManager* hand = nullptr;
    engine::BoxTable* boxes = nullptr;
    UserSide* controls = nullptr;
    HandRow* userHand = nullptr;
    TableHeader* header = nullptr;
    TableMiddle* middle = nullptr;
    engine::Object *dora = nullptr, *effects = nullptr, *dialogs = nullptr;
    std::vector<Lying> lying;
    std::array<std::vector<TileBox*>, 4> hidden;
    const rules::HaiData* lastDiscard = nullptr;
    const rules::HaiData* leaving = nullptr;  // still in its owner's hand, but already on its way to the river
    bool leavingFromDraw = false;
    std::vector<std::string> consequences;  // of the hand's end, to be told with its points
    int selectMark = -1;
    bool fast = false, dealt = false, catchingUp = false, pointsTold = false;
};

// Everything of the scene "Game" but the match itself.
GameTable& BuildGameTable(engine::Object& scene);

}  // namespace table
