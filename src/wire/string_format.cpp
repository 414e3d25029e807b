#include "wire/string_format.h"

#define ZLIB_CONST
#include <zlib.h>

#include <memory>
#include <new>

namespace wire::StringFormat {
namespace {

constexpr std::string_view alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr int rawWindow = -MAX_WBITS;  // negative: without header and checksum
constexpr int memoryLevel = 8;

std::string ToBase64(std::string_view bytes) {
    std::string text;
    unsigned bits = 0, count = 0;
    for (const char byte : bytes) {
        bits = bits << 8 | static_cast<unsigned char>(byte);
        for (count += 8; count >= 6; count -= 6) text += alphabet[bits >> (count - 6) & 63];
    }
    if (count > 0) text += alphabet[bits << (6 - count) & 63];
    while (text.size() % 4 != 0) text += '=';
    return text;
}

std::string FromBase64(std::string_view text) {
    if (text.size() % 4 != 0) throw Malformed("the text is not Base64");
    for (int padding = 0; padding < 2 && text.ends_with('='); padding++) text.remove_suffix(1);
    std::string bytes;
    unsigned bits = 0, count = 0;
    for (const char letter : text) {
        const std::size_t value = alphabet.find(letter);
        if (value == alphabet.npos) throw Malformed("the text is not Base64");
        bits = bits << 6 | unsigned(value);
        for (count += 6; count >= 8; count -= 8) bytes += char(bits >> (count - 8));
    }
    return bytes;
}

z_stream StreamOver(std::string_view input) {
    return {.next_in = reinterpret_cast<const Bytef*>(input.data()), .avail_in = uInt(input.size())};
}

std::string Deflate(std::string_view bytes) {
    z_stream stream = StreamOver(bytes);
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, rawWindow, memoryLevel, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::bad_alloc();
    const std::unique_ptr<z_stream, decltype(&deflateEnd)> end(&stream, deflateEnd);
    std::string packed(deflateBound(&stream, bytes.size()), '\0');
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = uInt(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    return packed;
}

std::string Inflate(std::string_view packed) {
    z_stream stream = StreamOver(packed);
    if (inflateInit2(&stream, rawWindow) != Z_OK) throw std::bad_alloc();
    const std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, inflateEnd);
    std::string bytes;
    for (char piece[16384];;) {
        stream.next_out = reinterpret_cast<Bytef*>(piece);
        stream.avail_out = sizeof piece;
        const int result = inflate(&stream, Z_NO_FLUSH);
        if (stream.total_out > mostBytes) throw Malformed("the data are too large");
        bytes.append(piece, sizeof piece - stream.avail_out);
        // The end of the input ends it too: whether a record is whole is for its reader to say.
        if (result == Z_STREAM_END || result == Z_BUF_ERROR) return bytes;
        if (result != Z_OK) throw Malformed("the text does not inflate");
    }
}

}  // namespace

std::string BytesToString(std::string_view bytes) { return ToBase64(Deflate(bytes)); }
std::string StringToBytes(std::string_view text) { return Inflate(FromBase64(text)); }

}  // namespace wire::StringFormat
