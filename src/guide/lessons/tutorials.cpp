#include "guide/lessons/tutorials.h"

#include "guide/lessons/lessons.h"
#include "net/player.h"
#include "net/post.h"
#include "table/view/current_match.h"
#include "ui/main_manager.h"
#include "ui/scenes.h"

namespace guide {

void Tutorials::TutorialStart(int id, bool fromSettings) {
    callSettingMode = fromSettings;
    if (SetUpMatch(id)) ui::GoTo(*this, ui::SceneName::Game);
}

bool Tutorials::SetUpMatch(int id) {
    table::ReproductionKyokuData record;
    if (const int error = record.SetStringFormat(TutorialReproductionData.at(std::size_t(id)))) {
        engine::LogError("チュートリアル 読み込めなかったよ・・\nerrorNum = " + std::to_string(error));
        return false;
    }
    tutorialID = id;
    data::Store& store = ui::StoreOf(*this);
    store.saveData.SetAiIconSave(record.PlayerCount(), GetStage().random);  // the record names no faces
    record.userIcon = {store.saveData.UserIcon()};
    for (int seat = 1; seat < record.PlayerCount(); seat++)
        record.userIcon.push_back(store.saveData.GetAiIconSave(seat));
    GetStage().Shared<table::CurrentMatch>().state.InitializeTutorialMode(store, record);
    return true;
}

void Tutorials::UpdateTutorialProgress(int progress) {
    net::Tell(GetStage(), api::User::UpdateTutorialProgress,
              {{"generateId", net::PlayerId(*this)}, {"progress", progress}});
}

void Tutorials::SkipTutorialProgress() { UpdateTutorialProgress(LessonCount); }

}  // namespace guide
