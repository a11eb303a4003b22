#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Value.h"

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

    const Shape* element = nullptr;  // of an optional, list or map; the result of a callback
    const Shape* key = nullptr;
    std::span<const Shape* const> parameters;  // of a callback or event

    // These take the address of a variable of the type. write is null when the type can't be made from a Value.
    Value (*read)(const void* variable) = nullptr;
    void (*write)(void* variable, const Value& value) = nullptr;
    Subscription (*subscribe)(void* event, Callback handler) = nullptr;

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
    RecordBox(const RecordBox& other) : RecordBox(other._type, other._type.Own().copyRecord(other._record)) {}
    ~RecordBox() override { _type.Own().deleteRecord(_record); }

    const TypeInfo& Type() const { return _type; }
    void* Address() const { return _record; }

private:
    const TypeInfo& _type;
    void* _record;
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
