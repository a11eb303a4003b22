#include "engine/core/json/Json.h"
#include "engine/core/json/JsonSource.h"
#include "engine/text/Text.h"

#include <fmt/format.h>
#include <boost/json/serialize.hpp>

#include <cmath>

namespace engine {
namespace {

class Writer {
public:
    explicit Writer(bool indent) : _indent(indent) {}

    std::string text;

    void Write(const Value& value) {
        switch (value.Kind()) {
            case ValueKind::None:
            case ValueKind::Callback: text += "null"; break;
            case ValueKind::Bool: text += value.As<bool>() ? "true" : "false"; break;
            case ValueKind::Int32:
            case ValueKind::Int64: text += value.ToText(); break;
            case ValueKind::Float: WriteReal(value.As<float>()); break;
            case ValueKind::Double: WriteReal(value.As<double>()); break;
            case ValueKind::Text: WriteText(value.As<std::string_view>()); break;
            case ValueKind::Bytes: WriteList(*value.If<Bytes>()); break;
            case ValueKind::Vector2: WriteFields(TypeOf<Vector2>(), value.If<Vector2>()); break;
            case ValueKind::Vector3: WriteFields(TypeOf<Vector3>(), value.If<Vector3>()); break;
            case ValueKind::Vector4: WriteFields(TypeOf<Vector4>(), value.If<Vector4>()); break;
            case ValueKind::Quaternion: WriteFields(TypeOf<Quaternion>(), value.If<Quaternion>()); break;
            case ValueKind::Colour: WriteFields(TypeOf<Colour>(), value.If<Colour>()); break;
            case ValueKind::List: WriteList(value.If<List>()->items); break;
            case ValueKind::Map: WriteMap(*value.If<Map>()); break;
            case ValueKind::Object:
            case ValueKind::Row: WriteInstance(value); break;
        }
    }

    void WriteFields(const TypeInfo& type, const void* record) {
        Open('{');
        for (const FieldInfo& field : type.Fields()) {
            const ShapeKind kind = field.shape->kind;
            if (!field.isPublic || field.isStatic || kind == ShapeKind::Callback || kind == ShapeKind::Event) continue;
            WriteMember(field.name, type.Get(record, field));
        }
        Close('}');
    }

private:
    static constexpr int deepest = 128;

    // With a point, so that it is read back as the same kind.
    template <class Real>
    void WriteReal(Real number) {
        if (!std::isfinite(number)) throw JsonError(fmt::format("JSON has no {}", number));
        const std::string digits = fmt::to_string(number);
        text += digits;
        if (digits.find_first_of(".e") == digits.npos) text += ".0";
    }

    // One byte that is no UTF-8, as of a letter that was cut, would make the whole unreadable.
    void WriteText(std::string_view plain) { text += boost::json::serialize(ToValidUtf8(plain)); }

    void WriteInstance(const Value& value) {
        if (const List* list = value.If<List>()) return WriteList(list->items);
        if (const Map* map = value.If<Map>()) return WriteMap(*map);
        if (const auto* source = dynamic_cast<const JsonSource*>(value.If<Object>())) return Write(source->ForJson());

        const TypeInfo* type = TypeOf(value);
        if (!type) throw JsonError(fmt::format("the type {} is not listed", value.TypeName()));
        if (type->Fields().empty()) {
            throw JsonError(fmt::format("JSON can't hold this {}: make a Map or a List of it", type->Name()));
        }
        WriteFields(*type, type->AddressOf(value));
    }

    template <class Item>
    void WriteList(const std::vector<Item>& items) {
        Open('[');
        for (const Item& item : items) {
            Next();
            Write(item);
        }
        Close(']');
    }

    void WriteMap(const Map& map) {
        Open('{');
        for (const auto& [key, value] : map.Entries()) {
            if (key.If<Object>()) throw JsonError(fmt::format("JSON can't hold a {} as a key", key.TypeName()));
            WriteMember(key.ToText(), value);
        }
        Close('}');
    }

    void WriteMember(std::string_view name, const Value& value) {
        Next();
        WriteText(name);
        text += _indent ? ": " : ":";
        Write(value);
    }

    void Open(char bracket) {
        if (++_depth > deepest) throw JsonError("the value is nested too deeply, or contains itself");
        text += bracket;
        _empty = true;
    }
    void Next() {
        if (!std::exchange(_empty, false)) text += ',';
        BreakLine();
    }
    void Close(char bracket) {
        --_depth;
        if (!std::exchange(_empty, false)) BreakLine();
        text += bracket;
    }
    void BreakLine() {
        if (_indent) text.append("\n").append(4 * _depth, ' ');
    }

    const bool _indent;
    int _depth = 0;
    bool _empty = false;  // the innermost list or object, so far
};

}  // namespace

std::string ToJson(const Value& value, bool indent) {
    Writer writer(indent);
    writer.Write(value);
    return std::move(writer.text);
}

std::string ToJson(const TypeInfo& type, const void* record, bool indent) {
    Writer writer(indent);
    writer.WriteFields(type, record);
    return std::move(writer.text);
}

}  // namespace engine
