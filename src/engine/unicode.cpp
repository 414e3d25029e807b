#include "engine/unicode.h"

#include <glib.h>

namespace engine {

bool IsWritten(char32_t character) {
    if (character > 0xffff) return false;
    switch (g_unichar_type(character)) {
        case G_UNICODE_NON_SPACING_MARK:
        case G_UNICODE_SPACING_MARK:
        case G_UNICODE_ENCLOSING_MARK:
        case G_UNICODE_FORMAT:
        case G_UNICODE_SURROGATE:
        case G_UNICODE_OTHER_SYMBOL: return false;
        default: return true;
    }
}

bool IsControl(char32_t character) {
    switch (g_unichar_type(character)) {
        case G_UNICODE_CONTROL:
        case G_UNICODE_LINE_SEPARATOR:
        case G_UNICODE_PARAGRAPH_SEPARATOR: return true;
        default: return false;
    }
}

std::u32string Characters(std::string_view text) {
    std::u32string characters;
    if (!g_utf8_validate(text.data(), gssize(text.size()), nullptr)) return characters;
    const char* const end = text.data() + text.size();
    for (const char* at = text.data(); at < end; at = g_utf8_next_char(at)) characters += char32_t(g_utf8_get_char(at));
    return characters;
}

std::string ValidText(std::string_view text) {
    if (g_utf8_validate(text.data(), gssize(text.size()), nullptr)) return std::string(text);
    char* const mended = g_utf8_make_valid(text.data(), gssize(text.size()));
    const std::string valid = mended;
    g_free(mended);
    return valid;
}

std::string Normalised(std::string_view text) {
    char* const normal = g_utf8_normalize(text.data(), gssize(text.size()), G_NORMALIZE_ALL_COMPOSE);
    const std::string usual(normal ? normal : text);
    g_free(normal);
    return usual;
}

}  // namespace engine
