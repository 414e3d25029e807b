#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace guide {

// At most that many characters, the last one "…" if some are left out.
std::string Shortened(std::string_view text, std::size_t most);

// A text is drawn as one picture, whose size has a limit. This cuts a long one into pieces to be shown below each
// other, at the ends of lines and outside of its mark-up wherever it can.
std::vector<std::string> Paragraphs(std::string_view text);

}  // namespace guide
