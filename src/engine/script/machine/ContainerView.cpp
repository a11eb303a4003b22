#include "engine/script/machine/ContainerView.h"

#include "engine/core/NumberKinds.h"
#include "engine/script/Ordering.h"

#include <fmt/format.h>

namespace engine::script {
namespace {

Map& MapAt(const void* address) {
    return *static_cast<Map*>(const_cast<void*>(address));
}

constexpr ContainerAccess accessToMap{
    .count = [](const void* map) { return MapAt(map).Count(); },
    .step =
        [](void* map, const Value*, size_t position) {
            const auto& [key, element] = MapAt(map).At(position);
            return ContainerAccess::Entry{&key, const_cast<Value*>(&element)};
        },
    .stepsAtOnce = true,
    .find = [](void* map, const Value& key) -> void* { return const_cast<Value*>(MapAt(map).Find(key)); },
    .put = [](void* map, const Value& key, const Value& element) { MapAt(map).Set(key, element); },
    .erase = [](void* map, const Value& key) { MapAt(map).Remove(key); }};

constexpr Shape shapeOfMap{
    .kind = ShapeKind::Map,
    .element = shapeOf<Value>,
    .key = shapeOf<Value>,
    .access = &accessToMap,
    .read = [](const void* map) { return Value(MakeRef<Map>(MapAt(map))); },
    .write = [](void* map, const Value& value) { MapAt(map) = value.IsNone() ? Map() : *value.As<Map*>(); }};

bool IsContainer(const Shape& shape) {
    return shape.kind == ShapeKind::List || shape.kind == ShapeKind::Map;
}

// Each reading of a field makes a new view, so a walk is remembered by the container's address. But not one whose
// keys are objects: those must not be kept for the thread's life.
View::Cursor& CursorFor(View& view, const void* container) {
    const Shape& key = view.shape.key ? *view.shape.key : *view.shape.element;
    if (key.kind != ShapeKind::Plain && key.kind != ShapeKind::Enum) return view.cursor;

    thread_local std::array<View::Cursor, 4> recent;  // the latest first; several, for nested walks
    const auto found = std::ranges::find(recent.begin(), recent.end() - 1, container, &View::Cursor::container);
    std::rotate(recent.begin(), found, found + 1);
    return recent.front();
}

Value FittedElements(const Shape& shape, const Value& value) {
    const auto fits = [](const Shape* part, const Value& item) {
        return !IsContainer(*part) && (!IsNumber(part->plain) || item.Kind() == part->plain);
    };
    if (const List* list = value.If<List>()) {
        if (std::ranges::all_of(list->items, std::bind_front(fits, shape.element))) return value;
        const auto fitted = MakeRef<List>();
        for (const Value& item : list->items) fitted->items.push_back(Fitted(*shape.element, item));
        return fitted;
    }
    const Map* map = value.If<Map>();
    if (!map || !shape.key) return value;
    bool allFit = true;
    for (const auto& [key, item] : map->Entries()) allFit &= fits(shape.key, key) && fits(shape.element, item);
    if (allFit) return value;
    const auto fitted = MakeRef<Map>();
    for (const auto& [key, item] : map->Entries()) fitted->Set(Fitted(*shape.key, key), Fitted(*shape.element, item));
    return fitted;
}

}  // namespace

Value View::ForJson() const {
    return Container(this).Copy();
}

Dictionary::Dictionary(const Class& type)
    : View(
          *type.shape, [storage = type.make()] { return storage.get(); }, Rights::Change),
      _type(type) {}

Ref<Dictionary> Dictionary::From(const Class& type, const Shape& shape, const Map& entries) {
    const auto made = MakeRef<Dictionary>(type);
    made->defaultValue = DefaultOf(*shape.element);
    for (const auto& [key, element] : entries.Entries()) {
        const bool nested = IsDictionary(*shape.element);
        type.shape->access->put(made->locate(), key,
                                nested ? Value(From(type, *shape.element, *element.As<Map*>())) : element);
    }
    return made;
}

void Dictionary::Assign(const Object* source) {
    if (!source) return Container(this).Assign({});
    const auto* view = dynamic_cast<const View*>(source);
    const Container from(source);
    Container(this).Assign(From(_type, view ? view->shape : shapeOfMap, *from.Copy().As<Map*>()));
    defaultValue = from.Absent();
}

Container::Container(const Object* handle) {
    Object* object = const_cast<Object*>(handle);
    if (typeid(*object) == typeid(View) || typeid(*object) == typeid(Dictionary)) {
        _view = static_cast<View*>(object);
        _shape = &_view->shape;
    } else if (typeid(*object) == typeid(Map) || (typeid(*object) != typeid(List) && dynamic_cast<Map*>(object))) {
        _address = static_cast<Map*>(object);
        _shape = &shapeOfMap;
    } else {
        _address = &static_cast<List*>(object)->items;
        _shape = shapeOf<std::vector<Value>>;
    }
    _access = _shape->access;
}

int Container::Count() const {
    return static_cast<int>(_access->count(Address()));
}

ContainerAccess::Entry Container::EntryAt(void* address, int index) const {
    const size_t count = _access->count(address);
    const size_t position = Within(index, count);
    if (_access->stepsAtOnce || !_access->find) return _access->step(address, nullptr, position);

    View::Cursor& cursor = CursorFor(*_view, address);
    ContainerAccess::Entry entry;
    if (cursor.container == address && cursor.count == count && cursor.position <= position && position > 0) {
        entry = _access->step(address, &cursor.key, position - cursor.position);
    }
    if (!entry.key) entry = _access->step(address, nullptr, position);
    cursor = {address, count, position, (_shape->key ? _shape->key : _shape->element)->read(entry.key)};
    return entry;
}

// A record is a copy: it is often kept while the container changes. A container in a container can't be, so it stands
// for whatever lies at its key or position.
Value Container::Element(void* element, const Value& keyOrPosition) const {
    const Shape& shape = *_shape->element;
    if (!_view) return shape.read(element);
    const bool inPlace = shape.kind == ShapeKind::Record ? _view->rights == Rights::ReadForever : IsUsedInPlace(shape);
    if (!inPlace || (_access->find && !_shape->key)) return ShownAsCopy(shape, element);

    const auto locate = [outer = Ref(_view), keyOrPosition] {
        const Container container(outer.Get());
        void* address = container.Address();
        if (!outer->shape.key) return container.EntryAt(address, keyOrPosition.As<int32_t>()).element;
        if (void* found = container._access->find(address, keyOrPosition)) return found;
        throw std::out_of_range(fmt::format("the entry {} is gone", keyOrPosition.ToText()));
    };
    return ShownInPlace(shape, locate, _view->rights);
}

Value Container::Key(int position) const {
    return ShownAsCopy(*_shape->key, EntryAt(Address(), position).key);
}

Value Container::At(int position) const {
    const auto [key, element] = EntryAt(Address(), position);
    return Element(element, _view && _shape->key ? _shape->key->read(key) : position);
}

void Container::RequireWritable() const {
    if (_view && (_view->rights != Rights::Change || !_shape->write)) {
        throw ValueError("this container can only be read");
    }
}

// What is taken out of a container ends only when that is whole again: its destructor may come back to it.
void Container::Replace(void* element, const Value& value) {
    const Value replaced = _shape->element->read(element);
    _shape->element->write(element, value);
}

void Container::SetAt(int position, const Value& element) {
    RequireWritable();
    if (_access->find) throw ValueError("a set has no place to write to");
    const Value fitted = Fitted(*_shape->element, element);
    Replace(EntryAt(Address(), position).element, fitted);
}

void Container::Insert(int position, const Value& element) {
    RequireWritable();
    if (!_access->put) throw ValueError("this list has a fixed length");
    const Value fitted = Fitted(*_shape->element, element);
    void* address = Address();
    Within(position, _access->count(address) + 1);
    _access->put(address, _access->find ? fitted : position, fitted);
}

void Container::RemoveAt(int position) {
    RequireWritable();
    if (!_access->erase) throw ValueError("this list has a fixed length");
    void* address = Address();
    const Value removed = _shape->element->read(EntryAt(address, position).element);
    _access->erase(address, _access->find ? removed : position);
}

void Container::Add(const Value& element) {
    Insert(Count(), element);
}

int Container::IndexOf(const Value& element) const {
    const Value wanted = Fitted(*_shape->element, element);
    const bool mayDifferInKind = _shape->element->kind == ShapeKind::Any && IsNumber(wanted.Kind());
    void* address = Address();
    for (int i = 0, count = static_cast<int>(_access->count(address)); i < count; ++i) {
        const Value item = _shape->element->read(EntryAt(address, i).element);
        if (mayDifferInKind ? AreEqual(item, wanted) : item == wanted) return i;
    }
    return -1;
}

bool Container::Contains(const Value& element) const {
    return _access->find ? Has(element) : IndexOf(element) >= 0;
}

bool Container::RemoveElement(const Value& element) {
    if (_access->find) return Remove(element);
    RequireWritable();
    const int index = IndexOf(element);
    if (index >= 0) RemoveAt(index);
    return index >= 0;
}

// Among Values 5.0 becomes the key 5: so whole numbers, which are asked for all the time, needn't look for fractions.
Value Container::KeyFor(void* address, const Value& key) const {
    const Shape& shape = _shape->key ? *_shape->key : *_shape->element;
    const ValueKind given = key.Kind();
    if (shape.kind != ShapeKind::Any || !IsNumber(given)) return Fitted(shape, key);
    if (_access->find(address, key)) return key;

    const bool isWhole = given < ValueKind::Float;
    Value fresh = key;
    for (const ValueKind kind : {ValueKind::Double, ValueKind::Float, ValueKind::Int64, ValueKind::Int32}) {
        if (kind == given || (isWhole && kind >= ValueKind::Float)) continue;
        const Value twin = NumberAs(kind, key);
        if (twin.Kind() != kind) continue;
        if (_access->find(address, twin)) return twin;
        if (!isWhole && kind < ValueKind::Float) fresh = twin;
    }
    return fresh;
}

bool Container::Has(const Value& key) const {
    void* address = Address();
    return _access->find(address, KeyFor(address, key)) != nullptr;
}

Value Container::Get(const Value& key) const {
    void* address = Address();
    const Value fitted = KeyFor(address, key);
    void* element = _access->find(address, fitted);
    return element ? Element(element, fitted) : Absent();
}

Value Container::Absent() const {
    if (const auto* own = dynamic_cast<const Dictionary*>(_view)) return own->defaultValue;
    return IsDictionary(*_shape) ? DefaultOf(*_shape->element) : Value();
}

void Container::Set(const Value& key, const Value& element) {
    RequireWritable();
    const Value fitted = Fitted(*_shape->element, element);
    void* address = Address();
    const Value fittedKey = KeyFor(address, key);
    if (void* stored = _access->find(address, fittedKey)) return Replace(stored, fitted);
    _access->put(address, KeyToKeep(fittedKey), fitted);
}

void Container::Add(const Value& key, const Value& element) {
    RequireWritable();
    const Value fitted = Fitted(*_shape->element, element);
    void* address = Address();
    _access->add(address, KeyToKeep(KeyFor(address, key)), fitted);
}

bool Container::Remove(const Value& key) {
    RequireWritable();
    void* address = Address();
    const Value fitted = KeyFor(address, key);
    const void* element = _access->find(address, fitted);
    if (!element) return false;
    const Value removed = _shape->element->read(element);
    _access->erase(address, fitted);
    return true;
}

Value Container::Copy() const {
    return _shape->read(Address());
}

void Container::Assign(const Value& contents) {
    RequireWritable();
    const Value fitted = Fitted(*_shape, contents);
    const Value replaced = Copy();
    _shape->write(Address(), fitted);
}

void AssignWhole(Object& handle, const Value& contents) {
    auto* own = dynamic_cast<Dictionary*>(&handle);
    own ? own->Assign(contents.If<Object>()) : Container(&handle).Assign(contents);
}

size_t Within(int index, size_t count) {
    if (index < 0 || static_cast<size_t>(index) >= count) {
        throw std::out_of_range(fmt::format("index {} is out of range", index));
    }
    return index;
}

bool IsDictionary(const Shape& shape) {
    return shape.access && shape.access->add;
}

bool IsUsedInPlace(const Shape& shape) {
    if (shape.kind == ShapeKind::Optional) return shape.held && shape.element->access;
    if (shape.kind != ShapeKind::Record) return shape.access != nullptr;
    return std::ranges::any_of(shape.record().Fields(),
                               [](const FieldInfo& field) { return !field.isStatic && IsUsedInPlace(*field.shape); });
}

Value ShownInPlace(const Shape& shape, Locator locate, Rights rights) {
    if (shape.kind == ShapeKind::Optional) {
        if (!shape.held(locate())) return {};
        const auto locateElement = [&shape, locate = std::move(locate)] {
            if (void* element = shape.held(locate())) return element;
            throw std::out_of_range("the container is gone");
        };
        return ShownInPlace(*shape.element, locateElement,
                            shape.constant && rights == Rights::Change ? Rights::Read : rights);
    }
    if (shape.kind != ShapeKind::Record) return MakeRef<View>(shape, std::move(locate), rights);
    const auto box = MakeRef<RecordBox>(shape.record(), std::move(locate));
    box->readOnly = rights != Rights::Change;
    return box;
}

Value ShownAsCopy(const Shape& shape, const void* variable) {
    Value copy = shape.read(variable);
    const Shape& held = shape.kind == ShapeKind::Optional ? *shape.element : shape;
    if (copy.IsNone()) return copy;
    if (held.kind == ShapeKind::Record) copy.If<RecordBox>()->readOnly = true;
    if (!IsContainer(held)) return copy;

    if (const Ref<Map> map = copy.If<Map>())
        return MakeRef<View>(
            shapeOfMap, [map] { return map.Get(); }, Rights::Read);
    const auto items = [list = copy.As<Ref<List>>()] { return &list->items; };
    return MakeRef<View>(*shapeOf<std::vector<Value>>, items, Rights::Read);
}

Value Settled(const Value& value) {
    if (value.Kind() != ValueKind::Object) return value;
    const Object& object = *value.If<Object>();
    if (typeid(object) == typeid(View)) return Container(&object).Copy();
    if (typeid(object) != typeid(RecordBox)) return value;
    const auto& box = static_cast<const RecordBox&>(object);
    return box.Owns() ? value : MakeRef<RecordBox>(box);
}

Value KeyToKeep(const Value& key) {
    const auto* record = key.If<RecordBox>();
    if (!record || !record->Type().Own().copyRecord || (record->Owns() && record->readOnly)) return key;
    const auto kept = MakeRef<RecordBox>(*record);
    kept->readOnly = true;
    return kept;
}

Value Fitted(const Shape& shape, const Value& value) {
    switch (shape.kind) {
        case ShapeKind::Any: return Settled(value);
        case ShapeKind::Plain:
        case ShapeKind::Enum: return NumberAs(shape.plain, value);
        case ShapeKind::Optional: return Fitted(*shape.element, value);
        case ShapeKind::List:
        case ShapeKind::Map: {
            const bool standsForOne =
                value.Kind() == ValueKind::Object && (value.If<View>() || value.If<List>() || value.If<Map>());
            return FittedElements(shape, standsForOne ? Container(value.If<Object>()).Copy() : value);
        }
        case ShapeKind::Object: {
            const View* view = *shape.type == typeid(List) || *shape.type == typeid(Map) ? value.If<View>() : nullptr;
            if (view && shape.isInstance(value)) return value;  // a ListReader
            if (view && !shape.constant) throw ValueError("native code would share this container: hand it a copy");
            return view ? Container(view).Copy() : value;
        }
        default: return value;
    }
}

Value DefaultOf(const Shape& shape) {
    if (shape.kind == ShapeKind::Record && shape.record().Own().makeRecord) return shape.record().Make();
    static const Value defaults[] = {Value(), false,     0,         int64_t(), 0.0f,         0.0,     "",
                                     Bytes(), Vector2(), Vector3(), Vector4(), Quaternion(), Colour()};
    return defaults[static_cast<size_t>(shape.plain)];
}

}  // namespace engine::script
