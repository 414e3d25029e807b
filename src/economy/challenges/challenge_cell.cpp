#include "economy/challenges/challenge_cell.h"

#include <fmt/format.h>

#include <algorithm>

#include "economy/reward_view.h"
#include "engine/animation.h"
#include "engine/stage.h"
#include "online/home/play_cost.h"
#include "online/session.h"
#include "ui/labels.h"

namespace economy {

using namespace engine;
using enum DailyChallengeState;
namespace theme = ui::theme;

namespace {

constexpr ByLayout<Sizing> CellSize{Height(112), Height(238)}, RewardSize{Width(56), Width(76)};

// By state.
constexpr BoxStyle bodies[] = {theme::Tinted(0.07f), theme::chosen, theme::tray};

}  // namespace

std::string TimesText(int amount) { return fmt::format("×{}", amount); }

ChallengeCell::ChallengeCell()
    : Stack({false, true}, StackStyle(theme::roomy, Padding::Even(theme::roomy)), Align::Centre,
            {Align::Centre, Align::Fill}) {
    SetSizing(CellSize);
}

void ChallengeCell::SetInfo(Period of, const std::optional<Challenge>& challenge, double endsAt) {
    period = of;
    data = challenge;
    endTime = endsAt;
    DestroyChildren();
    amounts.clear();
    restTimeText = nullptr;
    changeButton = nullptr;
    style.look = bodies[std::size_t(State())];
    if (data) {
        AddRewards();
        AddTask();
    } else {
        AddRest();
    }
    OnFrame();
}

void ChallengeCell::UpdateChengeAble(bool able) {
    chengeAble = able;
    if (changeButton) changeButton->SetActive(able);
}

DailyChallengeState ChallengeCell::State() const { return !data ? Rest : data->IsClear() ? Complete : Try; }
double ChallengeCell::RestTime() const { return std::max(0.0, endTime - GetClock().Uptime()); }
bool ChallengeCell::HasRunOut() const { return !data && RestTime() <= 0; }

void ChallengeCell::AddRewards() {
    Row& rewards = Add<Row>(theme::gap, Align::Centre);
    for (const Reward reward : data->rewards) {
        Column& one = rewards.Add<Column>(RewardSize, 0);
        auto& picture = one.Add<Image>(Aspect(1), RewardSprite(reward.type));
        auto& mark = picture.Add<Row>(Floating(), StackStyle(0, {}, BoxStyle::Plain(theme::warningDeep, theme::corner)),
                                      Align::Centre);
        mark.place = Both(Spot::At({1, 0}, theme::gap, -theme::tight, 32, 17));
        mark.Add<Text>(theme::small.In(theme::ivory).Bold().OneLine(), "2倍");
        amounts.push_back({reward, &one.Add<Text>(theme::strong.In(theme::gold).OneLine()), &mark});
    }
}

void ChallengeCell::AddTask() {
    Column& task = Add<Column>(Grow(), theme::gap, Align::Centre);
    // Upright it begins where its bar does; on a card it stands in the middle.
    task.Add<Text>(ByLayout(Aligned(Align::Start), Grow()), theme::strong, data->GetTitle());
    Row& line = task.Add<Row>(ByLayout(Sizing(), Height(theme::touch)), theme::gap);
    const int target = data->ProgressMax(), reached = std::min(data->progress, target);
    line.Add<ui::Gauge>(Grow(), data->IsClear() ? 1 : float(reached) / float(std::max(target, 1)));
    line.Add<Text>(theme::strong.OneLine(), fmt::format("{}/{}", reached, target));
    if (State() == Complete) {
        line.Add<ui::Badge>("達成", theme::gold);
        return;
    }
    changeButton = &ui::AddButton(line, Fixed(64, theme::touch), theme::button, "変更");
    changeButton->SetActive(chengeAble);
    changeButton->clicked.Subscribe(*this, [this] { changeRequest.Send(); });
}

void ChallengeCell::AddRest() {
    Add<Image>(ByLayout(Square(84), Square(110).Aligned(Align::Centre)), "pass/cleared");
    Column& wait = Add<Column>(ByLayout(LeastWidth(170), Sizing()), theme::hair);
    wait.Add<Text>(theme::strong.In(theme::gold).OneLine(), "受取済み");
    wait.Add<Text>(theme::small, "次のチャレンジまで");
    restTimeText = &wait.Add<Text>(LeastWidth(120), theme::number);
}

void ChallengeCell::OnFrame() {
    if (restTimeText) restTimeText->text = TraitsOf(period).restTimeText(float(RestTime()));
    const auto& season = online::HeldSeason(*this);
    const bool rpUp = season && online::RpUpRest(*season, GetClock().Uptime()) > 0;
    for (const Amount& amount : amounts) {
        const Reward paid = rpUp ? Boosted(amount.reward, period) : amount.reward;
        amount.text->text = TimesText(paid.amount);
        amount.boostMark->SetActive(paid != amount.reward);
    }
}

Routine ChallengeCell::In() {
    return TweenReal(theme::eased, [this](float t) {
        alpha = t;
        offset.x = theme::margin * (1 - t);
    });
}

Routine ChallengeCell::Out() {
    return TweenReal(
        theme::eased,
        [this](float t) {
            alpha = 1 - t;
            offset.x = -theme::margin * t;
        },
        ease::In);
}

}  // namespace economy
