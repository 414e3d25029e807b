#include "online/ranking/profile_dialog.h"

#include "engine/stage.h"
#include "online/home/calls.h"
#include "online/home/home.h"
#include "online/ranking/player_tag.h"
#include "online/ranking/ranking_plugs.h"
#include "records/figure_tile.h"
#include "ui/dialog.h"
#include "ui/load_effect.h"
#include "ui/shell.h"
#include "ui/sprite_manager.h"

namespace online {

using namespace engine;
using records::RankingType;
namespace theme = ui::theme;

namespace {

void AddPlayer(Object& head, const Profile& profile) {
    Row& card =
        head.Add<Row>(ByLayout(Sizing(), Grow()), StackStyle(theme::gap, Padding::Even(theme::gap), theme::tray));
    card.Add<PlayerTag>(Grow(), 60.f, theme::heading).Show(profile.player);
    card.Add<Image>(Square(52), ui::SpriteManager::GetGradeSprite(profile.grade));
    Column& rating = card.Add<Column>(Width(84), 0, Align::Centre);
    Row& caption = rating.Add<Row>(theme::tight, Align::Centre);
    if (profile.rateOf)
        caption.Add<Image>(Square(theme::signSmall), ui::SpriteManager::GetRateIcon(int(*profile.rateOf)));
    caption.Add<Text>(theme::small.OneLine(), "レート");
    rating.Add<Text>(theme::largeFigure, profile.rate);
}

void AddChangeButtons(ui::Dialog& dialog, Object& head) {
    const auto& plugs = dialog.GetStage().Shared<RankingPlugs>();
    const std::function<void(Actor&)> rename = [](Actor& by) { by.GetStage().Shared<ui::Shell>().openNameDialog({}); };
    Row& buttons = head.Add<Row>(theme::tight);
    for (const auto& [label, open] :
         {std::pair("名前変更", rename), {"アイコン変更", plugs.openIconShop}, {"称号変更", plugs.openDegreeShop}}) {
        Button& button = ui::AddButton(buttons, ByLayout(Grow(), Width(96)), theme::button, label);
        button.style.label = theme::onButton.Sized(theme::sizeSmall + 1).OneLine();
        button.clicked.Subscribe(dialog, [&dialog, open] { open(dialog); });
    }
}

void OpenRankingConfirmation(ui::Dialog& profile, RankingType type, const ProfileLinks& links) {
    if (type == links.shown) return;
    ui::Confirm(profile, "", std::string(GetName(type)) + "のランキングに移動します。\nよろしいですか？", "移動する",
                [&profile, type, open = links.open] {
                    profile.Close();
                    open(type);
                });
}

Object& AddLink(ui::Dialog& dialog, Object& grid, RankingType type, const ProfileLinks& links) {
    Button& link = ui::AddButton(grid, theme::entry);
    link.style.normal = theme::Framed(theme::tray, theme::goldDeep);
    link.Add<Image>(Floating(), "rankIn", Both(Spot::At({1, 0}, -5, 5, theme::roomy, theme::roomy)), "signs/trophy",
                    theme::gold);
    link.clicked.Subscribe(dialog, [&dialog, type, links] { OpenRankingConfirmation(dialog, type, links); });
    return link;
}

}  // namespace

void OpenProfileDialog(Actor& by, const Profile& profile, ProfileLinks links) {
    ui::Dialog& dialog = ui::OpenDialog(by, "プロフィール", ui::Dialog::Broad);
    dialog.name = "profile";
    dialog.Frame().SetSizing({Width(430), Width(784)});
    dialog.AddCloseSign();
    Flow& head = dialog.Head().Add<Flow>(theme::gap);
    AddPlayer(head, profile);
    if (profile.player.isUser) AddChangeButtons(dialog, head);

    const bool isShort = profile.figures.size() <= 8;
    Grid& grid = dialog.Content().Add<Grid>(isShort ? ByLayout(2, 4) : ByLayout(3, 6), theme::tight);
    bool anyLink = false;
    for (const Profile::Figure& figure : profile.figures) {
        const bool linked = links.open && figure.rankIn != RankingType::None;
        Object& place = linked ? AddLink(dialog, grid, figure.rankIn, links) : grid;
        place.Add<records::FigureTile>(figure.name).Show(figure.text, figure.active);
        anyLink |= linked;
    }
    if (anyLink)
        dialog.Content().Add<Text>(theme::small, "金色の項目はランクイン中です。押すとランキングを見られます。");
}

Routine OpenOnlineProfile(Actor& by, RankingEntry of, data::GameType type, ProfileLinks links) {
    const auto reply = co_await ui::WhileLoading<std::optional<wire::UserOnlineJson>>(
        by, [&](auto done) { GetUserProfile(by, of.userId, type, done); });
    if (!reply || !reply->userOnline) co_return;
    OpenProfileDialog(by, ProfileOf(*reply, of, type, by.GetStage().Shared<HomePlugs>().isPaid()), std::move(links));
}

}  // namespace online
