#include "engine/script/machine/Binder.h"

#include "engine/script/machine/Access.h"

#include <fmt/format.h>

#include <ranges>

namespace engine::script {
namespace {

// Where the names live that only generated text uses.
constexpr std::string_view hidden = "Base::Native";
constexpr const char* scriptedName = "Base::Native::Scripted";

const std::type_info& ClassOf(ValueKind kind) {
    switch (kind) {
        case ValueKind::Bool: return typeid(bool);
        case ValueKind::Int32: return typeid(int32_t);
        case ValueKind::Int64: return typeid(int64_t);
        case ValueKind::Float: return typeid(float);
        case ValueKind::Double: return typeid(double);
        case ValueKind::Text: return typeid(std::string);
        case ValueKind::Bytes: return typeid(Bytes);
        case ValueKind::Vector2: return typeid(Vector2);
        case ValueKind::Vector3: return typeid(Vector3);
        case ValueKind::Vector4: return typeid(Vector4);
        case ValueKind::Quaternion: return typeid(Quaternion);
        case ValueKind::Colour: return typeid(Colour);
        default: return typeid(Value);
    }
}

const Object* SameHandle(const void* handle) {
    const Object* object = ObjectOfHandle(handle);
    object->AddRef();
    return object;
}

// cast<T>(handle): to a derived class, an interface or a script class.
void CastToAny(asIScriptGeneric* call) {
    Marshal& marshal = *static_cast<Marshal*>(call->GetAuxiliary());
    const Value value = ValueOfHandle(ObjectOfHandle(call->GetObject()));
    const Slot& wanted = marshal.SlotOf(call->GetArgTypeId(0));
    if (wanted.isHandle && marshal.Fits(wanted, value)) marshal.Write(wanted, call->GetArgAddress(0), value);
}

std::string InNamespace(std::string_view space, const std::string& text) {
    if (space.empty()) return text;
    const size_t cut = space.rfind("::");
    return InNamespace(space.substr(0, cut), fmt::format("namespace {} {{\n{}}}\n", space.substr(cut + 2), text));
}

template <class Member>
bool IsShown(const Member& member, bool protectedToo) {
    return member.isPublic || (protectedToo && member.isProtected);
}

// The engine never releases what was passed by value to a method of a null handle. What is lent stays the caller's.
// Handles can't be lent: see ObjectOfHandle.
void Lend(std::string& parameter) {
    const bool isCopy = parameter.starts_with("::") && !parameter.ends_with('@');
    if (isCopy) parameter = fmt::format("const {}&in", parameter);
}

}  // namespace

// The compiler takes a method set_x with one or two parameters for the writer of a property x, which would hide a
// method x. These make it an ordinary method, and no caller has to know of them.
const char* Binder::Member::SpareParameters() const {
    return name == nativeName && name.starts_with("set_") && !parameters.empty() ? ", int = 0, int = 0" : "";
}

Binder::Binder(Machine& machine, const Words& words) : _machine(machine), _words(words), _claimed{"::Log", "::Math"} {
    const asIScriptEngine& engine = machine.Engine();
    for (asUINT i = 0; i < engine.GetObjectTypeCount(); ++i) {
        _claimed.insert(fmt::format("::{}", engine.GetObjectTypeByIndex(i)->GetName()));
    }
}

std::string Binder::Bind(const Offer& offer) {
    _machine.Register(scriptedName, [&](const char* name) { return _machine.Engine().RegisterInterface(name); });

    // The offered types claim their names before any that is merely met.
    for (const TypeInfo* type : offer.types) ReachIfNamed(*type);
    std::vector<const Shape*> enumerations = offer.enumerations;
    if (offer.listedTypes) {
        for (const TypeInfo* type : Types::All()) ReachIfNamed(*type);
        std::ranges::copy(Types::Enumerations(), std::back_inserter(enumerations));
    }
    for (const Shape* enumeration : enumerations) {
        if (IsNamed(NameOf(*enumeration->type))) EnumerationName(*enumeration);
    }
    for (const auto& [name, shape] : offer.callbacks) {
        if (IsNamed(name)) CallbackName(*shape, name);
    }

    std::vector<std::pair<const Offer::Base*, std::vector<Member>>> bases;
    for (const Offer::Base& base : offer.bases) {
        if (_words.Has("Base") && IsNamed(base.type->Name())) bases.emplace_back(&base, MembersOf(*base.type, true));
    }
    BindPending();

    // Only now is it known which classes there are to cast to.
    for (const NativeType* type : _classes) RegisterCasts(_machine, type->name, BaseNames(type->info));

    // Last: once a type has a namespace of statics, the engine compares each new method with all global functions.
    for (auto& [type, member] : _statics) BindMember(*type, std::move(member));

    std::string text;
    for (auto& [base, members] : bases) text += WriteBase(*base, std::move(members));
    return text;
}

// "A.B<C.D>" as "A::B_C_D_".
std::string Binder::Qualify(std::string_view name) const {
    const size_t point = name.rfind('.', name.find('<'));
    if (point == name.npos) return _words.Spell(name);
    return Qualify(name.substr(0, point)) + "::" + _words.Spell(name.substr(point + 1));
}

std::string Binder::Claim(std::string_view nativeName) {
    // A name without a namespace says so, lest one nearer by is taken for it. The engine allows that for no other.
    std::string name = Qualify(nativeName);
    if (name.find(':') == name.npos) name.insert(0, "::");
    while (!_claimed.insert(name).second) name += '_';
    return name;
}

bool Binder::IsNamed(std::string_view name) const {
    const std::string_view last = name.substr(name.rfind('.', name.find('<')) + 1);
    return _words.Has(last) || _words.Has(fmt::format("{}_", last));
}

void Binder::ReachIfNamed(const TypeInfo& type) {
    const std::type_info& id = *type.Own().id;
    if (IsNamed(type.Name()) && !_machine.Values().FindPlain(id)) ClassName(id, &type, nullptr);
    for (const TypeInfo::Base& base : type.Own().bases) ReachIfNamed(*base.type);
}

std::string Binder::Declare(const Shape& shape, Role role) {
    const std::string type = DeclareHeld(shape, role);
    if (!type.starts_with("::") || type.ends_with('@') || shape.kind == ShapeKind::Enum) return type;

    // A field is read as a copy, so writing to a part of it must not compile.
    if (role == Role::Field) return "const " + type;
    const bool costly = type == "::string" || type == "::Bytes" || type == "::Value";
    return role == Role::Parameter && costly ? fmt::format("const {}&in", type) : type;
}

std::string Binder::DeclareHeld(const Shape& shape, Role role) {
    const auto copy = [role](std::string_view name) {
        return fmt::format("{}{}@", role == Role::Result ? "" : "const ", name);
    };
    switch (shape.kind) {
        case ShapeKind::Void: return "void";
        case ShapeKind::Any:
        case ShapeKind::Plain: return _machine.Values().FindPlain(ClassOf(shape.plain))->name;
        case ShapeKind::Enum: return EnumerationName(shape);
        case ShapeKind::Callback: return CallbackName(shape) + "@";
        case ShapeKind::Event: return EventName(shape) + "@";
        case ShapeKind::Row:
            return fmt::format("const {}@", ClassName(*shape.type, Types::Find(*shape.type), shape.isInstance));
        case ShapeKind::Object:
            if (*shape.type == typeid(Object)) return "::Value";  // only that takes script objects too
            return ClassName(*shape.type, Types::Find(*shape.type), shape.isInstance) + "@";
        case ShapeKind::Record:
            if (const PlainType* plain = _machine.Values().FindPlain(*shape.type)) return plain->name;
            return copy(ClassName(*shape.type, &shape.record(), nullptr));
        case ShapeKind::Optional: {
            const std::string element = DeclareHeld(*shape.element, role);
            return element.ends_with('@') ? element : "::Value";
        }
        case ShapeKind::List:
        case ShapeKind::Map:
            // Scripts may name the types of the elements.
            if (shape.key) DeclareHeld(*shape.key, role);
            DeclareHeld(*shape.element, role);
            return copy(shape.key ? "::Map" : "::List");
    }
    return "::Value";
}

std::vector<std::string> Binder::Declare(std::span<const Shape* const> parameters) {
    std::vector<std::string> declared;
    for (const Shape* parameter : parameters) declared.push_back(Declare(*parameter, Role::Parameter));
    return declared;
}

const std::string& Binder::ClassName(const std::type_info& id, const TypeInfo* info, bool (*isInstance)(const Value&)) {
    if (const NativeType* known = _machine.Values().FindNative(id)) return known->name;
    return _classes.emplace_back(&_machine.Values().AddNative({Claim(NameOf(id)), info, isInstance, &id}))->name;
}

const std::string& Binder::EnumerationName(const Shape& shape) {
    std::string& name = _enumerations[*shape.type];
    if (!name.empty()) return name;

    name = Claim(NameOf(*shape.type));
    _machine.Register(name, [&](const char* simpleName) {
        const int answer = _machine.Engine().RegisterEnum(simpleName);
        for (const auto& [enumerator, value] : shape.enumerators) {
            if (!_words.Has(enumerator)) continue;
            _machine.Engine().RegisterEnumValue(simpleName, _words.Spell(enumerator).c_str(), static_cast<int>(value));
        }
        return answer;
    });
    return name;
}

const std::string& Binder::CallbackName(const Shape& shape, std::string_view wantedName) {
    const std::string result = Declare(*shape.element, Role::Result);
    const std::string parameters = fmt::format("({})", fmt::join(Declare(shape.parameters), ", "));
    std::string& name = _callbacks[result + parameters];
    if (!name.empty() && wantedName.empty()) return name;

    name = wantedName.empty() ? fmt::format("{}::Handler{}", hidden, _callbacks.size()) : Claim(wantedName);
    _machine.Register(name, [&](const char* simpleName) {
        return _machine.Engine().RegisterFuncdef(fmt::format("{} {}{}", result, simpleName, parameters).c_str());
    });
    return name;
}

const std::string& Binder::EventName(const Shape& shape) {
    const std::string handler = CallbackName(shape);
    std::string& name = _events[handler];
    if (!name.empty()) return name;

    name = fmt::format("{}::Event{}", hidden, _events.size());
    _machine.Values().AddNative({name, nullptr, [](const Value& value) { return value.If<EventHandle>() != nullptr; }});
    CallbackBridge& bridge = _machine.Callbacks();
    _machine.BindMethod(name, fmt::format("void Add({}@)", handler), [&bridge](Object* self, auto arguments) {
        const auto& handle = *static_cast<EventHandle*>(self);
        bridge.Subscribe(handle.event, handle.shape, FromValue<Callback>(arguments[0]));
        return Value();
    });
    _machine.BindMethod(name, fmt::format("void Remove({}@)", handler), [&bridge](Object* self, auto arguments) {
        bridge.Unsubscribe(static_cast<EventHandle*>(self)->event, FromValue<Callback>(arguments[0]));
        return Value();
    });
    return name;
}

std::vector<Binder::Member> Binder::MembersOf(const TypeInfo& type, bool protectedToo) {
    std::vector<Member> members;
    AddMethods(members, type, protectedToo);
    for (const FieldInfo& field : type.Fields() | std::views::reverse) {
        if (_words.Has(field.name) && IsShown(field, protectedToo)) AddField(members, type, field);
    }
    return members;
}

void Binder::AddMethods(std::vector<Member>& members, const TypeInfo& type, bool protectedToo) {
    using Look = std::tuple<std::string, std::vector<std::string>, bool, bool>;
    std::map<Look, std::vector<const MethodInfo*>> looks;
    for (const MethodInfo& method : type.Methods()) {
        if (!_words.Has(method.name) || !IsShown(method, protectedToo)) continue;
        auto& alike = looks[{_words.Spell(method.name), Declare(method.parameters), method.isStatic, method.isConst}];
        if (!alike.empty() && alike[0]->owner != method.owner) alike.clear();  // a derived class hides its bases'
        alike.push_back(&method);
    }
    for (const auto& [look, alike] : looks) {
        const auto& [name, parameters, isStatic, isConst] = look;
        std::string result = Declare(*alike[0]->result, Role::Result);
        for (const MethodInfo* other : alike) {
            if (Declare(*other->result, Role::Result) != result) result = "::Value";
        }
        members.push_back(
            {result, name, parameters, alike[0]->name, isStatic, alike[0]->isPublic, isConst, Calling(type, alike)});
    }
}

void Binder::AddField(std::vector<Member>& members, const TypeInfo& type, const FieldInfo& field) {
    const std::string name = _words.Spell(field.name);
    const auto hidesIt = [&](const Member& member) {
        return member.name == name || member.name == "get_" + name || member.name == "set_" + name;
    };
    const bool isEvent = field.shape->kind == ShapeKind::Event;
    if (std::ranges::any_of(members, hidesIt) || (isEvent ? field.isConst : !field.shape->read)) return;

    const auto add = [&](std::string result, std::string accessor, std::vector<std::string> parameters,
                         Machine::Body body) {
        const bool isConst = parameters.empty();
        members.push_back({std::move(result), std::move(accessor), std::move(parameters), field.name, field.isStatic,
                           field.isPublic, isConst, std::move(body)});
    };
    add(Declare(*field.shape, Role::Field), "get_" + name, {}, Reading(type, field));
    if (MayBeWritten(field)) add("void", "set_" + name, {Declare(*field.shape, Role::Parameter)}, Writing(type, field));
}

// Binding one class's members may add further classes.
void Binder::BindPending() {
    while (_boundClasses < _classes.size()) {
        const NativeType& type = *_classes[_boundClasses++];
        if (!type.info) continue;
        BindFactories(type);
        for (Member& member : MembersOf(*type.info, false)) {
            if (member.isStatic) {
                _statics.emplace_back(&type, std::move(member));
            } else {
                BindMember(type, std::move(member));
            }
        }
    }
}

void Binder::BindMember(const NativeType& type, Member member) {
    if (*member.SpareParameters()) {
        member.body = [body = std::move(member.body), count = member.parameters.size()](Object* self, auto arguments) {
            return body(self, arguments.first(count));
        };
    }
    if (!member.isStatic) std::ranges::for_each(member.parameters, Lend);
    const std::string declaration =
        fmt::format("{} {}({}{}){}", member.result, member.name, fmt::join(member.parameters, ", "),
                    member.SpareParameters(), member.Traits());
    if (member.isStatic) return _machine.BindFunction(type.name, declaration, std::move(member.body));
    _machine.BindMethod(type.name, declaration, std::move(member.body));
}

void Binder::BindFactories(const NativeType& type) {
    const TypeInfo& info = *type.info;
    if (!IsNamed(info.Name())) return;
    if (MayBeMade(info)) {
        _machine.BindFactory(type.name, type.name + "@ f()", [&info](Object*, auto) { return Value(info.Make()); });
    }
    if (!info.Own().copyRecord) return;
    _machine.BindFactory(type.name, fmt::format("{0}@ f(const {0}@) explicit", type.name),
                         [&info](Object*, auto arguments) {
                             const void* record = info.AddressOf(arguments[0]);
                             if (!record) throw ValueError(fmt::format("there is no {} to copy", info.Name()));
                             return Value(MakeRef<RecordBox>(info, info.Own().copyRecord(record)));
                         });
}

// The compiler chains no casts, so these are all the bases, however far up, that scripts can meet.
std::vector<std::string> Binder::BaseNames(const TypeInfo* type) const {
    std::vector<std::string> names{"::Object"};
    if (!type) return names;
    for (const TypeInfo::Base& base : type->Own().bases) {
        if (const NativeType* known = _machine.Values().FindNative(*base.type->Own().id)) names.push_back(known->name);
        std::ranges::copy(BaseNames(base.type), std::back_inserter(names));
    }
    std::ranges::sort(names);
    names.erase(std::unique(names.begin(), names.end()), names.end());
    return names;
}

void RegisterCasts(Machine& machine, const std::string& type, const std::vector<std::string>& bases) {
    asIScriptEngine& engine = machine.Engine();
    machine.Check(engine.RegisterObjectMethod(type.c_str(), "void opCast(?&out) const", asFUNCTION(CastToAny),
                                              asCALL_GENERIC, &machine.Values()));
    for (const std::string& base : bases) {
        for (const std::string& cast : {base + "@ opImplCast()", "const " + base + "@ opImplCast() const"}) {
            machine.Check(
                engine.RegisterObjectMethod(type.c_str(), cast.c_str(), asFUNCTION(SameHandle), asCALL_CDECL_OBJLAST));
        }
    }
}

// Each member of the generated class hands `this` and its arguments to a native function of its own.
std::string Binder::WriteBase(const Offer::Base& base, std::vector<Member> members) {
    const std::string& native = _machine.Values().FindNative(*base.type->Own().id)->name;
    const std::string simpleName = native.substr(native.rfind(':') + 1);
    const std::string path = native.starts_with("::") ? native : "::" + native;
    const std::string space = fmt::format("{}{}", hidden, path);

    std::vector<std::string> casts = BaseNames(base.type);
    casts.push_back(native);
    for (const std::string& type : casts) {
        const Machine::Body itself = [](Object* self, auto) { return Value(self); };
        members.push_back({type + "@", "opImplCast", {}, {}, false, true, false, itself});
        members.push_back({"const " + type + "@", "opImplCast", {}, {}, false, true, true, itself});
    }

    _machine.BindAttach(space, fmt::format("void Attach({}@)", scriptedName), base.makeAdaptor);
    std::string text =
        fmt::format("abstract class {0} : {1} {{\n{0}() {{ {2}::Attach(this); }}\n", simpleName, scriptedName, space);
    for (size_t index = 0; Member & member : members) {
        if (member.isStatic || member.name == simpleName) continue;
        std::string types, parameters, arguments;
        for (size_t i = 0; i < member.parameters.size(); ++i) {
            types += ", " + member.parameters[i];
            parameters += fmt::format("{}{} a{}", i > 0 ? ", " : "", member.parameters[i], i);
            arguments += fmt::format(", a{}", i);
        }
        _machine.BindBaseCall(space, fmt::format("{} Call{}(const {}@{})", member.result, ++index, scriptedName, types),
                              member.nativeName, std::move(member.body));
        text += fmt::format("{}{} {}({}){} {{ {}{}::Call{}(this{}); }}\n", member.isPublic ? "" : "protected ",
                            member.result, member.name, parameters + member.SpareParameters(), member.Traits(),
                            member.result == "void" ? "" : "return ", space, index, arguments);
    }
    return InNamespace("::Base" + path.substr(0, path.rfind("::")), text + "}\n");
}

}  // namespace engine::script
