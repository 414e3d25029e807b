#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "economy/wallet.h"
#include "engine/layout.h"
#include "engine/widgets.h"
#include "ui/dialog.h"

// How rewards and balances look, wherever they show.
namespace economy {

std::string RewardSprite(RewardType type);
std::string RewardSprite(Reward reward);       // for an icon or a title, that very one
std::string_view RewardName(RewardType type);  // "コイン"
std::string AmountText(Reward reward);         // "x300" or "1時間"; empty for an icon or a title

// The picture of a reward that has just come: it springs up in front of turning rays.
class ShiningPicture : public engine::Object {
public:
    ShiningPicture(std::string_view sprite, float side);
    ShiningPicture(const ShiningPicture&) = delete;
    void ShowRays(bool shown) { rays.SetActive(shown); }

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    engine::Image &rays, &picture;
};

// That picture with the reward's name and amount. More can be added below.
engine::Column& AddRewardCard(engine::Object& parent, Reward reward);

// Shows up to four rewards side by side, with a fanfare. The caller adds its buttons.
//     ShowRewards(GetStage().Scene(), "報酬獲得！", {{RewardType::Coin, 100}}).AddCloseButton();
ui::Dialog& ShowRewards(engine::Object& layer, std::string_view title, const std::vector<Reward>& rewards);

// A balance, which it follows.
class RewardTypeText : public engine::Text {
public:
    static constexpr const char* EmptyString = " - ";
    RewardTypeText(const engine::TextStyle& look, RewardType of) : Text(look, EmptyString), type(of) {}
    std::string GetString() const;

protected:
    void OnCreated() override;
    void OnFrame() override { text = GetString(); }

private:
    RewardType type;
};

}  // namespace economy
