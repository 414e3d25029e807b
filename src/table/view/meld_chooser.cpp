#include "table/view/meld_chooser.h"

#include <algorithm>
#include <utility>

#include "data/store.h"
#include "rules/hai_utility.h"
#include "table/seat/player_base.h"
#include "table/view/game_table.h"
#include "table/view/hai_row.h"
#include "table/view/hand_row.h"
#include "table/view/user_side.h"
#include "ui/buttons.h"
#include "ui/theme.h"

namespace table {

using namespace engine;
namespace theme = ui::theme;

static constexpr double DoubleTap = 0.3;  // seconds

class MeldChooser::Tile : public Object {
public:
    Tile(MeldChooser& c, std::size_t i, const rules::HaiData& h, Colour colour, Place where)
        : Object("", where), hai(h), tint(colour), chooser(c), index(i) {
        touchable = true;
    }
    void Draw(Painter& painter) override {
        painter.Image(FrontSprite(hai), Bounds(), tint);
        if (usable && !raised) painter.Box(Bounds(), frame);
    }
    const rules::HaiData& hai;
    const Colour tint;
    bool raised = false, usable = false;

protected:
    void OnFrame() override {
        const float height = raised ? -10 : 0;
        offset.y += (height - offset.y) * std::min(1.f, GetClock().RealDelta() * 25);
    }
    void OnClick(const Pointer&) override { chooser.Select(index); }

private:
    static constexpr BoxStyle frame{
        .top = Clear, .bottom = Clear, .radius = theme::cornerSmall, .border = 2, .borderColour = theme::gold};
    MeldChooser& chooser;
    std::size_t index;
};

MeldChooser::MeldChooser(GameTable& t, Place largeRow) : Object("mentsuSelect", Place{}), table(t) {
    SetActive(false);
    content = &Add<Object>("content", Place{});
    large = &Add<Row>(StackStyle(theme::tight, Padding::Even(theme::tight), theme::tray), Align::Centre, Align::End);
    large->place = largeRow;
    large->name = "largeChoice";
    cancel = &ui::AddButton(*this, "mentsuCancel", UserSide::CallPlace(0), "戻る", theme::button);
    decide = &Add<Button>("mentsuDecide", UserSide::CallPlace(1), theme::primary);
    Column& face = decide->Add<Column>(StackStyle(0, Padding::Even(theme::hair)));
    chosenSet = &face.Add(Grow());
    face.Add<Text>(theme::onGold.Sized(theme::sizeSmall), "決定");
    cancel->Attach<ui::BackKey>();
    decide->clicked.Subscribe(*this, [this] { Decision(); });
}

void MeldChooser::SetInfo(const TableSeat& player, const rules::MentsuList& mentsuList, rules::NakiType type,
                          std::function<void(const rules::Mentsu&)> whenDecided) {
    Close();
    rules::HaiList hand = player.teHai;
    if ((type == rules::NakiType::KaKan || type == rules::NakiType::AnKan) && player.tsumo)
        hand.push_back(player.tsumo);
    hand = rules::Sort(hand);
    finish = std::move(whenDecided);
    list = mentsuList;
    mentsuComb.assign(hand.size(), {});
    std::size_t first = hand.size();
    for (std::size_t i = 0; i < hand.size(); i++) {
        for (const rules::Mentsu& meld : mentsuList)
            if (std::ranges::count(meld.HaiList(), hand[i])) mentsuComb[i].push_back(meld);
        const bool usable = !mentsuComb[i].empty();
        if (usable) first = std::min(first, i);
        const Colour tint = usable ? DoraTint(table.Hand()->match, table.Store().saveData, *hand[i]) : theme::tileFixed;
        tiles.push_back(&content->Add<Tile>(*this, i, *hand[i], tint, table.UserHand().TilePlace(int(i))));
        tiles.back()->usable = usable;
    }
    AddLarge();
    table.Controls().ShowHand(false);
    SetActive(true);
    // It lies where the call's button was: a second tap on that must not choose.
    decide->inert = true;
    Start(AfterReal(DoubleTap, [this] { decide->inert = false; }));
    if (first < hand.size()) Select(first);
}

// Upright, the tiles that can be chosen stand once more where the large row of the hand was.
void MeldChooser::AddLarge() {
    const auto count = float(std::ranges::count(tiles, true, &Tile::usable));
    const float width = std::min(46.f, (large->place.portrait.width - theme::gap) / count - theme::tight);
    for (std::size_t i = 0, all = tiles.size(); i < all; i++) {
        if (!tiles[i]->usable) continue;
        const Sizing size = Fixed(width, width * HandTileHigh);
        tiles.push_back(&large->Add<Tile>(size, *this, i, tiles[i]->hai, tiles[i]->tint, Place{}));
        tiles.back()->usable = true;
    }
}

void MeldChooser::OnLateFrame() { large->SetActive(IsPortrait()); }

void MeldChooser::Select(std::size_t index) {
    if (index >= mentsuComb.size() || mentsuComb[index].empty()) return;
    selectionProgress = index == lastSelectIndex ? selectionProgress + 1 : 0;
    if (selectionProgress >= mentsuComb[index].size()) selectionProgress = 0;
    lastSelectIndex = index;
    const auto chosen = mentsuComb[index][selectionProgress].HaiList();
    for (Tile* tile : tiles) tile->raised = std::ranges::count(chosen, &tile->hai) > 0;
    ShowSet(chosen);
}

// On the button that takes it, as it will lie on the table.
void MeldChooser::ShowSet(rules::HaiSpan chosen) {
    constexpr RowRoom room{.width = 84, .mostTile = 18};
    std::vector<HandColumn> columns;
    for (rules::HaiData* hai : chosen) {
        const bool called = !TileOf(*hai);
        columns.insert(called ? columns.begin() : columns.end(), {.hai = {hai}, .sideways = called});
    }
    chosenSet->DestroyChildren();
    AddHaiRow(*chosenSet, columns, room, room);
}

void MeldChooser::Decision() {
    if (lastSelectIndex >= mentsuComb.size() || selectionProgress >= mentsuComb[lastSelectIndex].size()) return;
    const rules::Mentsu meld = mentsuComb[lastSelectIndex][selectionProgress];
    if (const auto call = std::exchange(finish, nullptr)) call(meld);
}

Object* MeldChooser::TileOf(const rules::HaiData& hai) const {
    const auto found = std::ranges::find_if(tiles, [&](const Tile* tile) { return &tile->hai == &hai; });
    return found == tiles.end() ? nullptr : *found;
}

void MeldChooser::Close() {
    finish = nullptr;
    mentsuComb.clear();
    list.clear();
    for (Tile* tile : tiles) tile->Destroy();
    tiles.clear();
    SetActive(false);
    table.Controls().ShowHand(true);
}

}  // namespace table
