#include "services/prompts/prompt_dialogs.h"

#include "engine/links.h"
#include "engine/stage.h"
#include "engine/video.h"
#include "services/ads/ad_pause.h"
#include "services/analytics/hits.h"
#include "services/prompts/incentive.h"
#include "ui/dialog.h"

namespace services {
namespace {

using namespace engine;
namespace theme = ui::theme;

// Plays a clip once; the music waits for its end.
class ClipScreen : public Object {
public:
    explicit ClipScreen(std::unique_ptr<Video> ready) : Object("clip"), video(std::move(ready)) {}

    void Draw(Painter& painter) override {
        painter.Box(Bounds(), BoxStyle::Plain(Black));
        const Picture& frame = video->Frame();
        const Rect part = AspectFit(Size(), {float(frame->w), float(frame->h)});
        const Point corner = Bounds().Corner() + part.Corner() * Size(), size = part.Size() * Size();
        painter.Image(frame, {corner.x, corner.y, size.x, size.y});
    }

protected:
    void OnCreated() override {
        const auto& sounds = GetStage().Shared<ui::SoundManager>();
        video->Play(sounds.MuteSe() ? 0 : sounds.VolumeSe());
        pause = GetStage().Shared<AdPause>();
        pause->AdStart();
    }
    void OnFrame() override {
        if (video->Poll() != Video::State::Playing) EndPause();
    }
    void OnHidden() override { EndPause(); }

private:
    void EndPause() {
        if (const Weak<AdPause> held = std::exchange(pause, nullptr)) held->AdClose();
    }

    std::unique_ptr<Video> video;
    Weak<AdPause> pause;
};

// A button without words would leave the player guessing.
void AddAnswers(ui::Dialog& dialog, const wire::IncentiveDto& entry) {
    Stage& stage = dialog.GetStage();
    dialog.AddCloseButton(entry.textNg.empty() ? "閉じる" : entry.textNg.c_str());
    const auto accept = [&stage, entry] {
        stage.Shared<Links>().Open(entry.url);
        stage.Shared<Incentive>().Last(entry);
    };
    dialog.AddButton(entry.textOk.empty() ? "開く" : entry.textOk.c_str(), theme::primary, dialog, accept)
        .Attach<EventHit>("Prompt", std::to_string(entry.id));
}

}  // namespace

void OpenPrompt(const Actor& by, const wire::IncentiveDto& entry) {
    ui::Dialog& dialog = ui::OpenMessage(by, entry.title, entry.message);
    AddAnswers(dialog, entry);
}

void OpenVideoPrompt(const Actor& by, const wire::IncentiveDto& entry, std::unique_ptr<Video> ready) {
    ui::Dialog& dialog = ui::OpenDialog(by, entry.title);
    dialog.Content().Add<ClipScreen>(Aspect(16 / 9.f), std::move(ready));
    AddAnswers(dialog, entry);
}

}  // namespace services
