/*
 * Builds encoded sample records with differing values, so that mixed-up keys show when they are
 * read back. Filled passes the record to a Filler, which visits its fields through Keys.
 */
#pragma once

#include <optional>
#include <type_traits>

#include "wire/codec.h"

namespace wire {

// Gives every field that travels a value, and every list so many rows.
struct Filler {
    std::size_t rows;
    int next = 1000;

    void operator()(auto&&... fields) { (Fill(fields), ...); }

    void Fill(Text& text) { text = "東風戦 2024/03/05 7:08:09"; }
    template <class T>
    void Fill(std::optional<T>& value) {
        Fill(value.emplace());
    }
    template <class T>
    void Fill(List<T>& list) {
        while (list.size() < rows) Fill(list.emplace_back());
    }
    // A nested record leads back into operator(), and next keeps rising across it; an Unused field
    // is left alone.
    template <class T>
    void Fill(T& value) {
        if constexpr (Record<T>)
            value.Keys(*this);
        else if constexpr (std::is_same_v<T, UtcTime>)
            value = UtcTime(TimeSpan(next++));
        else if constexpr (!std::is_same_v<T, Unused>)
            value = T(next++);
    }
};

template <class T>
std::string Filled(std::size_t rows) {
    T record;
    Filler{rows}(record);
    return Encode(record);
}

}  // namespace wire
