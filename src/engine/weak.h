#pragma once

#include <memory>
#include <type_traits>
#include <utility>

namespace engine {

// Whoever can be referred to weakly. Copying one makes somebody new, whom nobody refers to yet.
class Tracked {
public:
    Tracked() = default;
    Tracked(const Tracked&) {}
    Tracked& operator=(const Tracked&) { return *this; }

protected:
    ~Tracked() {
        if (alive) *alive = false;
    }
    // From now on every weak reference is empty, although the memory is still there.
    void EndReferences() { *Alive() = false; }

private:
    template <class T>
    friend class Weak;
    const std::shared_ptr<bool>& Alive() const {
        if (!alive) alive = std::make_shared<bool>(true);
        return alive;
    }
    mutable std::shared_ptr<bool> alive;
};

// A reference that is empty once its target has gone. For everything that may arrive late:
// callbacks, timers, replies.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(std::nullptr_t) {}
    Weak(T* to) : target(to) {
        if (to) alive = static_cast<const Tracked*>(to)->Alive();
    }
    Weak(T& to) : Weak(&to) {}
    template <class U>
        requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>)
    Weak(const Weak<U>& other) : Weak(other.Get()) {}

    T* Get() const { return alive && *alive ? target : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    friend bool operator==(const Weak& a, const Weak& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Weak& a, const T* b) { return a.Get() == b; }

private:
    T* target = nullptr;
    std::shared_ptr<bool> alive;
};

}  // namespace engine
