#include "guide/support/contact_manager.h"

#include "engine/device.h"
#include "engine/links.h"
#include "engine/stage.h"
#include "engine/version.h"
#include "guide/support/message_field.h"
#include "net/configuration.h"
#include "ui/dropdown.h"
#include "ui/load_effect.h"
#include "ui/main_manager.h"

namespace guide {

using namespace engine;
namespace theme = ui::theme;

static constexpr float SideWidth = 270;
static constexpr std::size_t MailboxMost = 254;

std::string MailAddress(Stage& stage) {
    return stage.Shared<ui::MainManager>().Store().preferences.GetString(
        "ContactManager.MailAddressKey", stage.Shared<net::Configuration>().supportAddress);
}

ContactManager::ContactManager(MailForm& letter)
    : Dialog(letter.isContact ? "お問い合わせ" : "ご意見・ご要望", Broad), form(letter) {
    AddCloseButton("キャンセル");
    send = &AddFormButton("メールを作成", theme::primary);
    send->clicked.Subscribe(*this, [this] { Start(OpenMailer()); });

    Flow& both = Content().Add<Flow>(theme::wide);
    Column& side = both.Add<Column>(ByLayout(Sizing(), Width(SideWidth)), theme::gap);
    AddCategory(side);
    mailbox = &AddMailbox(side);
    side.Add<Text>(theme::small.Left(), form.isContact ? "すべて入力して、メールアプリで送信します。"
                                                       : "メールアプリで送信します(返信はありません)。");
    message =
        &AddMessageField(both.Add<Column>(Grow(), theme::gap), "内容",
                         form.isContact ? "いつ、どの画面で、何が起きたかをお書きください" : "ご自由にお書きください");
}

void ContactManager::OnCreated() {
    Dialog::OnCreated();
    domain->text = GetStage().Shared<net::Configuration>().mailDomain;
    Keep(*mailbox, form.mailbox);
    Keep(*message, form.message);
    UpdateInputField();
}

void ContactManager::AddCategory(Column& into) {
    into.Add<Text>(theme::strong.Left(), form.isContact ? "種別" : "種別 (任意)");
    auto& choice = into.Add<ui::Dropdown>(std::vector<std::string>(form.Categories().begin(), form.Categories().end()),
                                          form.category);
    choice.name = "category";
    choice.value.Subscribe(*this, [this](int category) {
        form.category = category;
        UpdateInputField();
    });
}

InputField& ContactManager::AddMailbox(Column& into) {
    into.Add<Text>(theme::strong.Left(), "メールアドレス");
    Row& line = into.Add<Row>(theme::tight);
    InputField& field = line.Add<InputField>(Grow(), theme::field);
    field.name = "mailbox";
    field.most = MailboxMost;
    domain = &line.Add<Text>(MostWidth(SideWidth / 2), theme::body.Cut());
    return field;
}

void ContactManager::Keep(InputField& field, std::string& text) {
    field.SetText(text);
    field.changed.Subscribe(*this, [this, &text](const std::string& typed) {
        text = typed;
        UpdateInputField();
    });
}

Routine ContactManager::OpenMailer() {
    const data::SaveData& saved = ui::SaveDataOf(*this);
    const MailFacts facts{.mailDomain = domain->text,
                          .generateId = saved.generateId,
                          .userName = saved.userName,
                          .version = std::string(programVersion),
                          .system = OperatingSystem(),
                          .model = DeviceModel(),
                          .language = SystemLanguage()};
    const std::string link = ComposeMail(form, facts).Link(MailAddress(GetStage()));
    if (co_await ui::WhileLoading<bool>(
            *this, [this, &link](auto done) { GetStage().Shared<Links>().OpenMail(link, done); })) {
        form = {.isContact = form.isContact};
        Close();
    } else
        ui::TempDialog::Open(*this, "メールアプリを開けませんでした",
                             "入力した内容は残っています。\nメールアプリを設定してから、\nもう一度お試しください。");
}

}  // namespace guide
