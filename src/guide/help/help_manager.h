#pragma once

#include <vector>

#include "guide/help/help_pages.h"
#include "guide/help/yaku_list.h"
#include "ui/dialog.h"

namespace guide {

enum class HelpContentType { help, yakuInfo };

// How to play, and the yaku: each a list of entries that open as pages.
class HelpManager : public ui::Dialog {
public:
    explicit HelpManager(HelpContentType type);

    void OpenInner(int index);
    void CloseInnerHelp();
    void HelpPageChenge(int plus);  // from the last page to the first, and back

protected:
    void OnCreated() override;
    void OnHidden() override { LeftAt() = View().Position(); }

private:
    engine::Point& LeftAt() const;  // the list of this content, also in an earlier help
    void AddPageButtons();
    void ChengeContentType(HelpContentType type);
    void ListHelp();
    void ListYaku();
    engine::Button& AddEntry(engine::Object& list, std::string_view entryName, int index);
    void ShowPage(bool shown);
    int PageCount() const;

    const std::vector<HelpPage> helpPages = HelpPages();
    const std::vector<HelpYakuModel> helpYakuModelList = LoadHelpYakuModel();
    HelpContentType helpContentType;
    int nowPage = 0;
    engine::ScrollView* page;
    engine::Row* pageButtons;
    engine::Text* counter;
};

// Over the running scene.
HelpManager& OpenTypeHelp(const engine::Actor& by);
HelpManager& OpenTypeYaku(const engine::Actor& by);

}  // namespace guide
