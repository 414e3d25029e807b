#include "app/title/title_menu.h"

#include <fmt/format.h>

#include "app/title/title_picture.h"
#include "data/number_text.h"
#include "net/balances.h"
#include "ui/buttons.h"
#include "ui/labels.h"
#include "ui/main_manager.h"
#include "ui/theme.h"

namespace app {
namespace {

using namespace engine;
using ui::Title;
namespace theme = ui::theme;

// Where a button stands, and so how much it says.
enum Group { Opponents, Dock, Corner, Gift };

struct EntryRow {
    Title::Entry entry;
    Group group;
    const char *name, *label, *sign;
};
constexpr EntryRow places[] = {
    {Title::Online, Opponents, "online", "オンライン", "online"},
    {Title::Tournament, Opponents, "tournament", "月例会", "trophy"},
    {Title::Replays, Dock, "replays", "牌譜", "tv"},
    {Title::Records, Dock, "records", "戦績", "chart"},
    {Title::Diary, Dock, "diary", "日記", "book"},
    {Title::Shop, Dock, "shop", "ショップ", "shop"},
    {Title::Settings, Dock, "settings", "設定", "settings"},
    {Title::Debug, Corner, "debug", "", "tool"},
    {Title::Help, Corner, "help", "", "help"},
    {Title::Quit, Corner, "quit", "", "power"},
    {Title::FreeVideo, Gift, "freeVideo", "無料", "gift"},
};

constexpr ByLayout<Sizing> menuSize{Width(396).LeastHeight(344), Width(360)};
constexpr float PlayHeight = 76, ResumeHeight = 56, EntryHeight = 62, DockWidth = 84, Sign = 24;

// The parts of a button that follow its look.
struct Face {
    Button& button;
    Image& sign;
    Text* note = nullptr;
};

Face AddFace(Object& group, const EntryRow& place) {
    const auto addSign = [](Object& to) -> Image& { return to.Add<Image>(Square(Sign), "", theme::gold); };
    if (place.group == Corner) {
        Button& button = ui::AddButton(group, Square(theme::touch), theme::signButton);
        return {button, button.Add<Column>(0, Align::Centre).Add<Image>(Square(theme::sign), "", theme::ivory)};
    }
    if (place.group == Dock) {
        Button& button = ui::AddButton(group, Grow().MostWidth(DockWidth).Height(EntryHeight), theme::signButton);
        Column& face = button.Add<Column>(theme::tight, Align::Centre);
        Image& sign = addSign(face);
        face.Add<Text>(theme::small.In(theme::ivory).OneLine(), place.label);
        return {button, sign};
    }
    Button& button = place.group == Gift ? ui::AddButton(group, Height(theme::touch), theme::signButton)
                                         : ui::AddButton(group, Grow().Height(EntryHeight), theme::button);
    Column& all = button.Add<Column>(StackStyle(0, Padding::Sides(theme::gap)), Align::Centre);
    Row& line = all.Add<Row>(theme::gap, Align::Centre);
    Image& sign = addSign(line);
    line.Add<Text>((place.group == Gift ? theme::small.In(theme::ivory) : theme::onButton).OneLine(), place.label);
    return {button, sign,
            &(place.group == Gift ? static_cast<Object&>(line) : all).Add<Text>(theme::small.In(theme::gold).Cut())};
}

void AddEntry(Object& group, const EntryRow& place, TitleMenu::Entry& entry) {
    const auto [button, sign, note] = AddFace(group, place);
    button.name = place.name;
    if (place.entry == Title::Quit) button.Attach<ui::BackKey>();
    button.clicked.Subscribe(button, [&entry] {
        if (entry.pressed) entry.pressed();
    });
    Title::Look& look = entry.look;
    look.shown.Subscribe(button, [&button, &group](bool shown) {
        button.SetActive(shown);
        group.SetActive(std::ranges::any_of(group.Children(), &Object::IsSwitchedOn));
    });
    look.locked.Subscribe(button, [&button, &sign, &place](bool locked) {
        button.alpha = locked ? 0.55f : 1;
        sign.sprite = std::string("signs/") + (locked ? "lock" : place.sign);
    });
    look.attention.Subscribe(button, [&mark = ui::AddAttentionMark(button)](bool on) { mark.SetActive(on); });
    if (note)
        look.note.Subscribe(button, [note](const std::string& text) {
            note->text = text;
            note->SetActive(!text.empty());
        });
}

// Coins and tickets, as far as the server has told of them.
class Counts : public Row {
public:
    explicit Counts(const bool& ofTournament)
        : Row(theme::tight), ticketsKnown(ofTournament), coin(AddCount("coin")), tickets(AddCount("ticket")) {}
    Counts(const Counts&) = delete;

protected:
    void OnCreated() override { UpdateData(); }
    void OnFrame() override { UpdateData(); }

private:
    Text& AddCount(const char* sign) {
        Row& chip = Add<Row>(StackStyle(theme::tight, Padding::Sides(theme::gap, theme::tight), theme::plate));
        chip.name = sign;
        chip.Add<Image>(Square(theme::wide), std::string("signs/") + sign, theme::gold);
        return chip.Add<Text>(theme::small.In(theme::ivory).Bold().OneLine());
    }
    void UpdateData() {
        using enum wire::RewardType;
        const net::Balances& balances = net::BalancesOf(*this);
        const auto coins = balances.Get(Coin), tofu = balances.Get(Ticket), hanchan = balances.Get(HanchanTicket);
        coin.Parent()->SetActive(coins.has_value());
        coin.text = data::Grouped(coins.value_or(0));
        tickets.Parent()->SetActive(ticketsKnown && tofu && hanchan);
        tickets.text = fmt::format("東風 {}  半荘 {}", tofu.value_or(0), hanchan.value_or(0));
    }
    const bool& ticketsKnown;
    Text &coin, &tickets;
};

Button& AddLarge(Object& to, const char* name, const char* label, float height) {
    Button& button = ui::AddButton(to, Height(height), theme::primary, label);
    button.name = name;
    button.style.label.size = height / 3;
    AddGleam(button);
    return button;
}

}  // namespace

TitleMenu::TitleMenu() : Column(StackStyle(0, {theme::roomy, theme::gap, theme::roomy, theme::wide})) {
    Row& top = Add<Row>(theme::gap);
    top.Add<Counts>(Grow(), ticketsKnown);
    Row& corner = top.Add<Row>(theme::tight);

    // The picture has the one half, the menu the other.
    Flow& halves = Add<Flow>(Grow());
    Row& gift = halves.Add<Column>(Grow(), 0, Align::Start, Align::Start).Add<Row>();
    Column& side = halves.Add<Column>(menuSize, StackStyle(theme::roomy, Padding::Sides(theme::roomy)), Align::Centre);
    AddPlayButtons(side);
    Row& opponents = side.Add<Row>(theme::gap);
    Row& dock = side.Add<Row>(theme::tight, Align::Centre);

    Object* const groups[] = {&opponents, &dock, &corner, &gift};
    for (const EntryRow& place : places) AddEntry(*groups[place.group], place, entries[place.entry]);
}

void TitleMenu::AddPlayButtons(Object& side) {
    Button& start = AddLarge(side, "play", "対局する", PlayHeight);
    start.clicked.Subscribe(*this, [this] { play.Send(); });
    fresh = &start;

    interrupted = &side.Add<Column>(theme::well.On(theme::plate));
    interrupted->Add<Text>(theme::small, "再開する対局");
    restartHalfwayInfo = &interrupted->Add<Text>(theme::strong.OneLine());
    AddLarge(*interrupted, "resume", "再開する", ResumeHeight).clicked.Subscribe(*this, [this] { resume.Send(); });
    Button& anew = ui::AddButton(*interrupted, theme::signButton, "新しく対局する");
    anew.clicked.Subscribe(*this, [this] { play.Send(); });
}

void TitleMenu::ShowInterrupted(std::string_view match) {
    restartHalfwayInfo->text = match;
    interrupted->SetActive(!match.empty());
    fresh->SetActive(match.empty());
}

}  // namespace app
