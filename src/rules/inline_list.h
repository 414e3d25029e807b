#pragma once

#include <cstddef>
#include <memory>
#include <span>
#include <type_traits>

namespace rules {

// A list with room for N elements in place; more are left out, but no hand has more. A search copies thousands
// of these lists and allocates nothing.
template <class T, std::size_t N>
class InlineList {
    static_assert(std::is_trivially_copyable_v<T>);

public:
    InlineList() {}
    InlineList(std::span<const T> other) {
        for (const T& item : other) push_back(item);
    }
    InlineList(const InlineList& other) { *this = other; }
    InlineList& operator=(const InlineList& other) {
        count = other.count;
        for (std::size_t i = 0; i < count; i++) std::construct_at(items + i, other.items[i]);
        return *this;
    }

    void push_back(const T& item) {
        if (count < N) std::construct_at(items + count++, item);
    }
    void pop_back() { count--; }
    void clear() { count = 0; }
    void truncate(std::size_t size) { count = size; }

    std::size_t size() const { return count; }
    bool empty() const { return count == 0; }
    T* data() { return items; }
    const T* data() const { return items; }
    T* begin() { return items; }
    T* end() { return items + count; }
    const T* begin() const { return items; }
    const T* end() const { return items + count; }
    T& operator[](std::size_t i) { return items[i]; }
    const T& operator[](std::size_t i) const { return items[i]; }
    T& front() { return items[0]; }
    const T& front() const { return items[0]; }
    T& back() { return items[count - 1]; }
    const T& back() const { return items[count - 1]; }

private:
    std::size_t count = 0;
    union {
        T items[N];
    };
};

}  // namespace rules
