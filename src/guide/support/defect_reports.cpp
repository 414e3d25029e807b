#include "guide/support/defect_reports.h"

#include "engine/version.h"
#include "guide/support/message_field.h"
#include "net/general.h"
#include "net/player.h"
#include "net/post.h"
#include "table/seat/player.h"
#include "table/view/current_match.h"
#include "table/view/game.h"
#include "ui/dialog.h"
#include "ui/load_effect.h"
#include "ui/main_manager.h"

namespace guide {

using namespace engine;
namespace theme = ui::theme;

static constexpr const char* title = "不具合報告";

void DefectReports::Send(std::string_view description, std::string_view dataTex, std::function<void(bool)> result) {
    net::Post(GetStage(), api::History::InsertDefectReport,
              {{"generateId", net::PlayerId(*this)},
               {"ver", programVersion},
               {"description", description},
               {"data", dataTex}},
              [result = std::move(result)](const auto& reply) {
                  LogDebug(reply ? "success" : "failure");
                  if (result) result(reply.has_value());
              });
}

void DefectReports::Join(table::Game& game) {
    const table::Way report{"defectReport", title, theme::link, [this, &game] { OpenForm(game); }, true, true};
    game.Events().handEndWays.Subscribe(game, [this, &game, report](const table::HandResult&, table::Ways& ways) {
        const table::MatchState& match = game.Match();
        if (match.TutorialMode() || match.OnlineMode() || match.IsOnlineTab()) return;
        if (GetStage().Shared<net::General>().Get().DefectReportButtonActive) ways.insert(ways.begin(), report);
    });
    game.Events().handStarts.Subscribe(game, [this](const auto&) { unsent.clear(); });
    game.Events().settlementWays.Subscribe(game, [&game, report](table::Ways& ways) {
        if (game.Match().OnlineMode()) ways.insert(ways.begin(), report);
    });
}

void DefectReports::OpenForm(table::Game& game) {
    ui::Dialog& dialog = ui::OpenDialog(game, title);
    Column& form = dialog.Content().Add<Column>(theme::gap);
    InputField& description = AddMessageField(form, "起きたこと", "例：３巡目の三索でロンできなかった");
    description.SetText(unsent);  // the form may be closed for a look at what it covers
    description.changed.Subscribe(game, [this](const std::string& text) { unsent = text; });
    form.Add<Text>(theme::small.Left(), "対局の記録と設定も一緒に送ります。返信は行っておりません。");
    dialog.AddCloseButton("キャンセル");
    dialog.AddFormButton("送信", theme::primary).clicked.Subscribe(game, [this, &game, &dialog, &description] {
        dialog.Start(SendForm(dialog, description.GetText(), Diagnose(game)));
    });
}

Routine DefectReports::SendForm(ui::Dialog& dialog, std::string description, std::string dataTex) {
    if (co_await ui::WhileLoading<bool>(dialog, [&](auto done) { Send(description, dataTex, done); })) {
        unsent.clear();
        dialog.Close();
    } else
        ui::TempDialog::Open(dialog, "通信エラー",
                             "送信できませんでした。\n入力した内容は残っています。\nもう一度お試しください。");
}

std::string DefectReports::Diagnose(const table::Game& game) const {
    const table::TableServices& services = GetStage().Shared<table::CurrentMatch>().Services();
    Diagnosis diagnosis{game.Match(), services.aIParameterTable, services.store, GetStage().IsPortrait()};
    if (const auto* user = game.Hand() ? dynamic_cast<const table::Player*>(&game.Hand()->User()) : nullptr)
        diagnosis.assists = {user->NakiSkip(), user->AutoAgari(), user->AutoTsumogiri()};
    if (game.Match().OnlineMode()) asksOnlineFacts.Send(diagnosis.online);
    return ToText(diagnosis);
}

}  // namespace guide
