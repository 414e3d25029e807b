#include "guide/support/faq.h"

#include "engine/stage.h"
#include "guide/prose.h"
#include "net/configuration.h"
#include "ui/collapsible.h"

namespace guide {

using namespace engine;
namespace theme = ui::theme;

static constexpr ButtonStyle category = theme::Flat(theme::Tinted(0.09f), theme::Tinted(0.15f), theme::strong);

ui::Dialog& OpenFAQ(const Actor& by) {
    return OpenFAQ(by, BuiltInFAQ(by.GetStage().Shared<net::Configuration>().supportAddress));
}

ui::Dialog& OpenFAQ(const Actor& by, std::span<const FAQMst> mstList) {
    ui::Dialog& dialog = ui::OpenDialog(by, "よくある質問", ui::Dialog::Full);
    dialog.AddCloseSign();
    Column& list = dialog.Content().Add<Column>(theme::gap);
    for (const FAQMst& mst : mstList) {
        Column& questions = list.Add<ui::Collapsible>(mst.title.substr(0, mst.title.find('\n')), category).Body();
        for (const FAQMstChild& question : mst.faqMstChildList)
            AddProse(questions.Add<ui::Collapsible>(question.title, theme::entry).Body().Add<Column>(theme::well),
                     question.detail);
    }
    return dialog;
}

}  // namespace guide
