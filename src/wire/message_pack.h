#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

#include "wire/values.h"

// MessagePack, value by value. Whole records are written and read with wire/codec.h.
namespace wire {

inline constexpr std::size_t mostBytes = 32 << 20;
inline constexpr std::size_t mostRows = 100'000;

struct Malformed : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Trusts nothing: it never reserves by a header and never recurses. Throws Malformed.
class Reader {
public:
    explicit Reader(std::string_view bytes);  // which must outlive it

    enum class Kind { Nil, Bool, Integer, Float, String, Array, Map, Other };
    Kind Next() const;

    bool Nil();  // takes the next value only if it is nil
    bool Bool();
    std::int32_t Int32();
    std::int64_t Int64();
    double Real();  // also from an integer
    std::string_view String();
    UtcTime Time();
    std::size_t Array();  // the number of elements that follow
    std::size_t Map();    // the number of pairs that follow
    void Skip(std::uint64_t values = 1);

    // A row of one byte becomes a struct of hundreds, and lists hold lists: all of them share one allowance.
    void AllowRows(std::size_t count, std::size_t bytesEach);

    std::string_view Rest() const { return rest; }

private:
    unsigned Peek() const;
    std::string_view Take(std::uint64_t count);
    std::uint64_t Number(unsigned bytes);
    std::size_t Count(unsigned shortForm, unsigned longForm, const char* otherwise);
    std::uint64_t SkipHead();

    std::string_view rest;
    std::size_t allowance = 2 * mostBytes;
};

// Always in the shortest form, except that a float stays a float.
class Writer {
public:
    void Nil();
    void Bool(bool value);
    void Int(std::int64_t value);
    void Float(float value);
    void String(std::string_view text);
    void Time(UtcTime time);
    void Array(std::size_t count);  // the elements follow

    std::string Take() { return std::move(bytes); }

private:
    void Put(unsigned code, std::uint64_t number = 0, unsigned numberBytes = 0);
    void Number(std::uint64_t number, unsigned numberBytes);

    std::string bytes;
};

}  // namespace wire
