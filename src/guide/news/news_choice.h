#pragma once

#include <span>
#include <string_view>

#include "data/saved.h"
#include "data/scene_name.h"
#include "wire/notices.h"

namespace guide {

enum class NewsType { Title, OnlineHome, GetsureiKaiHome };  // the screen that an item is meant for

// The one item that this scene shows now, or null.
const wire::MstNewsDto* ChooseNews(std::span<const wire::MstNewsDto> news, data::SceneName scene,
                                   std::string_view version, const data::SavedMarks& seen);

}  // namespace guide
