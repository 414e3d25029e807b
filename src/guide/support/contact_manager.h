#pragma once

#include "guide/support/mail.h"
#include "ui/dialog.h"

namespace guide {

// A form that is handed to the player's mail program: an inquiry, or an opinion.
class ContactManager : public ui::Dialog {
public:
    explicit ContactManager(bool isContact);

protected:
    void OnCreated() override;

private:
    void AddCategory(engine::Column& into);
    void AddMailbox(engine::Column& into);
    void Keep(engine::InputField& field, std::string& text);
    void UpdateInputField() { send->interactable = form.SendAble(); }
    engine::Routine OpenMailer();

    MailForm form;
    engine::Button* send;
    engine::Text* domain = nullptr;
};

// Where the forms go. Empty: there is nobody to write to.
std::string MailAddress(engine::Stage& stage);

}  // namespace guide
