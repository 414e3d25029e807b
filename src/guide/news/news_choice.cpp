#include "guide/news/news_choice.h"

#include <optional>

#include "engine/version.h"

namespace guide {

static std::optional<NewsType> TypeOf(data::SceneName scene) {
    switch (scene) {
        case data::SceneName::Title: return NewsType::Title;
        case data::SceneName::OnlineHome: return NewsType::OnlineHome;
        case data::SceneName::GetsureiKai: return NewsType::GetsureiKaiHome;
        default: return {};
    }
}

// A bound that can't be read excludes nobody.
static bool Fits(const wire::MstNewsDto& item, std::string_view version) {
    return (item.min_ver.empty() || engine::CompareVersion(version, item.min_ver) != -1) &&
           (item.max_ver.empty() || engine::CompareVersion(version, item.max_ver) != 1);
}

const wire::MstNewsDto* ChooseNews(std::span<const wire::MstNewsDto> news, data::SceneName scene,
                                   std::string_view version, const data::SavedMarks& seen) {
    const wire::MstNewsDto* first = nullptr;
    for (const wire::MstNewsDto& item : news) {
        if (item.active <= 0 || NewsType(item.type) != TypeOf(scene) || seen.Has(item.id)) continue;
        if (item.title.empty() || item.text.empty() || !Fits(item, version)) continue;
        if (!first || item.sort < first->sort) first = &item;
    }
    return first;
}

}  // namespace guide
