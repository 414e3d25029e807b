#include "app/store_warning.h"

#include "engine/scene_change.h"
#include "engine/stage.h"
#include "ui/dialog.h"
#include "ui/scenes.h"

namespace app {

void StoreWarning::OnFrame() {
    using enum engine::Preferences::Past;
    const engine::Preferences& store = *GetStage().preferences;
    const bool atTitle = ui::CurrentScene(*this) == ui::SceneName::Title;
    if (!store.IsFailing()) failureTold = false;
    if (!atTitle) newStartOffered = false;
    if (shown || GetStage().Shared<engine::SceneChange>().IsRunning()) return;
    if (store.GetPast() == Readable) {
        if (atTitle && !newStartOffered) OfferNewStart();
    } else if (store.GetPast() == Damaged && !lossTold) {
        Tell(lossTold, "データを読み込めません",
             "保存データが壊れていたため、\n初期状態で始めます。\n壊れたファイルは残してあります。");
    } else if (store.GetPast() == Unread && !failureTold) {
        Tell(failureTold, "データを読み込めません",
             "保存データを開けません。\nこのまま遊べますが、戦績や設定は\n初めの状態で、保存もされません。");
    } else if (store.IsFailing() && !failureTold) {
        Tell(failureTold, "データを保存できません",
             "ディスクの空きがないか、書き込めないか、\n保存ファイルが置き換えられています。\n\n"
             "このまま遊べますが、対局や設定は\n"
             "保存されないことがあります。");
    }
}

void StoreWarning::Tell(bool& told, const char* title, const char* text) {
    shown = ui::TempDialog::Open(*this, title, text, [&told] { told = true; });
}

void StoreWarning::OfferNewStart() {
    newStartOffered = true;
    shown = ui::Confirm(*this, "データを読み込めます",
                        "前回までの保存データを、\nまた開けるようになりました。\nゲームを始め直して読み込みます。\n\n"
                        "今回遊んだ分は残りません。",
                        "読み込む", [this] {
                            startsAnew = true;
                            GetStage().Quit();
                        });
}

}  // namespace app
