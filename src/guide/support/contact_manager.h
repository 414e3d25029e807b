#pragma once

#include "guide/support/mail.h"
#include "ui/dialog.h"

namespace guide {

// What the player has begun to write, for as long as the game runs: stage.Shared<Letters>()
struct Letters : engine::Component {
    MailForm inquiry, opinion{.isContact = false};
};

// A form that is handed to the player's mail program. What was closed unsent is there again.
class ContactManager : public ui::Dialog {
public:
    explicit ContactManager(MailForm& letter);

protected:
    void OnCreated() override;

private:
    void AddCategory(engine::Column& into);
    engine::InputField& AddMailbox(engine::Column& into);
    void Keep(engine::InputField& field, std::string& text);
    void UpdateInputField() { send->interactable = form.SendAble(); }
    engine::Routine OpenMailer();

    MailForm& form;
    engine::InputField *mailbox, *message;
    engine::Button* send;
    engine::Text* domain = nullptr;
};

// Where the forms go. Empty: there is nobody to write to.
std::string MailAddress(engine::Stage& stage);

}  // namespace guide
