#include "ui/notice_dialog.h"

#include <cmath>

#include "engine/animation.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "ui/theme.h"

namespace ui {
namespace {

using namespace engine;

constexpr float mostWidth = 360;
constexpr TextStyle words = theme::strong;
constexpr Point around{20, 10};

class NoticeDialogNode : public Panel {
public:
    explicit NoticeDialogNode(std::string_view text)
        : Panel("notice", Sized(MeasureText(text, words, mostWidth) + around * 2), theme::toast) {
        Add<Text>("text", Both({.width = 1 - 2 * around.x, .stretch = {1, 1}}), text, words);
    }

    bool active = true;  // false once it has begun to leave

    void Remove() {
        active = false;
        Start(Close());
    }

protected:
    void OnCreated() override {
        Start(TweenReal(theme::eased, [this](float t) {
            alpha = t;
            scale = Mix(Point{0.9f, 0.9f}, Point{1, 1}, t);
        }));
        Start(AfterReal(NoticeDialog::OpeningTime, [this] {
            if (active) Remove();
        }));
    }

private:
    static Place Sized(Point size) { return Both({.width = size.x, .height = size.y}); }
    Routine Close() {
        co_await TweenReal(theme::eased, [this](float t) { alpha = 1 - t; });
        Destroy();
    }
};

}  // namespace

void NoticeDialog::OnCreated() {
    GetStage().sceneLoaded.Subscribe(*this, [this](SceneId) {
        lastText.clear();
        if (root) root->Destroy();
    });
}

bool NoticeDialog::SetUp(std::string_view text, bool duplicateAllow) {
    bool allowed = duplicateAllow || text != lastText;
    mayShow.Send(allowed);
    if (!allowed) return false;
    lastText = text;
    shown.Send(text);
    if (!root) {
        root = GetObject().Add<Object>("notices", Place{.portrait = {0, -150}, .landscape = {0, -75}});
        root->inert = true;
    }
    std::vector<NoticeDialogNode*> counting = root->All<NoticeDialogNode>();
    std::erase_if(counting, [](const NoticeDialogNode* node) { return !node->active; });
    if (std::ssize(counting) >= ActiveMax) counting.front()->Remove();
    root->Add<NoticeDialogNode>(text);
    return true;
}

void NoticeDialog::Confirm(std::string_view text) {
    if (confirmation) confirmation->Destroy();
    const Spot heading = Spot::At({0.5f, 0}, 0, theme::touch / 2 + theme::tight, 0, 0);
    confirmation = GetObject().Add<Object>("confirmation", Both(heading));
    confirmation->inert = true;
    confirmation->Add<NoticeDialogNode>(text);
}

// The older ones make room.
void NoticeDialog::OnFrame() {
    if (!root) return;
    const float step = 1 - std::exp(-GetClock().RealDelta() / theme::quick * 2);
    float top = 0;
    for (std::size_t i = root->Children().size(); i-- > 0;) {
        Object& node = *root->Children()[i];
        const float height = node.Size().y;
        const float wanted = top == 0 ? 0 : top - theme::gap - height / 2;
        node.offset.y += (wanted - node.offset.y) * step;
        top = wanted - height / 2;
    }
}

}  // namespace ui
