#include "engine/core/json/Json.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>

namespace engine {
namespace {

namespace json = boost::json;

class Reader {
public:
    explicit Reader(const JsonRules& rules) : _rules(rules) {}

    // Runs the reading, and puts the way to the member in front of whatever goes wrong.
    template <class Reading>
    auto Run(Reading reading) {
        try {
            return reading();
        } catch (const std::exception& error) {
            throw JsonError(_way.empty() ? error.what() : fmt::format("{}: {}", _way, error.what()));
        }
    }

    // All is read before anything is written, so that an error changes nothing.
    void Fill(const json::value& from, const TypeInfo& type, void* record) {
        const auto members = Members(from, type);
        std::vector<std::pair<const FieldInfo*, Value>> values;
        values.reserve(members.size());
        const size_t way = _way.size();
        for (const auto& [field, member] : members) {
            _way.append(way ? "." : "").append(field->name);
            const Shape& shape = *field->shape;
            if (shape.kind == ShapeKind::Record && !member->is_null()) {
                values.emplace_back(field, Filled(*member, type.Get(record, *field)));
            } else if (!member->is_null() || shape.Accepts({}) || shape.plain == ValueKind::Text) {
                values.emplace_back(field, Read(*member, shape));
            }
            _way.resize(way);
        }
        Write(values, type, record);
    }

    Value Read(const json::value& from, const Shape& shape) {
        if (from.is_null() && shape.Accepts({})) return {};
        switch (shape.kind) {
            case ShapeKind::Any: return ReadAny(from);
            case ShapeKind::Plain: return ReadPlain(from, shape);
            case ShapeKind::Enum: return from.is_string() ? ReadName(from.get_string(), shape) : ReadWhole(from, shape);
            case ShapeKind::Record: return Filled(from, shape.record().Make());
            case ShapeKind::Object: return ReadObject(from, shape);
            case ShapeKind::Optional: return Read(from, *shape.element);
            case ShapeKind::List: return ReadList(from, *shape.element);
            case ShapeKind::Map: return ReadMap(from, *shape.key, *shape.element);
            default: throw JsonError("this can't be given in JSON");
        }
    }

private:
    [[noreturn]] static void ThrowIsNot(const json::value& given, std::string_view wanted) {
        const std::string_view kind = given.is_number() ? "number" : std::string_view(to_string(given.kind()));
        throw JsonError(fmt::format("{} expected, {} found", wanted, kind));
    }

    // Only a list of the wrong length for an array or pair is found as late as this.
    static void Write(std::span<std::pair<const FieldInfo*, Value>> values, const TypeInfo& type, void* record) {
        std::vector<std::pair<const FieldInfo*, Value>> before;
        try {
            for (const auto& [field, value] : values) {
                if (field->shape->kind != ShapeKind::List) continue;
                Value old = type.Get(record, *field);
                type.Set(record, *field, value);
                before.emplace_back(field, std::move(old));
            }
        } catch (const ValueError&) {
            for (const auto& [field, old] : before) type.Set(record, *field, old);
            throw;
        }
        for (const auto& [field, value] : values) {
            if (field->shape->kind != ShapeKind::List) type.Set(record, *field, value);
        }
    }

    std::vector<std::pair<const FieldInfo*, const json::value*>> Members(const json::value& from,
                                                                         const TypeInfo& type) const {
        std::vector<std::pair<const FieldInfo*, const json::value*>> members;
        if (const json::array* array = from.if_array()) {
            for (const FieldInfo& field : type.Fields()) {
                if (IsFilled(field)) members.emplace_back(&field, nullptr);
            }
            // A row that begins with a name may leave its last fields out. Among bare numbers that would be a slip.
            const bool named = !array->empty() && array->front().is_string();
            if (named && array->size() < members.size()) members.resize(array->size());
            if (members.size() != array->size()) detail::ThrowWrongCount(array->size(), members.size());
            for (size_t i = 0; i < members.size(); ++i) members[i].second = &(*array)[i];
            return members;
        }
        if (!from.is_object()) ThrowIsNot(from, "object");
        members.reserve(from.get_object().size());
        for (const auto& member : from.get_object()) {
            const std::string_view name = member.key();
            if (name == "type" && NamesClass(member.value(), type)) continue;
            const FieldInfo* field = type.FindField(name);
            if (field && IsFilled(*field)) {
                members.emplace_back(field, &member.value());
            } else if (_rules.strict && name != "type") {
                throw JsonError(fmt::format("{} has no member \"{}\"", type.Name(), name));
            }
        }
        return members;
    }

