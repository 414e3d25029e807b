#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "data/save_data.h"
#include "engine/random.h"

namespace services {

// The chance of an interstitial after the hand with this round index: East 1 is 1, South 1 is 5.
struct AdInfoContent {
    int index, percent;
    bool operator==(const AdInfoContent&) const = default;

    // Of a text such as "4_100,8_40,-1_100". None if any entry is wrong.
    static std::optional<std::vector<AdInfoContent>> GetContent(std::string_view data);
};

// After which hands of an east-only match, or of a half game, an interstitial may come.
class AdInfo {
public:
    static constexpr int MaxIndex = 16;
    static constexpr int ShukyokuIndex = -1;  // stands for the end of the match

    // What the server stores after the first question counts from the next start on.
    explicit AdInfo(const data::AdSchedule& schedule) : stored(schedule) {}

    int AdBannerPercentOnline() const { return stored.bannerPercentOnline; }
    bool MayFollow(bool online, int index, bool lastHand);
    bool Follows(bool online, int index, bool shukyoku, engine::Random& random);

    static std::vector<AdInfoContent> SetContent(std::string_view adFormat, int adStartIndex, int adStartPercent);

private:
    void Init();
    const AdInfoContent* Find(bool online, int index, bool atEnd);

    const data::AdSchedule& stored;
    bool init = false;
    std::vector<AdInfoContent> normalContentList, onlineContentList;
};

bool Chance(int percent, engine::Random& random);

}  // namespace services
