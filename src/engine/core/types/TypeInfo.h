#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Value.h"

#include <array>

namespace engine {

class Subscription;
class TypeInfo;

// Which C++ types have which shape is told in Shape.h.
enum class ShapeKind {
    Void,      // only as a result
    Any,       // Value itself
    Plain,     // travels as the kind in Shape::plain
    Enum,      // travels as int32
    Record,    // a described class held by value; travels as a copy in a RecordBox
    Object,    // a class derived from Object, however it is held
    Row,       // a const pointer to any other class
    Optional,  // travels as none or as its element
    List,      // travels as a List with copies of the elements
    Map,       // travels as a Map with copies of the entries
    Callback,  // a std::function
    Event,     // doesn't travel; it can be subscribed to
};

// How a container is used where it lies. Each takes its address first; what the container can't do is null.
struct ContainerAccess {
    struct Entry {
        const void* key = nullptr;  // in a set the element itself; null in a sequence
        void* element = nullptr;
    };

    size_t (*count)(const void*) = nullptr;

    // The entry that lies so many steps behind the key, or without one behind the first entry. Empty past the end.
    Entry (*step)(void*, const Value* key, size_t steps) = nullptr;
    bool stepsAtOnce = false;  // however far; `step` then takes no key

    // In a sequence the key is an index that fits, as int32, and `put` inserts before it.
    void* (*find)(void*, const Value& key) = nullptr;  // not in sequences
    void (*put)(void*, const Value& key, const Value& element) = nullptr;
    void (*erase)(void*, const Value& key) = nullptr;

    // Of a dictionary, which is a map with Add, Key(position) and At(position) of its own.
    void (*add)(void*, const Value& key, const Value& element) = nullptr;
};

// What a C++ type looks like at run time, and how it turns into a Value and back.
struct Shape {
    ShapeKind kind = ShapeKind::Void;
    ValueKind plain = ValueKind::None;
    int64_t least = 0, greatest = 0;  // of whole numbers

    // The enumeration or class. Objects and rows name their class only so, and Types::Find knows it once it is listed:
    // otherwise describing one type would compile the descriptions of all that it points to.
    const std::type_info* type = nullptr;
    const TypeInfo& (*record)() = nullptr;
    std::span<const Enumerator> enumerators;
    bool (*isInstance)(const Value& object) = nullptr;  // of objects and rows
    bool owning = false;                                // an object held by Ref
    bool weak = false;                                  // an object held by Weak
    bool constant = false;     // an object, or the element of an optional, that is only to be read
    bool byReference = false;  // a parameter that the function may change, objects apart

    const Shape* element = nullptr;  // of an optional, list or map; the result of a callback
    const Shape* key = nullptr;
    const ContainerAccess* access = nullptr;   // of a list or map whose elements have addresses
    std::span<const Shape* const> parameters;  // of a callback or event

    // These take the address of a variable of the type. write is null when the type can't be made from a Value.
    Value (*read)(const void* variable) = nullptr;
    void (*write)(void* variable, const Value& value) = nullptr;
    void* (*held)(void* optional) = nullptr;  // the address of its element; null when it is empty
    Subscription (*subscribe)(void* event, Callback handler) = nullptr;
    void (*clear)(void* event) = nullptr;

    // Whether the value is of the right kind and class. The elements of lists and maps aren't looked at.
    bool Accepts(const Value& value) const;
};

struct FieldInfo {
    std::string_view name;
    const Shape* shape;
    bool isStatic, isPublic, isProtected, isConst;
    const void* member;  // the pointer to the member, for address
    void* (*address)(const void* member, void* self);
    const TypeInfo* owner = nullptr;  // the class that declares it

    bool Writable() const { return !isConst && shape->write; }
};

struct MethodInfo {
    std::string_view name;
    const Shape* result;
    std::span<const Shape* const> parameters;
    bool isStatic, isPublic, isProtected, isConst;
    const void* member;  // the pointer to the member, for call
    Value (*call)(const void* member, void* self, const Value* arguments);
    const TypeInfo* owner = nullptr;  // the class that declares it

    // With default arguments: the first of these leaves out the last parameter, the next two, and so on.
    using ShortCall = Value (*)(void* self, const Value* arguments);
    std::span<const ShortCall> shortCalls;

    // Of an accessor, which gives a container or record that lies elsewhere: its address, which is good until other
    // code runs. A span is put into `room`.
    using Room = std::array<void*, 2>;
    void* (*locate)(const void* member, void* self, const Value* arguments, Room& room) = nullptr;
    bool locatesWritable = false;

    bool Takes(size_t count) const {
        return count <= parameters.size() && count + shortCalls.size() >= parameters.size();
    }
};

// The argument for a parameter such as `int&` or `std::vector<int>&`, where the caller wants to see the change.
struct InOut final : Object {
    explicit InOut(Value value) : value(std::move(value)) {}
    Value value;
};

// A described class at run time. Never changed and never freed; any thread.
//
// A `void* object` is the address of an instance as this very class (see AddressOf), and may be null for static
// members. An unknown name, a wrong kind and a wrong number of arguments are ValueErrors.
class TypeInfo {
public:
    struct Base {
        const TypeInfo* type;
        void* (*cast)(void* derived);
    };

