#include "app/title/resume_offer.h"

#include "data/store.h"
#include "rules/names.h"
#include "table/flow/match_runner.h"
#include "table/record/match_state.h"
#include "ui/dialog.h"

namespace app {
namespace {

using namespace engine;
using data::Saved;
namespace theme = ui::theme;

constexpr const char* notGetsureiNonRestart =
    "保存していた対局データは削除され、\n再開することができなくなります。\nよろしいですか？";
constexpr const char* getsureiNonRestart =
    "保存していた対局データは削除され、\n再開することができなくなります。\n"
    "また、月例会を途中離脱すると\n順位は四位として記録されます。\nよろしいですか？";

void AddGivingUp(ui::Dialog& dialog, const char* warning, Actor& owner, std::function<void()> giveUp) {
    Column& box = dialog.Content().Add<Column>(theme::well);
    box.Add<Text>(theme::small.In(theme::loss).Bold(), "再開しない場合");
    box.Add<Text>(theme::body, warning);
    dialog.AddCloseSign();
    ui::TakeNoTouchUntilRead(dialog.AddButton("再開しない", theme::win, owner, std::move(giveUp)));
}

// In one step for the disk.
void Move(Saved<std::string>& from, Saved<std::string>& to) {
    to.Set(from, data::Commit::Frame);
    from = "";
}

}  // namespace

std::optional<SavedMatch> InterruptedMatch(data::Store& store) {
    const std::string save = store.saveData.restartHalfwayData;
    table::MatchState match;
    if (!table::Resume(match, store, save, table::Season::Any).empty()) return {};
    std::string text = match.GetsureiKaiMode() ? "月例会" : "通常対局";
    text += match.TofuMode() ? " 東風戦 " : " 半荘戦 ";
    text += rules::GetKyokuName(match.ba, match.kyoku, match.honba);
    text += " 現状" + rules::GetKansuji(table::GetPaifuUserRank(match.reproduction, 0) + 1) + "位";
    return SavedMatch{text, match.GetsureiKaiMode(), match.TofuMode(), match.IsSanmaMode(),
                      table::RestartHalfwayData::Create(save)->getsureikaiEventId};
}

void SortSavedMatches(data::Store& store) {
    Saved<std::string>& interrupted = store.saveData.restartHalfwayData;
    if (!InterruptedMatch(store)) Move(store.saveData.tournamentGameAside, interrupted);
    if (!InterruptedMatch(store)) interrupted = "";
}

void SetAsideTournamentGame(data::Store& store) {
    Move(store.saveData.restartHalfwayData, store.saveData.tournamentGameAside);
}

void OfferToResume(Actor& owner, const SavedMatch& match, std::function<void()> resume, std::function<void()> giveUp,
                   std::function<void()> later) {
    ui::Dialog& dialog = ui::OpenDialog(owner, "再開する対局");
    dialog.Content().Add<Text>(theme::strong.In(theme::gold), match.description);
    AddGivingUp(dialog, match.getsureiMode ? getsureiNonRestart : notGetsureiNonRestart, owner, std::move(giveUp));
    if (later) dialog.AddButton("あとで", theme::button, owner, std::move(later));
    dialog.AddButton("再開する", theme::primary, owner, std::move(resume));
}

void TellTournamentUnknown(Actor& owner, std::function<void()> giveUp) {
    ui::Dialog& dialog = ui::OpenMessage(owner, "中断した月例会があります", "通信に失敗したため、今は再開できません。");
    AddGivingUp(dialog, getsureiNonRestart, owner, std::move(giveUp));
    dialog.AddButton("あとで", theme::button);
}

void TellTournamentOver(Actor& owner) {
    ui::TempDialog::Open(owner, "月例会は終了しました", "中断していた月例会の対局は再開できないため、\n削除しました。");
}

}  // namespace app
