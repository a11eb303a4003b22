#include "engine/core/types/TypeInfo.h"

#include "engine/core/NumberKinds.h"
#include "engine/core/types/TypeOf.h"

#include <cxxabi.h>
#include <fmt/format.h>

#include <algorithm>
#include <cstring>
#include <deque>
#include <mutex>
#include <typeindex>

namespace engine {
namespace {

struct Registry {
    std::mutex mutex;  // guards all below
    std::deque<TypeInfo> known;
    std::unordered_map<std::type_index, const TypeInfo*> byId;
    std::unordered_map<std::type_index, const TypeInfo*> nearestDescribed;
    std::unordered_map<std::string_view, const TypeInfo*> byName;
    std::vector<const TypeInfo*> listed;
    std::vector<const Shape*> enumerations;
};

// Never destroyed: static objects may hold RecordBoxes to the very end.
Registry& TheRegistry() {
    static Registry& registry = *new Registry;
    return registry;
}

template <class Member>
void Inherit(std::vector<Member>& members, std::span<const Member> inherited) {
    const size_t before = members.size();
    for (const Member& member : inherited) {
        // A virtual base may come by two ways.
        const auto earlier = std::span(members).first(before);
        if (std::ranges::count(earlier, member.owner, &Member::owner) == 0) members.push_back(member);
    }
}

template <class Member>
void Declare(std::vector<Member>& members, std::span<const Member> own, const TypeInfo* owner) {
    for (const Member& member : own) members.emplace_back(member).owner = owner;
}

// Of the classes that have a fitting method the most derived, and of its methods the first.
template <class Fits>
const MethodInfo* Choose(std::span<const MethodInfo> methods, std::string_view name, Fits fits) {
    const MethodInfo* chosen = nullptr;
    for (const MethodInfo& method : methods) {
        if (method.name == name && (!chosen || chosen->owner != method.owner) && fits(method)) chosen = &method;
    }
    return chosen;
}

// One with default arguments only where none has exactly so many parameters.
template <class Fits>
const MethodInfo* ChooseFor(std::span<const MethodInfo> methods, std::string_view name, size_t count, Fits fits) {
    const auto exactly = [&](const MethodInfo& method) { return method.parameters.size() == count && fits(method); };
    if (const MethodInfo* exact = Choose(methods, name, exactly)) return exact;
    return Choose(methods, name, [&](const MethodInfo& method) { return method.Takes(count) && fits(method); });
}

// How far an instance lies from its Object. That hangs on the two classes alone, and dynamic_cast, which finds it out,
// is slow beside the call of a script that asks.
struct KnownCast {
    const void* actual = nullptr;  // the object's table of virtual functions stands for its class
    const TypeInfo* type = nullptr;
    bool isInstance = false;
    ptrdiff_t distance = 0;
};

void* CastFromObject(Object* object, const TypeInfo& type) {
    thread_local constinit std::array<KnownCast, 256> casts{};
    const void* actual;
    std::memcpy(&actual, static_cast<const void*>(object), sizeof(actual));
    const size_t hash = reinterpret_cast<uintptr_t>(actual) / 8 ^ reinterpret_cast<uintptr_t>(&type) / 64;
    KnownCast& known = casts[hash % casts.size()];
    char* const start = reinterpret_cast<char*>(object);
    if (known.actual != actual || known.type != &type) {
        void* instance = type.Own().fromObject(object);
        known = {actual, &type, instance != nullptr, instance ? static_cast<char*>(instance) - start : 0};
    }
    return known.isInstance ? start + known.distance : nullptr;
}

// Of two variables of that shape. What a container holds counts here, since each reading makes a new List or Map.
bool AreAlike(const Shape& shape, const Value& a, const Value& b) {
    if (a.IsNone() || b.IsNone()) return a == b;
    switch (shape.kind) {
        case ShapeKind::Optional: return AreAlike(*shape.element, a, b);
        case ShapeKind::List:
            return std::ranges::equal(a.If<List>()->items, b.If<List>()->items,
                                      std::bind_front(AreAlike, std::cref(*shape.element)));
        case ShapeKind::Map:
            for (const auto& [key, element] : a.If<Map>()->Entries()) {
                const Value* twin = b.If<Map>()->Find(key);
                if (!twin || !AreAlike(*shape.element, element, *twin)) return false;
            }
            return a.If<Map>()->Count() == b.If<Map>()->Count();
        default: return a == b;
    }
}

}  // namespace

std::string NameOf(const std::type_info& type) {
    const std::unique_ptr<char, decltype(&std::free)> demangled(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), &std::free);
    std::string name = demangled ? demangled.get() : type.name();

