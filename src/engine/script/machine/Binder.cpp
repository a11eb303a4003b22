#include "engine/script/machine/Binder.h"

#include "engine/core/NumberKinds.h"
#include "engine/core/types/TypeArgument.h"
#include "engine/script/machine/Access.h"
#include "engine/script/machine/CallbackObject.h"

#include <fmt/format.h>

#include <ranges>

namespace engine::script {
namespace {

// Where the names live that only generated text uses.
constexpr std::string_view hidden = "Base::Native";
constexpr const char* scriptedName = "Base::Native::Scripted";
constexpr const char* halfName = "Base::Native::Half";

// A described method of that name serves copies alone: scripts don't see it.
constexpr std::string_view assignment = "opAssign";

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

const Object* SameHandle(const Object* object) {
    object->AddRef();
    return object;
}

// cast<T>(handle): to a derived class, an interface or a script class.
void CastToAny(asIScriptGeneric* call) {
    Marshal& marshal = *static_cast<Marshal*>(call->GetAuxiliary());
    const Value value = ValueOfHandle(static_cast<Object*>(call->GetObject()));
    const Slot& wanted = marshal.SlotOf(call->GetArgTypeId(0));
    if (wanted.isHandle && marshal.Fits(wanted, value)) marshal.Write(wanted, call->GetArgAddress(0), value);
}

std::string InNamespace(std::string_view space, const std::string& text) {
    if (space.empty()) return text;
    const size_t cut = space.rfind("::");
    return InNamespace(space.substr(0, cut), fmt::format("namespace {} {{\n{}}}\n", space.substr(cut + 2), text));
}

Value Itself(Object* self, std::span<Value>) {
    return self;
}

// A value is lent to the call rather than copied into it, and overrides in scripts are written so.
void Lend(std::string& parameter) {
    const bool isCopy = parameter.starts_with("::") && parameter.find_first_of("@&") == parameter.npos;
    if (isCopy) parameter = fmt::format("const {}&in", parameter);
}

// A property has the type of its writer's parameter. Were that const, so would be `cast<T>(property)`.
void TakeAsWriter(std::string& parameter) {
    if (parameter == "const ::Value&in") parameter = "::Value&in";
}

// The parameters of a generated function that hands them on.
struct Forwarding {
    explicit Forwarding(std::span<const std::string> declared) {
        for (size_t i = 0; i < declared.size(); ++i) {
            types += ", " + declared[i];
            parameters += fmt::format("{}{} a{}", i > 0 ? ", " : "", declared[i], i);
            arguments += fmt::format(", a{}", i);
        }
    }

