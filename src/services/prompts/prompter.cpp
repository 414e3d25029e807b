#include "services/prompts/prompter.h"

#include <algorithm>

#include "engine/stage.h"
#include "services/prompts/incentive.h"
#include "services/prompts/prompt_clip.h"
#include "services/prompts/prompt_dialogs.h"
#include "services/prompts/review_dialogs.h"
#include "services/prompts/reviews.h"
#include "ui/dialog.h"

namespace services {

using namespace engine;
using wire::PromptSpot;

constexpr double VideoGrace = 0.1;

void Prompter::AtTitle() { Start(AskAtTitle()); }

void Prompter::LocalMatchEnded() { Start(LoadVideoPrompt()); }

void Prompter::SettlementStands(Object& settlement, int userRank, bool local) {
    ground = settlement;
    Start(AfterMatch(userRank, local));
}

Routine Prompter::AskAtTitle() {
    co_await NextFrame();  // what the title offers by itself comes first
    auto& reviews = GetStage().Shared<Reviews>();
    if (reviews.UpdateCheck()) OpenUpdatePrompt(*this);
    if (reviews.TitleCheck()) {
        co_await Turn();
        OpenReviewRequest(*this, ReviewPlace::Title);
    }
    co_await Prompt(PromptSpot::Title);
}

Routine Prompter::AfterMatch(int userRank, bool local) {
    const bool asks = GetStage().Shared<Reviews>().RateCheck(userRank);
    if (const auto entry = std::exchange(videoEntry, {})) {
        co_await RealSeconds(VideoGrace);
        if (auto video = GetStage().Shared<PromptClip>().Take()) {
            co_await Turn();
            OpenVideoPrompt(*this, *entry, std::move(video));
            GetStage().Shared<Incentive>().MarkOpened(PromptSpot::SettlementVideo);
        }
    }
    if (asks) {
        co_await Turn();
        OpenQuestion(*this);
    }
    if (local) co_await Prompt(PromptSpot::Settlement);
}

Routine Prompter::Prompt(PromptSpot spot) {
    auto& incentive = GetStage().Shared<Incentive>();
    if (incentive.WasOpened(spot)) co_return;
    co_await Until([&] { return !incentive.NoData(); });
    co_await Turn();
    if (const wire::IncentiveDto* entry = incentive.Judge(spot)) {
        OpenPrompt(*this, *entry);
        incentive.MarkOpened(spot);
    }
}

Routine Prompter::LoadVideoPrompt() {
    auto& incentive = GetStage().Shared<Incentive>();
    if (incentive.WasOpened(PromptSpot::SettlementVideo)) co_return;
    co_await Until([&] { return !incentive.NoData(); });
    if (const wire::IncentiveDto* entry = incentive.Judge(PromptSpot::SettlementVideo)) {
        videoEntry = *entry;
        GetStage().Shared<PromptClip>().Load(entry->video_url);
    }
}

Routine Prompter::Turn() {
    co_await Until([this] {
        return std::ranges::none_of(GetStage().Scene().All<ui::Dialog>(), [this](const ui::Dialog* dialog) {
            return dialog->IsActive() && ground != dialog;
        });
    });
}

}  // namespace services