    static constexpr std::pair<std::string_view, std::string_view> replacements[] = {
        {"std::__cxx11::basic_string<char, std::char_traits<char>, std::allocator<char> >", "string"},
        {" >", ">"},
        {"(anonymous namespace)::", ""},
        {"engine::", ""},
        {"game::", ""},
        {"::", "."}};
    for (const auto& [from, to] : replacements) {
        for (size_t at = name.find(from); at != name.npos; at = name.find(from, at)) name.replace(at, from.size(), to);
    }
    return name;
}

bool Shape::Accepts(const Value& value) const {
    const ValueKind given = value.Kind();
    switch (kind) {
        case ShapeKind::Any: return true;
        case ShapeKind::Plain: return given == plain;
        case ShapeKind::Enum: return given == ValueKind::Int32;
        case ShapeKind::Record: return record().AddressOf(value);
        case ShapeKind::Object:
        case ShapeKind::Row: return given == ValueKind::None || isInstance(value);
        case ShapeKind::Optional: return given == ValueKind::None || element->Accepts(value);
        case ShapeKind::List: return given == ValueKind::None || given == ValueKind::List;
        case ShapeKind::Map: return given == ValueKind::None || given == ValueKind::Map;
        case ShapeKind::Callback: return given == ValueKind::None || given == ValueKind::Callback;
        default: return false;
    }
}

TypeInfo::TypeInfo(Facts facts) : _facts(std::move(facts)), _name(NameOf(*_facts.id)) {
    size_t fields = _facts.fields.size(), methods = _facts.methods.size();
    for (const Base& base : _facts.bases) {
        fields += base.type->Fields().size();
        methods += base.type->Methods().size();
    }
    _fields.reserve(fields);  // the launch makes more than a thousand of these
    _methods.reserve(methods);

    for (const Base& base : _facts.bases) {
        Inherit(_fields, base.type->Fields());
        Inherit(_methods, base.type->Methods());
    }
    Declare(_fields, _facts.fields, this);
    Declare(_methods, _facts.methods, this);
}

std::string_view TypeInfo::SimpleName() const {
    return Name().substr(_name.rfind('.', _name.find('<')) + 1);
}

bool TypeInfo::Is(const TypeInfo& other) const {
    if (this == &other || (IsObject() && *other._facts.id == typeid(Object))) return true;
    return std::ranges::any_of(_facts.bases, [&](const Base& base) { return base.type->Is(other); });
}

const FieldInfo* TypeInfo::FindField(std::string_view name) const {
    const auto found = std::find_if(_fields.rbegin(), _fields.rend(), [&](auto& field) { return field.name == name; });
    return found == _fields.rend() ? nullptr : &*found;
}

const MethodInfo* TypeInfo::FindMethod(std::string_view name, int parameters) const {
    return ChooseFor(_methods, name, parameters, [](const MethodInfo&) { return true; });
}

Ref<Object> TypeInfo::Make() const {
    if (_facts.makeObject) return Ref<Object>::Adopt(_facts.makeObject());
    if (_facts.makeRecord) return MakeRef<RecordBox>(*this, _facts.makeRecord());
    throw ValueError(fmt::format("{} can't be made without arguments", _name));
}

void* TypeInfo::AddressOf(const Object& object) const {
    if (IsObject()) return CastFromObject(const_cast<Object*>(&object), *this);
    if (const auto* box = dynamic_cast<const RecordBox*>(&object)) return box->Type().Cast(box->Address(), *this);

    // A plain class may still be the base of an Object.
    const TypeInfo& actual = TypeOf(object);
    return actual.Cast(actual.AddressOf(object), *this);
}

