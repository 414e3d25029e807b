#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "wire/message_pack.h"
#include "wire/values.h"

// Records as bytes. A record is an array whose element k is the field with key k. A shorter array leaves the other
// fields at their defaults, what lies beyond the last key is skipped, and one wrong element loses the whole.
//
// Nil is taken by a Text, a List and a std::optional, and as a row in a list of records, unless the record declares
// `static constexpr bool neverNil = true`. Anywhere else it is wrong.
namespace wire {

struct KeyCounter {
    std::size_t count = 0;
    void operator()(const auto&... fields) { count += sizeof...(fields); }
};

template <class T>
concept Record = requires(T record, KeyCounter counter) { record.Keys(counter); };

template <class T>
concept MayBeMissingRow = Record<T> && !requires { requires T::neverNil; };

inline void Write(Writer& to, bool value) { to.Bool(value); }
inline void Write(Writer& to, std::int32_t value) { to.Int(value); }
inline void Write(Writer& to, std::int64_t value) { to.Int(value); }
inline void Write(Writer& to, float value) { to.Float(value); }
inline void Write(Writer& to, TimeSpan span) { to.Int(span.count()); }
inline void Write(Writer& to, UtcTime time) { to.Time(time); }
inline void Write(Writer& to, const Text& text) {
    if (text.IsNull())
        to.Nil();
    else
        to.String(text);
}
inline void Write(Writer& to, const char* text) { to.String(text); }  // or it would be taken for a bool
inline void Write(Writer& to, Unused) { to.Nil(); }

inline void Read(Reader& from, bool& value) { value = from.Bool(); }
inline void Read(Reader& from, std::int32_t& value) { value = from.Int32(); }
inline void Read(Reader& from, std::int64_t& value) { value = from.Int64(); }
inline void Read(Reader& from, float& value) { value = float(from.Real()); }
inline void Read(Reader& from, TimeSpan& span) { span = TimeSpan(from.Int64()); }
inline void Read(Reader& from, UtcTime& time) { time = from.Time(); }
inline void Read(Reader& from, Text& text) { text = from.Nil() ? Text() : Text(from.String()); }
inline void Read(Reader& from, Unused) { from.Skip(); }

template <class T>
    requires std::is_enum_v<T>
void Write(Writer& to, T value) {
    to.Int(std::int32_t(value));
}

template <class T>
    requires std::is_enum_v<T>
void Read(Reader& from, T& value) {
    value = T(from.Int32());
}

template <class T>
void Write(Writer& to, const std::optional<T>& value) {
    if (value)
        Write(to, *value);
    else
        to.Nil();
}

template <class T>
void Read(Reader& from, std::optional<T>& value) {
    if (from.Nil())
        value.reset();
    else
        Read(from, value.emplace(T()));
}

template <class T>
void Write(Writer& to, const List<T>& list) {
    if (list.IsNull()) return to.Nil();
    to.Array(list.Positions());
    for (std::size_t position = 0; position < list.Positions(); position++) {
        const T* row = list.AtPosition(position);
        if (row)
            Write(to, *row);
        else
            to.Nil();
    }
}

template <class T>
void Read(Reader& from, List<T>& list) {
    list = List<T>();
    if (from.Nil()) return;
    list.clear();
    const std::size_t count = from.Array();
    from.AllowRows(count, sizeof(T));
    for (std::size_t position = 0; position < count; position++) {
        if (MayBeMissingRow<T> && from.Nil())
            list.AddMissing();
        else
            Read(from, list.emplace_back());
    }
}

template <Record T>
void Write(Writer& to, const T& record) {
    T& fields = const_cast<T&>(record);  // one `Keys` serves both ways; nothing is changed here
    KeyCounter counter;
    fields.Keys(counter);
    to.Array(counter.count);
    auto write = [&to](const auto&... field) { (Write(to, field), ...); };
    fields.Keys(write);
}

template <Record T>
void Read(Reader& from, T& record) {
    std::size_t left = from.Array();
    const auto next = [&](auto& field) {
        if (left == 0) return;
        left--;
        Read(from, field);
    };
    auto read = [&next](auto&&... field) { (next(field), ...); };
    record.Keys(read);
    from.Skip(left);
}

template <class T>
std::string Encode(const T& value) {
    Writer writer;
    Write(writer, value);
    return writer.Take();
}

// Nothing for nil, and nothing for bytes that are no T: then `problem` says why.
template <class T>
std::optional<T> Decode(std::string_view bytes, std::string* problem = nullptr) try {
    Reader reader(bytes);
    std::optional<T> value;
    Read(reader, value);
    return value;
} catch (const Malformed& error) {
    if (problem) *problem = error.what();
    return std::nullopt;
}

}  // namespace wire
