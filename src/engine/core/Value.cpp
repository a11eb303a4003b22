#include "engine/core/Value.h"

#include "engine/core/Callee.h"
#include "engine/core/EngineObject.h"
#include "engine/core/NumberKinds.h"
#include "engine/core/types/TypeInfo.h"

#include <fmt/format.h>

#include <array>
#include <bit>

namespace engine {
namespace {

const Callee* CalleeOf(const Value& value) {
    return value.Kind() == ValueKind::Callback ? Callee::Of(*value.If<Callback>()) : nullptr;
}

// Records are copied on their way through Values, so what they hold tells whether two are equal.
const RecordBox* BoxOf(const Ref<Object>& object) {
    return &typeid(*object) == &typeid(RecordBox) ? static_cast<const RecordBox*>(object.Get()) : nullptr;
}

// The record's own text, else its fields, as of a vector: (3, 4). What lies behind them is left out.
std::string TextOf(const TypeInfo& type, void* record) {
    for (const std::string_view own : {"ToText", "ToString"}) {
        if (type.HasMethod(own, 0)) return type.Call(record, own, {}).ToText();
    }
    std::string fields;
    for (const FieldInfo& field : type.Fields()) {
        const ShapeKind kind = field.shape->kind;
        const bool isTold = kind == ShapeKind::Plain || kind == ShapeKind::Enum || kind == ShapeKind::Record;
        if (!isTold || field.isStatic || !field.isPublic) continue;
        fields.append(fields.empty() ? "(" : ", ").append(type.Get(record, field).ToText());
    }
    return fields.empty() ? std::string(type.Name()) : fields + ")";
}

// Vectors are equal within a tolerance, so what counts is in which cell they lie. Cells are much wider, and no number
// of up to four decimals, 1024th or colour channel comes near their borders.
template <class Vector>
size_t HashOfCell(const Vector& vector) {
    size_t hash = 0;
    for (const float part : std::bit_cast<std::array<float, sizeof(Vector) / sizeof(float)>>(vector)) {
        hash = hash * 31 + std::hash<float>()(std::floor(part * 16 + 0.3004f));
    }
    return hash;
}

}  // namespace

std::string_view KindName(ValueKind kind) {
    static constexpr std::string_view names[] = {"none",   "bool",  "int32",   "int64",   "float",   "double",
                                                 "text",   "bytes", "Vector2", "Vector3", "Vector4", "Quaternion",
                                                 "Colour", "List",  "Map",     "object",  "row",     "callback"};
    return names[static_cast<int>(kind)];
}

const void* RowPointer::Cast(const std::type_info& to) const {
    if (*type == to) return address;
    const TypeInfo* actual = Types::Find(*type);
    const TypeInfo* base = Types::Find(to);
    return actual && base ? actual->Cast(const_cast<void*>(address), *base) : nullptr;
}

// clang-format off
Value::Value() = default;
Value::Value(std::nullptr_t) {}
Value::Value(int32_t number) : _data(number) {}
Value::Value(int64_t number) : _data(number) {}
Value::Value(float number) : _data(number) {}
Value::Value(double number) : _data(number) {}
Value::Value(std::string text) : _data(std::move(text)) {}
Value::Value(std::string_view text) : _data(std::string(text)) {}
Value::Value(const char* text) { if (text) _data = std::string(text); }
Value::Value(Bytes bytes) : _data(std::move(bytes)) {}
Value::Value(Vector2 vector) : _data(vector) {}
Value::Value(Vector3 vector) : _data(vector) {}
Value::Value(Vector4 vector) : _data(vector) {}
Value::Value(Quaternion rotation) : _data(rotation) {}
Value::Value(Colour colour) : _data(colour) {}
Value::Value(Callback callback) { if (callback) _data = std::make_shared<const Callback>(std::move(callback)); }
Value::Value(RowPointer row) { if (row.address) _data = row; }
Value::Value(const Value& other) = default;
Value::Value(Value&& other) noexcept : _data(std::exchange(other._data, std::monostate())) {}
Value::~Value() = default;
// clang-format on

// The old content goes last: it may own the new one, or this value.
Value& Value::operator=(Value other) noexcept {
    _data.swap(other._data);
    return *this;
}

Value Value::Hold(const Object* constant) {
    Object* object = const_cast<Object*>(constant);
    Value value;
    if (!object) return value;

    if (typeid(*object) == typeid(List)) {
        value._data = Ref(static_cast<List*>(object));
    } else if (typeid(*object) == typeid(Map)) {
        value._data = Ref(static_cast<Map*>(object));
    } else {
        value._data = Ref(object);
    }
    return value;
}

ValueKind Value::Kind() const {
    const auto* object = std::get_if<Ref<Object>>(&_data);
    return object && (*object)->Expired() ? ValueKind::None : static_cast<ValueKind>(_data.index());
}

const void* Value::Plain(ValueKind kind) const {
    if (_data.index() != static_cast<size_t>(kind)) return nullptr;
    if (kind == ValueKind::Callback) return std::get<SharedCallback>(_data).get();
    return std::visit([](const auto& held) -> const void* { return &held; }, _data);
}

Object* Value::HeldObject() const {
    switch (Kind()) {
        case ValueKind::List: return std::get<Ref<List>>(_data).Get();
        case ValueKind::Map: return std::get<Ref<Map>>(_data).Get();
        case ValueKind::Object: return std::get<Ref<Object>>(_data).Get();
        default: return nullptr;
    }
}

std::string Value::TypeName() const {
    switch (Kind()) {
        case ValueKind::Object: return std::string(TypeOf(*HeldObject()).Name());
        case ValueKind::Row: return NameOf(*If<RowPointer>()->type);
        default: return std::string(KindName(Kind()));
    }
}

void Value::ThrowIsNot(const std::type_info& wanted) const {
    static const std::pair<const std::type_info&, ValueKind> kinds[] = {{typeid(int32_t), ValueKind::Int32},
                                                                        {typeid(int64_t), ValueKind::Int64},
                                                                        {typeid(std::string), ValueKind::Text},
                                                                        {typeid(Bytes), ValueKind::Bytes},
                                                                        {typeid(Callback), ValueKind::Callback}};
    std::string name = NameOf(wanted);
    for (const auto& [type, kind] : kinds) {
        if (type == wanted) name = KindName(kind);
    }
    throw ValueError(fmt::format("the value is {}, not {}", TypeName(), name));
}

template <class T>
T Value::Number(std::string_view name) const {
    return std::visit(
        [&]<class Held>(const Held& held) -> T {
            if constexpr (std::is_arithmetic_v<Held> && !std::same_as<Held, bool>) {
                if (CanHold<T>(held)) return static_cast<T>(held);
                throw ValueError(fmt::format("{} is {}, which {} can't hold", name, held, KindName(plainKind<T>)));
            }
            throw ValueError(fmt::format("{} is {}, not a number", name, TypeName()));
        },
        _data);
}

template int32_t Value::Number(std::string_view) const;
template int64_t Value::Number(std::string_view) const;
template float Value::Number(std::string_view) const;
template double Value::Number(std::string_view) const;

std::string Value::ToText() const {
    const auto four = [](const auto& vector) {
        const auto [a, b, c, d] = vector;
        return fmt::format("({}, {}, {}, {})", a, b, c, d);
    };
    switch (Kind()) {
        case ValueKind::None: return "";
        case ValueKind::Bool: return As<bool>() ? "True" : "False";
        case ValueKind::Int32: return fmt::to_string(As<int32_t>());
        case ValueKind::Int64: return fmt::to_string(As<int64_t>());
        case ValueKind::Float: return fmt::to_string(As<float>());
        case ValueKind::Double: return fmt::to_string(As<double>());
        case ValueKind::Text: return As<std::string>();
        case ValueKind::Vector2: return fmt::format("({}, {})", As<Vector2>().x, As<Vector2>().y);
        case ValueKind::Vector3: return fmt::format("({}, {}, {})", As<Vector3>().x, As<Vector3>().y, As<Vector3>().z);
        case ValueKind::Vector4: return four(As<Vector4>());
        case ValueKind::Quaternion: return four(As<Quaternion>());
        case ValueKind::Colour: return four(As<Colour>());
        default: break;
    }
    const TypeInfo* type = TypeOf(*this);
    if (type && !type->IsObject()) return TextOf(*type, type->AddressOf(*this));
    const auto* named = If<EngineObject>();
    return named ? fmt::format("{} ({})", named->name, TypeName()) : TypeName();
}

size_t Value::Hash() const {
    if (const Callee* callee = CalleeOf(*this)) return std::hash<const void*>()(callee->identity.second);
    return std::visit(
        []<class T>(const T& held) -> size_t {
            if constexpr (std::same_as<T, RowPointer>) {
                return std::hash<const void*>()(held.address);
            } else if constexpr (std::same_as<T, Ref<Object>>) {
                const RecordBox* box = BoxOf(held);
                return box ? box->Hash() : std::hash<T>()(held);
            } else if constexpr (std::same_as<T, Bytes>) {
                return std::hash<std::string_view>()(AsText(held));
            } else if constexpr (std::same_as<T, Quaternion>) {
                return 0;  // its tolerance is too wide for cells
            } else if constexpr (std::is_default_constructible_v<std::hash<T>>) {
                return std::hash<T>()(held);
            } else {
                return HashOfCell(held);
            }
        },
        _data);
}

bool Value::operator==(const Value& other) const {
    const Callee* callee = CalleeOf(*this);
    const Callee* otherCallee = callee ? CalleeOf(other) : nullptr;
    if (otherCallee) return callee->identity == otherCallee->identity;
    if (_data == other._data || (IsNone() && other.IsNone())) return true;

    const auto* object = std::get_if<Ref<Object>>(&_data);
    const auto* otherObject = object ? std::get_if<Ref<Object>>(&other._data) : nullptr;
    const RecordBox* box = otherObject ? BoxOf(*object) : nullptr;
    const RecordBox* otherBox = box ? BoxOf(*otherObject) : nullptr;
    return otherBox && *box == *otherBox;
}

Map::Walk::Walk(std::span<const std::optional<Entry>> slots) : _rest(slots) {
    while (!_rest.empty() && !_rest.front()) _rest = _rest.subspan(1);
}

const Value* Map::Find(const Value& key) const {
    const auto place = _places.find(key);
    return place == _places.end() ? nullptr : &_slots[place->second]->second;
}

void Map::Set(Value key, Value value) {
    const auto [place, added] = _places.try_emplace(key, _slots.size());
    if (added) {
        _slots.emplace_back(std::in_place, std::move(key), std::move(value));
    } else {
        _slots[place->second]->second = std::move(value);
    }
}

// What is taken out ends only when the map is whole again: its destructor may come back here.
bool Map::Remove(const Value& key) {
    const auto found = _places.find(key);
    if (found == _places.end()) return false;

    const size_t gap = found->second;
    const auto removed = std::exchange(_slots[gap], std::nullopt);
    _places.erase(found);
    _entriesBefore -= gap < _lastSlot;
    if (_slots.size() > 2 * Count()) CloseGaps();
    return true;
}

void Map::Clear() {
    const auto removed = std::exchange(_slots, {});
    _places.clear();
    _lastSlot = _entriesBefore = _slotsWalked = 0;
}

// Walking on from the last position keeps a walk that removes linear. Whoever jumps about pays for closing the gaps.
const Map::Entry& Map::At(size_t position) {
    if (_slotsWalked > 2 * _slots.size()) CloseGaps();
    if (_slots.size() == Count()) return *_slots[position];

    for (; _entriesBefore > position; ++_slotsWalked) _entriesBefore -= _slots[--_lastSlot].has_value();
    for (; _entriesBefore < position || !_slots[_lastSlot]; ++_slotsWalked) {
        _entriesBefore += _slots[_lastSlot++].has_value();
    }
    return *_slots[_lastSlot];
}

void Map::CloseGaps() {
    std::vector<size_t> newPlaces;
    for (size_t entries = 0; const auto& slot : _slots) newPlaces.push_back(std::exchange(entries, entries + !!slot));
    for (auto& [key, place] : _places) place = newPlaces[place];
    std::erase(_slots, std::nullopt);
    _lastSlot = _entriesBefore = _slotsWalked = 0;
}

}  // namespace engine
