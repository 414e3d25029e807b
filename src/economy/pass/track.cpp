/*
 * Builds the pass as a strip of slices: a fixed one with the lane names, then, inside a scroll
 * area, one for each level that has rewards, and after them the extra rewards. SetUp throws the
 * scrolled content away and builds it anew from the PassRecord, so a node keeps the state it was
 * made with until the next SetUp. A press on a reward sends taken or offerWanted, or shows a
 * title; it does not alter the record. The hint about choosing outlives a rebuild, because its
 * level is kept in HeldPass and its dismissal in the save data.
 */
#include "economy/pass/track.h"

#include <fmt/format.h>

#include "economy/pass/held_pass.h"
#include "economy/pass/looks.h"
#include "economy/pass/reward_node.h"
#include "engine/log.h"
#include "ui/buttons.h"
#include "ui/labels.h"
#include "ui/main_manager.h"
#include "ui/pages.h"
#include "ui/scroll_area.h"
#include "ui/sprite_manager.h"
#include "wire/rewards.h"

namespace economy {
namespace {

using namespace engine;

// MarkSide is both the breadth of the middle column and the side of the level icon, so the icon
// fills that column exactly.
constexpr float RewardSide = 72, MarkSide = 38;
constexpr ByLayout<bool> AcrossTrack{false, true};  // whether that is downwards

// A slice of the track: the paid lane, the line with its mark, and the free lane.
class Slice : public Stack {
public:
    // NoLine is for the lane names. Ahead dims the whole slice besides drawing a dull line;
    // Reached leaves the lanes bright and draws it in gold.
    enum Line { NoLine, Ahead, Reached };
    Slice(ByLayout<float> thickness, Line kind)
        : Stack(AcrossTrack, 0, Align::Start, Align::Fill),
          paid(AddLane()),
          middle(Add(ByLayout(Width(MarkSide), Height(MarkSide)))),
          free(AddLane()),
          line(kind) {
        SetSizing({Height(thickness.portrait), Width(thickness.landscape)});
    }
    Slice(const Slice&) = delete;

    void Draw(Painter& painter) override {
        painter.Box(Part(0, 0.5f), looks::paidLane);
        painter.Box(Part(0.5f, 1), looks::freeLane);
        if (line == NoLine) return;
        // Laid over both lanes but before the line, so that the line keeps its own colour.
        if (line == Ahead) painter.Box(Bounds(), BoxStyle::Plain(looks::night.Faded(0.35f)));
        painter.Box(Part(0.492f, 0.508f),
                    BoxStyle::Plain(line == Reached ? looks::gold : looks::surfaceRaised.Lit(1.4f)));
    }

