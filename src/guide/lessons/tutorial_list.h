#pragma once

#include <functional>

namespace engine {
class Actor;
class Stage;
}  // namespace engine
namespace ui {
class Dialog;
}

// The two ways into the lessons.
namespace guide {

// All lessons, each marked as new or as seen. For the scene of the settings: a lesson leads back there.
ui::Dialog& OpenTutorialList(engine::Actor& by);

// What a new player is asked at the first visit of the title.
ui::Dialog& OpenTutorialRecommend(engine::Actor& by, std::function<void()> start, std::function<void()> skip);

// Joins the table, the title and the settings.
void PlugLessons(engine::Stage& stage);

}  // namespace guide
