#include <algorithm>

#include "engine/stage.h"
#include "online/home/explanations.h"
#include "online/matching/rule_view.h"
#include "online/session.h"
#include "ui/dialog.h"
#include "ui/pages.h"

namespace online {

using namespace engine;
using data::GameType;
namespace theme = ui::theme;

namespace {

constexpr Topic seeking{
    "signs/online", "相手を探す",
    "「対局する」を押すと、同じ対局を選んだ人を待ちます。しばらく待っても揃わない席には、CPUが座ります。"};
constexpr Topic waiting{"signs/play", "CPU戦で待つ",
                        "待つあいだ、CPUと打てます。人数が揃うと、すぐにオンラインの卓へ移ります。"};
constexpr Topic withBeginners{
    "signs/coin", "参加費",
    "初心者卓は、いつでも無料です。その上の卓では毎日の無料回数から使い、なくなるとコインを払います。"};
constexpr Topic withoutBeginners{"signs/coin", "参加費", "毎日の無料回数から使い、なくなるとコインを払います。"};
constexpr Topic friends{
    "signs/friends", "友達対局",
    "部屋の名前とあいことばを決めて、仲間と好きなルールで打てます。参加費はなく、レートも段位も変わりません。"};

constexpr Topic standing[] = {
    {"rates/0", "レート", "1500から始まり、順位で増減します。対局の種類ごとに別々に数えます。"},
    {"grades/4", "段位", "順位に応じた段位Ptを貯めると上がります。オンライン画面の段位を押すと、一覧を見られます。"},
    {"signs/flag", "卓", "レートと段位に応じて、上の卓に移ります。卓の名前を押すと、条件を見られます。"},
    {"signs/trophy", "開催期間", "ランキングは月ごとに競います。レートと段位は、次の月にも引き継ぎます。"},
};

constexpr Topic manners[] = {
    {"signs/speed", "持ち時間",
     "一手3秒。超えた分は予備の時間(13秒)から、一手につき6.5秒まで使えます。早く打つと少し戻ります。"},
    {"signs/skip", "時間切れ", "時間がなくなると、牌は自動で捨てられ、鳴きや和了は見送られます。"},
    {"signs/replay", "通信が切れたら", "対局はそのまま続きます。終局までは、オンラインに入り直すと同じ席に戻れます。"},
    {"signs/info", "途中で席を離れると", "その対局も最後まで打ったものとして、レートと段位に数えます。"},
};

bool HasBeginnersRoom(const Session& session, GameType type) {
    return !session.OnlineJsonData ||
           std::ranges::any_of(session.OnlineJsonData->Get(type)->mstRoomDtoList, IsBeginner, &wire::MstRoomDto::id);
}

// What was read last, for as long as the game runs.
struct LastRead : Component {
    ui::PagedTabs::Place place;
};

}  // namespace

void AddTopics(Object& page, std::span<const Topic> topics) {
    Grid& grid = page.Add<Grid>(ByLayout(1, 2), theme::gap);
    for (const Topic& topic : topics) {
        Row& card = grid.Add<Row>(StackStyle(theme::roomy, theme::well.padding, theme::tray));
        const bool isSign = std::string_view(topic.picture).starts_with("signs/");
        card.Add<Image>(Square(40), topic.picture, isSign ? theme::gold : White);
        Column& words = card.Add<Column>(Grow(), theme::hair * 2);
        words.Add<Text>(theme::strong.In(theme::gold).Left(), topic.heading);
        words.Add<Text>(theme::prose.Sized(theme::sizeSmall + 2), topic.text);
    }
}

void OpenOnlineHelp(Actor& by, std::optional<bool> sanma) {
    ui::Dialog& dialog = ui::OpenDialog(by, "オンラインの遊び方", ui::Dialog::Full);
    dialog.AddCloseSign();
    auto& tabs = dialog.Content().Add<ui::PagedTabs>(Grow(), std::vector<std::string>{"四人打ち", "三人打ち"}, 4,
                                                     &by.GetStage().Shared<LastRead>().place);
    for (const GameType type : {GameType::Tonpu, GameType::SanmaHanchan}) {
        ui::PageContents& pages = tabs.Tab(type == GameType::SanmaHanchan);
        const bool beginners = HasBeginnersRoom(by.GetStage().Shared<Session>(), type);
        AddTopics(pages.Page(0), std::array{seeking, waiting, beginners ? withBeginners : withoutBeginners, friends});
        AddTopics(pages.Page(1), standing);
        AddTopics(pages.Page(2), manners);
        AddRankedRules(pages.Page(3), type == GameType::SanmaHanchan);
    }
    if (sanma) tabs.Open(*sanma);
}

}  // namespace online
