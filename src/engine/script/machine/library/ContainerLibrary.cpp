#include "engine/core/MergeSort.h"
#include "engine/script/ListReader.h"
#include "engine/script/Ordering.h"
#include "engine/script/machine/Binder.h"
#include "engine/script/machine/Inside.h"
#include "engine/script/machine/library/Library.h"

#include <fmt/format.h>
#include <scriptarray/scriptarray.h>

namespace engine::script {
namespace {

using Item = const Value&;

// The elements of `{a, b, c}`: their number, then one variable after the other.
std::vector<Value> ListedValues(asIScriptGeneric& call, size_t valuesPerElement) {
    const auto* buffer = static_cast<const char*>(call.GetArgAddress(0));
    std::vector<Value> values(Load<asUINT>(buffer) * valuesPerElement);
    for (size_t i = 0; i < values.size(); ++i) {
        values[i] = Settled(Load<Value>(buffer + sizeof(asUINT) + i * sizeInScripts<Value>));
    }
    return values;
}

void MakeListed(asIScriptGeneric* call) {
    Construct<Object*>(call->GetAddressOfReturnLocation(), MakeRef<List>(ListedValues(*call, 1)).Detach());
}

void MakeMapped(asIScriptGeneric* call) {
    const std::vector<Value> values = ListedValues(*call, 2);
    auto map = MakeRef<Map>();
    for (size_t i = 0; i < values.size(); i += 2) Container(map.Get()).Set(values[i], values[i + 1]);
    Construct<Object*>(call->GetAddressOfReturnLocation(), map.Detach());
}

// An array as a View sees it: a container of Values, which are made one at a time.
class ShownArray {
public:
    ShownArray(Machine& machine, const Slot& slot, const CScriptArray& array)
        : _machine(machine), _slot(slot), _array(&array) {
        array.AddRef();
        machine.Track(this, [](void* shown) { At(shown).LetGo(); });
    }
    ~ShownArray() {
        if (!_array) return;
        _machine.Untrack(this);
        LetGo();
    }

    static size_t Count(const void* shown) { return At(shown)._array ? At(shown)._array->GetSize() : 0; }

    static ContainerAccess::Entry Step(void* shown, const Value*, size_t position) {
        ShownArray& self = At(shown);
        self._element = self._machine.Values().ReadSettled(*self._slot.element, self._array->At(position));
        return {nullptr, &self._element};
    }

    static Value Copy(const void* shown) {
        const ShownArray& self = At(shown);
        return self._array ? self._machine.Values().Read(self._slot, self._array) : MakeRef<List>();
    }

private:
    static ShownArray& At(const void* shown) { return *static_cast<ShownArray*>(const_cast<void*>(shown)); }
    void LetGo() { std::exchange(_array, nullptr)->Release(); }