    bool IsFilled(const FieldInfo& field) const {
        return !field.isStatic && field.Writable() && (field.isPublic || !_rules.publicOnly);
    }

    static bool NamesClass(const json::value& name, const TypeInfo& type) {
        return name.is_string() && std::string_view(name.get_string()) == type.Name();
    }

    Value Filled(const json::value& from, const Value& instance) {
        const TypeInfo& type = *TypeOf(instance);
        Fill(from, type, type.AddressOf(instance));
        return instance;
    }

    Value ReadAny(const json::value& from) {
        switch (from.kind()) {
            case json::kind::bool_: return from.get_bool();
            case json::kind::int64:
                return std::in_range<int32_t>(from.get_int64()) ? ReadWhole(from, *shapeOf<int32_t>) : from.get_int64();
            case json::kind::string: return std::string_view(from.get_string());
            case json::kind::array: return ReadList(from, *shapeOf<Value>);
            case json::kind::object: return ReadMap(from, *shapeOf<std::string>, *shapeOf<Value>);
            default: return from.to_number<double>();
        }
    }

    Value ReadPlain(const json::value& from, const Shape& shape) {
        switch (shape.plain) {
            case ValueKind::Bool:
                if (!from.is_bool()) ThrowIsNot(from, "bool");
                return from.get_bool();
            case ValueKind::Int32:
            case ValueKind::Int64: return ReadWhole(from, shape);
            case ValueKind::Float: return ReadReal<float>(from);
            case ValueKind::Double: return ReadReal<double>(from);
            case ValueKind::Text:
                if (from.is_null()) return "";
                if (!from.is_string()) ThrowIsNot(from, "text");
                return std::string_view(from.get_string());
            case ValueKind::Bytes: {
                const auto numbers = FromValue<std::vector<uint8_t>>(ReadList(from, *shapeOf<uint8_t>));
                return ToBytes(std::as_bytes(std::span(numbers)));
            }
            case ValueKind::Vector2: return ReadVector<Vector2>(from);
            case ValueKind::Vector3: return ReadVector<Vector3>(from);
            case ValueKind::Vector4: return ReadVector<Vector4>(from);
            case ValueKind::Quaternion: return ReadVector<Quaternion>(from);
            default: return ReadColour(from);
        }
    }

    static Value ReadWhole(const json::value& from, const Shape& shape) {
        if (from.is_uint64()) throw JsonError(fmt::format("{} is out of range", from.get_uint64()));
        if (!from.is_int64()) ThrowIsNot(from, "integer");
        const int64_t number = from.get_int64();
        if (number < shape.least || number > shape.greatest) detail::ThrowOutOfRange(number);
        return shape.plain == ValueKind::Int32 ? Value(static_cast<int32_t>(number)) : Value(number);
    }

    template <class Real>
    static Real ReadReal(const json::value& from) {
        if (!from.is_number()) ThrowIsNot(from, "number");
        const double number = from.to_number<double>();
        if (!std::isfinite(static_cast<Real>(number))) throw JsonError(fmt::format("{} is out of range", number));
        return static_cast<Real>(number);
    }

    static Value ReadName(std::string_view name, const Shape& shape) {
        const auto found = std::ranges::find(shape.enumerators, name, &Enumerator::name);
        if (found == shape.enumerators.end())
            throw JsonError(fmt::format("{} has no \"{}\"", NameOf(*shape.type), name));
        return static_cast<int32_t>(found->value);
    }

