#include "guide/news/news_manager.h"

#include "engine/files.h"
#include "engine/version.h"
#include "guide/news/news_choice.h"
#include "guide/news/paragraphs.h"
#include "net/balances.h"
#include "net/player.h"
#include "net/post.h"
#include "ui/dialog.h"
#include "ui/main_manager.h"
#include "ui/scenes.h"
#include "ui/theme.h"

namespace guide {

using namespace engine;
namespace theme = ui::theme;

// In the order of JumpType.
static constexpr const char* jumpTexts[] = {"オンラインへ",       "月例会へ",   "コインショップへ",
                                            "チケットショップへ", "ショップへ", "設定へ"};
static constexpr float PictureAspect = 3;

void NewsManager::GetNews(std::function<void(bool)> result) {
    net::Post(*this, api::News::GetNews, net::PlayerForm(*this),
              [this, result = std::move(result)](std::optional<wire::NewsJson> reply) {
                  if (reply) NewsJsonData = *reply;
                  result(reply.has_value());
              });
}

void NewsManager::Check(Actor& screen) {
    if (NewsJsonData) return CheckAndOpen();
    GetNews([this, asking = Weak(screen)](bool arrived) {
        if (arrived && asking) CheckAndOpen();
    });
}

void NewsManager::CheckAndOpen() {
    if (open) return;
    if (const auto* item =
            ChooseNews(NewsJsonData->news, ui::CurrentScene(*this), programVersion, ui::SaveDataOf(*this).newsWatch))
        Open(*item);
}

void NewsManager::OfferJump(JumpType target, Actor& owner, std::function<void()> go) {
    ways[target] = {owner, std::move(go)};
}

bool NewsManager::CanJump(JumpType target) const {
    const bool needsCoin = target == JumpType::TitileShopCoin || target == JumpType::OnlineHomeShop;
    const auto way = ways.find(target);
    return way != ways.end() && way->second.owner && (!needsCoin || net::BalancesOf(*this).Get(wire::RewardType::Coin));
}

void NewsManager::Open(const wire::MstNewsDto& item) {
    ui::Dialog& dialog = ui::OpenDialog(*this, Shortened(item.title, 60));
    open = dialog;
    dialog.Title().style.markUp = true;
    if (const std::string picture = "news/news_" + std::to_string(item.image); item.image > 0 && PictureExists(picture))
        dialog.Content().Add<Image>(Aspect(PictureAspect), picture);
    Column& message = dialog.Content().Add<Column>();
    for (const std::string& paragraph : Paragraphs(item.text)) message.Add<Text>(theme::prose.MarkedUp(), paragraph);

    const auto markSeen = [this, id = item.id] { ui::SaveDataOf(*this).newsWatch.Set(id); };
    dialog.AddCloseButton().clicked.Subscribe(*this, markSeen);
    const JumpType target{item.jump};
    if (!CanJump(target)) return;
    dialog.AddFormButton(jumpTexts[item.jump - 1], theme::primary).clicked.Subscribe(dialog, [=, this, &dialog] {
        if (!CanJump(target)) return;
        const auto go = ways[target].go;
        markSeen();
        dialog.Close();
        go();
    });
}

}  // namespace guide
