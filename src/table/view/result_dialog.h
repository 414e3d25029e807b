#pragma once

#include <functional>

#include "engine/widgets.h"
#include "table/flow/hand_result.h"
#include "ui/modal.h"

namespace rules {
struct TensuInfo;
enum class ManganType;
}  // namespace rules

namespace table {

class Film;
class MahjongManager;
struct ResultLine;

// Why a win is worth what it is, read from top to bottom like the scoring itself: the hand, the dora, each yaku, fu and
// han, the limit, the points. A touch shows all of it at once.
class ResultDialog : public ui::Modal {
public:
    ResultDialog(const MahjongManager& hand, const HandResult& result, const HandResult::Win& win,
                 std::function<void()> next);

    void ChengeInfo();  // from the han to the fu and back

protected:
    void OnPress(const engine::Pointer&) override;
    void OnShown() override;

private:
    void AddHeader(const HandResult& result, const TableSeat& winner);
    void AddHand(engine::Object& to, const TableSeat& winner);
    void AddIndicators(engine::Object& to, const MahjongManager& hand, const TableSeat& winner);
    void AddLines(engine::Object& to, const std::vector<ResultLine>& lines);
    void AddFu(engine::Object& to, const TableSeat& winner);
    void AddScore(engine::Object& to, const HandResult& result, const TableSeat& winner);
    void AddPayers(engine::Object& score, const HandResult& result, bool ron);
    void AddLimit(engine::Object& score, rules::ManganType type, bool alone);
    // Between them, if that is wanted, there is room for a countdown to the next hand.
    void AddButtons(std::function<void()> next, bool countdown);

    bool goesOn = false;  // by itself, unless the player looks closer
    engine::Started goingOn;
    engine::Column* frame;
    engine::Text* han = nullptr;  // grows with each yaku
    engine::Object *hanInfo = nullptr, *fuInfo = nullptr;
    engine::Button* change = nullptr;
    Film* film;
    double now = 0.12;  // when the next part appears
};

// Opens it on the parent. A win without a result tells nothing; the game goes on.
void ShowResult(engine::Object& parent, const MahjongManager& hand, const HandResult& result,
                const HandResult::Win& win, std::function<void()> next);

}  // namespace table