    // The constructor adds the children while it sets these members, and members are set in the
    // order they are declared. Moving one of them would therefore move its lane on the screen.
    Stack& paid;
    Object& middle;
    Stack& free;

private:
    // Without a size of their own, both are alike whatever is in them.
    Stack& AddLane() {
        Object& lane = Add(ByLayout(Grow().LeastWidth(140).MostWidth(180), Grow().LeastHeight(100).MostHeight(150)));
        return lane.Add<Stack>(Floating(), AcrossTrack, looks::gap, Align::Centre, Align::Centre);
    }
    // Cuts a band out of the slice by fractions across the track: of the width when upright, of
    // the height when wide. The line goes from 0.492 to 0.508, so on a slice 500 wide it is 8
    // wide, with its middle at 250.
    Rect Part(float from, float to) const {
        const Rect all = Bounds();
        if (IsPortrait()) return {all.x + from * all.width, all.y, (to - from) * all.width, all.height};
        return {all.x, all.y + from * all.height, all.width, (to - from) * all.height};
    }
    Line line;
};

void AddLaneName(Stack& lane, const char* picture, Colour colour, const char* name) {
    lane.style.gap = looks::tight;
    lane.Add<Image>(ByLayout(Square(looks::margin), Square(40)), picture);
    lane.Add<Text>(looks::small.Bold().In(colour).OneLine(), name);
}

// With 3 reached and a free of 10 the gauge stands at 0.3 and the text reads 3 above /10. The max
// keeps a free of 0 from dividing by zero.
void AddOverRewardNode(Object& to, const OverReward& kind, bool isPaid) {
    Row& node = to.Add<Row>(StackStyle(looks::gap, Padding::Sides(looks::gap, looks::tight), looks::freeFrame));
    node.Add<Image>(Square(40), ui::SpriteManager::GetRewardItemSprite(kind.item_type, true));
    node.Add<ui::Gauge>(Grow(), float(kind.reached) / float(std::max(kind.free, 1)));
    node.Add<Text>(Width(40), looks::small.In(looks::ivory).Bold().Right().OneLine(),
                   fmt::format("{}\n/{}", kind.reached, kind.free));
    Row& plus = node.Add<Row>(Fixed(88, 32), StackStyle(looks::tight, {}, looks::paidFrame), Align::Centre);
    if (!isPaid) plus.Add<Image>(Square(looks::sign), "pass/lock");
    plus.Add<Text>(looks::strong.In(looks::gold).OneLine(), fmt::format("+{}", kind.paid));
}

// As ui::DeviceOrientationScroll counts: 1 is the beginning.
float PlaceOfInterest(const PassRecord& pass) {
    const std::vector<PassLevel> levels = pass.NormalLevels();
    const PassRewards waiting = pass.GetAbleRewardList();
    const int wanted = waiting.empty() ? pass.Level() : waiting.front().get_level;
    const auto before =
        std::ranges::count_if(levels, [wanted](const PassLevel& level) { return level.battlepass_level < wanted; });
    // Stops one level early, so that the one before stays in sight. With levels 1 to 30 and 10
    // wanted, 9 come before it, which gives 1 - 8/30, about 0.73. If no level is as high as the
    // wanted one, 0 gives the end; an empty list takes that way too and so never reaches the
    // division.
    return before == std::ssize(levels) ? 0 : 1 - float(std::max<std::ptrdiff_t>(0, before - 1)) / float(levels.size());
}

}  // namespace

BattlePassTrack::BattlePassTrack() : Flow(2 * looks::hair) {
    // Stands outside the scroll area, so the lane names stay put while the levels move.
    Slice& names = Add<Slice>(ByLayout(32.f, 64.f), Slice::NoLine);
    AddLaneName(names.paid, looks::emblem, looks::gold, "嵐雀パス");
    names.middle.Add<Text>(looks::small.OneLine(), "Lv");
    AddLaneName(names.free, "pass/present", looks::ivory, "無料");
    view = &Add<ui::ScrollArea>(Grow());
}

void BattlePassTrack::SetUp(const PassRecord& pass) {
    view->Content().DestroyChildren();
    // Goes down only at levels that get a slice. With 3 rows to reach, the first three slices
    // added are Reached, and a level skipped for want of rewards uses none of them up.
    int rowsToReach = pass.ReachedRows();
    for (const PassLevel& level : pass.NormalLevels()) {
        if (pass.RewardsOf(level.battlepass_level).empty())
            LogInfo(fmt::format("unknown rewardLevelGroup {}", level.battlepass_level));
        else
            AddLevel(pass, level.battlepass_level, rowsToReach-- > 0);
    }
    AddOverRewards(pass);
    // Attached on the first run alone, and after the content has been added. Later runs find
    // placed already true and leave the scroll position to the player.
    if (!std::exchange(placed, true)) view->Attach<ui::DeviceOrientationScroll>(PlaceOfInterest(pass));
}

void BattlePassTrack::AddLevel(const PassRecord& pass, int level, bool reached) {
    // The icon goes by the player's level and the line by the count of rows, so the two are
    // decided apart from each other.
    const bool isComplete = pass.Level() >= level;
    Slice& slice = view->Content().Add<Slice>(ByLayout(84.f, 92.f), reached ? Slice::Reached : Slice::Ahead);
    Image& levelIcon = slice.middle.Add<Image>("level", Both({.width = MarkSide, .height = MarkSide}),
                                               isComplete ? "pass/level_complete" : "pass/level");
    levelIcon.Add<Text>("number", Both(Spot::Full(looks::tight)), std::to_string(level),
                        looks::strong.In(isComplete ? looks::onGold.colour : looks::soft).OneLine());

    const LevelRewards tracks = pass.TracksOf(level);
    AddBlock(slice.paid, pass, tracks.paid);
    AddBlock(slice.free, pass, tracks.free);
    // Called right after the level's own slice was added, so the hint comes directly behind the
    // level it explains.
    if (isComplete && !pass.IsPaid() && std::max(tracks.paid.size(), tracks.free.size()) > 1) AddOrHelp(level);
}

void BattlePassTrack::AddBlock(Stack& block, const PassRecord& pass, const PassRewards& rewards) {
    const bool isOr = rewards.size() > 1, isPaid = pass.IsPaid();
    for (const PassReward& dto : rewards) {
        const RewardState state = pass.StateOf(dto);
        // Rewards that share a block shrink from 72 to 57.6.
        auto& node = block.Add<BattlePassRewardNode>(Square(isOr ? 0.8f * RewardSide : RewardSide), dto, state);
        node.Attach<ui::ClickSound>();
        // The reward and its state are copied, as the list belongs to the caller and is gone by
        // the time of a press. The order of the tests matters: a title ready to be taken is taken,
        // while one that is not shows itself, even on the paid lane, and does not lead to the
        // offer.
        node.clicked.Subscribe(*this, [this, &node, dto, state, isPaid] {
            if (state == RewardState::Acquired) return;
            if (state == RewardState::Complete || state == RewardState::CompleteOr) return taken.Send(dto);
            if (dto.item_type == int(wire::RewardType::Degree)) return node.ShowDegreeInfo();
            if (!isPaid && dto.paid > 0) offerWanted.Send();
        });
    }
    // Between two that stand one above the other, it keeps clear of the amount.
    constexpr float Side = looks::margin;
    constexpr Place between{{.width = Side, .height = Side}, {.x = -Side, .width = Side, .height = Side}};
    if (isOr && !isPaid) block.Add<Image>(Floating(), "or", between, "pass/or");
}

// It has a slice of its own, so that it covers no reward.
void BattlePassTrack::AddOrHelp(int level) {
    HeldPass& held = PassOf(*this);
    if (ui::SaveDataOf(*this).battlePassOrHelp) return;
    // The first level to ask claims the hint, and the others are turned away. As the claim is kept
    // outside the track, a rebuild puts the hint at the same level again.
    if (held.OrHelpLevel < 0) held.OrHelpLevel = level;
    if (held.OrHelpLevel != level) return;
    Slice& slice = view->Content().Add<Slice>(ByLayout(68.f, 150.f), Slice::Reached);
    Button& orHelp = ui::AddButton(slice.free, ByLayout(Fixed(164, 60), Fixed(142, 84)), looks::call);
    orHelp.name = "orHelp";
    Column& words = orHelp.Add<Column>(StackStyle(0, Padding::Even(looks::tight)), Align::Centre);
    words.Add<Text>(looks::small.In(looks::ivory).Bold(), "「or」の報酬は、\nどちらか1つを選べます");
    words.Add<Text>(looks::tiny.In(looks::ivory), "押して閉じる");
    orHelp.clicked.Subscribe(*this, [this, &slice, &held] {
        // This flag is what ends the hint for good. Giving up the claim alone would let the next
        // SetUp show it again.
        ui::SaveDataOf(*this).battlePassOrHelp = true;
        held.OrHelpLevel = -1;
        slice.Destroy();
    });
}

void BattlePassTrack::AddOverRewards(const PassRecord& pass) {
    const std::vector<OverReward> kinds = pass.OverRewards();
    // Without extra rewards there is no strip at all, not even its heading.
    if (kinds.empty()) return;
    Column& strip = view->Content().Add<Column>(ByLayout(Sizing(), Width(320)),
                                                StackStyle(looks::tight, Padding::Even(looks::roomy)), Align::Centre);
    strip.Add<Text>(looks::strong.In(looks::gold), "追加報酬");
    strip.Add<Text>(looks::small, "ここから先で貯めた分は、\nシーズンの終わりにまとめて届きます");
    for (const OverReward& kind : kinds) AddOverRewardNode(strip, kind, pass.IsPaid());
    if (!pass.IsPaid()) strip.Add<Text>(looks::small.In(looks::gold), "嵐雀パスがあれば、さらに増えます");
}

}  // namespace economy
