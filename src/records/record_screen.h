#pragma once

#include <array>

#include "ui/screen.h"

namespace ui {
class SnapScrollRect;
}

namespace records {

// The statistics: five tabs of three pages each, or in their place the graph of the last matches.
class RecordScreen : public ui::Screen {
public:
    RecordScreen();

protected:
    void OnCreated() override;

private:
    struct Tab {
        engine::Object* view = nullptr;  // built at the first visit; online, once the server has answered
        ui::SnapScrollRect* pages = nullptr;
    };
    static constexpr int TabCount = 5;

    void Choose(int newTab);
    engine::Routine SetOnlineTab(int newTab);
    void Build(int newTab);
    void TabChenge(int newTab);
    void PageChenge();
    void ShowTitle();
    void OpenDeleteDialog();
    void AllSaveDataDelete();
    void ShowGraph(bool shown);

    engine::Column* statistics;
    ui::ChoiceBar* tabButton;
    engine::Button* graphButton;
    engine::Object* graph = nullptr;
    std::array<Tab, TabCount> tabs;
    int tab = 0;
};

}  // namespace records
