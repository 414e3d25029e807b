#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/log.h"
#include "engine/routine.h"
#include "engine/weak.h"

namespace engine {

// Ends when it goes.
class Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::shared_ptr<bool> o) : open(std::move(o)) {}
    Subscription(Subscription&&) = default;
    Subscription& operator=(Subscription&& other) noexcept {
        std::swap(open, other.open);
        return *this;
    }
    ~Subscription() { End(); }
    void End() {
        if (open) *open = false;
    }

private:
    std::shared_ptr<bool> open;
};

// Tells its subscribers. They may come, go and destroy the subject while they are told.
// A copy of a subject has no subscribers: what a template's widget does is not what its copy does.
template <class... Args>
class Subject {
public:
    using Call = std::function<void(Args...)>;

    Subject() = default;
    Subject(const Subject&) {}
    Subject& operator=(const Subject&) { return *this; }

    // The subscription ends with the owner, any object or other Tracked.
    template <class Owner>
    void Subscribe(Owner& owner, Call call) {
        Add({std::move(call), Weak<const Tracked>(&owner), nullptr});
    }
    [[nodiscard]] Subscription Subscribe(Call call) {
        auto open = std::make_shared<bool>(true);
        Add({std::move(call), nullptr, open});
        return Subscription(std::move(open));
    }

    void Send(const Args&... args) const {
        const auto list = subscribers;  // the subject may go meanwhile
        list->sending++;
        for (std::size_t i = 0, count = list->entries.size(); i < count; i++)
            if (const auto entry = list->entries[i]; entry->Open())
                Guarded("A subscriber failed", [&] { entry->call(args...); });
        if (--list->sending == 0) std::erase_if(list->entries, [](const auto& entry) { return !entry->Open(); });
    }

private:
    struct Entry {
        Call call;
        Weak<const Tracked> owner;
        std::shared_ptr<bool> open;
        bool Open() const { return open ? *open : bool(owner); }
    };
    struct List {
        std::vector<std::shared_ptr<Entry>> entries;
        int sending = 0;
    };
    void Add(Entry entry) { subscribers->entries.push_back(std::make_shared<Entry>(std::move(entry))); }
    std::shared_ptr<List> subscribers = std::make_shared<List>();
};

// A value that tells when it changes. A new subscriber is told the present value at once.
template <class T>
class Value {
public:
    Value() = default;
    Value(T v) : value(std::move(v)) {}
    Value(const Value&) = default;  // without its subscribers

    const T& Get() const { return value; }
    operator const T&() const { return value; }
    void Set(T v) {
        if (v == value) return;
        value = std::move(v);
        changed.Send(T(value));
    }
    Value& operator=(T v) {
        Set(std::move(v));
        return *this;
    }
    Value& operator=(const Value& other) { return *this = T(other.value); }

    template <class Owner>
    void Subscribe(Owner& owner, std::function<void(const T&)> call) {
        changed.Subscribe(owner, call);
        call(value);
    }
    [[nodiscard]] Subscription Subscribe(std::function<void(const T&)> call) {
        Subscription subscription = changed.Subscribe(call);
        call(value);
        return subscription;
    }

private:
    T value{};
    Subject<T> changed;
};

// Lets the first value through and then none for some real seconds.
//     proposals.Subscribe(*this, Throttle<int>(GetClock(), 0.35, [this](int tile) { Send(tile); }));
template <class T>
auto Throttle(const Clock& clock, double seconds, std::function<void(const T&)> call) {
    return [&clock, seconds, call = std::move(call), next = -1.0](const T& value) mutable {
        if (clock.Real() < next) return;
        next = clock.Real() + seconds;
        call(value);
    };
}

// Passes the latest value on once none has come for some real seconds. It waits on the owner's routines:
// an object, a component or a Routines.
template <class T, class Owner>
auto Debounce(Owner& owner, double seconds, std::function<void(const T&)> call) {
    return [&owner, seconds, call = std::move(call), waiting = Started()](const T& value) mutable {
        waiting.Stop();
        waiting = owner.Start(AfterReal(seconds, [call, value] { call(value); }));
    };
}

// Brings work from any thread to the thread that runs the queue. Share it: threads may outlive its stage.
class MainQueue {
public:
    void Post(std::function<void()> work);
    void Run();  // what is posted meanwhile waits for the next run

private:
    std::mutex lock;
    std::vector<std::function<void()>> posted;
};

}  // namespace engine
