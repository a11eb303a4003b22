#include "engine/script/machine/Marshal.h"

#include "engine/core/EngineObject.h"
#include "engine/script/machine/ContainerView.h"
#include "engine/script/machine/Machine.h"

#include <fmt/format.h>
#include <scriptarray/scriptarray.h>

namespace engine::script {
namespace {

using Kind = Slot::Kind;

void AddRefObject(const Object* object) {
    object->AddRef();
}

void ReleaseObject(const Object* object) {
    object->Release();
}

bool IsA(const asITypeInfo& type, const asITypeInfo* wanted) {
    return type.DerivesFrom(wanted) || type.Implements(wanted);
}

void GiveShape(Slot& slot) {
    if (slot.plain) slot.shape = *slot.plain->shape;
    if (slot.kind == Kind::Array) slot.shape = {.kind = ShapeKind::List, .element = &slot.element->shape};
    if (slot.kind == Kind::Number) {
        for (asUINT i = 0; i < slot.type->GetEnumValueCount(); ++i) {
            int value = 0;
            const char* name = slot.type->GetEnumValueByIndex(i, &value);
            slot.enumerators.push_back({name, value});
        }
        slot.shape.kind = ShapeKind::Enum;
        slot.shape.type = &typeid(int32_t);
        slot.shape.enumerators = slot.enumerators;
    }

    // These can't tell the very class; Write does.
    if (slot.native && slot.native->info && slot.native->info->IsObject()) {
        const auto isObject = [](const Value& value) { return value.Kind() == ValueKind::Object; };
        slot.shape = {.kind = ShapeKind::Object, .type = slot.native->id, .isInstance = isObject};
    } else if (slot.kind == Kind::Script) {
        const auto isScripted = [](const Value& value) { return Machine::ScriptHalf(value.If<Object>()) != nullptr; };
        slot.shape = {.kind = ShapeKind::Object, .type = &typeid(EngineObject), .isInstance = isScripted};
    }
}

bool HoldsContainer(const Slot& slot) {
    const std::type_info* id = slot.native ? slot.native->id : nullptr;
    return id && (*id == typeid(List) || *id == typeid(Map) || *id == typeid(Dictionary));
}

[[noreturn]] void ThrowMisfit(const Slot& slot, const Value& value) {
    const asIScriptObject* object = Machine::ScriptHalf(value.If<Object>());
    const std::string given = object ? object->GetObjectType()->GetName() : value.TypeName();
    throw ValueError(fmt::format("the value is {}, not {}", given, slot.name));
}

}  // namespace

std::string WithPoints(std::string_view name) {
    std::string pointed(name.substr(name.starts_with("::") ? 2 : 0));
    for (size_t at = 0; (at = pointed.find("::", at)) != pointed.npos;) pointed.replace(at, 2, ".");
    return pointed;
}

std::string FullName(const asITypeInfo& type) {
    return WithPoints(fmt::format("{}::{}", type.GetNamespace(), type.GetName()));
}

bool IsGenerated(const asITypeInfo& type) {
    return FullName(type).starts_with("Base.");
}

Value ValueOfHandle(const Object* handle) {
    if (handle && IsExactly<RowBox>(*handle)) return static_cast<const RowBox*>(handle)->row;
    if (handle && IsExactly<ValueBox>(*handle)) return static_cast<const ValueBox*>(handle)->value;
    return handle;
}

bool NativeType::Accepts(const Value& value) const {
    return info ? info->AddressOf(value) != nullptr : isInstance && isInstance(value);
}

Marshal::Marshal(Machine& machine) : _machine(machine) {
    const auto add = [this]<class T>(int typeId, const char* name, T) {
        AddPlain(typeId, typeid(T), PlainType::Of<T>(name));
        _numbers[typeId] = {
            .kind = Kind::Number, .name = name, .plain = &_plainByTypeId.at(typeId), .shape = *shapeOf<T>};
    };
    _numbers[asTYPEID_VOID].name = "void";
    add(asTYPEID_BOOL, "bool", bool());
    add(asTYPEID_INT8, "int8", int8_t());
    add(asTYPEID_INT16, "int16", int16_t());
    add(asTYPEID_INT32, "int", int32_t());
    add(asTYPEID_INT64, "int64", int64_t());
    add(asTYPEID_UINT8, "uint8", uint8_t());
    add(asTYPEID_UINT16, "uint16", uint16_t());
    add(asTYPEID_UINT32, "uint", uint32_t());
    add(asTYPEID_UINT64, "uint64", uint64_t());
    add(asTYPEID_FLOAT, "float", float());
    add(asTYPEID_DOUBLE, "double", double());
}

void Marshal::AddPlain(int typeId, const std::type_info& id, PlainType type) {
    _plainById[id] = &(_plainByTypeId[typeId] = std::move(type));
}

const PlainType* Marshal::FindPlain(const std::type_info& id) const {
    const auto found = _plainById.find(id);
    return found == _plainById.end() ? nullptr : found->second;
}

const NativeType& Marshal::AddNative(NativeType added) {
    const NativeType& type = _natives.emplace_back(std::move(added));
    asIScriptEngine& engine = _machine.Engine();
    const int typeId = _machine.Register(type.name, [&](const char* name) {
        engine.RegisterObjectType(name, 0, asOBJ_REF);
        engine.RegisterObjectBehaviour(name, asBEHAVE_ADDREF, "void f()", asFUNCTION(AddRefObject),
                                       asCALL_CDECL_OBJLAST);
        engine.RegisterObjectBehaviour(name, asBEHAVE_RELEASE, "void f()", asFUNCTION(ReleaseObject),
                                       asCALL_CDECL_OBJLAST);
        return engine.GetTypeIdByDecl(name);
    });
    _nativeByTypeId[typeId] = &type;
    if (type.id) _nativeById[*type.id] = &type;
    return type;
}

const NativeType* Marshal::FindNative(const std::type_info& id) const {
    const auto found = _nativeById.find(id);
    return found == _nativeById.end() ? nullptr : found->second;
}

const Slot& Marshal::SlotOf(int typeId) {
    if (typeId <= asTYPEID_DOUBLE) return MakeSlot(typeId);
    {
        const std::shared_lock lock(_mutex);
        if (const auto known = _slots.find(typeId); known != _slots.end()) return known->second;
    }
    const std::lock_guard lock(_mutex);
    return MakeSlot(typeId);
}

Signature Marshal::SignatureOf(const asIScriptFunction& function) {
    const std::lock_guard lock(_mutex);
    return MakeSignature(function);
}

// The slot is entered before it is filled, since a function type may name itself.
const Slot& Marshal::MakeSlot(int typeId) {
    if (typeId <= asTYPEID_DOUBLE) return _numbers[std::max(typeId, 0)];
    const auto [entry, added] = _slots.try_emplace(typeId);
    Slot& slot = entry->second;
    if (!added) return slot;

    const int bareId = typeId & ~(asTYPEID_OBJHANDLE | asTYPEID_HANDLETOCONST);
    slot.isHandle = typeId & asTYPEID_OBJHANDLE;
    slot.type = _machine.Engine().GetTypeInfoById(bareId);
    slot.name = WithPoints(_machine.Readable(_machine.Engine().GetTypeDeclaration(bareId, true)));
    if (slot.type->GetFlags() & asOBJ_ENUM) {
        slot.kind = Kind::Number;
        slot.plain = _numbers[asTYPEID_INT32].plain;
    } else if (const auto plain = _plainByTypeId.find(bareId); plain != _plainByTypeId.end()) {
        slot.kind = Kind::Plain;
        slot.plain = &plain->second;
    } else if (const auto native = _nativeByTypeId.find(bareId); native != _nativeByTypeId.end()) {
        slot.kind = Kind::Native;
        slot.native = native->second;
    } else if (slot.type->GetFlags() & asOBJ_FUNCDEF) {
        slot.kind = Kind::Function;
        slot.signature = MakeSignature(*slot.type->GetFuncdefSignature());
    } else if (typeId & asTYPEID_TEMPLATE) {
        slot.kind = Kind::Array;
        slot.element = &MakeSlot(slot.type->GetSubTypeId());
    } else {
        slot.kind = Kind::Script;
    }
    GiveShape(slot);
    return slot;
}

Signature Marshal::MakeSignature(const asIScriptFunction& function) {
    Signature signature;
    asDWORD flags = 0;
    size_t place = 0;
    for (asUINT i = 0; i < function.GetParamCount(); ++i) {
        int typeId = 0;
        function.GetParam(i, &typeId, &flags);
        const Slot& slot = MakeSlot(typeId);
        const bool changed = slot.plain ? flags == asTM_INOUTREF : flags == asTM_OUTREF && slot.isHandle;
        signature.parameters.push_back({&slot, (flags & asTM_INOUTREF) != 0, changed, place});
        const bool isNumber = slot.kind == Kind::Number && !signature.parameters.back().byReference;
        place += isNumber ? std::max(_machine.Engine().GetSizeOfPrimitiveType(typeId), 4) : sizeof(void*);
    }
    const int typeId = function.GetReturnTypeId(&flags);
    signature.result = {&MakeSlot(typeId), (flags & asTM_INOUTREF) != 0};
    return signature;
}

std::vector<const Slot*> Marshal::FunctionSlots() const {
    const std::shared_lock lock(_mutex);
    std::vector<const Slot*> functions;
    for (const auto& [typeId, slot] : _slots) {
        if (slot.kind == Kind::Function) functions.push_back(&slot);
    }
    return functions;
}

Value Marshal::Read(const Slot& slot, const void* variable) {
    if (slot.kind == Kind::Nothing || !variable) return {};
    if (slot.plain) return slot.plain->read(variable);
    void* object = slot.isHandle ? Load<void*>(variable) : const_cast<void*>(variable);
    return object ? ReadObject(slot, object) : Value();
}

Value Marshal::ReadSettled(const Slot& slot, const void* variable) {
    Value value = Read(slot, variable);
    if (value.Kind() != ValueKind::Object) return value;
    const bool isMap = slot.native && slot.native->id && *slot.native->id == typeid(Map);
    return isMap && value.If<View>() ? Container(value.If<View>()).Copy() : Settled(value);
}

Value Marshal::ReadObject(const Slot& slot, void* object) {
    if (slot.kind == Kind::Script) return &_machine.NativeHalf(*static_cast<asIScriptObject*>(object));
    if (slot.kind == Kind::Function) {
        return _machine.Callbacks().ToNative(*static_cast<asIScriptFunction*>(object), slot.signature);
    }
    if (slot.kind == Kind::Native) return ValueOfHandle(static_cast<Object*>(object));

    const auto& array = *static_cast<const CScriptArray*>(object);
    const auto list = MakeRef<List>();
    for (asUINT i = 0; i < array.GetSize(); ++i) list->items.push_back(ReadSettled(*slot.element, array.At(i)));
    return list;
}

bool Marshal::Fits(const Slot& slot, const Value& value) const {
    if (slot.plain) return slot.plain->shape->Accepts(value);
    if (value.IsNone()) return slot.isHandle;
    switch (slot.kind) {
        case Kind::Native: return slot.native->Accepts(value);
        case Kind::Function: return value.Kind() == ValueKind::Callback;
        case Kind::Array: return FindNative(typeid(List))->Accepts(value);
        default: break;
    }
    const asIScriptObject* object = Machine::ScriptHalf(value.If<Object>());
    return object && slot.type && IsA(*object->GetObjectType(), slot.type);
}

void Marshal::Write(const Slot& slot, void* variable, const Value& value) {
    if (slot.kind == Kind::Nothing) return;
    if (!variable) throw ValueError(fmt::format("there is no {} to write to", slot.name));
    if (slot.plain) return slot.plain->write(variable, value);
    if (!slot.isHandle && slot.kind != Kind::Array) return WriteInPlace(slot, variable, value);

    void* object = MakeHandle(slot, value);
    if (slot.isHandle) {
        void* old = Load<void*>(variable);
        Construct(variable, object);
        Release(slot, old);
    } else {
        *static_cast<CScriptArray*>(variable) = *static_cast<CScriptArray*>(object);
        Release(slot, object);
    }
}

// A variable without a handle keeps its object, which takes the contents of another.
void Marshal::WriteInPlace(const Slot& slot, void* object, const Value& value) {
    if (HoldsContainer(slot)) return Container(static_cast<Object*>(object)).Assign(value);
    if (slot.kind != Kind::Script) {
        throw ValueError(fmt::format("a value can only be given to a handle, {}@", slot.name));
    }
    const asIScriptObject* other = Machine::ScriptHalf(value.If<Object>());
    if (!other || static_cast<asIScriptObject*>(object)->CopyFrom(other) < 0) ThrowMisfit(slot, value);
}

void* Marshal::MakeHandle(const Slot& slot, const Value& value) {
    if (!Fits(slot, value)) ThrowMisfit(slot, value);
    if (value.IsNone()) return nullptr;
    if (slot.kind == Kind::Array) return MakeArray(slot, *Container(value.If<Object>()).Copy().If<List>());
    if (slot.kind == Kind::Function) return _machine.Callbacks().ToScript(*value.If<Callback>(), slot);
    if (slot.kind == Kind::Script) {
        asIScriptObject* object = Machine::ScriptHalf(value.If<Object>());
        object->AddRef();
        return object;
    }
    const auto* row = value.If<RowPointer>();
    return (row ? BoxOf(*row) : Ref(value.If<Object>())).Detach();
}

// Making the elements runs script code, which must not be able to reach the list.
void* Marshal::MakeArray(const Slot& slot, const List& list) {
    const std::vector<Value>& items = list.items;
    const auto release = [](CScriptArray* array) { array->Release(); };
    std::unique_ptr<CScriptArray, decltype(release)> array(CScriptArray::Create(slot.type, items.size()));
    if (!array || array->GetSize() != items.size()) throw ValueError(fmt::format("{} can't be made", slot.name));
    for (asUINT i = 0; i < items.size(); ++i) Write(*slot.element, array->At(i), items[i]);
    return array.release();
}

Ref<Object> Marshal::BoxOf(RowPointer row) {
    const std::pair key(row.address, std::type_index(*row.type));
    {
        const std::shared_lock lock(_mutex);
        if (const auto known = _rows.find(key); known != _rows.end()) return known->second;
    }
    const std::lock_guard lock(_mutex);
    return _rows.try_emplace(key, MakeRef<RowBox>(row)).first->second;
}

void Marshal::Release(const Slot& slot, void* object) const {
    if (object) _machine.Engine().ReleaseScriptObject(object, slot.type);
}

}  // namespace engine::script
