// array<T>, on the add-on's class. Many of its operations run script code (comparisons, and the constructors and
// destructors of elements) and don't expect that code to come back to the array. So we register them ourselves, each
// behind a guard.

#include "engine/core/MergeSort.h"
#include "engine/script/ScriptClass.h"
#include "engine/script/machine/library/Library.h"

#include <scriptarray/scriptarray.h>

#include <bit>
#include <numeric>

namespace engine::script {
namespace {

using Array = CScriptArray;

// Under this id the add-on keeps, with each array type, a block that tells the comparisons of its elements.
constexpr asPWORD comparisonsId = 1000;

enum class Use { Read, Change };

// An operation that is running on this thread. Reading may be nested in reading; nothing else may be nested.
class Operation {
public:
    Operation(const Array& array, Use use) : _array(array), _use(use), _outer(std::exchange(_innermost, this)) {
        array.AddRef();
    }
    ~Operation() {
        _innermost = _outer;
        _array.Release();
    }

    // Else it raises a script exception.
    static bool MayBegin(const Array& array, Use use) {
        for (const Operation* running = _innermost; running; running = running->_outer) {
            if (&running->_array != &array || (use == Use::Read && running->_use == Use::Read)) continue;
            asGetActiveContext()->SetException("the array is in use by one of its own operations");
            return false;
        }
        return true;
    }

private:
    static inline thread_local const Operation* _innermost = nullptr;

    const Array& _array;
    const Use _use;
    const Operation* const _outer;
};

template <Use use, class Body, class Result, class... Parameters>
Result Guarded(Array& array, Parameters... arguments) {
    if (!Operation::MayBegin(array, use)) return Result();
    const Operation operation(array, use);
    return Body()(array, arguments...);
}

// For an operation that reads a second array.
template <class Body>
auto WithOther(const Array& array, const Array& other, Body body) -> decltype(body()) {
    if (&other == &array) return body();
    if (!Operation::MayBegin(other, Use::Read)) return decltype(body())();
    const Operation operation(other, Use::Read);
    return body();
}

// Stable. `isLess` asks a comparison about two places, and gives nothing when that has thrown; `fail` gets its context
// then. The elements move only at the end, so the comparison may read the array, and a failure changes nothing.
template <class Ask>
void SortBy(Array& array, asUINT start, asUINT count, Ask isLess, void (*fail)(asIScriptContext&)) {
    const Operation operation(array, Use::Read);
    asIScriptEngine& engine = *array.GetArrayObjectType()->GetEngine();
    asIScriptContext* taken = engine.RequestContext();
    if (!taken) return;  // in a destructor, whose time is over
    asIScriptContext& context = *taken;
    std::vector<asUINT> places(count);
    std::iota(places.begin(), places.end(), start);

    bool failed = false;
    MergeSort(places, [&](asUINT a, asUINT b) {
        const std::optional<bool> answer = failed ? std::nullopt : isLess(context, a, b);
        failed = !answer;
        return answer.value_or(false);
    });
    if (failed) fail(context);
    engine.ReturnContext(&context);
    if (failed) return;

    const int typeId = array.GetElementTypeId();
    const size_t size = typeId & asTYPEID_MASK_OBJECT ? sizeof(void*) : engine.GetSizeOfPrimitiveType(typeId);
    auto* cells = static_cast<std::byte*>(array.GetBuffer());
    const Bytes before(cells, cells + array.GetSize() * size);
    for (size_t to = start; const asUINT from : places) std::memcpy(cells + to++ * size, &before[from * size], size);
}

void Sort(Array& array, asIScriptFunction* less, asUINT start, asUINT count) {
    if (!Operation::MayBegin(array, Use::Change) || array.IsEmpty()) return;
    if (!less) return void(asGetActiveContext()->SetException("there is no comparison"));
    if (!array.At(start)) return;

    const auto isLess = [&](asIScriptContext& context, asUINT a, asUINT b) -> std::optional<bool> {
        if (context.Prepare(less) < 0 || context.SetArgAddress(0, array.At(a)) < 0 ||
            context.SetArgAddress(1, array.At(b)) < 0 || context.Execute() != asEXECUTION_FINISHED) {
            return std::nullopt;
        }
        return context.GetReturnByte() != 0;
    };
    SortBy(array, start, std::min(count, array.GetSize() - start), isLess, Machine::PassOn);
}

// Objects by their opCmp, null first; what that throws is only logged. The add-on sorts the rest, and says where there
// is no opCmp.
void SortByOrder(Array& array, asUINT start, asUINT count, bool isAscending) {
    if (!Operation::MayBegin(array, Use::Change)) return;
    if (count > 1 && (count > array.GetSize() || start > array.GetSize() - count)) {
        return void(asGetActiveContext()->SetException("Index out of bounds"));
    }
    const void* comparisons = array.GetArrayObjectType()->GetUserData(comparisonsId);
    asIScriptFunction* opCmp = comparisons ? Load<asIScriptFunction*>(comparisons) : nullptr;  // it comes first
    if (!opCmp) return isAscending ? array.SortAsc(start, count) : array.SortDesc(start, count);
    if (count < 2) return;

    const asITypeInfo* type = array.GetArrayObjectType()->GetSubType();
    asIScriptEngine& engine = *type->GetEngine();
    const bool isHandle = array.GetElementTypeId() & asTYPEID_OBJHANDLE;
    void* const* objects = static_cast<void**>(array.GetBuffer());
    const auto isLess = [&](asIScriptContext& context, asUINT a, asUINT b) -> std::optional<bool> {
        void* first = objects[isAscending ? a : b];
        void* second = objects[isAscending ? b : a];
        if (!first || !second) return !first && second;
        void* const held = isHandle ? second : nullptr;  // the comparison may take it out of the array
        engine.AddRefScriptObject(held, type);
        const bool hasFinished = context.Prepare(opCmp) >= 0 && context.SetObject(first) >= 0 &&
                                 context.SetArgObject(0, second) >= 0 && context.Execute() == asEXECUTION_FINISHED;
        const bool isFirst = hasFinished && static_cast<int>(context.GetReturnDWord()) < 0;
        engine.ReleaseScriptObject(held, type);
        return hasFinished ? std::optional(isFirst) : std::nullopt;
    };
    SortBy(array, start, count, isLess, Machine::LogFailure);
}

void* Element(Array& array, asUINT index) {
    return Operation::MayBegin(array, Use::Read) ? array.At(index) : nullptr;
}

// The add-on grows an array by just what is needed, which would make filling one quadratic.
Array& WithRoom(Array& array, asUINT length) {
    constexpr asUINT mostToDouble = 1 << 26;
    if (length > array.GetSize() && length <= std::min(2 * array.GetSize(), mostToDouble)) {
        array.Reserve(std::bit_ceil(length));
    }
    return array;
}

bool HasPlainFactory(const asITypeInfo& type) {
    for (asUINT i = 0; i < type.GetFactoryCount(); ++i) {
        if (type.GetFactoryByIndex(i)->GetParamCount() == 0) return true;
    }
    return false;
}

// Whether there can be an array of such elements, and whether it could ever be part of a cycle.
bool AdmitElements(asITypeInfo* arrayType, bool& neverInCycles) {
    const int typeId = arrayType->GetSubTypeId();
    if (!(typeId & asTYPEID_MASK_OBJECT)) {
        neverInCycles = true;
        return typeId != asTYPEID_VOID;
    }
    const asITypeInfo& element = *arrayType->GetSubType();
    const asDWORD flags = element.GetFlags();
    const bool isHandle = typeId & asTYPEID_OBJHANDLE;
    const bool mayBeDerived = isHandle && (flags & asOBJ_SCRIPT_OBJECT) && !(flags & asOBJ_NOINHERIT);
    neverInCycles = !(flags & asOBJ_GC) && !mayBeDerived;
    return isHandle || (flags & asOBJ_VALUE) || HasPlainFactory(element);
}

class Registrar {
public:
    explicit Registrar(Machine& machine) : _machine(machine) {}

