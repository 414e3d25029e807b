#pragma once

#include <string>

#include "engine/layout.h"
#include "engine/signal.h"

namespace ui {
class ItemControllerLimited;
}

namespace online {

// Number and month of a season, in mark-up. Empty before the league's first and after the year 2050.
std::string SeasonCaption(int eventID, int firstEventID);

// The seasons that are over, newest first.
class SeasonList : public engine::Column {
public:
    SeasonList();
    SeasonList(const SeasonList&) = delete;

    void Create(int currentEventID, int firstEventID);
    engine::Subject<int> chosen;

protected:
    void OnHidden() override;

private:
    engine::Point& LeftAt() const;
    ui::ItemControllerLimited* list;
    engine::Object* none;
    int first = 0, newest = 0;
};

}  // namespace online