void* TypeInfo::AddressOf(const Value& value) const {
    if (const auto* row = value.If<RowPointer>()) return const_cast<void*>(row->Cast(*_facts.id));
    const Object* object = value.If<Object>();
    return object ? AddressOf(*object) : nullptr;
}

void* TypeInfo::Cast(void* object, const TypeInfo& to) const {
    if (this == &to || !object) return object;
    for (const Base& base : _facts.bases) {
        if (void* found = base.type->Cast(base.cast(object), to)) return found;
    }
    return nullptr;
}

template <class Member>
void* TypeInfo::Self(void* object, const Member& member) const {
    if (member.isStatic) return nullptr;
    void* self = member.owner ? Cast(object, *member.owner) : object;
    if (!self) throw ValueError(fmt::format("{}.{} needs an instance", _name, member.name));
    return self;
}

const FieldInfo& TypeInfo::RequireField(std::string_view name) const {
    const FieldInfo* field = FindField(name);
    if (!field) throw ValueError(fmt::format("{} has no field {}", _name, name));
    return *field;
}

void* TypeInfo::Address(void* object, const FieldInfo& field) const {
    return field.address(field.member, Self(object, field));
}

Value TypeInfo::Get(const void* object, const FieldInfo& field) const {
    if (!field.shape->read) throw ValueError(fmt::format("{}.{} can't be read", _name, field.name));
    return field.shape->read(Address(const_cast<void*>(object), field));
}

Value TypeInfo::Get(const void* object, std::string_view field) const {
    return Get(object, RequireField(field));
}

void TypeInfo::Set(void* object, const FieldInfo& field, const Value& value) const {
    if (!field.Writable()) throw ValueError(fmt::format("{}.{} can't be written", _name, field.name));
    void* variable = Address(object, field);
    try {
        field.shape->write(variable, value);
    } catch (const ValueError& error) {
        throw ValueError(fmt::format("{}.{}: {}", _name, field.name, error.what()));
    }
}

void TypeInfo::Set(void* object, std::string_view field, const Value& value) const {
    Set(object, RequireField(field), value);
}

Value TypeInfo::Call(void* object, const MethodInfo& method, std::span<const Value> arguments) const {
    if (!method.Takes(arguments.size())) {
        throw ValueError(fmt::format("{}.{} takes {} arguments, not {}", _name, method.name, method.parameters.size(),
                                     arguments.size()));
    }
    void* self = Self(object, method);
    const size_t leftOut = method.parameters.size() - arguments.size();
    if (leftOut > 0) return method.shortCalls[leftOut - 1](self, arguments.data());
    return method.call(method.member, self, arguments.data());
}

void* TypeInfo::Locate(void* object, const MethodInfo& accessor, const Value* arguments, MethodInfo::Room& room) const {
    return accessor.locate(accessor.member, Self(object, accessor), arguments, room);
}

Value TypeInfo::Call(void* object, std::string_view name, std::span<const Value> arguments) const {
    const auto choose = [&](auto accepts) {
        return ChooseFor(_methods, name, arguments.size(), [&](const MethodInfo& candidate) {
            return std::ranges::equal(candidate.parameters.first(arguments.size()), arguments, accepts);
        });
    };
    const auto acceptsNumber = [](const Shape* parameter, const Value& argument) {
        return parameter->Accepts(NumberAs(parameter->plain, argument));
    };
    const MethodInfo* method = choose(&Shape::Accepts);
    if (!method) method = choose(acceptsNumber);
    if (method) return Call(object, *method, arguments);

    std::string kinds;
    for (const Value& argument : arguments) kinds += (kinds.empty() ? "" : ", ") + argument.TypeName();
    throw ValueError(fmt::format("{} has no method {}({})", _name, name, kinds));
}

RecordBox::~RecordBox() {
    if (_record) _type.Own().deleteRecord(_record);
}

RecordBox& RecordBox::operator=(const RecordBox& other) {
    void* const replaced = std::exchange(_record, _type.Own().copyRecord(other.Address()));
    if (replaced) _type.Own().deleteRecord(replaced);
    return *this;
}

