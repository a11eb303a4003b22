#pragma once

#include <atomic>
#include <memory>

namespace game {

// A part of a record that is made when it is first asked for. Any thread: of two that ask at once both may make it,
// and both get the same one. When making it throws, the next call tries again.
template <class T>
class Lazy {
public:
    Lazy() = default;
    Lazy(Lazy&& other) noexcept : _value(other._value.exchange(nullptr)) {}
    ~Lazy() { delete _value.load(); }

    template <class Make>
    const T& Get(Make make) const {
        const T* value = _value.load();
        if (value) return *value;
        std::unique_ptr<const T> made(new T(make()));
        return _value.compare_exchange_strong(value, made.get()) ? *made.release() : *value;
    }

    bool IsMade() const { return _value.load() != nullptr; }

private:
    mutable std::atomic<const T*> _value = nullptr;
};

}  // namespace game
