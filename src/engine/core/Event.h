#pragma once

#include "engine/core/Object.h"

#include <array>
#include <cstring>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

namespace engine {

namespace detail {

class HandlerList;

// What tells one (object, method) pair from another. All zero for a lambda.
struct HandlerKey {
    const void* object = nullptr;
    std::array<std::byte, 2 * sizeof(void*)> method{};

    bool operator==(const HandlerKey&) const = default;
};

// Shared by an event and its copies.
struct Handler {
    HandlerKey key;
    bool hasOwner = false;
    Weak<const Object> owner;
    std::atomic<bool> ended = false;
    HandlerList* home = nullptr;  // the event it was added to, while it is there

    bool Alive() const { return !ended.load(std::memory_order_acquire) && (!hasOwner || owner); }
};

// All of Event that doesn't depend on the types of the arguments.
class HandlerList {
public:
    struct Entry {
        std::shared_ptr<Handler> handler;
        std::atomic<bool> removed = false;
    };
    // Never changed, only replaced: a raise walks the one that it found.
    using Entries = std::shared_ptr<const std::vector<std::shared_ptr<Entry>>>;

    constexpr HandlerList() = default;
    HandlerList(const HandlerList& other);
    HandlerList(HandlerList&& other) noexcept;
    HandlerList& operator=(HandlerList other) noexcept;
    ~HandlerList();

    void Add(std::shared_ptr<Handler> handler);
    void Remove(const HandlerKey& key);
    static void End(Handler& handler);
    void Clear();
    bool Empty() const;
    Entries Current() const;

private:
    [[nodiscard]] Entries Rebuild(std::shared_ptr<Handler> added = nullptr);
    void Rehome(const HandlerList* from, HandlerList* to) const;

    Entries _entries;
};

}  // namespace detail

// For calls that follow each other, none of which may keep the next from its turn: the first exception leaves at the
// end, the others are logged.
class FirstFailure {
public:
    template <class Call>
    void Try(const Call& call) {
        try {
            call();
        } catch (...) {
            Note();
        }
    }
    void Throw() const {
        if (_first) std::rethrow_exception(_first);
    }

private:
    void Note();

    std::exception_ptr _first;
};

// Keeps a lambda on its event. Kept as a member, it ends with its owner; it may outlive the event.
class [[nodiscard]] Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::weak_ptr<detail::Handler> handler) : _handler(std::move(handler)) {}
    Subscription(Subscription&&) noexcept = default;
    Subscription& operator=(Subscription&& other) noexcept;
    ~Subscription() { End(); }

    // A call that is running on another thread is not waited for.
    void End();

    // Leaves the handler there for the event's life.
    void Keep() { _handler.reset(); }

private:
    std::weak_ptr<detail::Handler> _handler;
};

// The multicast callback. Handlers are called in the order of adding. Any thread.
//
// During a raise, handlers that are added wait for the next one, and those removed are not called any more. A handler
// may even destroy the event. A copy has the handlers of that moment: later adds and removes don't reach it, but a
// handler whose Subscription or Object has ended is dead there too.
template <class... Args>
class Event {
public:
    // When T is an Object the handler ends with it; any other T must remove itself.
    template <class T, class Class>
    void Add(T* object, void (Class::*method)(Args...)) {
        auto handler = std::make_shared<Handler>();
        handler->call = [object, method](Args... args) { (object->*method)(std::forward<Args>(args)...); };
        handler->key = KeyOf<Class>(object, method);
        if constexpr (std::derived_from<T, Object>) {
            handler->hasOwner = true;
            handler->owner = object;
        }
        _handlers.Add(std::move(handler));
    }

    // Takes out the last equal pair, if there is one.
    template <class T, class Class>
    void Remove(T* object, void (Class::*method)(Args...)) {
        _handlers.Remove(KeyOf<Class>(object, method));
    }

    Subscription Add(std::function<void(Args...)> call) {
        if (!call) return {};
        auto handler = std::make_shared<Handler>();
        handler->call = std::move(call);
        _handlers.Add(handler);
        return Subscription(handler);
    }

    void Clear() { _handlers.Clear(); }
    bool Empty() const { return _handlers.Empty(); }

    // An exception reaches the caller once all handlers have been called.
    void Raise(Args... args) const {
        FirstFailure failure;
        ForEach([&](const Handler& handler) { failure.Try([&] { handler.call(args...); }); });
        failure.Throw();
    }

    // An exception skips the remaining handlers.
    void RaiseUntilFailure(Args... args) const {
        ForEach([&](const Handler& handler) { handler.call(args...); });
    }

private:
    struct Handler : detail::Handler {
        std::function<void(Args...)> call;
    };

    template <class Visit>
    void ForEach(const Visit& visit) const {
        const auto entries = _handlers.Current();
        if (!entries) return;
        for (const auto& entry : *entries) {
            if (entry->removed.load(std::memory_order_acquire) || !entry->handler->Alive()) continue;
            visit(static_cast<const Handler&>(*entry->handler));
        }
    }

    template <class Class>
    static detail::HandlerKey KeyOf(Class* object, void (Class::*method)(Args...)) {
        detail::HandlerKey key{object};
        static_assert(sizeof method == sizeof key.method);
        std::memcpy(key.method.data(), &method, sizeof method);
        return key;
    }

    detail::HandlerList _handlers;
};

}  // namespace engine
