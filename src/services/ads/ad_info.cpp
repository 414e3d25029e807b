#include "services/ads/ad_info.h"

#include <algorithm>

#include "data/reading.h"

namespace services {

bool Chance(int percent, engine::Random& random) { return percent >= 100 || random.Range(0.f, 100.f) < float(percent); }

std::optional<std::vector<AdInfoContent>> AdInfoContent::GetContent(std::string_view data) {
    std::vector<AdInfoContent> list;
    for (data::Pieces entries(data, ","); const auto entry = entries.Next();) {
        const auto parts = data::Split(*entry, "_", 2);
        AdInfoContent content{};
        if (parts.size() != 2 || !data::Read(parts[0], content.index) || !data::Read(parts[1], content.percent))
            return {};
        list.push_back(content);
    }
    return list;
}

std::vector<AdInfoContent> AdInfo::SetContent(std::string_view adFormat, int adStartIndex, int adStartPercent) {
    if (auto written = AdInfoContent::GetContent(adFormat)) return *written;
    if (adStartIndex == ShukyokuIndex) return {{ShukyokuIndex, adStartPercent}};
    std::vector<AdInfoContent> list;
    // No hand has a lower index, and the number comes from outside.
    for (int index = std::max(adStartIndex, ShukyokuIndex); index <= MaxIndex; index++)
        list.push_back({index, adStartPercent});
    return list;
}

void AdInfo::Init() {
    if (std::exchange(init, true)) return;
    normalContentList = SetContent(stored.formatNormal.Get(), stored.startIndex, stored.startPercent);
    onlineContentList = SetContent(stored.formatOnline.Get(), stored.startIndexOnline, stored.startPercentOnline);
}

const AdInfoContent* AdInfo::Find(bool online, int index, bool atEnd) {
    Init();
    for (const AdInfoContent& entry : online ? onlineContentList : normalContentList)
        if (entry.percent > 0 && (entry.index == index || (atEnd && entry.index == ShukyokuIndex))) return &entry;
    return nullptr;
}

bool AdInfo::MayFollow(bool online, int index, bool lastHand) { return Find(online, index, lastHand) != nullptr; }

bool AdInfo::Follows(bool online, int index, bool shukyoku, engine::Random& random) {
    const AdInfoContent* entry = Find(online, index, shukyoku);
    return entry && Chance(entry->percent, random);
}

}  // namespace services
