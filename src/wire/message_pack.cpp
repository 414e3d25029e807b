/*
 * Reads and writes MessagePack over one flat run of bytes. The reader holds a view of what is
 * still unread; its getters look at the first byte to learn the form, then consume header and
 * payload through `Take`, which checks the length. Arrays and maps give only a count, after which
 * the caller reads or skips that many elements or pairs. The writer appends a code and its
 * big-endian number to a string. A getter may throw after it has consumed bytes, so a reader is
 * not to be used further after a failure.
 */
#include "wire/message_pack.h"

#include <bit>

namespace wire {
namespace {

// First bytes. Each of the sized ones is followed by its siblings of twice the width.
enum Code : unsigned {
    FixMap = 0x80,
    FixArray = 0x90,
    FixString = 0xa0,
    Null = 0xc0,
    Never = 0xc1,
    False = 0xc2,
    True = 0xc3,
    Binary8 = 0xc4,
    Extension8 = 0xc7,
    Float32 = 0xca,
    Float64 = 0xcb,
    Unsigned8 = 0xcc,
    Signed8 = 0xd0,
    FixExtension1 = 0xd4,
    FixExtension4 = 0xd6,
    FixExtension8 = 0xd7,
    String8 = 0xd9,
    Array16 = 0xdc,
    Map16 = 0xde,
    // From here up to 0xff the byte is itself the number, -32 to -1.
    FixNegative = 0xe0,
};

constexpr unsigned timestampType = 0xff;
constexpr unsigned packedSecondsBits = 34;  // of the eight-byte timestamp; the nanoseconds lie above them
// Exclusive: the last second accepted is the one before it.
constexpr std::chrono::sys_seconds endOfTime = std::chrono::sys_days{std::chrono::year{10000} / 1 / 1};

bool Among(unsigned code, unsigned first, unsigned count) { return code >= first && code < first + count; }
// The code is that of the narrowest form or of a wider one. NOLINTNEXTLINE(clang-analyzer-core.BitwiseShift)
unsigned Width(unsigned code, unsigned narrowest) { return 1u << (code - narrowest); }

// 0 to 3, for one to eight bytes.
unsigned WidthStep(std::uint64_t number) { return (number > 0xff) + (number > 0xffff) + (number > 0xffff'ffff); }

}  // namespace

Reader::Reader(std::string_view bytes) : rest(bytes) {
    if (bytes.size() > mostBytes) throw Malformed("the data are too large");
}

unsigned Reader::Peek() const {
    if (rest.empty()) throw Malformed("the data are cut off");
    return static_cast<unsigned char>(rest.front());
}

// The count stays 64 bits wide until it has been compared, so a huge length from a header is
// refused, not cut down to a small one.
std::string_view Reader::Take(std::uint64_t count) {
    if (count > rest.size()) throw Malformed("the data are cut off");
    const std::string_view taken = rest.substr(0, count);
    rest.remove_prefix(count);
    return taken;
}

// Big-endian: 01 2c gives 1 << 8 | 0x2c = 300. The cast to unsigned char keeps bytes from 0x80 up
// from spreading their sign over the higher bits.
std::uint64_t Reader::Number(unsigned bytes) {
    std::uint64_t number = 0;
    for (const char byte : Take(bytes)) number = number << 8 | static_cast<unsigned char>(byte);
    return number;
}

Reader::Kind Reader::Next() const {
    const unsigned code = Peek();
    // The eight codes from `Unsigned8` on are four unsigned widths followed by four signed ones.
    if (code < FixMap || code >= FixNegative || Among(code, Unsigned8, 8)) return Kind::Integer;
    if (Among(code, FixString, 32) || Among(code, String8, 3)) return Kind::String;
    if (Among(code, FixArray, 16) || Among(code, Array16, 2)) return Kind::Array;
    if (Among(code, FixMap, 16) || Among(code, Map16, 2)) return Kind::Map;
    if (Among(code, Float32, 2)) return Kind::Float;
    if (Among(code, False, 2)) return Kind::Bool;
    return code == Null ? Kind::Nil : Kind::Other;
}

bool Reader::Nil() {
    if (Peek() != Null) return false;
    Take(1);
    return true;
}

bool Reader::Bool() {
    if (Next() != Kind::Bool) throw Malformed("true or false was expected");
    return Number(1) == True;
}

std::int32_t Reader::Int32() {
    const std::int64_t number = Int64();
    if (!std::in_range<std::int32_t>(number)) throw Malformed("a number is out of range");
    return std::int32_t(number);
}

std::int64_t Reader::Int64() {
    if (Next() != Kind::Integer) throw Malformed("an integer was expected");
    const auto code = unsigned(Number(1));
    if (Among(code, Unsigned8, 4)) {
        // For 0xce the width is 1 << 2, four bytes. Only the eight-byte form can exceed the signed
        // range.
        const std::uint64_t number = Number(Width(code, Unsigned8));
        if (!std::in_range<std::int64_t>(number)) throw Malformed("a number is out of range");
        return std::int64_t(number);
    }
    if (Among(code, Signed8, 4)) {
        // Moves the sign bit to the top and shifts it back down to fill the upper bits: the byte
        // 0x9c, with 56 bits to spare, becomes -100.
        const unsigned bytes = Width(code, Signed8), spare = 64 - 8 * bytes;
        return std::int64_t(Number(bytes) << spare) >> spare;
    }
    return std::int8_t(code);
}

double Reader::Real() {
    switch (Peek()) {
        case Float32: Take(1); return std::bit_cast<float>(std::uint32_t(Number(4)));
        case Float64: Take(1); return std::bit_cast<double>(Number(8));
        // Read here because `Int64` refuses the upper half of the unsigned range. `SkipHead`
        // relies on this to pass over any integer.
        case Unsigned8 + 3: Take(1); return double(Number(8));
        default: return double(Int64());
    }
}

std::string_view Reader::String() {
    if (Next() != Kind::String) throw Malformed("a text was expected");
    const auto code = unsigned(Number(1));
    // 0xa5 holds its length, 5, in the code; 0xda is followed by a length of two bytes. The view
    // returned points into the input.
    return Take(code < String8 ? code - FixString : Number(Width(code, String8)));
}

UtcTime Reader::Time() {
    const auto code = unsigned(Number(1));
    // Any other code leaves the length 0, which the check below refuses.
    const std::uint64_t length = code == Extension8      ? Number(1)
                                 : code == FixExtension4 ? 4
                                 : code == FixExtension8 ? 8
                                                         : 0;
    if ((length != 4 && length != 8 && length != 12) || Number(1) != timestampType)
        throw Malformed("a time was expected");

    // The twelve-byte form has four bytes of nanoseconds first, then eight of seconds.
    std::uint64_t nanoseconds = length == 12 ? Number(4) : 0;
    std::uint64_t seconds = Number(length == 4 ? 4 : 8);
    // One number holds both: the upper 30 bits are nanoseconds, and subtracting them leaves the
    // lower 34 as seconds.
    if (length == 8) {
        nanoseconds = seconds >> packedSecondsBits;
        seconds -= nanoseconds << packedSecondsBits;
    }
    const std::chrono::sys_seconds whole{std::chrono::seconds(std::int64_t(seconds))};
    // Checked in whole seconds, before the fraction is added in the finer unit. The signed cast
    // above lets the twelve-byte form reach back before 1970.
    if (whole < floor<std::chrono::seconds>(zeroTime) || whole >= endOfTime || nanoseconds >= std::nano::den)
        throw Malformed("a time is out of range");
    return whole + floor<TimeSpan>(std::chrono::nanoseconds(nanoseconds));
}

std::size_t Reader::Count(unsigned shortForm, unsigned longForm, const char* otherwise) {
    const auto code = unsigned(Number(1));
    if (!Among(code, shortForm, 16) && !Among(code, longForm, 2)) throw Malformed(otherwise);
    // 0x93 means 3 elements; 0xdc is followed by a count of two bytes, 0xdd by one of four.
    const std::uint64_t count = code < longForm ? code - shortForm : Number(2 * Width(code, longForm));
    // Every element takes a byte at least, so a false header is found out at once.
    if (count > rest.size()) throw Malformed("more elements are promised than there are data");
    return count;
}

std::size_t Reader::Array() { return Count(FixArray, Array16, "an array was expected"); }
std::size_t Reader::Map() { return Count(FixMap, Map16, "a map was expected"); }

// Takes a value without what it holds, and says how many values that is.
std::uint64_t Reader::SkipHead() {
    switch (Next()) {
        case Kind::Array: return Array();
        // A pair is two values, key and value.
        case Kind::Map: return 2 * Map();
        case Kind::String: String(); return 0;
        case Kind::Integer:
        case Kind::Float: Real(); return 0;
        case Kind::Nil:
        case Kind::Bool: Take(1); return 0;
        case Kind::Other: break;
    }
    const auto code = unsigned(Number(1));
    if (code == Never) throw Malformed("this is not MessagePack");
    // Binary, extension and fixed extension codes are left, tested from the highest down.
    // Extensions take one byte more for their type: 0xd6 takes 1 + 4.
    if (code >= FixExtension1)
        Take(1 + Width(code, FixExtension1));
    else if (code >= Extension8)
        Take(1 + Number(Width(code, Extension8)));
    else
        Take(Number(Width(code, Binary8)));
    return 0;
}

// Nested values join the same countdown instead of a recursion. For 92 01 02 the array turns 1
// into 3, less itself 2, and the two integers bring it to 0. As a value needs at least a byte, the
// check stops impossible counts early and keeps the sum small.
void Reader::Skip(std::uint64_t values) {
    for (; values > 0; values--) {
        if (values > rest.size()) throw Malformed("the data are cut off");
        values += SkipHead();
    }
}

void Reader::AllowRows(std::size_t count, std::size_t bytesEach) {
    // The limit on rows comes first and so bounds the product. What is deducted is not given back,
    // so nested lists add up.
    if (count > mostRows || count * bytesEach > allowance) throw Malformed("there are too many rows");
    allowance -= count * bytesEach;
}

void Writer::Number(std::uint64_t number, unsigned numberBytes) {
    while (numberBytes-- > 0) bytes += char(number >> 8 * numberBytes);
}

void Writer::Put(unsigned code, std::uint64_t number, unsigned numberBytes) {
    bytes += char(code);
    Number(number, numberBytes);
}

void Writer::Nil() { Put(Null); }
void Writer::Bool(bool value) { Put(value ? True : False); }
void Writer::Float(float value) { Put(Float32, std::bit_cast<std::uint32_t>(value), 4); }

void Writer::Int(std::int64_t value) {
    // The low byte of the value is the whole encoding: 5 is 05, -1 is ff.
    if (value >= -32 && value < 128) return Put(unsigned(value));
    const auto bits = std::uint64_t(value);
    // -128 gives 127 << 1 = 254 and fits one byte; -200 gives 199 << 1 = 398 and needs two.
    const unsigned step = WidthStep(value < 0 ? ~bits << 1 : bits);  // the sign takes a bit
    Put((value < 0 ? Signed8 : Unsigned8) + step, bits, 1u << step);
}

void Writer::String(std::string_view text) {
    const unsigned step = WidthStep(text.size());
    if (text.size() < 32)
        Put(FixString + unsigned(text.size()));
    else
        Put(String8 + step, text.size(), 1u << step);
    bytes += text;
}

void Writer::Array(std::size_t count) {
    if (count < 16) return Put(FixArray + unsigned(count));
    const unsigned step = count > 0xffff;
    Put(Array16 + step, count, 2u << step);
}

void Writer::Time(UtcTime time) {
    // Rounds down, not towards zero, so the nanoseconds are not negative before 1970 either. Such
    // seconds have their top bits set and take the twelve-byte form.
    const auto whole = floor<std::chrono::seconds>(time);
    const auto seconds = std::uint64_t(whole.time_since_epoch().count());
    const auto nanoseconds = std::uint64_t(std::chrono::nanoseconds(time - whole).count());
    if (seconds >> packedSecondsBits != 0) {
        Put(Extension8, 12, 1);
        Put(timestampType, nanoseconds, 4);
        return Number(seconds, 8);
    }
    const std::uint64_t packed = nanoseconds << packedSecondsBits | seconds;
    // Four bytes do only without nanoseconds, which start at bit 34: one second packs to 1, a
    // second and a half needs eight bytes.
    const bool small = packed <= 0xffff'ffff;
    Put(small ? FixExtension4 : FixExtension8);
    // The type byte goes out in the place of a code, with the time as its number.
    Put(timestampType, packed, small ? 4 : 8);
}

}  // namespace wire