    // What the compiler knows about the class; TypeOf.h fills it in. Operations that the class lacks are null.
    struct Facts {
        const std::type_info* id;
        bool described;
        std::vector<Base> bases;
        std::span<const FieldInfo> fields;
        std::span<const MethodInfo> methods;

        Object* (*makeObject)() = nullptr;
        void* (*fromObject)(Object* object) = nullptr;

        void* (*makeRecord)() = nullptr;
        void* (*copyRecord)(const void* record) = nullptr;
        void (*deleteRecord)(void* record) = nullptr;
        bool (*equalRecords)(const void* a, const void* b) = nullptr;  // ==
        size_t (*hashRecord)(const void* record) = nullptr;            // std::hash
    };

    explicit TypeInfo(Facts facts);

    // "ZMatch3.ZEraseManager" and "ZEraseManager". The namespaces engine and game don't count.
    std::string_view Name() const { return _name; }
    std::string_view SimpleName() const;

    const Facts& Own() const { return _facts; }
    bool IsObject() const { return _facts.fromObject; }
    bool Is(const TypeInfo& base) const;

    // Those of the bases first, each class's in the order of its description.
    std::span<const FieldInfo> Fields() const { return _fields; }
    std::span<const MethodInfo> Methods() const { return _methods; }

    // A class's own members hide those of its bases. Null when there is none.
    const FieldInfo* FindField(std::string_view name) const;
    const MethodInfo* FindMethod(std::string_view name, int parameters) const;
    bool HasMethod(std::string_view name, int parameters) const { return FindMethod(name, parameters); }

    // A new instance; for a class that is no Object, in a RecordBox. Throws when there is no default constructor.
    Ref<Object> Make() const;

    // Null when it is no instance of this class. They look into a RecordBox; a row must only be read.
    void* AddressOf(const Object& object) const;
    void* AddressOf(const Value& value) const;

    // The same instance as one of its bases; null when that is none.
    void* Cast(void* object, const TypeInfo& base) const;

    void* Address(void* object, const FieldInfo& field) const;
    Value Get(const void* object, const FieldInfo& field) const;
    Value Get(const void* object, std::string_view field) const;
    void Set(void* object, const FieldInfo& field, const Value& value) const;
    void Set(void* object, std::string_view field, const Value& value) const;

    // By name, the overload that accepts the arguments is called.
    Value Call(void* object, const MethodInfo& method, std::span<const Value> arguments) const;
    Value Call(void* object, std::string_view method, std::span<const Value> arguments) const;
    void* Locate(void* object, const MethodInfo& accessor, const Value* arguments, MethodInfo::Room& room) const;

private:
    const FieldInfo& RequireField(std::string_view name) const;
    template <class Member>
    void* Self(void* object, const Member& member) const;

    Facts _facts;
    std::string _name;
    std::vector<FieldInfo> _fields;
    std::vector<MethodInfo> _methods;
};

// A record on its way through a Value.
class RecordBox final : public Object {
public:
    // Takes over a record made by new.
    RecordBox(const TypeInfo& type, void* record) : _type(type), _record(record) {}
    // Stands for a record that lies elsewhere, and is looked for at each use.
    RecordBox(const TypeInfo& type, std::function<void*()> locate) : _type(type), _locate(std::move(locate)) {}
    RecordBox(const RecordBox& other) : RecordBox(other._type, other._type.Own().copyRecord(other.Address())) {}
    ~RecordBox() override;

    // Holds a copy of that record, which is of the same type, from now on.
    RecordBox& operator=(const RecordBox& other);

    const TypeInfo& Type() const { return _type; }
    void* Address() const { return _record ? _record : _locate(); }
    bool Owns() const { return _record; }

    // By the class's own == and std::hash, else by the described fields. A == that leaves fields out needs a hash.
    bool operator==(const RecordBox& other) const;
    size_t Hash() const;

    // For the lender, whose record is about to end: other holders go on with a copy.
    void EndLoan();

    bool readOnly = false;

private:
    const TypeInfo& _type;
    void* _record = nullptr;
    std::function<void*()> _locate;
};

// Defined in TypeOf.h, which is costly to use.
template <class T>
const TypeInfo& TypeOf();

// Of the object's actual class, or where that was never listed, of the nearest base that was. For a RecordBox, of
// what it holds.
const TypeInfo& TypeOf(const Object& object);

// Of an object, a record or a listed row; null for the other kinds.
const TypeInfo* TypeOf(const Value& value);

// Any type's name, in the form of TypeInfo::Name.
std::string NameOf(const std::type_info& type);

// The types that can be found by name. Any thread.
class Types {
public:
    // Classes and enumerations. Listing one again does nothing. Defined in TypeOf.h.
    template <class... T>
    static void Add();
    static void Add(const TypeInfo& type);
    static void Add(const Shape& enumeration);

    static const TypeInfo* Find(std::string_view name);

    // Also finds those that TypeOf was asked for, such as the bases of listed types.
    static const TypeInfo* Find(const std::type_info& id);

    // In the order of listing.
    static std::vector<const TypeInfo*> All();
    static std::vector<const Shape*> Enumerations();

    // For TypeOf.
    static const TypeInfo& Keep(TypeInfo::Facts facts);
};

}  // namespace engine
