#include "ui/text_filters.h"

#include <algorithm>

#include "data/reading.h"
#include "engine/unicode.h"
#include "ui/theme.h"

namespace ui {

using namespace engine;

void ValidateInputText::OnCreated() {
    auto* field = GetObject().Get<InputField>();
    if (!field) return;
    field->most = characterLimit >= 2 ? std::size_t(characterLimit) : 0;
    field->allows = [this](char32_t character) {
        if (IsWritten(character)) return true;
        TellRefusal();
        return false;
    };
}

void ValidateInputText::TellRefusal() {
    constexpr double ActiveTime = 3;
    constexpr Point Around{12, 4};
    if (!notice) {
        constexpr std::string_view Words = "この文字は使用できません";
        const Point size = MeasureText(Words, theme::small) + Around * 2;
        notice = GetObject().Add<Panel>(
            "refusal",
            Both({.x = -theme::tight, .width = size.x, .height = size.y, .anchor = {1, 0}, .pivot = {1, 0.5f}}),
            theme::toast);
        notice->Add<Text>("text", Place{}, Words, theme::small);
    }
    notice->SetActive(true);
    telling.Stop();
    telling = Start(After(ActiveTime, [this] { notice->SetActive(false); }));
}

bool ValidateInputText::IsDisplayableString(std::string_view text) {
    const std::u32string characters = Characters(text);
    return !characters.empty() && std::ranges::all_of(characters, IsWritten);
}

std::string ConvertString::ConvertClick(std::string_view origin, data::Platform platform) {
    return FixHorizontalOrientation(platform) ? data::Replace(origin, "タップ", "クリック") : std::string(origin);
}

std::string WithoutBreaksAtSpaces(std::string_view text) { return data::Replace(text, " ", "\u00a0"); }

}  // namespace ui
