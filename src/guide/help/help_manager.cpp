#include "guide/help/help_manager.h"

#include <set>

#include "engine/stage.h"
#include "guide/help/help_figure.h"
#include "guide/help/terms.h"
#include "guide/prose.h"
#include "ui/choice_bar.h"
#include "ui/labels.h"
#include "ui/orientation.h"
#include "ui/pages.h"
#include "ui/scroll_area.h"

namespace guide {
namespace {

using namespace engine;
namespace theme = ui::theme;

constexpr float FigureWidth = 390;  // beside its text as wide as below it
constexpr float TermWidth = 52;

void WritePage(Stack& into, const HelpPage& page) {
    into.Add<Text>(theme::heading.In(theme::gold), page.title);
    for (const HelpSection& section : page.sections) {
        ui::AddDivider(into);
        Flow& both = into.Add<Flow>(theme::roomy);
        Column& words = both.Add<Column>(Grow(), theme::tight);
        words.Add<Text>(theme::strong.Left(), section.heading);
        AddProse(words, section.text);
        if (!section.figure.empty())
            both.Add<HelpFigure>(ByLayout(Sizing(), Width(FigureWidth).Aligned(Align::Centre)), section.figure);
    }
}

void WriteTerms(Stack& into, std::string_view text) {
    std::vector<Term> terms = TermsIn(text);
    terms.insert(terms.end(), {{"面前", "鳴いていないときの翻数"}, {"副露等", "鳴いたときの翻数。「-」は成立しない"}});
    Grid& list = into.Add<Grid>(ByLayout(1, 2), theme::well);
    for (const Term& term : terms) {
        Row& line = list.Add<Row>(theme::gap);
        line.Add<Text>(Width(TermWidth), theme::small.In(theme::gold).Bold().Left(), term.word);
        line.Add<Text>(Grow(), theme::small.Left(), term.meaning);
    }
}

void WritePage(Stack& into, const HelpYakuModel& yaku) {
    Flow& head = into.Add<Flow>(theme::roomy, Align::Start, Align::Centre);
    Column& names = head.Add<Column>(ByLayout(Sizing(), Grow()), StackStyle(), Align::Start, Align::Centre);
    names.across.landscape = Align::Start;
    names.Add<Text>(theme::title, yaku.kanjiName);
    names.Add<Text>(theme::body.In(theme::soft), yaku.katakanaName);
    Row& han = head.Add<Row>(theme::gap);
    han.Add<Row>(theme::listRow).Add<Text>(theme::strong, "面前:" + yaku.menzenInfo);
    han.Add<Row>(theme::listRow)
        .Add<Text>(theme::strong.In(yaku.furoInfo == "-" ? theme::soft : theme::ivory), "副露等:" + yaku.furoInfo);
    into.Add<HelpFigure>(yaku.helpHaiModelList);
    AddProse(into, yaku.des);
    WriteTerms(into, yaku.des);
}

std::string GroupOf(const HelpYakuModel& yaku) {
    return yaku.des.starts_with("ローカル役") ? "ローカル役" : yaku.menzenInfo;
}

}  // namespace

HelpManager::HelpManager(HelpContentType type) : Dialog("", Full), helpContentType(type) {
    Attach<ui::BannerNeighbour>(ui::BannerNeighbour::NeedsWidth);
    Title().SetActive(false);
    TitleLine().style.gap = theme::gap;
    auto& tabs = TitleLine().Add<ui::ChoiceBar>(Grow(), std::vector<std::string>{"遊び方", "役一覧"});
    AddCloseSign();
    page = &Frame().Add<ui::ScrollArea>(Grow(), Content().style);
    AddPageButtons();
    tabs.Choose(int(type));
    tabs.changed.Subscribe(*this, [this](int chosen) {
        LeftAt() = View().Position();
        ChengeContentType(HelpContentType(chosen));
    });
}

void HelpManager::OnCreated() {
    Dialog::OnCreated();
    ChengeContentType(helpContentType);
}

Point& HelpManager::LeftAt() const {
    return ui::LeftAt(*this, helpContentType == HelpContentType::help ? "help" : "yaku");
}

void HelpManager::AddPageButtons() {
    pageButtons = &Buttons();
    Button& back = ui::AddButton(*pageButtons, theme::button, "一覧へ");
    back.Attach<ui::BackKey>();
    back.clicked.Subscribe(*this, [this] { CloseInnerHelp(); });
    pageButtons->Add(Grow());
    const auto addTurn = [this](const char* turn, const char* sign, int plus) {
        Button& button = ui::AddSignButton(*pageButtons, sign);
        button.name = turn;
        button.clicked.Subscribe(*this, [this, plus] { HelpPageChenge(plus); });
    };
    addTurn("previousPage", "back", -1);
    counter = &pageButtons->Add<Text>(Width(1.5f * theme::touch), theme::strong);
    addTurn("nextPage", "next", 1);
}

void HelpManager::ChengeContentType(HelpContentType type) {
    helpContentType = type;
    Content().DestroyChildren();
    if (type == HelpContentType::help)
        ListHelp();
    else
        ListYaku();
    CloseInnerHelp();
    View().ScrollTo(LeftAt());
}

Button& HelpManager::AddEntry(Object& list, std::string_view entryName, int index) {
    Button& entry = ui::AddButton(list, LeastHeight(theme::touch + theme::tight), theme::rowButton);
    entry.name = entryName;
    entry.clicked.Subscribe(*this, [this, index] { OpenInner(index); });
    return entry;
}

void HelpManager::ListHelp() {
    Grid& list = Content().Add<Grid>(ByLayout(1, 2), theme::gap);
    for (int index = 0; const HelpPage& each : helpPages) {
        Row& line = AddEntry(list, each.title, index++).Add<Row>(theme::inRow);
        line.style.gap = theme::roomy;
        line.Add<Text>(Width(theme::margin), theme::number.In(theme::gold), std::to_string(index));
        line.Add<Text>(Grow(), theme::strong.Left(), each.title);
        line.Add<Image>(Square(theme::signSmall), "signs/next", theme::soft);
    }
}

void HelpManager::ListYaku() {
    Grid& list = Content().Add<Grid>(ByLayout(2, 3), theme::gap);
    std::set<std::string> groups;
    std::string group;
    for (int index = 0; const HelpYakuModel& yaku : helpYakuModelList) {
        if (std::exchange(group, GroupOf(yaku)) != group)
            ui::AddHeading(list, groups.insert(group).second ? group : "その他");
        Column& lines = AddEntry(list, yaku.kanjiName, index++).Add<Column>(StackStyle(), Align::Centre);
        lines.Add<Text>(theme::strong.OneLine(), yaku.kanjiName);
        lines.Add<Text>(theme::small.OneLine(), yaku.katakanaName);
    }
}

int HelpManager::PageCount() const {
    return int(helpContentType == HelpContentType::help ? helpPages.size() : helpYakuModelList.size());
}

void HelpManager::OpenInner(int index) {
    nowPage = index;
    page->Content().DestroyChildren();
    page->Stop();
    page->ScrollTo({});
    if (helpContentType == HelpContentType::help)
        WritePage(page->Content(), helpPages.at(std::size_t(index)));
    else
        WritePage(page->Content(), helpYakuModelList.at(std::size_t(index)));
    counter->text = std::to_string(index + 1) + "/" + std::to_string(PageCount());
    ShowPage(true);
}

void HelpManager::CloseInnerHelp() { ShowPage(false); }

void HelpManager::HelpPageChenge(int plus) { OpenInner((nowPage + plus + PageCount()) % PageCount()); }

void HelpManager::ShowPage(bool shown) {
    View().SetActive(!shown);
    page->SetActive(shown);
    pageButtons->SetActive(shown);
}

HelpManager& OpenTypeHelp(const Actor& by) { return by.GetStage().Scene().Add<HelpManager>(HelpContentType::help); }
HelpManager& OpenTypeYaku(const Actor& by) { return by.GetStage().Scene().Add<HelpManager>(HelpContentType::yakuInfo); }

}  // namespace guide
