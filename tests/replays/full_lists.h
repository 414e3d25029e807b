#pragma once

#include "data/features.h"
#include "guide/lessons/lessons.h"
#include "rules/tensu_info.h"
#include "support/test_server.h"
#include "table/record/reproduction.h"
#include "wire/replays.h"

// Online play that is available, for as long as this lives.
class OnlineOpen : public data::Online {
public:
    explicit OnlineOpen(data::Features& of) : features(of), before(std::exchange(of.online, this)) {}
    ~OnlineOpen() override { features.online = before; }
    bool IsOnlineActive() const override { return true; }
    bool IsTitleButton() const override { return true; }

private:
    data::Features& features;
    data::Online* before;
};

// The server answers every list with that many hands. In the online ones the user sits third.
inline void ScriptFullLists(TestServer& server, int count, const std::string& name = "<b>名人</b>") {
    wire::PaifuPicUpJson picked;
    wire::PaifuJson online{.error = {}, .userId = 7};
    for (int i = 0; i < count; i++) {
        table::ReproductionKyokuData hand;
        hand.SetStringFormat(guide::TutorialReproductionData[0]);
        hand.userIcon = {3, 8, 1, 20};
        hand.ba = rules::Fan(i % 2);
        hand.kyoku = 1 + i % 4;
        hand.honba = i % 3 == 1 ? 12 : 0;
        hand.playerPoint = {i % 2 ? 125300 : 18400, 31000, i % 3 ? 24000 : 132000, -1200};
        const std::string time = data::ToText(data::ToDateTime(server.Now() - std::chrono::minutes(i * i * 47 + 3)));
        const std::string data = hand.GetStringFormat(true);
        picked.paifuPicUpList.push_back({i + 1, "3.0.0", rules::ManganTypeString[7 - i % 7], 5, data, "1", name, time});
        online.paifuDto.push_back({i + 1, "1^0,2^0,7^0,4^0", name + "$すずめ$わたし$嵐", "", data, time});
    }
    server.Script(api::TVPicup::GetPaifuPicUp, picked);
    server.Script(api::Online::GetPaifu, online);
}
