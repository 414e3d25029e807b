#include "guide/support/mail.h"

#include <gtest/gtest.h>

namespace {

using namespace guide;

const MailFacts facts{"@mail.example", "id7", "雀&子", "3.0.0", "Debian", "x86_64", "Japanese"};
const std::string technical =
    "---------以下の内容はそのままで---------\n\nGmail    :me@mail.example\nUserID   :id7\nVer      : 3.0.0\n"
    "OS       : Debian\nDevice   : x86_64\nLanguage : Japanese\n";

TEST(Mail, AnInquiryAndAnOpinionReadAsSupportExpectsThem) {
    const Mail inquiry = ComposeMail({true, 1, "Q&A\n二行目", "me"}, facts);
    EXPECT_EQ(inquiry.subject, "麻雀嵐雀【お問い合わせ】");
    EXPECT_TRUE(inquiry.body.starts_with("【お問い合わせ種別】\n対局・ルール\n\n【お問い合わせ内容】\nQ■A\n二行目\n\n" +
                                         technical + "Name     : 雀■子\n\n\n※アプリに関する"))
        << inquiry.body;

    const Mail opinion = ComposeMail({false, 0, "楽しい", "me@else.example"}, facts);
    EXPECT_EQ(opinion.subject, "麻雀嵐雀【ご意見・ご要望】");
    EXPECT_EQ(opinion.body,
              "※いただいたご意見・ご要望への返信は行っておりません。\n"
              "　返信が必要な場合は「お問い合わせ」よりご連絡ください。\n\n"
              "【ご意見の種別】\n未選択\n\n【ご意見内容】\n楽しい\n\n" +
                  technical);

    EXPECT_NE(ComposeMail({false, 0, "a", "@me"}, facts).body.find(":@me@mail.example\n"), std::string::npos);
    EXPECT_NE(ComposeMail({false, 0, "a", "ｍｅ．２＠"}, facts).body.find(":me.2@mail.example\n"), std::string::npos);
}

TEST(Mail, OnlyACompleteFormCanBeSent) {
    const std::pair<MailForm, bool> cases[] = {
        {{true, 1, "a", "b"}, true}, {{true, 0, "a", "b"}, false}, {{false, 0, "a", "b"}, true},
        {{true, 1, "", "b"}, false}, {{false, 1, "a", ""}, false},
    };
    for (const auto& [form, able] : cases)
        EXPECT_EQ(form.SendAble(), able) << form.isContact << form.category << form.message << form.mailbox;
}

TEST(Mail, TheLinkEscapesAllButPlainLettersAndHoldsTheLongestMessage) {
    EXPECT_EQ((Mail{"件 a", "b?=\n-_.~"}).Link("to@x.example"),
              "mailto:to@x.example?subject=%E4%BB%B6%20a&body=b%3F%3D%0A-_.~");
    std::string longest;
    for (int i = 0; i < MessageMost; i++) longest += "𠮷";
    EXPECT_LT(ComposeMail({true, 1, longest, "me"}, facts).Link("to@x.example").size(), 128u * 1024);
}

}  // namespace
