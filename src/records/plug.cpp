#include "records/plug.h"

#include "engine/stage.h"
#include "net/question.h"
#include "records/calls.h"
#include "records/diary_screen.h"
#include "records/ranking_type.h"
#include "records/record_screen.h"
#include "ui/main_manager.h"
#include "ui/shell.h"
#include "ui/title.h"

namespace records {

using ui::SceneName;

namespace {

// The tournament and online play call their rankings alike.
class RankingTexts : public engine::Component, public data::Rankings {
    std::string TypeName(bool, int eventType) const override { return GetName(RankingType(eventType)); }
    std::string ValueText(int eventType, float value) const override { return GetText(RankingType(eventType), value); }
};

// The server's, of play on other devices.
struct FirstDates : engine::Component {
    net::Question question{*this, [this](auto done) { CreateDiaryData(*this, std::move(done)); }};
};

}  // namespace

void Plug(engine::Stage& stage) {
    stage.AddScene(SceneName::Record, [](engine::Object& scene) { scene.Add<RecordScreen>(); });
    stage.AddScene(SceneName::Diary, [](engine::Object& scene) { scene.Add<DiaryScreen>(); });

    stage.Shared<ui::MainManager>().Store().features.rankings = &stage.Shared<RankingTexts>();

    auto& shell = stage.Shared<ui::Shell>();
    shell.accountArrived.Subscribe(shell, [&stage](const ui::Account&) { stage.Shared<FirstDates>().question.Ask(); });
    shell.titleOpened.Subscribe(shell, [](ui::Title& title) {
        title.Offer(ui::Title::Records, SceneName::Record);
        title.Offer(ui::Title::Diary, SceneName::Diary);
    });
}

}  // namespace records