    void Behaviour(asEBehaviours kind, const char* declaration, auto lambda, asDWORD convention) {
        _machine.Check(
            _machine.Engine().RegisterObjectBehaviour("array<T>", kind, declaration, asFUNCTION(+lambda), convention));
    }

    void Method(const char* declaration, auto lambda) {
        _machine.Check(_machine.Engine().RegisterObjectMethod("array<T>", declaration, asFUNCTION(+lambda),
                                                              asCALL_CDECL_OBJFIRST));
    }

    template <Use use, class Body>
    void Guard(const char* declaration, Body body) {
        [&]<class Result, class... Parameters>(Result (*)(Array&, Parameters...)) {
            Method(declaration, &Guarded<use, Body, Result, Parameters...>);
        }(+body);
    }

private:
    Machine& _machine;
};

// clang-format off
void AddLife(Registrar& add) {
    add.Behaviour(asBEHAVE_TEMPLATE_CALLBACK, "bool f(int&in, bool&out)", AdmitElements, asCALL_CDECL);

    const auto factory = [&](asEBehaviours kind, const char* declaration, auto lambda) {
        add.Behaviour(kind, declaration, lambda, asCALL_CDECL);
    };
    factory(asBEHAVE_FACTORY, "array<T>@ f(int&in)", [](asITypeInfo* type) { return Array::Create(type); });
    factory(asBEHAVE_FACTORY, "array<T>@ f(int&in, uint length) explicit",
            [](asITypeInfo* type, asUINT length) { return Array::Create(type, length); });
    factory(asBEHAVE_FACTORY, "array<T>@ f(int&in, uint length, const T&in value)",
            [](asITypeInfo* type, asUINT length, void* value) { return Array::Create(type, length, value); });
    factory(asBEHAVE_LIST_FACTORY, "array<T>@ f(int&in, int&in) {repeat T}",
            [](asITypeInfo* type, void* list) { return Array::Create(type, list); });

    const auto own = [&](asEBehaviours kind, const char* declaration, auto lambda) {
        add.Behaviour(kind, declaration, lambda, asCALL_CDECL_OBJFIRST);
    };
    own(asBEHAVE_ADDREF, "void f()", [](Array& a) { a.AddRef(); });
    own(asBEHAVE_RELEASE, "void f()", [](Array& a) { a.Release(); });
    own(asBEHAVE_GETREFCOUNT, "int f()", [](Array& a) { return a.GetRefCount(); });
    own(asBEHAVE_SETGCFLAG, "void f()", [](Array& a) { a.SetFlag(); });
    own(asBEHAVE_GETGCFLAG, "bool f()", [](Array& a) { return a.GetFlag(); });
    own(asBEHAVE_ENUMREFS, "void f(int&in)", [](Array& a, asIScriptEngine* engine) { a.EnumReferences(engine); });
    own(asBEHAVE_RELEASEREFS, "void f(int&in)", [](Array& a, asIScriptEngine* engine) {
        const Operation operation(a, Use::Change);
        a.ReleaseAllHandles(engine);
    });
}

void AddReading(Registrar& add) {
    add.Method("uint length() const", [](Array& a) { return a.GetSize(); });
    add.Method("bool isEmpty() const", [](Array& a) { return a.IsEmpty(); });
    add.Method("T& opIndex(uint index)", Element);
    add.Method("const T& opIndex(uint index) const", Element);
    add.Method("int findByRef(const T&in if_handle_then_const value) const",
               [](Array& a, void* value) { return a.FindByRef(value); });
    add.Method("int findByRef(uint startAt, const T&in if_handle_then_const value) const",
               [](Array& a, asUINT start, void* value) { return a.FindByRef(start, value); });
    add.Guard<Use::Read>("int find(const T&in if_handle_then_const value) const",
                         [](Array& a, void* value) { return a.Find(value); });
    add.Guard<Use::Read>("int find(uint startAt, const T&in if_handle_then_const value) const",
                         [](Array& a, asUINT start, void* value) { return a.Find(start, value); });
    add.Guard<Use::Read>("bool opEquals(const array<T>&in) const",
                         [](Array& a, const Array& b) { return WithOther(a, b, [&] { return a == b; }); });
}

void AddChanging(Registrar& add) {
    const auto change = [&](const char* declaration, auto body) { add.Guard<Use::Change>(declaration, body); };
    change("array<T>& opAssign(const array<T>&in)",
           [](Array& a, const Array& b) { return WithOther(a, b, [&] { return &(a = b); }); });
    change("void insertAt(uint index, const array<T>& other)",
           [](Array& a, asUINT at, const Array& b) { WithOther(a, b, [&] { WithRoom(a, a.GetSize() + b.GetSize()).InsertAt(at, b); }); });
    change("void insertAt(uint index, const T&in value)", [](Array& a, asUINT at, void* value) { WithRoom(a, a.GetSize() + 1).InsertAt(at, value); });
    change("void insertLast(const T&in value)", [](Array& a, void* value) { WithRoom(a, a.GetSize() + 1).InsertLast(value); });
    change("void removeAt(uint index)", [](Array& a, asUINT at) { a.RemoveAt(at); });
    change("void removeLast()", [](Array& a) { a.RemoveLast(); });
    change("void removeRange(uint start, uint count)", [](Array& a, asUINT start, asUINT count) {
        a.RemoveRange(start, std::min(count, a.GetSize()));
    });
    change("void reserve(uint length)", [](Array& a, asUINT length) { a.Reserve(length); });
    change("void resize(uint length)", [](Array& a, asUINT length) { WithRoom(a, length).Resize(length); });
    change("void reverse()", [](Array& a) { a.Reverse(); });
    add.Method("void sortAsc()", [](Array& a) { SortByOrder(a, 0, a.GetSize(), true); });
    add.Method("void sortDesc()", [](Array& a) { SortByOrder(a, 0, a.GetSize(), false); });
    add.Method("void sortAsc(uint startAt, uint count)", [](Array& a, asUINT start, asUINT count) { SortByOrder(a, start, count, true); });
    add.Method("void sortDesc(uint startAt, uint count)", [](Array& a, asUINT start, asUINT count) { SortByOrder(a, start, count, false); });
    add.Method("void sort(const less&in, uint startAt = 0, uint count = uint(-1))", Sort);
}
// clang-format on

}  // namespace

void RegisterArrays(Machine& machine) {
    asIScriptEngine& engine = machine.Engine();
    engine.SetTypeInfoUserDataCleanupCallback([](asITypeInfo* type) { asFreeMem(type->GetUserData(comparisonsId)); },
                                              comparisonsId);
    machine.Check(engine.RegisterObjectType("array<class T>", 0, asOBJ_REF | asOBJ_GC | asOBJ_TEMPLATE));

    Registrar add(machine);
    AddLife(add);
    machine.Check(engine.RegisterFuncdef(
        "bool array<T>::less(const T&in if_handle_then_const a, const T&in if_handle_then_const b)"));
    AddReading(add);
    AddChanging(add);
    machine.Check(engine.RegisterDefaultArrayType("array<T>"));
}

}  // namespace engine::script