    std::string types, parameters, arguments;
};

// A dictionary that is returned by value has travelled as a Map.
Machine::Body GivingDictionary(Machine::Body body, const Shape& result, const Dictionary::Class& type) {
    const Shape& shape = result.kind == ShapeKind::Optional ? *result.element : result;
    if (!IsDictionary(shape)) return body;
    return [body = std::move(body), &shape, type](Object* self, std::span<Value> arguments) {
        const Value given = body(self, arguments);
        return given.If<Map>() ? Value(Dictionary::From(type, shape, *given.If<Map>())) : given;
    };
}

// Copies what the other holds, which is of the same class. False where that isn't known: a class that hides something
// behind its methods has to describe opAssign.
bool TakeContents(Object& self, const Object& other) {
    if (dynamic_cast<List*>(&self) || dynamic_cast<Map*>(&self) || dynamic_cast<View*>(&self)) {
        AssignWhole(self, &other);
        return true;
    }
    const TypeInfo& type = TypeOf(self);
    if (auto* box = dynamic_cast<RecordBox*>(&self); box && type.Own().copyRecord) {
        *box = dynamic_cast<const RecordBox&>(other);
        return true;
    }
    void* const address = type.AddressOf(self);
    const Value source = &other;
    if (const MethodInfo* assign = type.FindMethod(assignment, 1)) {
        type.Call(address, *assign, {&source, 1});
        return true;
    }
    const auto hidesNothing = [](const MethodInfo& method) { return method.isStatic || method.isConst; };
    const auto isTold = [](const FieldInfo& field) { return field.isStatic || field.Writable(); };
    if (!std::ranges::all_of(type.Methods(), hidesNothing) || !std::ranges::all_of(type.Fields(), isTold)) return false;
    for (const FieldInfo& field : type.Fields()) {
        if (!field.isStatic) type.Set(address, field, type.Get(type.AddressOf(other), field));
    }
    return true;
}

void CopyMember(asIScriptGeneric* call) {
    Object& self = *static_cast<Object*>(call->GetObject());
    if (TakeContents(self, *static_cast<Object*>(call->GetArgAddress(0)))) return;
    throw ValueError(fmt::format("a {0} can't be copied: let the class that has it hold a {0}@", TypeOf(self).Name()));
}

// Of a member that each class in `Base::` has, so that the engine also copies what an object holds in its native half.
// A half of which that isn't known begins anew.
void CopyHalf(asIScriptGeneric* call) {
    auto* const self = Load<asIScriptObject*>(call->GetObject());
    auto* const other = Load<asIScriptObject*>(call->GetArgAddress(0));
    if (!self || !other) return;  // its constructor hasn't called that of the base
    Machine& machine = Machine::Of(*call->GetEngine());
    TakeContents(machine.NativeHalf(*self), machine.NativeHalf(*other));
}

}  // namespace

bool Binder::Member::ChangesVariable() const {
    return std::ranges::any_of(parameters, [](const std::string& type) { return type.ends_with('&'); });
}

// The compiler takes a method set_x with one or two parameters for the writer of a property x, which would hide a
// method x. These make it an ordinary method, and no caller has to know of them.
const char* Binder::Member::SpareParameters() const {
    return name == nativeName && name.starts_with("set_") && name != "set_opIndex" && !parameters.empty()
               ? spareParameters
               : "";
}

Binder::Binder(Machine& machine, const Words& words, const Offer& offer)
    : _machine(machine), _words(words), _offer(offer), _claimed{"::Log", "::Math"} {
    const asIScriptEngine& engine = machine.Engine();
    for (asUINT i = 0; i < engine.GetObjectTypeCount(); ++i) {
        _claimed.insert(fmt::format("::{}", engine.GetObjectTypeByIndex(i)->GetName()));
    }
}

// Without the "::" before names.
std::string Binder::Tidy(std::string text) {
    for (size_t at = 0; (at = text.find("::", at)) != text.npos; ++at) {
        if (at == 0 || std::string_view(" (<").find(text[at - 1]) != text.npos) text.erase(at, 2);
    }
    return text;
}

std::string Binder::Bind() {
    _machine.Register(scriptedName, [&](const char* name) { return _machine.Engine().RegisterInterface(name); });
    _machine.Register(halfName, [&](const char* name) {
        return _machine.Engine().RegisterObjectType(name, sizeof(asIScriptObject*), asOBJ_VALUE | asOBJ_POD);
    });

    // The offered types claim their names before any that is merely met.
    for (const TypeInfo* type : _offer.types) ReachIfNamed(*type);
    std::vector<const Shape*> enumerations = _offer.enumerations;
    if (_offer.listedTypes) {
        for (const TypeInfo* type : Types::All()) ReachIfNamed(*type);
        std::ranges::copy(Types::Enumerations(), std::back_inserter(enumerations));
    }
    for (const Shape* enumeration : enumerations) {
        if (_words.HasType(NameOf(*enumeration->type))) EnumerationName(*enumeration);
    }
    for (const auto& [name, shape] : _offer.callbacks) {
        if (_words.HasType(name)) CallbackName(*shape, name);
    }

    std::vector<std::pair<const NativeBase*, std::vector<Member>>> bases;
    for (const NativeBase& base : _offer.bases) {
        if (!_words.HasBase(base.type->Name())) continue;
        bases.emplace_back(&base, MembersOf(*base.type, &base));
        for (const auto& constructor : base.constructors) Declare(constructor.parameters, Role::Parameter);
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

// An heir uses what it inherits without a point.
bool Binder::IsUsed(const TypeInfo& type, const auto& member, const NativeBase* base) const {
    if ((!member.isPublic && !(base && member.isProtected)) || member.name == assignment) return false;
    if (member.isStatic) return _words.HasStatic(type.Name(), member.name);
    return base ? _words.Has(member.name) : _words.HasMember(member.name);
}

void Binder::ReachIfNamed(const TypeInfo& type) {
    const std::type_info& id = *type.Own().id;
    if (_words.HasType(type.Name()) && !_machine.Values().FindPlain(id)) ClassName(id, &type, nullptr, Role::Result);
    for (const TypeInfo::Base& base : type.Own().bases) ReachIfNamed(*base.type);
}

std::string Binder::Declare(const Shape& shape, Role role) {
    const std::string type = DeclareHeld(shape, role);
    if (type.ends_with('@')) {
        const bool isGivenBack = shape.kind == ShapeKind::Object && shape.byReference && role == Role::Parameter;
        return isGivenBack ? type + "&out" : type;
    }
    if (shape.byReference && role == Role::Parameter) return type + "&";
    if (!type.starts_with("::") || shape.kind == ShapeKind::Enum) return type;

    // These are copies, so writing to a part of one must not compile.
    if (role == Role::Read && type != "::Value") return "const " + type;
    const bool lent = type == "::string" || type == "::Bytes" || type == "::Value" || shape.byReference;
    return (role == Role::Parameter || role == Role::Given) && lent ? fmt::format("const {}&in", type) : type;
}

std::string Binder::DeclareHeld(const Shape& shape, Role role) {
    const auto handle = [](std::string_view name, bool writable) {
        return fmt::format("{}{}@", writable ? "" : "const ", name);
    };
    const bool changesCount = shape.byReference || role == Role::Answer || role == Role::Changed;
    if (role == Role::Element && shape.type && !_words.HasType(NameOf(*shape.type))) return "::Value";
    switch (shape.kind) {
        case ShapeKind::Void: return "void";
        case ShapeKind::Any:
        case ShapeKind::Plain: return _machine.Values().FindPlain(ClassOf(shape.plain))->name;
        case ShapeKind::Enum: return EnumerationName(shape);
        case ShapeKind::Callback: return CallbackName(shape) + "@";
        case ShapeKind::Event: return EventName(shape) + "@";
        case ShapeKind::Row:
            return handle(ClassName(*shape.type, Types::Find(*shape.type), shape.isInstance, role), false);
        case ShapeKind::Object: {
            if (*shape.type == typeid(Object)) return "::Value";  // only that takes script objects too
            const bool onlyRead = shape.constant && (*shape.type == typeid(List) || *shape.type == typeid(Map));
            return handle(ClassName(*shape.type, Types::Find(*shape.type), shape.isInstance, role), !onlyRead);
        }
        case ShapeKind::Record:
            if (const PlainType* plain = _machine.Values().FindPlain(*shape.type)) return plain->name;
            return handle(ClassName(*shape.type, &shape.record(), nullptr, role), changesCount || role == Role::Result);
        case ShapeKind::Optional: {
            const std::string element = DeclareHeld(*shape.element, role);
            return element.ends_with('@') ? element : "::Value";
        }
        case ShapeKind::List:
        case ShapeKind::Map: {
            // Scripts may name the types of the elements.
            if (shape.key) DeclareHeld(*shape.key, Role::Element);
            DeclareHeld(*shape.element, Role::Element);
            const bool fromNative = role == Role::Result || role == Role::Read || role == Role::Changed;
            const bool isDictionary = fromNative && IsDictionary(shape) && _offer.dictionary.shape;
            return handle(isDictionary ? _offer.dictionaryName : shape.key ? "::Map" : "::List", changesCount);
        }
    }
    return "::Value";
}

std::vector<std::string> Binder::Declare(std::span<const Shape* const> parameters, Role role) {
    std::vector<std::string> declared;
    for (const Shape* parameter : parameters) declared.push_back(Declare(*parameter, role));
    return declared;
}

const std::string& Binder::ClassName(const std::type_info& id, const TypeInfo* info, bool (*isInstance)(const Value&),
                                     Role role) {
    const NativeType* type = _machine.Values().FindNative(id);
    if (!type) {
        const std::string name = info ? std::string(info->Name()) : NameOf(id);
        type = &_machine.Values().AddNative({Claim(name), info, isInstance, &id});
        _onlyTaken.insert(type);
        if (_words.HasType(name)) role = Role::Result;
    }
    if (role != Role::Parameter && _onlyTaken.erase(type)) _classes.push_back(type);
    return type->name;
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

std::string Binder::SignatureOf(const Shape& callback) {
    return fmt::format("{}({})", Declare(*callback.element, Role::Answer),
                       fmt::join(Declare(callback.parameters, Role::Given), ", "));
}

const std::string& Binder::CallbackName(const Shape& shape, std::string_view wantedName) {
    const std::string result = Declare(*shape.element, Role::Answer);
    const std::string parameters = fmt::format("({})", fmt::join(Declare(shape.parameters, Role::Given), ", "));
    std::string& first = _callbacks[result + parameters];
    if (!first.empty() && wantedName.empty()) return first;

    const std::string name =
        wantedName.empty() ? fmt::format("{}::Handler_{}", hidden, _callbacks.size()) : Claim(wantedName);
    _machine.Register(name, [&](const char* simpleName) {
        if (wantedName.empty()) _machine.Explain(simpleName, Tidy(_machine.Readable(result + parameters)));
        return _machine.Engine().RegisterFuncdef(fmt::format("{} {}{}", result, simpleName, parameters).c_str());
    });
    if (first.empty()) {
        first = name;  // declarations use that one
        CallbackObject::Accept(_machine, name);
    }
    return first;
}

const std::string& Binder::EventName(const Shape& shape) {
    const std::string handler = CallbackName(shape);
    std::string& name = _events[handler];
    if (!name.empty()) return name;

    name = fmt::format("{}::Event_{}", hidden, _events.size());
    _machine.Explain(name.substr(name.rfind(':') + 1),
                     fmt::format("Event<{}>", Tidy(_machine.Readable(SignatureOf(shape)))));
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
    _machine.BindMethod(name, "void Clear()", [](Object* self, auto) {
        const auto& handle = *static_cast<EventHandle*>(self);
        handle.shape.clear(handle.event);
        return Value();
    });
    return name;
}

std::vector<Binder::Member> Binder::MembersOf(const TypeInfo& type, const NativeBase* base) {
    std::vector<Member> members;
    AddMethods(members, type, base);
    for (const FieldInfo& field : type.Fields() | std::views::reverse) {
        if (IsUsed(type, field, base)) AddField(members, type, field);
    }
    return members;
}

// The compiler takes a Value for whatever an overload wants. So where overloads differ they also have a look in common
// that takes a Value there, and what this holds decides. Beside a handle, only a parameter of that very type will do.
Binder::Looks Binder::CommonLooks(const Looks& looks) {
    const std::string any = "const ::Value&in", boxed = fmt::format("const {}@", ValueBox::name);
    const auto isChanged = [](const std::string& type) { return type.ends_with('&') || type.ends_with("&out"); };
    const auto needsAny = [&](const std::string& type) {
        return type == any || (type.ends_with('@') && type != boxed);
    };
    std::map<Look, std::pair<std::vector<std::string>, std::vector<const MethodInfo*>>> groups;
    for (const auto& [look, alike] : looks) {
        const auto& [name, parameters, isStatic, isConst] = look;
        if (std::ranges::any_of(parameters, isChanged)) continue;
        auto& [common, overloads] = groups[{name, std::vector<std::string>(parameters.size()), isStatic, isConst}];
        if (overloads.empty()) common = parameters;
        for (size_t i = 0; i < parameters.size(); ++i) {
            if (common[i] != parameters[i]) common[i] = needsAny(common[i]) || needsAny(parameters[i]) ? any : boxed;
        }
        overloads.insert(overloads.end(), alike.begin(), alike.end());
    }
    Looks result;
    for (auto& [group, merged] : groups) {
        Look look = group;
        std::get<1>(look) = std::move(merged.first);
        if (!looks.contains(look)) result.emplace(std::move(look), std::move(merged.second));
    }
    return result;
}

// A method with default arguments has one look for each number of arguments.
void Binder::AddMethods(std::vector<Member>& members, const TypeInfo& type, const NativeBase* base) {
    Looks looks;
    for (const MethodInfo& method : type.Methods()) {
        if (!IsUsed(type, method, base)) continue;
        for (size_t leftOut = 0; leftOut <= method.shortCalls.size(); ++leftOut) {
            const auto parameters = method.parameters.first(method.parameters.size() - leftOut);
            auto& alike = looks[{method.name, Declare(parameters, Role::Parameter), method.isStatic, method.isConst}];
            if (!alike.empty() && alike[0]->owner != method.owner) alike.clear();  // a derived class hides its bases'
            alike.push_back(&method);
        }
    }
    for (auto& [look, alike] : looks) {
        const size_t count = std::get<1>(look).size();
        const auto isShort = [count](const MethodInfo* method) { return method->parameters.size() > count; };
        if (!std::ranges::all_of(alike, isShort)) std::erase_if(alike, isShort);
    }
    const auto hasMethod = [&](std::string_view name) {
        for (auto it = looks.lower_bound(Look(name, {}, false, false)); it != looks.end(); ++it) {
            if (std::get<0>(it->first) != name) return false;
            if (!it->second[0]->isStatic) return true;
        }
        return false;
    };
    const auto add = [&](const Look& look, const std::vector<const MethodInfo*>& alike) {
        members.push_back(MethodOf(type, alike, std::get<1>(look), base));
        members.back().isHidden = alike[0]->isStatic && hasMethod(alike[0]->name);
    };
    for (const auto& [look, alike] : looks) {
        add(look, alike);

        // The compiler can't choose between `int` and `int64` for a `uint`, so that has a look of its own.
        for (size_t i = 0; !base && i < std::get<1>(look).size(); ++i) {
            Look narrower = look;
            if (std::exchange(std::get<1>(narrower)[i], "int") != "int64" || !looks.contains(narrower)) continue;
            members.push_back(members.back());
            members.back().parameters[i] = "uint";
            break;
        }
    }
    for (const auto& [look, overloads] : base ? Looks() : CommonLooks(looks)) {
        add(look, overloads);
        members.back().isCommon = true;
    }
}

Binder::Member Binder::MethodOf(const TypeInfo& type, const std::vector<const MethodInfo*>& alike,
                                std::vector<std::string> parameters, const NativeBase* base) {
    const MethodInfo& first = *alike[0];
    const size_t count = parameters.size();
    const bool overridable = base && std::ranges::count(base->overridable, Overridable{first.name, count}) > 0;
    const auto resultOf = [&](const MethodInfo* method) {
        if (overridable) return Declare(*method->result, Role::Answer);
        if (!GivesInPlace(*method, count)) return Declare(*method->result, Role::Result);
        return Declare(*method->result, MayBeChangedInPlace(*method) ? Role::Changed : Role::Read);
    };
    Member member{resultOf(&first), _words.Spell(first.name), std::move(parameters),
                  first.name,       first.isStatic,           first.isPublic,
                  first.isConst,    Calling(type, alike),     first.owner};
    member.method = &first;
    if (member.name == "set_opIndex") TakeAsWriter(member.parameters.back());
    member.leftOut = first.parameters.size() - count;
    member.overridable = overridable;
    for (const MethodInfo* other : alike) {
        if (resultOf(other) != member.result) member.result = "::Value";
    }
    if (_offer.dictionary.shape)
        member.body = GivingDictionary(std::move(member.body), *first.result, _offer.dictionary);

    if (count > 0 && first.parameters[0] == shapeOf<TypeArgument>) {
        const bool givesObject = first.result->kind == ShapeKind::Object || first.result->kind == ShapeKind::Any;
        _shorthand.typedMethods[member.name] |= givesObject;
    }
    return member;
}

void Binder::AddField(std::vector<Member>& members, const TypeInfo& type, const FieldInfo& field) {
    const std::string name = _words.Spell(field.name);
    const auto hidesIt = [&](const Member& member) {
        return member.name == name || member.name == "get_" + name || member.name == "set_" + name;
    };
    const bool isEvent = field.shape->kind == ShapeKind::Event;
    if (std::ranges::any_of(members, hidesIt) || (isEvent ? field.isConst : !field.shape->read)) return;

    const auto add = [&](std::string result, std::string accessor, std::vector<std::string> parameters, bool isConst,
                         Machine::Body body) {
        members.push_back({std::move(result), std::move(accessor), std::move(parameters), field.name, field.isStatic,
                           field.isPublic, isConst, std::move(body), field.owner, &field});
    };
    const Shape& shape = *field.shape;
    const bool inPlace = MayBeChangedInPlace(field);
    const std::string held = Declare(shape, inPlace ? Role::Changed : Role::Read);
    const std::string getter = "get_" + name;

    // The compiler wants one type for all accessors, unless there is no writer. A container needs none: it is assigned
    // to.
    if (inPlace && shape.access) {
        if (!field.isStatic) add(Declare(shape, Role::Read), getter, {}, true, Reading(type, field));
        return add(held, getter, {}, false, Reading(type, field));
    }
    add(held, getter, {}, true, Reading(type, field));
    if (!MayBeWritten(field)) return;

    std::string taken = held.ends_with('@') ? held : Declare(shape, Role::Parameter);
    TakeAsWriter(taken);
    add("void", "set_" + name, {taken}, false, Writing(type, field));
}

// Binding one class's members may add further classes.
void Binder::BindPending() {
    while (_boundClasses < _classes.size()) {
        const NativeType& type = *_classes[_boundClasses++];
        if (!type.info) continue;
        std::vector<Member> constructors;
        if (_words.HasType(type.info->Name())) constructors = ConstructorsOf(type);
        if (!constructors.empty()) _madeByScripts.push_back(&type);
        for (Member& made : constructors) {
            const char* traits = made.parameters.size() == 1 ? " explicit" : "";
            _machine.BindFactory(type.name,
                                 fmt::format("{}@ f({}){}", type.name, fmt::join(made.parameters, ", "), traits),
                                 std::move(made.body));
        }
        for (Member& member : MembersOf(*type.info, nullptr)) {
            if (member.isStatic) {
                if (member.isHidden) AddSecondName(type, member);
                _statics.emplace_back(&type, std::move(member));
            } else {
                BindMember(type, std::move(member));
            }
        }
    }
}

// For `A::F()`, where the compiler finds only the method F. The first name still serves a namespace A of the script's
// own, which may say `F()`.
void Binder::AddSecondName(const NativeType& type, Member member) {
    const char* start = type.name.starts_with("::") ? "" : "::";
    _shorthand.hiddenStatics.insert(fmt::format("{}{}::{}", start, type.name, member.name));
    member.name += '_';
    _statics.emplace_back(&type, std::move(member));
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
    for (const std::string& form : CallbackObject::FormsOf(declaration)) {
        member.isStatic ? _machine.BindFunction(type.name, form, member.body)
                        : void(_machine.BindMethod(type.name, form, member.body));
    }
}

void Binder::BindMemberCopies() {
    const auto bind = [&](const std::string& type, const asSFuncPtr& copy) {
        const std::string declaration = fmt::format("void opAssign(const {}&in)", type);
        _machine.Check(_machine.Engine().RegisterObjectMethod(type.c_str(), declaration.c_str(), copy, asCALL_GENERIC));
    };
    bind(halfName, asFUNCTION(CopyHalf));
    for (const std::string& type : {std::string("::List"), std::string("::Map"), _offer.dictionaryName}) {
        if (!type.empty()) bind(type, asFUNCTION(CopyMember));
    }
    for (const NativeType* type : _madeByScripts) bind(type->name, asFUNCTION(CopyMember));
}

// Without arguments, as a copy, and like each static method Make or Create.
std::vector<Binder::Member> Binder::ConstructorsOf(const NativeType& type) {
    const TypeInfo& info = *type.info;
    std::vector<Member> made;
    const auto add = [&](std::vector<std::string> parameters, Machine::Body body, const MethodInfo* method = nullptr) {
        if (std::ranges::count(made, parameters, &Member::parameters) > 0) return;
        made.push_back({.parameters = std::move(parameters), .body = std::move(body), .method = method});
    };
    if (MayBeMade(info)) add({}, [&info](Object*, auto) { return Value(info.Make()); });
    if (info.Own().copyRecord) {
        add({fmt::format("const {}@", type.name)}, [&info](Object*, auto arguments) {
            const void* record = info.AddressOf(arguments[0]);
            if (!record) throw ValueError(fmt::format("there is no {} to copy", info.Name()));
            return Value(MakeRef<RecordBox>(info, info.Own().copyRecord(record)));
        });
    }
    for (const MethodInfo& method : info.Methods()) {
        const bool givesIt = method.result->type && *method.result->type == *type.id;
        const bool makes = method.name == "Make" || (method.name == "Create" && !method.parameters.empty());
        if (!makes || !method.isStatic || !method.isPublic || !givesIt) continue;
        for (size_t leftOut = 0; leftOut <= method.shortCalls.size(); ++leftOut) {
            const auto parameters = method.parameters.first(method.parameters.size() - leftOut);
            const auto make = [call = Calling(info, {&method})](Object*, auto arguments) {
                Value object = call(nullptr, arguments);
                if (object.IsNone()) throw ValueError("these arguments make no object");
                return object;
            };
            add(Declare(parameters, Role::Parameter), make, &method);
        }
    }
    return made;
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
    const auto add = [&](const std::string& cast) {
        machine.Check(
            engine.RegisterObjectMethod(type.c_str(), cast.c_str(), asFUNCTION(SameHandle), asCALL_CDECL_OBJLAST));
    };
    for (const std::string& base : bases) {
        if (base == "::Object") {  // which has nothing that could be changed, so one form does
            add("::Object@ opImplCast() const");
        } else {
            add(base + "@ opImplCast()");
            add("const " + base + "@ opImplCast() const");
        }
    }
}

// Script text can't declare a parameter `int&`. So a method that has one is inherited as a property: the native half,
// as a type whose call operator is that method.
void Binder::InheritAsProperties(std::vector<Member>& members) {
    std::map<std::string, std::vector<Member>> byName;
    for (const Member& member : members) {
        if (member.ChangesVariable()) byName.try_emplace(member.name);
    }
    std::erase_if(members, [&](const Member& member) {
        const auto found = byName.find(member.name);
        if (found != byName.end()) found->second.push_back(member);
        return found != byName.end();
    });
    for (auto& [name, overloads] : byName) {
        const NativeType& type = _machine.Values().AddNative(
            {fmt::format("{}::{}_{}", hidden, name, ++_generatedNames), nullptr, [](const Value&) { return true; }});
        members.push_back({type.name + "@", "get_" + name, {}, {}, false, overloads[0].isPublic, true, Itself});
        for (Member& overload : overloads) {
            overload.name = "opCall";
            BindMember(type, std::move(overload));
        }
    }
}

bool Binder::IsHeard(const asIScriptFunction& method) const {
    const asITypeInfo& type = *method.GetObjectType();
    return !_unheard.contains(
        fmt::format("{}::{}::{}/{}", type.GetNamespace(), type.GetName(), method.GetName(), method.GetParamCount()));
}

// Each member of the generated class hands `this` and its arguments to a native function of its own.
std::string Binder::WriteBase(const NativeBase& base, std::vector<Member> members) {
    const std::string& native = _machine.Values().FindNative(*base.type->Own().id)->name;
    const std::string simpleName = native.substr(native.rfind(':') + 1);
    const std::string path = native.starts_with("::") ? native : "::" + native;

    // Outside of any namespace: the engine finds one of those by walking through all.
    const auto functionName = [&] { return fmt::format("Base_{}", ++_generatedNames); };

    std::erase_if(members, std::mem_fn(&Member::isStatic));
    InheritAsProperties(members);
    std::vector<std::string> casts = BaseNames(base.type);
    casts.push_back(native);
    for (const std::string& type : casts) {
        members.push_back({type + "@", "opImplCast", {}, {}, false, true, false, Itself});
        members.push_back({"const " + type + "@", "opImplCast", {}, {}, false, true, true, Itself});
    }

    std::string text =
        fmt::format("abstract class {} : {} {{\nprivate {} nativeHalf;\n", simpleName, scriptedName, halfName);
    for (const auto& [shapes, makeAdaptor] : base.constructors) {
        const Forwarding forward(Declare(shapes, Role::Parameter));
        const std::string attach = functionName();
        _machine.BindAttach(fmt::format("void {}({}@{})", attach, scriptedName, forward.types),
                            [shapes = shapes, make = makeAdaptor](std::span<Value> arguments) {
                                FitArguments(shapes, arguments);
                                return make(arguments.data());
                            });
        text += fmt::format("{}({}) {{ ::{}(this{}); }}\n", simpleName, forward.parameters, attach, forward.arguments);
    }
    for (Member& member : members) {
        if (member.name == simpleName) continue;
        const Forwarding forward(member.parameters);
        const std::string call = functionName();
        _machine.BindBaseCall(fmt::format("{} {}(const {}@{})", member.result, call, scriptedName, forward.types),
                              member.nativeName, std::move(member.body));

        if (*member.SpareParameters()) _shorthand.baseWriters.insert(member.name);
        const size_t count = member.parameters.size() + (*member.SpareParameters() ? 2 : 0);
        if (!member.overridable) _unheard.insert(fmt::format("Base{}::{}/{}", path, member.name, count));

        // Native code would never call the override of a form that leaves arguments out.
        const std::string parameters = forward.parameters + member.SpareParameters();
        for (const std::string& form :
             member.overridable ? std::vector{parameters} : CallbackObject::FormsOf(parameters)) {
            text += fmt::format("{}{} {}({}){}{} {{ {}::{}(this{}); }}\n", member.isPublic ? "" : "protected ",
                                member.result, member.name, form, member.Traits(), member.leftOut > 0 ? " final" : "",
                                member.result == "void" ? "" : "return ", call, forward.arguments);
        }
    }
    return InNamespace("::Base" + path.substr(0, path.rfind("::")), text + "}\n");
}

}  // namespace engine::script
