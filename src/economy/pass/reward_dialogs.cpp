#include "economy/pass/reward_dialogs.h"

#include <fmt/format.h>

#include "economy/pass/looks.h"
#include "economy/pass/reward_node.h"
#include "economy/reward_view.h"
#include "economy/tickets/ticket_video.h"
#include "engine/stage.h"
#include "services/ads.h"
#include "services/analytics.h"
#include "ui/labels.h"

namespace economy {
namespace {

using namespace engine;

std::string_view HelpOf(RewardType type) {
    switch (type) {
        case RewardType::IconPoint: return "プレイヤーアイコンの設定画面から好きなアイコンを\n選んで購入できます！";
        case RewardType::DegreePoint: return "称号の設定画面から好きな称号を選んで購入できます！";
        case RewardType::FreeTimeTicket:
            return "指定された時間だけフリー対局の参加費が無料になります！時間内にたくさん対局するチャンスです！";
        case RewardType::RPUpTimeTicket:
            return "指定された時間だけＲＰの獲得量が２倍になります！\n時間内にたくさん対局をして嵐雀パスを進めましょう"
                   "！";
        default: return "";
    }
}

void AddAmount(Object& to, const PassReward& reward, const BoxStyle& frame, const TextStyle& type,
               const std::string& amount) {
    Column& card = to.Add<Column>(Fixed(120, 136), looks::well.On(frame), Align::Centre);
    card.Add<Image>(Square(64), RewardSprite(RewardType(reward.item_type)));
    card.Add<Text>(type.OneLine(), "x" + amount);
}

}  // namespace

void OpenPointRewardMovieDialog(Actor& by, const PassReward& reward, float dailyVideoBonus,
                                std::function<void(bool)> finish) {
    auto& ads = by.GetStage().Shared<services::Ads>();
    ads.useAdVideo = true;
    ui::Dialog& dialog = ui::OpenDialog(by, fmt::format("動画視聴で報酬{}倍！", dailyVideoBonus));
    Row& both = dialog.Content().Add<Row>(looks::roomy, Align::Centre);
    AddAmount(both, reward, looks::freeFrame, looks::heading, std::to_string(reward.item_volume));
    both.Add<Image>(Square(looks::margin), "signs/next", looks::gold);
    AddAmount(both, reward, looks::Glowing(looks::paidFrame), looks::title,
              fmt::format("{:.0f}", std::trunc(float(reward.item_volume) * dailyVideoBonus)));

    dialog.AddButton("そのまま受け取る", looks::button, by, [finish] { finish(false); });
    const auto afterVideo = [offer = Weak(dialog), finish](bool watched) {
        if (!offer) return;
        if (!watched) {
            ui::TempDialog::Open(*offer, "", NoVideo);
            return;
        }
        finish(true);
        offer->Close();
        offer->GetStage().Shared<services::Analytics>().SendVideoEvent(services::VideoEventType::BattlePassPoint);
    };
    dialog.AddFormButton("動画を見る", looks::primary).clicked.Subscribe(by, [&ads, afterVideo] {
        ads.ShowVideoRequest(afterVideo);
    });
}

ui::Dialog& OpenBattlePassRewardDialog(Actor& by, int defaultValue, const PassReward& granted,
                                       std::function<void(ui::Dialog&)> nowSet) {
    const auto type = RewardType(granted.item_type);
    ui::PlaySe(by, ui::Sound::start);
    ui::Dialog& dialog = ui::OpenDialog(by, "報酬獲得！");
    Column& card = dialog.Content().Add<Column>(looks::tight);
    card.Add<ShiningPicture>(PictureOf(granted), 96.f);
    card.Add<Text>(looks::body, RewardName(type));
    dialog.AddCloseButton();
    if (IsIconOrDegree(granted)) {
        dialog.AddFormButton("今すぐセット", looks::primary).clicked.Subscribe(by, [&dialog, nowSet] {
            nowSet(dialog);
        });
        return dialog;
    }

    Row& amount = card.Add<Row>(looks::roomy, Align::Centre);
    amount.Add<Text>(looks::title.OneLine().MarkedUpFor(36),
                     IsTimeTicket(granted) ? fmt::format("{}<size=24>分</size>", granted.item_volume / 60)
                                           : fmt::format("×{}", granted.item_volume));
    if (granted.item_volume > defaultValue && !IsTimeTicket(granted))
        amount
            .Add<ui::Badge>(fmt::format("+{}\n<size=18>獲得</size>", std::int64_t(granted.item_volume) - defaultValue),
                            looks::warningDeep)
            .text.style = looks::smallFigure;
    if (const std::string_view help = HelpOf(type); !help.empty())
        dialog.Content().Add<Column>(looks::well).Add<Text>(looks::small.In(looks::ivory), help);
    return dialog;
}

void OpenSeasonEndRewardDialog(Actor& by, bool additional, const PassRewards& rewards) {
    constexpr std::size_t Many = 12;
    ui::Dialog& dialog = ui::OpenDialog(by, additional ? "シーズン終了ボーナス" : "前シーズンの報酬",
                                        rewards.size() > Many ? ui::Dialog::Broad : ui::Dialog::Normal);
    dialog.Head().Add<Text>(
        looks::small, additional ? "最後のレベルの先で貯めた、追加報酬です" : "受け取っていなかった報酬をお届けします");
    AddBattlePassSeasonEndRewardNodes(dialog.Content(), rewards);
    Button& take = dialog.AddFormButton("受け取る", looks::primary);
    take.Attach<ui::BackKey>();
    take.clicked.Subscribe(dialog, [&dialog, additional] {
        ui::TempDialog::Open(dialog, "",
                             additional ? "ボーナスを受け取りました" : "未受け取りのアイテムを\n受け取りました",
                             [&dialog] { dialog.Close(); });
    });
}

}  // namespace economy
