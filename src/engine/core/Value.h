#pragma once

#include "engine/core/Object.h"
#include "engine/core/io/Bytes.h"
#include "engine/core/math/Colour.h"
#include "engine/core/math/Quaternion.h"
#include "engine/core/math/Vector.h"

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <typeinfo>
#include <unordered_map>
#include <variant>
#include <vector>

namespace engine {

class Value;
class List;
class Map;

using Callback = std::function<Value(std::span<const Value>)>;

// In the order of Value's alternatives.
enum class ValueKind {
    None,
    Bool,
    Int32,
    Int64,
    Float,
    Double,
    Text,
    Bytes,
    Vector2,
    Vector3,
    Vector4,
    Quaternion,
    Colour,
    List,
    Map,
    Object,
    Row,
    Callback
};

std::string_view KindName(ValueKind kind);

class ValueError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// A row of a table, or anything else that is read-only and never freed.
struct RowPointer {
    const void* address;  // of the whole row
    const std::type_info* type;

    bool operator==(const RowPointer& other) const { return address == other.address; }

    // Null when the row is no such thing. Bases are known only for listed types.
    const void* Cast(const std::type_info& to) const;
};

// "Any object". Its kind counts: only a number may become one of another kind, where `Number` or FromValue asks for it.
//
// Numbers, texts, vectors and records compare by value; lists, maps, objects, rows and callbacks by identity.
// Enumerators travel as int32. A null pointer and a destroyed engine object read as none.
class Value {
public:
    Value();
    Value(std::nullptr_t);
    template <std::same_as<bool> T>  // not what merely converts to bool
    Value(T flag) : _data(flag) {}
    Value(int32_t number);
    Value(int64_t number);
    Value(float number);
    Value(double number);
    Value(std::string text);
    Value(std::string_view text);
    Value(const char* text);
    Value(Bytes bytes);
    Value(Vector2 vector);
    Value(Vector3 vector);
    Value(Vector4 vector);
    Value(Quaternion rotation);
    Value(Colour colour);
    Value(Callback callback);
    Value(RowPointer row);

    template <class E>
        requires std::is_enum_v<E>
    Value(E enumerator) : Value(static_cast<int32_t>(enumerator)) {}

    template <std::derived_from<Object> T>
    Value(T* object) : Value(Hold(object)) {}
    template <class T>
    Value(const Ref<T>& object) : Value(object.Get()) {}
    template <class T>
    Value(const Weak<T>& object) : Value(object.Get()) {}

    template <class T>
        requires(std::is_class_v<T> && !std::derived_from<T, Object> && !std::same_as<T, Value>)
    Value(const T* row) : Value(Point(row)) {}

    Value(const Value& other);
    Value(Value&& other) noexcept;
    Value& operator=(Value other) noexcept;
    ~Value();

    ValueKind Kind() const;
    bool IsNone() const { return Kind() == ValueKind::None; }

    // Exactly this kind, else a ValueError that names both. T is one of the plain kinds, an enumeration,
    // std::string_view, a pointer or Ref to an object (List and Map too), or a const pointer to a row. As a pointer
    // or Ref, none is null.
    template <class T>
    T As() const;

    // A number of any kind as T, one of the four: a whole T exactly, any other as near as it comes. Else a ValueError
    // that says of what.
    template <class T>
    T Number(std::string_view name = "the value") const;

    // Null when it is another kind. T is one of the plain kinds, or the class of an object or row.
    template <class T>
    auto* If() const;

    // The kind, or for objects and rows the class: for messages.
    std::string TypeName() const;
    std::string ToText() const;
    size_t Hash() const;
    bool operator==(const Value& other) const;

    [[noreturn]] void ThrowIsNot(const std::type_info& wanted) const;

private:
    using SharedCallback = std::shared_ptr<const Callback>;

    static Value Hold(const Object* object);
    template <class T>
    static RowPointer Point(const T* row) {
        if constexpr (std::is_polymorphic_v<T>) {
            if (row) return {dynamic_cast<const void*>(row), &typeid(*row)};
        }
        return {row, &typeid(T)};
    }

    const void* Plain(ValueKind kind) const;
    Object* HeldObject() const;

