#include "guide/support/message_field.h"

#include "engine/unicode.h"
#include "guide/support/mail.h"
#include "ui/theme.h"

namespace guide {

using namespace engine;
namespace theme = ui::theme;

InputField& AddMessageField(Object& column, std::string_view label, std::string_view hint) {
    Row& above = column.Add<Row>(theme::gap);
    above.Add<Text>(Grow(), theme::strong.Left(), label);
    Text& count = above.Add<Text>(theme::small.OneLine());
    InputField& field = column.Add<InputField>(theme::field, hint);
    field.name = "message";
    field.lines = 7;
    field.most = MessageMost;
    const auto tell = [&count](const std::string& text) {
        count.text = std::to_string(Characters(text).size()) + "/" + std::to_string(MessageMost);
    };
    field.changed.Subscribe(count, tell);
    tell("");
    return field;
}

}  // namespace guide