bool RecordBox::operator==(const RecordBox& other) const {
    if (this == &other || &_type != &other._type) return this == &other;
    const void* const record = Address();
    const void* const twin = other.Address();
    if (_type.Own().equalRecords) return _type.Own().equalRecords(record, twin);

    bool hasFields = false;  // without any, nobody can tell two records apart or alike
    for (const FieldInfo& field : _type.Fields()) {
        if (field.isStatic) continue;
        if (!AreAlike(*field.shape, _type.Get(record, field), _type.Get(twin, field))) return false;
        hasFields = true;
    }
    return hasFields;
}

// Only of such fields as have one hash as long as they are equal.
size_t RecordBox::Hash() const {
    if (_type.Own().hashRecord) return _type.Own().hashRecord(Address());
    size_t hash = 0;
    for (const FieldInfo& field : _type.Fields()) {
        const ShapeKind kind = field.shape->kind;
        const bool counts = kind == ShapeKind::Plain || kind == ShapeKind::Enum || kind == ShapeKind::Record;
        if (counts && !field.isStatic) hash = hash * 31 + _type.Get(Address(), field).Hash();
    }
    return hash;
}

void RecordBox::EndLoan() {
    if (Holders() > 1) _record = _type.Own().copyRecord(Address());
}

const TypeInfo& TypeOf(const Object& object) {
    if (typeid(object) == typeid(RecordBox)) return static_cast<const RecordBox&>(object).Type();

    const TypeInfo& root = TypeOf<Object>();
    Registry& registry = TheRegistry();
    const std::lock_guard lock(registry.mutex);
    const TypeInfo*& nearest = registry.nearestDescribed[typeid(object)];
    if (nearest) return *nearest;

    nearest = &root;
    for (const TypeInfo& type : registry.known) {
        if (!type.IsObject() || !type.Own().described || !type.AddressOf(object)) continue;
        if (*type.Own().id == typeid(object)) return *(nearest = &type);
        if (type.Is(*nearest)) nearest = &type;
    }
    return *nearest;
}

const TypeInfo* TypeOf(const Value& value) {
    if (const auto* row = value.If<RowPointer>()) return Types::Find(*row->type);
    return value.Kind() == ValueKind::Object ? &TypeOf(*value.If<Object>()) : nullptr;
}

void Types::Add(const TypeInfo& type) {
    Registry& registry = TheRegistry();
    const std::lock_guard lock(registry.mutex);
    const auto [entry, added] = registry.byName.try_emplace(type.Name(), &type);
    if (added) registry.listed.push_back(&type);
    if (entry->second != &type) throw std::logic_error(fmt::format("two types are called {}", type.Name()));
}

void Types::Add(const Shape& enumeration) {
    Registry& registry = TheRegistry();
    const std::lock_guard lock(registry.mutex);
    if (std::ranges::count(registry.enumerations, &enumeration) == 0) registry.enumerations.push_back(&enumeration);
}

const TypeInfo* Types::Find(std::string_view name) {
    // Scripts spell it "A::B".
    if (const size_t at = name.find("::"); at != name.npos) return Find(std::string(name).replace(at, 2, "."));

    Registry& registry = TheRegistry();
    const std::lock_guard lock(registry.mutex);
    const auto found = registry.byName.find(name);
    return found == registry.byName.end() ? nullptr : found->second;
}

const TypeInfo* Types::Find(const std::type_info& id) {
    Registry& registry = TheRegistry();
    const std::lock_guard lock(registry.mutex);
    const auto found = registry.byId.find(id);
    return found == registry.byId.end() ? nullptr : found->second;
}

std::vector<const TypeInfo*> Types::All() {
    Registry& registry = TheRegistry();
    const std::lock_guard lock(registry.mutex);
    return registry.listed;
}

std::vector<const Shape*> Types::Enumerations() {
    Registry& registry = TheRegistry();
    const std::lock_guard lock(registry.mutex);
    return registry.enumerations;
}

const TypeInfo& Types::Keep(TypeInfo::Facts facts) {
    Registry& registry = TheRegistry();
    const std::lock_guard lock(registry.mutex);
    const TypeInfo& type = registry.known.emplace_back(std::move(facts));
    registry.byId.emplace(*type.Own().id, &type);
    if (type.IsObject()) registry.nearestDescribed.clear();
    return type;
}

}  // namespace engine
