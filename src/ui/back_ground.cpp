#include "ui/back_ground.h"

#include "engine/stage.h"
#include "ui/main_manager.h"
#include "ui/sprite_manager.h"

namespace ui {

void BackGround::Choose() {
    const std::string chosen = SpriteManager::GetBackGroundSprite(SaveDataOf(*this).gameBackGround, GetStage().IsPortrait());
    if (!chosen.empty()) sprite = chosen;
}

}  // namespace ui
