#include "app/store_warning.h"

#include "engine/scene_change.h"
#include "engine/stage.h"
#include "ui/dialog.h"

namespace app {

void StoreWarning::OnFrame() {
    engine::Stage& stage = GetStage();
    const Trouble trouble = stage.preferences->GetTrouble();
    if (trouble == read || shown || stage.Shared<engine::SceneChange>().IsRunning()) return;
    const bool lost = trouble == Trouble::WasDamaged;
    shown = ui::TempDialog::Open(
        *this, lost ? "データを読み込めません" : "データを保存できません",
        lost ? "保存データが壊れていたため、\n初期状態で始めます。\n壊れたファイルは別の名前で残してあります。"
             : "ディスクの空きがないか、書き込めません。\nこのまま遊べますが、対局や設定は\n保存されないことがあります"
               "。",
        [this, trouble] { read = trouble; });
}

}  // namespace app
