#pragma once

#include <string_view>

namespace app {

// Ways from the title to what chance alone seldom finds: the names of buttons or the words on them. "(table)" waits
// for a match and "(result)" for the end of an online one; "(lesson)" goes through one. A match in the way is played.
inline constexpr std::string_view errands[] = {
    "play toTitle",
    "shop ticketShop 欠片を交換する",
    "online play0 onlineHome",
    "settings サポート よくある質問 対局中の不具合について",
    "online pass ランキング",
    "tournament tofuRanking 総合得点 すべて userInfo",
    "debug debug 広告のテスト",
    "replays 役 tvRow 再生する (table)",
    "online 友達対局 部屋を作る roomName passWord decide",
    "shop iconShop icon3",
    "online チャレンジ ウィークリー",
    "settings account 引き継ぎコードを入力",
    "tournament tofuPlay 月例会へ戻る",
    "shop vip0",
    "online ranking 総合得点 すべて userInfo",
    "help 役一覧",
    "online play2 CPU戦で待つ (table)",
    "settings サポート お問い合わせ category",
    "online pass",
    "debug debug close play (table) tool",
    "freeVideo 再生する",
    "online 友達対局 部屋を作る カスタム ルールを設定する",
    "records グラフ",
    "online play1 (table)",
    "online play0 (result)",
    "shop degreeShop",
    "online イベント ランキング",
    "settings サポート チュートリアル リーチ・聴牌・アガりの形 開始する (lesson)",
    "online 貯金箱",
    "diary バックアップ",
    "online multiplier",
    "tournament tofuRanking pickUpRanking",
    "shop ticketShop offerWall",
    "replays オンライン tvRow 再生する (table)",
};

}  // namespace app
