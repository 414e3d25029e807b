#pragma once

#include "records/diary_list.h"
#include "ui/screen.h"

namespace ui {
class ItemControllerLimited;
}

namespace records {

// The diary, by category and date, and its backup.
class DiaryScreen : public ui::Screen {
public:
    DiaryScreen();

protected:
    void OnCreated() override;

private:
    void AddCategoryButtons(engine::Object& parent);
    engine::Routine Load();
    void ShowDirection();
    void Sort(const DiaryList& records);
    void Filter();
    void SortDatetimeRevers();
    void OpenBackupDialog();
    engine::Routine Backup();
    void OpenDebugDialog();
    data::DiaryData& Diary() const;

    engine::Button* sortButton;
    ui::ItemControllerLimited* list;
    engine::Object* noData;
    DiaryList sorted, shown;
};

}  // namespace records
