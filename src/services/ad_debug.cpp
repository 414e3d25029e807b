#include "services/ad_debug.h"

#include "engine/stage.h"
#include "services/ads.h"
#include "services/ads/interstitials.h"
#include "ui/dialog.h"

namespace services {

void OpenAdDebug(const engine::Actor& by) {
    Ads& ads = by.GetStage().Shared<Ads>();
    ads.Interstitials().LoadResultInterstitial();
    ui::Dialog& dialog = ui::OpenDialog(by, "広告のテスト");
    ui::AddButton(dialog.Content(), ui::theme::button, "全画面広告").clicked.Subscribe(ads, [&ads] {
        ads.Interstitials().ShowResultInterstitial();
    });
    ui::AddButton(dialog.Content(), ui::theme::button, "動画広告").clicked.Subscribe(ads, [&ads] {
        ads.ShowVideoRequest([&ads](bool rewarded) {
            engine::LogError(rewarded ? "リワード広告再生成功" : "リワード広告再生失敗");
            ads.useAdVideo = false;
        });
    });
    dialog.AddCloseButton();
}

}  // namespace services