    Machine& _machine;
    const Slot& _slot;
    const CScriptArray* _array;  // null once the machine has ended
    Value _element;
};

constexpr ContainerAccess accessToArray{.count = ShownArray::Count, .step = ShownArray::Step, .stepsAtOnce = true};
constexpr Shape shapeOfArray{
    .kind = ShapeKind::List, .element = shapeOf<Value>, .access = &accessToArray, .read = ShownArray::Copy};

void ListOfArray(asIScriptGeneric* call) {
    Machine& machine = Machine::Of(*call->GetEngine());
    const auto shown = std::make_shared<ShownArray>(machine, machine.Values().SlotOf(call->GetObjectTypeId()),
                                                    *static_cast<const CScriptArray*>(call->GetObject()));
    const auto locate = [shown] { return shown.get(); };
    Construct<Object*>(call->GetAddressOfReturnLocation(), MakeRef<View>(shapeOfArray, locate, Rights::Read).Detach());
}

Ref<List> Column(const Container& map, Value (Container::*cell)(int) const) {
    auto column = MakeRef<List>();
    for (int i = 0, count = map.Count(); i < count; ++i) column->items.push_back(Settled((map.*cell)(i)));
    return column;
}

// The operations that call a function of the script change only a copy meanwhile: so that may use the list, and one
// that fails leaves it whole.

// Stable. The script's function may answer with the difference of two times or of two fractions.
void SortList(Container list, const std::function<double(Item, Item)>& compare) {
    list.RequireWritable();
    const auto sorted = list.Copy().As<Ref<List>>();
    MergeSort(sorted->items, [&](Item a, Item b) { return compare(a, b) < 0; });
    list.Assign(sorted);
}

void SortList(Container list, Item comparison) {
    if (comparison.If<Callback>()) return SortList(list, FromValue<std::function<double(Item, Item)>>(comparison));
    if (!comparison.If<IComparer>()) comparison.ThrowIsNot(typeid(IComparer));
    SortList(list, std::bind_front(&IComparer::Compare, comparison.As<Ref<IComparer>>()));
}

// Of those elements that the function says `answer` of. Gives their number.
int Erase(List& copy, Item function, bool answer) {
    const auto ask = FromValue<std::function<bool(Item)>>(function);
    return static_cast<int>(std::erase_if(copy.items, [&](Item item) { return ask(item) == answer; }));
}

int RemoveAll(Container list, Item isUnwanted) {
    list.RequireWritable();
    const auto rest = list.Copy().As<Ref<List>>();
    const int removed = Erase(*rest, isUnwanted, true);
    if (removed > 0) list.Assign(rest);
    return removed;
}

Ref<List> FindAll(const Container& list, Item isWanted) {
    const auto all = list.Copy().As<Ref<List>>();
    Erase(*all, isWanted, false);
    return all;
}

// The place and the element; -1 and none without one.
std::pair<int, Value> Find(const Container& list, Item isWanted) {
    const auto ask = FromValue<std::function<bool(Item)>>(isWanted);
    for (int i = 0; i < list.Count(); ++i) {
        if (const Value element = list.At(i); ask(element)) return {i, element};
    }
    return {-1, Value()};
}

template <class Comparison, class Predicate>
void RegisterWithFunctions(Library& library) {
    using Reading = HandleTo<const List>;
    using Changing = HandleTo<List>;
    library.Method("Sort", [](Changing self, Comparison comparison) { SortList(*self, comparison.value); });
    library.Method("Find", [](Reading self, Predicate isWanted) { return Find(*self, isWanted.value).second; });
    library.Method("FindIndex", [](Reading self, Predicate isWanted) { return Find(*self, isWanted.value).first; });
    library.Method("FindAll", [](Reading self, Predicate isWanted) { return FindAll(*self, isWanted.value); });
    library.Method("RemoveAll", [](Changing self, Predicate isUnwanted) { return RemoveAll(*self, isUnwanted.value); });
}

template <class T>
void RegisterCopying(Library& library) {
    library.Constructor([] { return MakeRef<T>(); });
    library.Constructor(
        [](HandleTo<const T> other) { return other.object ? other->Copy().template As<Ref<T>>() : MakeRef<T>(); },
        "explicit");
    library.Method("opAssign", [](HandleTo<T> self, HandleTo<const T> other) { self->Assign(other.object); });
}

void RegisterList(Library& library) {
    using Reading = HandleTo<const List>;
    using Changing = HandleTo<List>;
    RegisterCopying<List>(library);
    library.Method("Count", [](Reading self) { return self->Count(); });
    library.Method("get_opIndex", [](Reading self, int index) { return self->At(index); });
    library.Method("IndexOf", [](Reading self, Item item) { return self->IndexOf(item); });
    library.Method("Contains", [](Reading self, Item item) { return self->Contains(item); });
    library.Method("set_opIndex", [](Changing self, int index, Item item) { self->SetAt(index, item); });
    library.Method("Add", [](Changing self, Item item) { self->Add(item); });
    library.Method("Insert", [](Changing self, int index, Item item) { self->Insert(index, item); });
    library.Method("RemoveAt", [](Changing self, int index) { self->RemoveAt(index); });
    library.Method("Remove", [](Changing self, Item item) { return self->RemoveElement(item); });
    library.Method("Clear", [](Changing self) { self->Assign({}); });
    library.Method("Sort", [](Changing self) { SortList(*self, CompareValues); });
    RegisterWithFunctions<AnyIn, AnyIn>(library);
    RegisterWithFunctions<ComparisonIn, PredicateIn>(library);
}

// What maps and dictionaries have in common.
template <class T>
void RegisterKeyed(Library& library) {
    using Reading = HandleTo<const T>;
    using Changing = HandleTo<T>;
    library.Method("Count", [](Reading self) { return self->Count(); });
    library.Method("get_opIndex", [](Reading self, Item key) { return self->Get(key); });
    library.Method("Key", [](Reading self, int index) { return self->Key(index); });
    library.Method("At", [](Reading self, int index) { return self->At(index); });
    library.Method("set_opIndex", [](Changing self, Item key, Item value) { self->Set(key, value); });
    library.Method("Remove", [](Changing self, Item key) { return self->Remove(key); });
    library.Method("Clear", [](Changing self) { self->Assign({}); });
}

void RegisterMap(Library& library) {
    RegisterCopying<Map>(library);
    RegisterKeyed<Map>(library);
    library.Method("Has", [](HandleTo<const Map> self, Item key) { return self->Has(key); });
    library.Method("Keys", [](HandleTo<const Map> self) { return Column(*self, &Container::Key); });
}

void RegisterDictionaryMaking(Machine& machine, const std::string& name, const Dictionary::Class& type) {
    const auto make = [type](Object*, std::span<const Value> arguments) {
        const auto made = MakeRef<Dictionary>(type);
        if (!arguments.empty()) made->Assign(arguments[0].If<Object>());
        return Value(made);
    };
    machine.BindFactory(name, name + "@ f()", make);
    machine.BindFactory(name, name + "@ f(int capacity) explicit", make);
    machine.BindFactory(name, name + "@ f(const ::Map@) explicit", make);
    // By that one it also passes by value. One of its own for that would leave ILDictionary(null) the choice.
    asSTypeBehaviour& made = static_cast<asCObjectType*>(machine.Engine().GetTypeInfoByDecl(name.c_str()))->beh;
    made.copyfactory = made.factories[made.factories.GetLength() - 1];
    machine.BindMethod(name, "void opAssign(const ::Map@)", [](Object* self, std::span<const Value> arguments) {
        AssignWhole(*self, arguments[0]);
        return Value();
    });
}

void RegisterDictionary(Library& library) {
    using Reading = HandleTo<const Dictionary>;
    using Changing = HandleTo<Dictionary>;
    RegisterKeyed<Dictionary>(library);
    library.Method("Add", [](Changing self, Item key, Item value) { self->Add(key, value); });
    library.Method("ContainsKey", [](Reading self, Item key) { return self->Has(key); });
    library.Method("TryGetValue", [](Reading self, Item key, AnyOut out) {
        const bool found = self->Has(key);
        found ? out.Write(self->Get(key)) : out.Reset();
        return found;
    });
    library.Method("KeyList", [](Reading self) { return Column(*self, &Container::Key); });
    library.Method("ToList", [](Reading self) { return Column(*self, &Container::At); });
    library.Method("get_defaultValue", [](Reading self) { return self->Absent(); });
    library.Method("set_defaultValue", [](Changing self, Item value) {
        auto* own = dynamic_cast<Dictionary*>(self.object);
        if (!own) throw ValueError("a native dictionary keeps its default");
        own->defaultValue = Settled(value);
    });
}

bool IsOrShowsMap(const Value& value) {
    const View* view = value.If<View>();
    return view ? view->shape.kind == ShapeKind::Map : value.If<Map>() != nullptr;
}

}  // namespace

void RegisterContainerTypes(Machine& machine, const Offer& offer) {
    machine.Values().AddNative({"::List", nullptr, ListReader::IsList, &typeid(List)});
    machine.Values().AddNative({"::Map", nullptr, IsOrShowsMap, &typeid(Map)});
    RegisterCasts(machine, "::List", {"::Object"});
    RegisterCasts(machine, "::Map", {"::Object"});
    if (!offer.dictionary.shape) return;

    const auto isDictionary = [](const Value& value) {
        return value.If<View>() && IsDictionary(value.If<View>()->shape);
    };
    machine.Values().AddNative({offer.dictionaryName, nullptr, isDictionary, &typeid(Dictionary)});
    RegisterCasts(machine, offer.dictionaryName, {"::Object", "::Map"});
}

void RegisterContainers(Machine& machine, Library& library, const Offer& offer) {
    asIScriptEngine& engine = machine.Engine();
    machine.Check(engine.RegisterObjectBehaviour("List", asBEHAVE_LIST_FACTORY, "List@ f(int&in) {repeat Value}",
                                                 asFUNCTION(MakeListed), asCALL_GENERIC));
    machine.Check(engine.RegisterObjectBehaviour("Map", asBEHAVE_LIST_FACTORY, "Map@ f(int&in) {repeat {Value, Value}}",
                                                 asFUNCTION(MakeMapped), asCALL_GENERIC));
    // It passes only where a list is read.
    machine.Check(engine.RegisterObjectMethod("array<T>", "const List@ opImplCast() const", asFUNCTION(ListOfArray),
                                              asCALL_GENERIC));
    // Only for scripts that sort by List::Comparison(this.ByAge).
    machine.Check(engine.RegisterFuncdef("int List::Comparison(const Value&in, const Value&in)"));
    machine.Check(engine.RegisterFuncdef("double List::Difference(const Value&in, const Value&in)"));
    machine.Check(engine.RegisterFuncdef("bool List::Predicate(const Value&in)"));
    RegisterList(library);
    RegisterMap(library);
    if (!offer.dictionary.shape) return;
    RegisterDictionaryMaking(machine, offer.dictionaryName, offer.dictionary);
    RegisterDictionary(library);
}

}  // namespace engine::script
