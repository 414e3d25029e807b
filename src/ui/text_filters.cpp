#include "ui/text_filters.h"

#include <algorithm>

#include "engine/stage.h"
#include "engine/unicode.h"
#include "ui/notice_dialog.h"

namespace ui {
namespace {

std::string Replaced(std::string_view text, std::string_view what, std::string_view with) {
    std::string result;
    for (std::size_t at; (at = text.find(what)) != text.npos; text.remove_prefix(at + what.size()))
        result.append(text.substr(0, at)).append(with);
    return result.append(text);
}

}  // namespace

void ValidateInputText::OnCreated() {
    auto* field = GetObject().Get<engine::InputField>();
    if (!field) return;
    field->most = characterLimit >= 2 ? std::size_t(characterLimit) : 0;
    field->allows = [this](char32_t character) {
        if (engine::IsWritten(character)) return true;
        GetStage().Shared<NoticeDialog>().SetUp("絵文字は使用できません");
        return false;
    };
}

bool ValidateInputText::IsDisplayableString(std::string_view text) {
    const std::u32string characters = engine::Characters(text);
    return !characters.empty() && std::ranges::all_of(characters, engine::IsWritten);
}

std::string ConvertString::ConvertClick(std::string_view origin) { return Replaced(origin, "タップ", "クリック"); }

std::string WithoutBreaksAtSpaces(std::string_view text) { return Replaced(text, " ", "\u00a0"); }

}  // namespace ui
