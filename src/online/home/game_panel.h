#pragma once

#include <optional>

#include "data/match_kind.h"
#include "engine/widgets.h"
#include "online/season.h"

namespace ui {
class Badge;
}

namespace online {

class Home;
class HomePlugs;

// One game type on the home: where the player stands in it, what a match costs, and the button that starts one.
class GamePanel : public engine::Stack {
public:
    GamePanel(Home& of, data::GameType type);
    GamePanel(const GamePanel&) = delete;

    void Show(const Season& season);  // in every frame
    int NowBetIndex() const { return nowBetIndex; }
    void RankingNoticeSeen();

    engine::Subject<> play;

private:
    void AddPicture();
    void AddStanding(engine::Row& line);
    void AddRankings(engine::Row& line);
    void AddStart(engine::Row& line);
    void MagnificationRateChange();

    void ShowStanding(const Season& season);
    void ShowRankings(const wire::OnlineJsonData& data);
    void ShowBonuses();
    void ShowMultiplier(const Season& season);
    void ShowCost(const Season& season);

    Home& home;
    HomePlugs& plugs;
    data::GameType gameType;
    int nowBetIndex = 0;

    engine::Text *durationRemainingText, *rateText, *maxTensuText, *pickUpTypeText, *startLabel, *costText;
    engine::Text *magnificationRateText, *magnificationRestTimeText, *vipRPRateUpText;
    engine::Image *gradeImage, *takuImage, *costSign, *vipSign;
    engine::Button *pickUp, *magnificationRoot, *start;
    engine::Object* rankingNoticeIcon;
    ui::Badge* onlineFreeTicketBonus;
    std::optional<std::tuple<int, int, int>> standingShown;  // games, grade, room
};

}  // namespace online
