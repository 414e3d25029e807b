#include "net/form.h"

#include <fmt/format.h>

#include <stdexcept>

namespace net {
namespace {

std::string Escape(std::string_view text, std::string_view blank) {
    constexpr std::string_view plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
    std::string escaped;
    for (const char byte : text) {
        if (plain.find(byte) != plain.npos)
            escaped += byte;
        else if (byte == ' ')
            escaped += blank;
        else
            escaped += fmt::format("%{:02X}", static_cast<unsigned char>(byte));
    }
    return escaped;
}

}  // namespace

Form ToWWWForm(const std::vector<std::string>& params) {
    if (params.size() % 2 != 0) throw std::invalid_argument("変数名と値の個数が違います");
    Form form;
    for (std::size_t i = 0; i < params.size(); i += 2) form.emplace_back(params[i], params[i + 1]);
    return form;
}

std::string EncodeForm(const Form& form) {
    std::string body;
    for (const Field& field : form) {
        if (!body.empty()) body += '&';
        body += Escape(field.name, "+") + '=' + Escape(field.value, "+");
    }
    return body;
}

std::string PercentEncode(std::string_view text) { return Escape(text, "%20"); }

}  // namespace net
