#include "services/prompts/review_dialogs.h"

#include "engine/links.h"
#include "engine/stage.h"
#include "engine/version.h"
#include "net/configuration.h"
#include "net/feed_back.h"
#include "net/general.h"
#include "ui/dialog.h"
#include "ui/load_effect.h"
#include "ui/main_manager.h"
#include "ui/orientation.h"

namespace services {
namespace {

using namespace engine;
using ui::Dialog;
namespace theme = ui::theme;

constexpr std::size_t LongestFeedback = 1000;

Routine SendFeedback(Dialog& form, std::string comment) {
    if (co_await ui::WhileLoading(form, net::FeedBackManager::Send(form.GetStage(), 0, std::move(comment)))) {
        OpenThanks(form);
        form.Close();
    } else {
        ui::TempDialog::Open(form, "通信エラー",
                             "送信できませんでした。\n入力した内容は残っています。\nもう一度お試しください。");
    }
}

void OpenStorePage(Stage& stage) { stage.Shared<Links>().Open(stage.Shared<net::Configuration>().storePage); }

void AddSparrow(Dialog& dialog) { dialog.Content().Add<Image>(Fixed(93, 69).Aligned(Align::Centre), "logo/sparrow"); }

}  // namespace

void OpenQuestion(const Actor& by) {
    Dialog& dialog = ui::OpenDialog(by, "麻雀を楽しんで頂けてますか？");
    AddSparrow(dialog);
    dialog.AddButton("あんまり", theme::button, dialog, [&dialog] { OpenFeedback(dialog); });
    dialog.AddButton("はい", theme::primary, dialog, [&dialog] { OpenReviewRequest(dialog, ReviewPlace::AfterMatch); });
    dialog.AddCloseSign();
}

void OpenFeedback(const Actor& by) {
    Dialog& dialog = ui::OpenMessage(by, "ご意見をお聞かせください", "気になったところを教えてください。");
    InputField& comment = dialog.Content().Add<InputField>(theme::field, "ご意見・ご要望");
    comment.lines = 6;
    comment.most = LongestFeedback;
    dialog.AddCloseButton("キャンセル");
    Button& send = dialog.AddFormButton("送信する", theme::primary);
    send.clicked.Subscribe(dialog, [&dialog, &comment] { dialog.Start(SendFeedback(dialog, comment.GetText())); });
    send.interactable = false;
    comment.changed.Subscribe(send, [&send](const std::string& text) { send.interactable = !text.empty(); });
}

void OpenThanks(const Actor& by) {
    Dialog& dialog = ui::OpenDialog(by, "ありがとうございました");
    AddSparrow(dialog);
    dialog.Content().Add<Text>(theme::body, "いただいたご意見は、今後の改善に役立てます。");
    dialog.AddCloseButton();
}

void OpenReviewRequest(const Actor& by, ReviewPlace place) {
    Stage& stage = by.GetStage();
    const net::FeatureSettings& features = stage.Shared<net::General>().Features();
    data::SaveData& saved = ui::SaveDataOf(by);
    const auto& texts = place == ReviewPlace::Title ? features.titleRateDialog : features.rateDialog;
    auto& count = place == ReviewPlace::Title ? saved.appTitleRateCount : saved.appRateCount;

    Dialog& dialog = ui::OpenDialog(by, texts.title);
    dialog.Attach<ui::BannerNeighbour>(ui::BannerNeighbour::NeedsWidth);
    AddSparrow(dialog);
    dialog.Content().Add<Text>(theme::body, texts.message);
    dialog.AddButton(texts.refuseButton, theme::button, dialog, [&saved] { saved.appRateFlg = 1; });
    dialog.AddButton(texts.laterButton, theme::button, dialog, [&count] { count = 0; }).Attach<ui::BackKey>();
    dialog.AddButton(texts.rateButton, theme::primary, dialog, [&stage, &saved] {
        saved.appRateFlg = 1;
        saved.firstAppRateFlg = 1;
        OpenStorePage(stage);
    });
}

void OpenUpdatePrompt(const Actor& by) {
    Stage& stage = by.GetStage();
    const auto& update = stage.Shared<net::General>().Features().updatePrompt;
    Dialog& dialog = ui::OpenMessage(by, "アップデートのお知らせ", update.ServerAppMessage);
    dialog.Content().Add<Text>(theme::small, "Ver." + std::string(programVersion) + " → " + update.ServerAppVer);
    if (update.ServerAppForce == 0) dialog.AddCloseButton();
    dialog.AddFormButton("ストアを開く", theme::primary).clicked.Subscribe(dialog, [&stage] { OpenStorePage(stage); });
}

}  // namespace services
