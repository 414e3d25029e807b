#include "economy/pass/reward_node.h"

#include <fmt/format.h>

#include <cmath>

#include "economy/pass/looks.h"
#include "economy/reward_view.h"
#include "ui/sprite_manager.h"

namespace economy {
namespace {

using namespace engine;
using enum RewardState;

bool IsDegree(const PassReward& reward) { return reward.item_type == int(RewardType::Degree); }

ButtonStyle FrameOf(const PassReward& reward, RewardState state) {
    const BoxStyle plain = reward.paid > 0 ? looks::paidFrame : looks::freeFrame;
    const BoxStyle frame = state == Complete || state == CompleteOr ? looks::Glowing(plain) : plain;
    return looks::Flat(frame, looks::Framed(frame, looks::ivory), looks::body);
}

std::string AmountOnTrack(const PassReward& reward) {
    using enum RewardType;
    const auto type = RewardType(reward.item_type);
    if (IsTimeTicket(reward)) return fmt::format("{}<size=14>分</size>", reward.item_volume / 60);
    return type == Coin || type == IconPoint || type == DegreePoint ? std::to_string(reward.item_volume) : "";
}

std::string AmountInList(const PassReward& reward) {
    if (IsIconOrDegree(reward)) return IsDegree(reward) ? "" : "1";
    if (IsTimeTicket(reward)) return fmt::format("{}<size=18>分</size>", reward.item_volume / 60);
    return std::to_string(reward.item_volume);
}

Place InCorner(float side) {
    return Both({.x = -looks::gap, .y = looks::gap, .width = side, .height = side, .anchor = {1, 0}});
}

}  // namespace

std::string PictureOf(const PassReward& reward) {
    if (IsIconOrDegree(reward)) return RewardSprite({RewardType(reward.item_type), reward.item_volume});
    return ui::SpriteManager::GetRewardItemSprite(reward.item_type, true);
}

BattlePassRewardNode::BattlePassRewardNode(const PassReward& dto, RewardState state)
    : Button(FrameOf(dto, state)), ready(state == Complete || state == CompleteOr) {
    name = fmt::format("reward{}", dto.id);
    const std::string amount = AmountOnTrack(dto);
    const std::string picture =
        IsDegree(dto) ? fmt::format("pass/degree_{}", (std::max(dto.item_volume, 1) - 1) % 4) : PictureOf(dto);
    const float share = amount.empty() ? 0.8f : 0.62f;
    rewardImage =
        &Add<Image>("picture", Both({.y = amount.empty() ? 0 : -looks::gap, .stretch = {share, share}}), picture);
    Text& value =
        Add<Text>("amount", Both(Spot::At({0.5f, 1}, 0, -3 * looks::hair, -looks::tight, looks::sign, {1, 0})), amount,
                  looks::onReward);
    if (state == Lock || state == Acquired) rewardImage->alpha = value.alpha = state == Lock ? 0.62f : 0.3f;
    AddState(state);
    if (!IsDegree(dto)) return;
    degreeInfo = &Add<Panel>("degreeInfo", Both(Spot::Full(-looks::tight)), looks::menu);
    degreeInfo->Add<Image>("degree", Both(Spot::Full(looks::tight)), PictureOf(dto));
    degreeInfo->SetActive(false);
}

void BattlePassRewardNode::AddState(RewardState state) {
    if (state == Lock) Add<Image>("lock", InCorner(looks::sign), "pass/lock");
    if (state == Acquired) Add<Image>("acquired", Both({.stretch = {0.6f, 0.6f}}), "pass/acquired");
    if (ready)
        Add<Image>("ready", InCorner(looks::sign + looks::tight), state == Complete ? "pass/ready" : "pass/ready_or");
}

void BattlePassRewardNode::ShowDegreeInfo() {
    constexpr double ShowTime = 3;
    degreeInfo->SetActive(true);
    hiding.Stop();
    hiding = Start(After(ShowTime, [this] { degreeInfo->SetActive(false); }));
}

void BattlePassRewardNode::OnFrame() {
    if (ready) rewardImage->offset.y = -2 * float(std::abs(std::sin(3 * GetClock().Real())));
}

void AddBattlePassSeasonEndRewardNodes(Object& parent, const PassRewards& rewards) {
    constexpr float Side = 82;
    constexpr std::size_t Few = 4;  // they stand in the middle
    Object& list = rewards.size() <= Few ? static_cast<Object&>(parent.Add<Row>(looks::gap, Align::Centre))
                                         : parent.Add<Grid>(Grid::Cells{.size = {Side, Side}}, looks::gap);
    for (const PassReward& reward : rewards) {
        const BoxStyle& frame = reward.paid > 0 ? looks::paidFrame : looks::freeFrame;
        Column& node =
            list.Add<Column>(Square(Side), StackStyle(0, Padding::Sides(looks::tight), frame), Align::Centre);
        node.Add<Image>(Square(52), PictureOf(reward));
        if (const std::string value = AmountInList(reward); !value.empty()) node.Add<Text>(looks::smallFigure, value);
    }
}

}  // namespace economy
