#pragma once

#include <atomic>
#include <concepts>
#include <cstdint>
#include <functional>
#include <mutex>
#include <utility>

namespace engine {

class Object;

namespace detail {

// What the Weaks of one object share, and what is left when the object is gone.
struct WeakLink {
    std::atomic<const Object*> object;
    std::atomic<int32_t> holders = 1;
    std::mutex mutex;  // keeps the object from being freed while Lock takes a count

    void AddRef() { holders.fetch_add(1, std::memory_order_relaxed); }
    void Release();
    const Object* Lock();  // with one count taken, or null
};

[[noreturn]] void ThrowIsGone();

// Calls end(object). What ends may hold what ends with it, and so on, further than the stack reaches; so from some
// depth on this is left to the outermost call.
void EndInTurn(void* object, void (*end)(void* object));

}  // namespace detail

// The base of all that is held by Ref or Weak. It counts its holders and starts at one, so Ref<T>(this) is always
// right, and an Object may be a plain member too: that first count is then never given back. Any thread.
//
// Interfaces, and the classes that implement them, derive from it virtually.
class Object {
public:
    Object() = default;
    Object(const Object&) noexcept {}  // a copy has holders of its own
    Object& operator=(const Object&) noexcept { return *this; }
    virtual ~Object();

    // Virtual, since the adaptor of a script object hands them to the script object.
    virtual void AddRef() const;
    virtual void Release() const;
    virtual bool TryAddRef() const;  // false when the last holder has already let go

    // Whether every Weak to this reads null by now.
    bool Expired() const;

protected:
    // Makes every Weak to this read null, also those made later.
    void ExpireWeaks() const;

    int32_t Holders() const { return _holders.load(std::memory_order_acquire); }

private:
    template <class T>
    friend class Weak;

    detail::WeakLink* Link() const;

    mutable std::atomic<int32_t> _holders = 1;
    mutable std::atomic<detail::WeakLink*> _link = nullptr;  // made for the first Weak
};

// A share in an object: it lives while anyone holds one.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : _object(object) {
        if (_object) _object->AddRef();
    }
    Ref(const Ref& other) : Ref(other._object) {}
    Ref(Ref&& other) noexcept : _object(other.Detach()) {}
    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(Ref<U> other) : _object(other.Detach()) {}
    ~Ref() {
        if (_object) _object->Release();
    }

    // The old object goes last, so its destructor finds this Ref in its new state.
    Ref& operator=(Ref other) noexcept {
        std::swap(_object, other._object);
        return *this;
    }

    // Take over a count that was already taken, and give one away without releasing it.
    static Ref Adopt(T* object) {
        Ref ref;
        ref._object = object;
        return ref;
    }
    [[nodiscard]] T* Detach() { return std::exchange(_object, nullptr); }

    T* Get() const { return _object; }
    T* operator->() const { return _object; }
    T& operator*() const { return *_object; }
    explicit operator bool() const { return _object != nullptr; }

    template <class U>
    bool operator==(const Ref<U>& other) const {
        return _object == other.Get();
    }
    bool operator==(const T* other) const { return _object == other; }

private:
    T* _object = nullptr;
};

template <class T, class... Args>
Ref<T> MakeRef(Args&&... args) {
    return Ref<T>::Adopt(new T(std::forward<Args>(args)...));
}

// Null when the object is no T.
template <class T, class U>
Ref<T> RefCast(const Ref<U>& ref) {
    return dynamic_cast<T*>(ref.Get());
}

// A look at an object that somebody else owns: a pointer that reads null once the object is gone or destroyed.
// Going through an empty one throws std::logic_error, since any callback may destroy what its caller is working on.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(std::nullptr_t) {}
    Weak(T* object) : Weak(object, object ? static_cast<const Object*>(object)->Link() : nullptr) {}
    template <class U>
        requires std::convertible_to<U*, T*>
    Weak(const Ref<U>& ref) : Weak(ref.Get()) {}
    template <class U>
        requires(!std::same_as<U, T> && std::convertible_to<U*, T*>)
    Weak(const Weak<U>& other) : Weak(other.Get()) {}
    Weak(const Weak& other) : Weak(other._object, other._link) {}
    Weak(Weak&& other) noexcept : _object(other._object), _link(std::exchange(other._link, nullptr)) {}
    ~Weak() {
        if (_link) _link->Release();
    }

    Weak& operator=(Weak other) noexcept {
        std::swap(_object, other._object);
        std::swap(_link, other._link);
        return *this;
    }

    // For the thread that owns the object.
    T* Get() const { return _link && _link->object.load(std::memory_order_acquire) ? _object : nullptr; }
    operator T*() const { return Get(); }
    T* operator->() const {
        T* object = Get();
        if (!object) detail::ThrowIsGone();
        return object;
    }
    T& operator*() const { return *operator->(); }

    // For other threads, and across calls that may end the object.
    Ref<T> Lock() const { return Ref<T>::Adopt(_link && _link->Lock() ? _object : nullptr); }

private:
    Weak(T* object, detail::WeakLink* link) : _object(object), _link(link) {
        if (_link) _link->AddRef();
    }

    T* _object = nullptr;
    detail::WeakLink* _link = nullptr;
};

template <class T>
Weak(Ref<T>) -> Weak<T>;

}  // namespace engine

template <class T>
struct std::hash<engine::Ref<T>> {
    size_t operator()(const engine::Ref<T>& ref) const noexcept { return std::hash<T*>()(ref.Get()); }
};