    std::variant<std::monostate, bool, int32_t, int64_t, float, double, std::string, Bytes, Vector2, Vector3, Vector4,
                 Quaternion, Colour, Ref<List>, Ref<Map>, Ref<Object>, RowPointer, SharedCallback>
        _data;
};

// The kind that holds a T as it is; None for any other T.
template <class T>
constexpr ValueKind plainKind = std::same_as<T, bool>          ? ValueKind::Bool
                                : std::same_as<T, int32_t>     ? ValueKind::Int32
                                : std::same_as<T, int64_t>     ? ValueKind::Int64
                                : std::same_as<T, float>       ? ValueKind::Float
                                : std::same_as<T, double>      ? ValueKind::Double
                                : std::same_as<T, std::string> ? ValueKind::Text
                                : std::same_as<T, Bytes>       ? ValueKind::Bytes
                                : std::same_as<T, Vector2>     ? ValueKind::Vector2
                                : std::same_as<T, Vector3>     ? ValueKind::Vector3
                                : std::same_as<T, Vector4>     ? ValueKind::Vector4
                                : std::same_as<T, Quaternion>  ? ValueKind::Quaternion
                                : std::same_as<T, Colour>      ? ValueKind::Colour
                                : std::same_as<T, RowPointer>  ? ValueKind::Row
                                : std::same_as<T, Callback>    ? ValueKind::Callback
                                                               : ValueKind::None;

template <class T>
auto* Value::If() const {
    if constexpr (plainKind<T> != ValueKind::None) {
        return static_cast<const T*>(Plain(plainKind<T>));
    } else if constexpr (std::derived_from<T, Object>) {
        return dynamic_cast<T*>(HeldObject());
    } else {
        static_assert(std::is_class_v<T>, "no Value holds this type");
        const auto* row = static_cast<const RowPointer*>(Plain(ValueKind::Row));
        return static_cast<const T*>(row ? row->Cast(typeid(T)) : nullptr);
    }
}

template <class T>
T Value::As() const {
    if constexpr (std::same_as<T, Value>) {
        return *this;
    } else if constexpr (plainKind<T> != ValueKind::None) {
        const T* held = If<T>();
        if (!held) ThrowIsNot(typeid(T));
        return *held;
    } else if constexpr (std::same_as<T, std::string_view>) {
        const std::string* held = If<std::string>();
        if (!held) ThrowIsNot(typeid(std::string));
        return *held;
    } else if constexpr (std::is_enum_v<T>) {
        return static_cast<T>(As<int32_t>());
    } else if constexpr (std::is_pointer_v<T>) {
        using Class = std::remove_cv_t<std::remove_pointer_t<T>>;
        const T held = If<Class>();
        if (!held && !IsNone()) ThrowIsNot(typeid(Class));
        return held;
    } else {
        return As<decltype(std::declval<T>().Get())>();
    }
}

}  // namespace engine

template <>
struct std::hash<engine::Value> {
    size_t operator()(const engine::Value& value) const { return value.Hash(); }
};

namespace engine {

// A list that several values, and scripts, may share.
class List : public Object {
public:
    List() = default;
    explicit List(std::vector<Value> values) : items(std::move(values)) {}

    std::vector<Value> items;
};

// A map that several values, and scripts, may share. It is walked in the order of insertion.
class Map : public Object {
public:
    using Entry = std::pair<Value, Value>;

    // For a range-for, during which the map must not change.
    class Walk {
    public:
        using value_type = Entry;
        using difference_type = std::ptrdiff_t;

        explicit Walk(std::span<const std::optional<Entry>> slots = {});

        Walk begin() const { return *this; }
        std::default_sentinel_t end() const { return {}; }
        const Entry& operator*() const { return *_rest.front(); }
        Walk& operator++() { return *this = Walk(_rest.subspan(1)); }
        void operator++(int) { ++*this; }
        bool operator==(std::default_sentinel_t) const { return _rest.empty(); }

    private:
        std::span<const std::optional<Entry>> _rest;
    };

    const Value* Find(const Value& key) const;
    void Set(Value key, Value value);  // a key that is there keeps its place
    bool Remove(const Value& key);
    void Clear();

    size_t Count() const { return _places.size(); }
    Walk Entries() const { return Walk(_slots); }

    // The position must lie below Count. After a removal this is for one thread at a time.
    const Entry& At(size_t position);

private:
    void CloseGaps();

    std::vector<std::optional<Entry>> _slots;  // a removed entry leaves a gap
    std::unordered_map<Value, size_t> _places;

    // Where At was last: a slot, and how many entries lie before it.
    size_t _lastSlot = 0, _entriesBefore = 0;
    size_t _slotsWalked = 0;
};

}  // namespace engine
