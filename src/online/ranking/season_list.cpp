#include "online/ranking/season_list.h"

#include <fmt/format.h>

#include "ui/buttons.h"
#include "ui/labels.h"
#include "ui/lists.h"
#include "ui/pages.h"
#include "ui/theme.h"

namespace online {

using namespace engine;
namespace theme = ui::theme;

namespace {

constexpr int LastEventID = 402;

struct SeasonNode : Button {
    SeasonNode() : Button(theme::rowButton) {
        Attach<ui::ClickSound>();
        Row& face = Add<Row>(theme::inRow);
        text = &face.Add<Text>(Grow(), theme::strong.Left().OneLine().MarkedUp());
        face.Add<Image>(Square(theme::signSmall), "signs/next", theme::faint);
        clicked.Subscribe(*this, [this] { select(); });
    }
    SeasonNode(const SeasonNode&) = delete;

    Text* text;
    std::function<void()> select;
};

}  // namespace

// Season 0 is June 2017.
std::string SeasonCaption(int eventID, int firstEventID) {
    if (eventID < firstEventID || eventID > LastEventID) return "";
    return fmt::format("<color=#a9c580>第{}回</color> {}年{}月", eventID - firstEventID + 1, 2017 + (eventID + 5) / 12,
                       (eventID + 5) % 12 + 1);
}

SeasonList::SeasonList() {
    list = &ui::AddList<SeasonNode>(*this, 50, theme::tight, [this](int index, SeasonNode& node) {
        const int eventID = newest - index;
        node.name = "season" + std::to_string(eventID);
        node.text->text = SeasonCaption(eventID, first);
        node.select = [this, eventID] { chosen.Send(eventID); };
    });
    list->columns = {2, 3};
    none = &Add<ui::EmptyState>("trophy", "過去の開催はまだありません");
}

void SeasonList::Create(int currentEventID, int firstEventID) {
    first = firstEventID;
    newest = std::clamp(currentEventID, first, LastEventID + 1) - 1;
    list->GetObject().SetActive(newest >= first);
    none->SetActive(newest < first);
    list->SetMax(newest - first + 1);
    list->GetObject().Get<ScrollView>()->ScrollTo(LeftAt());
}

// Each league has a first season of its own.
Point& SeasonList::LeftAt() const { return ui::LeftAt(*this, "seasons" + std::to_string(first)); }
void SeasonList::OnHidden() { LeftAt() = list->GetObject().Get<ScrollView>()->Position(); }

}  // namespace online
