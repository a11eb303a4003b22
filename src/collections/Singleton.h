#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Object.h"

#include <atomic>
#include <mutex>

namespace game {

// Knows every plain singleton that exists, so that one process can start and quit the application many times.
class Singletons {
public:
    // Ends them all, the newest first, also those that come to life meanwhile. The next use makes each anew.
    // Then statics are put back, see ResetAtEnd. No other thread may be using one.
    static void EndAll();

    // Has `end` called once by the next EndAll, in its turn: for static state that knows when it is first used.
    static void AtEnd(void (*end)());

private:
    template <class T>
    friend class Singleton;

    static void EndNewestFirst();

    // One for all types, since constructors ask for each other's instances.
    static std::recursive_mutex& Mutex();
};

// The base of a plain class of which there is one: `class Foo : public Singleton<Foo>`. It is made by its constructor
// without arguments (a private one wants `friend Singleton;`). If Foo is an Object too, a Ref may outlast its end.
template <class T>
class Singleton {
public:
    Singleton(const Singleton&) = delete;
    Singleton& operator=(const Singleton&) = delete;

    // Makes it on first use. Any thread. When the constructor throws, the next use tries again.
    static T& Instance() {
        T* instance = _instance.load(std::memory_order_acquire);
        return instance ? *instance : Make();
    }

    static bool HasInstance() { return _instance.load(std::memory_order_acquire) != nullptr; }

    // Does nothing when there is none. No other thread may be using it. While it ends, it is still the Instance.
    static void DestroyInstance() {
        T* instance = _instance.load(std::memory_order_acquire);
        if (!instance) return;
        if constexpr (std::derived_from<T, engine::Object>) {
            instance->Release();
        } else {
            delete instance;
        }
        _instance.store(nullptr, std::memory_order_release);
    }

protected:
    Singleton() = default;
    ~Singleton() = default;

private:
    static T& Make() {
        const std::lock_guard lock(Singletons::Mutex());
        if (!HasInstance()) {
            _instance.store(new T(), std::memory_order_release);
            Singletons::AtEnd(&T::DestroyInstance);
        }
        return *_instance.load(std::memory_order_relaxed);
    }

    static inline std::atomic<T*> _instance = nullptr;

    BOOST_DESCRIBE_CLASS(Singleton, (), (Instance), (), ())
};

// A singleton with a hook after its making and one before its end; in both, Instance is the object itself.
// Main thread only.
template <class T>
class SingletonNew : private Singleton<T> {
public:
    static T& Instance() {
        CreateInstance();
        return Singleton<T>::Instance();
    }
    static T& GetInstance() { return Instance(); }

    static void CreateInstance() {
        if (!HasInstance()) Singleton<T>::Instance().Init();
    }

    static void DestroyInstance() {
        if (!HasInstance()) return;
        Instance().UnInit();
        Singleton<T>::DestroyInstance();
    }

    static bool HasInstance() { return Singleton<T>::HasInstance(); }

    virtual void Init() {}
    virtual void UnInit() {}

protected:
    SingletonNew() = default;
    virtual ~SingletonNew() = default;

private:
    BOOST_DESCRIBE_CLASS(SingletonNew, (), (Instance, GetInstance, HasInstance), (), ())
};

}  // namespace game
