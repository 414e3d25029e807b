#include "guide/prose.h"

#include <fmt/format.h>

#include "data/reading.h"
#include "ui/theme.h"

namespace guide {

namespace theme = ui::theme;

engine::Text& AddProse(engine::Object& parent, std::string_view text) {
    const auto byte = [](float part) { return int(part * 255 + 0.5f); };
    const std::string gold =
        fmt::format("<color=#{:02x}{:02x}{:02x}>", byte(theme::gold.r), byte(theme::gold.g), byte(theme::gold.b));
    const std::pair<const char*, std::string> marks[] = {
        {"<b>", gold + "<b>"}, {"</b>", "</b></color>"}, {"【", gold + "【"}, {"】", "】</color>"}};
    std::string marked(text);
    for (const auto& [mark, coloured] : marks) marked = data::Replace(marked, mark, coloured);
    return parent.Add<engine::Text>(theme::prose.MarkedUp(), marked);
}

}  // namespace guide
