#pragma once

#include "engine/core/types/Shape.h"

#include <angelscript.h>

#include <cstring>
#include <deque>
#include <map>
#include <shared_mutex>
#include <typeindex>

namespace engine::script {

using namespace AngelScript;

class Machine;

// "A::B" as "A.B".
std::string WithPoints(std::string_view name);
std::string FullName(const asITypeInfo& type);  // with points

// Whether it is a class in `Base::`.
bool IsGenerated(const asITypeInfo& type);

// The script machine aligns its variables to four bytes only. So numbers and pointers are copied in and out, and a
// class that wants more is given spare bytes and lies at the first fitting address of its variable.
template <class T>
constexpr size_t sizeInScripts = sizeof(T) + (alignof(T) > 4 ? alignof(T) - 4 : 0);

template <class T>
T* PlaceOf(const void* variable) {
    return reinterpret_cast<T*>((reinterpret_cast<uintptr_t>(variable) + alignof(T) - 1) & ~(alignof(T) - 1));
}

template <class T>
decltype(auto) Load(const void* variable) {
    if constexpr (std::is_scalar_v<T>) {
        T scalar;
        std::memcpy(&scalar, variable, sizeof(T));
        return scalar;
    } else {
        return *PlaceOf<T>(variable);
    }
}

// Into memory that holds nothing yet.
template <class T>
void Construct(void* variable, T content) {
    if constexpr (std::is_scalar_v<T>) {
        std::memcpy(variable, &content, sizeof(T));
    } else {
        new (PlaceOf<T>(variable)) T(std::move(content));
    }
}

// == also compares the names, for types that several libraries have.
template <class T>
bool IsExactly(const Object& object) {
    return &typeid(object) == &typeid(T);
}

// A type that scripts hold by value.
struct PlainType {
    std::string name;  // as a declaration spells it
    const Shape* shape;
    Value (*read)(const void* variable);
    void (*construct)(void* variable, const Value& value);
    void (*write)(void* variable, const Value& value);

    template <class T>
    static PlainType Of(std::string name) {
        const auto construct = [](void* variable, const Value& value) { Construct(variable, FromValue<T>(value)); };
        PlainType type{std::move(name), shapeOf<T>, [](const void* variable) { return ToValue<T>(Load<T>(variable)); },
                       construct, construct};
        if constexpr (std::is_class_v<T>) {
            type.write = [](void* variable, const Value& value) { Load<T>(variable) = FromValue<T>(value); };
        }
        return type;
    }
};

// A native type that scripts hold by handle. Whatever the type, the handle is an Object*: the object itself, a
// RecordBox or a RowBox.
struct NativeType {
    std::string name;                                  // as a declaration spells it
    const TypeInfo* info = nullptr;                    // null when it was never listed: scripts can only pass it on
    bool (*isInstance)(const Value& value) = nullptr;  // for those
    const std::type_info* id = nullptr;

    bool Accepts(const Value& value) const;
};

// Stands for a row in scripts. There is one for each row, so `is` tells rows apart.
struct RowBox final : Object {
    explicit RowBox(RowPointer row) : row(row) {}
    const RowPointer row;
};

// A Value as a handle. The compiler makes one of a Value and of nothing else, and rather than a number or a text.
struct ValueBox final : Object {
    static constexpr const char* name = "Base::Native::ValueBox";

    explicit ValueBox(Value value) : value(std::move(value)) {}
    const Value value;
};

// The object, or the row or Value that it stands for.
Value ValueOfHandle(const Object* handle);

struct Slot;

struct Parameter {
    bool IsPointedTo() const;  // else the argument itself lies on the stack

    const Slot* slot = nullptr;
    bool byReference = false;
    bool changed = false;  // `int&`: the caller's own variable
    size_t place = 0;      // on the stack, in bytes behind the first argument
};

struct Signature {
    std::vector<Parameter> parameters;
    Parameter result;
};

// What a script variable of one type holds.
struct Slot {
    enum class Kind { Nothing, Number, Plain, Native, Script, Function, Array };

    Kind kind = Kind::Nothing;
    bool isHandle = false;  // the variable holds a pointer, not the thing
    std::string name;       // for look-ups and messages
    asITypeInfo* type = nullptr;
    const PlainType* plain = nullptr;
    const NativeType* native = nullptr;
    const Slot* element = nullptr;
    Signature signature;                     // of a function
    Shape shape = {.kind = ShapeKind::Any};  // for reading templates; Any where no shape says more
    std::vector<Enumerator> enumerators;
};

inline bool Parameter::IsPointedTo() const {
    return byReference || (slot->kind != Slot::Kind::Number && !slot->isHandle);
}

// Carries Values into script variables and out of them. Types are added by one thread before any script runs; all
// else is for any thread.
class Marshal {
public:
    explicit Marshal(Machine& machine);

    void AddPlain(int typeId, const std::type_info& id, PlainType type);
    const PlainType* FindPlain(const std::type_info& id) const;

    // Registers the type, without members. Its name is a qualified one.
    const NativeType& AddNative(NativeType type);
    const NativeType* FindNative(const std::type_info& id) const;

    const Slot& SlotOf(int typeId);
    Signature SignatureOf(const asIScriptFunction& function);
    std::vector<const Slot*> FunctionSlots() const;

    Value Read(const Slot& slot, const void* variable);
    Value ReadSettled(const Slot& slot, const void* variable);  // for native code to keep
    bool Fits(const Slot& slot, const Value& value) const;

    // These throw ValueError when the value doesn't fit, and leave the variable as it was.
    void Write(const Slot& slot, void* variable, const Value& value);
    void* MakeHandle(const Slot& slot, const Value& value);  // with one count taken; null for none

    void Release(const Slot& slot, void* object) const;

private:
    void WriteInPlace(const Slot& slot, void* object, const Value& value);
    const Slot& MakeSlot(int typeId);
    Signature MakeSignature(const asIScriptFunction& function);
    Value ReadObject(const Slot& slot, void* object);
    void* MakeArray(const Slot& slot, const List& list);
    Ref<Object> BoxOf(RowPointer row);

    Machine& _machine;
    std::deque<NativeType> _natives;
    std::unordered_map<int, PlainType> _plainByTypeId;
    std::unordered_map<int, const NativeType*> _nativeByTypeId;
    std::unordered_map<std::type_index, const PlainType*> _plainById;
    std::unordered_map<std::type_index, const NativeType*> _nativeById;
    std::array<Slot, asTYPEID_DOUBLE + 1> _numbers;

    mutable std::shared_mutex _mutex;  // guards the two below, which only grow
    std::unordered_map<int, Slot> _slots;
    std::map<std::pair<const void*, std::type_index>, Ref<RowBox>> _rows;
};

}  // namespace engine::script
