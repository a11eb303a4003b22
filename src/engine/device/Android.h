#pragma once

#include "engine/core/Value.h"

#include <array>
#include <memory>

namespace engine {

class AndroidTable;

class AndroidError : public std::runtime_error {
public:
    using runtime_error::runtime_error;
};

// An object on the Android side, or a class with its static members. Calls block, and fail with an AndroidError.
// Results are none, bool, int32, int64, float, double, text, bytes, a List of texts or another AndroidObject.
class AndroidObject : public Object {
public:
    explicit AndroidObject(std::string className) : _className(std::move(className)) {}

    const std::string& ClassName() const { return _className; }

    template <class... Args>
    Value Call(std::string_view method, Args&&... arguments) {
        return Invoke(method, std::array<Value, sizeof...(Args)>{Value(std::forward<Args>(arguments))...});
    }
    virtual Value Invoke(std::string_view method, std::span<const Value> arguments);
    Value Get(std::string_view field);

private:
    std::string _className;
};

// What carries the calls: the virtual machine on a phone, an AndroidTable everywhere else.
class AndroidSide {
public:
    virtual ~AndroidSide() = default;

    virtual Ref<AndroidObject> Class(std::string_view name) = 0;
    virtual Ref<AndroidObject> Activity() = 0;
    virtual Ref<AndroidObject> New(std::string_view className, std::span<const Value> arguments) = 0;
    virtual Value Call(AndroidObject& object, std::string_view method, std::span<const Value> arguments) = 0;
    virtual Value Get(AndroidObject& object, std::string_view field) = 0;
};

// The way to the Android side. Main thread. Its answers by object and method name arrive through World::Call.
class Android {
public:
    using ProxyHandler = std::function<Value(std::string_view method, std::span<const Value> arguments)>;

    static Ref<AndroidObject> Class(std::string_view name) { return Side().Class(name); }
    static Ref<AndroidObject> Activity() { return Side().Activity(); }

    template <class... Args>
    static Ref<AndroidObject> New(std::string_view className, Args&&... arguments) {
        return Side().New(className, std::array<Value, sizeof...(Args)>{Value(std::forward<Args>(arguments))...});
    }

    // An object of that interface, to be handed over. The handler runs on the Android side's thread.
    static Ref<AndroidObject> Proxy(std::string_view interface, ProxyHandler handler);

    // Null: an empty table again.
    static void Use(std::unique_ptr<AndroidSide> side);

    // The side in use when it is a table, as it is at first; else an AndroidError.
    static AndroidTable& Table();

private:
    friend AndroidObject;

    static AndroidSide& Side();
};

}  // namespace engine
