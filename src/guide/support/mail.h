#pragma once

#include <span>
#include <string>
#include <string_view>

namespace guide {

// A Japanese character takes nine bytes in a link, and a link above 128 KB never reaches the mail program.
inline constexpr int MessageMost = 4000;

// What the player fills in.
struct MailForm {
    bool isContact = true;  // else an opinion, which gets no reply
    int category = 0;       // in `Categories`; 0 is none
    std::string message = {}, mailbox = {};

    std::span<const std::string_view> Categories() const;
    bool SendAble() const;
};

// What the game adds.
struct MailFacts {
    std::string mailDomain;  // of the public mail service, with its "@"
    std::string generateId, userName;
    std::string version, system, model, language;
};

struct Mail {
    std::string subject, body;

    // It holds the player's id: never log it.
    std::string Link(std::string_view address) const;
};

Mail ComposeMail(const MailForm& form, const MailFacts& facts);

}  // namespace guide