    template <class Vector>
    Vector ReadVector(const json::value& from) {
        Vector vector{};
        Fill(from, TypeOf<Vector>(), &vector);
        return vector;
    }

    Colour ReadColour(const json::value& from) {
        if (const json::array* parts = from.if_array(); parts && parts->size() == 3) {
            const Vector3 opaque = ReadVector<Vector3>(from);
            return {opaque.x, opaque.y, opaque.z, 1};
        }
        if (!from.is_string()) return ReadVector<Colour>(from);

        const std::string_view text = from.get_string();
        const std::optional<Colour> colour = ParseColour(text);
        if (!colour) throw JsonError(fmt::format("\"{}\" is no colour", text));
        return *colour;
    }

    Value ReadObject(const json::value& from, const Shape& shape) {
        const bool named = from.is_string() && _rules.resolve;
        const Value object = named ? _rules.resolve(from.get_string(), shape) : MakeObject(from, shape);
        if (!shape.Accepts(object)) object.ThrowIsNot(*shape.type);
        return object;
    }

    Value MakeObject(const json::value& from, const Shape& shape) {
        if (!shape.owning) ThrowIsNot(from, "path");
        if (*shape.type == typeid(List) || *shape.type == typeid(Map)) return ReadAny(from);
        if (!from.is_object()) ThrowIsNot(from, "object");

        const TypeInfo* declared = Types::Find(*shape.type);
        if (!declared) throw JsonError(fmt::format("the type {} is not listed", NameOf(*shape.type)));
        const json::value* name = from.get_object().if_contains("type");
        if (!name || !name->is_string()) return Filled(from, declared->Make());

        const TypeInfo* named = Types::Find(name->get_string());
        if (named && named->Is(*declared)) return Filled(from, named->Make());
        if (declared->FindField("type")) return Filled(from, declared->Make());
        throw JsonError(fmt::format("\"{}\" is no kind of {}", name->get_string().c_str(), declared->Name()));
    }

    Value ReadList(const json::value& from, const Shape& element) {
        if (!from.is_array()) ThrowIsNot(from, "array");
        const auto list = MakeRef<List>();
        const size_t way = _way.size();
        for (const json::value& item : from.get_array()) {
            _way += fmt::format("[{}]", list->items.size());
            list->items.push_back(Read(item, element));
            _way.resize(way);
        }
        return list;
    }

    Value ReadMap(const json::value& from, const Shape& key, const Shape& element) {
        if (!from.is_object()) ThrowIsNot(from, "object");
        const auto map = MakeRef<Map>();
        const size_t way = _way.size();
        for (const auto& member : from.get_object()) {
            const std::string_view name = member.key();
            _way += fmt::format("[\"{}\"]", name);
            map->Set(ReadKey(name, key), Read(member.value(), element));
            _way.resize(way);
        }
        return map;
    }

    Value ReadKey(std::string_view name, const Shape& key) {
        int64_t number = 0;
        const auto [end, error] = std::from_chars(name.begin(), name.end(), number);
        const bool isNumber = key.least < key.greatest && error == std::errc() && end == name.end();
        return Read(isNumber ? json::value(number) : json::value(name), key);
    }

    const JsonRules& _rules;
    std::string _way;  // to what is being read; an exception leaves it standing
};

}  // namespace

void FromJson(const json::value& json, const TypeInfo& type, void* record, const JsonRules& rules) {
    Reader reader(rules);
    reader.Run([&] { reader.Fill(json, type, record); });
}

Value ValueFromJson(const json::value& json, const Shape& shape, const JsonRules& rules) {
    Reader reader(rules);
    return reader.Run([&] { return reader.Read(json, shape); });
}

Value ValueFromJson(const json::value& json) {
    return ValueFromJson(json, *shapeOf<Value>);
}

}  // namespace engine
