#include "engine/script/ObjectFromJson.h"

#include "engine/core/json/Json.h"
#include "engine/script/ScriptClass.h"
#include "engine/script/machine/ContainerView.h"
#include "engine/script/machine/Properties.h"

#include <fmt/format.h>

namespace engine {
namespace {

namespace json = boost::json;
using script::Property;
using script::Slot;

// Goes through script objects and arrays. Whatever else a variable holds, the reader of described types reads.
class Filler {
public:
    Ref<Object> Make(const TypeArgument& type, const json::value& from) {
        try {
            return Filled(type.Make(), from);
        } catch (const ScriptError&) {
            throw;  // a constructor's, which tells its place
        } catch (const std::exception& error) {
            throw JsonError(_way.empty() ? error.what() : fmt::format("{}: {}", _way.substr(1), error.what()));
        }
    }

private:
    Ref<Object> Filled(Ref<Object> object, const json::value& from) {
        const TypeInfo& type = TypeOf(*object);
        const bool isMap = dynamic_cast<Map*>(object.Get());
        if (isMap || dynamic_cast<script::Dictionary*>(object.Get()) || dynamic_cast<List*>(object.Get())) {
            // A class of maps may have numbers for keys.
            const MethodInfo* indexer = isMap ? type.FindMethod("get_opIndex", 1) : nullptr;
            const Shape keyed{
                .kind = ShapeKind::Map, .element = shapeOf<Value>, .key = indexer ? indexer->parameters[0] : nullptr};
            script::Container(object.Get()).Assign(indexer ? ValueFromJson(from, keyed) : ValueFromJson(from));
            return object;
        }
        if (!script::Machine::ScriptHalf(object.Get())) {
            if (type.Fields().empty()) throw JsonError(fmt::format("JSON can't hold this {}", type.Name()));
            FromJson(from, type, type.AddressOf(*object), {.publicOnly = true});
            return object;
        }
        if (!from.is_object()) throw JsonError("object expected");
        for (const Property& property : script::PropertiesOf(*object)) {
            const json::value* member = property.isPublic ? from.get_object().if_contains(property.name) : nullptr;
            if (member) Within(fmt::format(".{}", property.name), [&] { Fill(property, *member); });
        }
        return object;
    }

    void Fill(const Property& property, const json::value& from) {
        const Slot& slot = property.slot;
        if (slot.kind == Slot::Kind::Function || (from.is_null() && !slot.isHandle)) return;
        if (HoldsObject(slot) && !slot.isHandle) return void(Filled(property.Get().As<Ref<Object>>(), from));
        property.Set(Read(slot, from));
    }

    Value Read(const Slot& slot, const json::value& from) {
        if (from.is_null() && slot.isHandle) return {};
        if (slot.kind == Slot::Kind::Array) return ReadArray(*slot.element, from);
        if (!HoldsObject(slot)) return ValueFromJson(from, slot.shape);
        return Filled(Made(slot), from);
    }

    static Ref<Object> Made(const Slot& slot) {
        if (slot.kind == Slot::Kind::Script) return TypeArgument(slot.name).Make();
        if (slot.native->info) return slot.native->info->Make();
        return Ref<Object>::Adopt(static_cast<Object*>(slot.type->GetEngine()->CreateScriptObject(slot.type)));
    }

    Ref<List> ReadArray(const Slot& element, const json::value& from) {
        if (!from.is_array()) throw JsonError("array expected");
        const auto list = MakeRef<List>();
        for (const json::value& item : from.get_array()) {
            Within(fmt::format("[{}]", list->items.size()), [&] { list->items.push_back(Read(element, item)); });
        }
        return list;
    }

    // Not what any List or Map fills.
    static bool HoldsObject(const Slot& slot) {
        const bool isDictionary = slot.native && slot.native->id && *slot.native->id == typeid(script::Dictionary);
        return slot.kind == Slot::Kind::Script || isDictionary || (slot.native && slot.native->info);
    }

    template <class Reading>
    void Within(std::string_view part, Reading reading) {
        const size_t length = _way.size();
        _way += part;
        reading();
        _way.resize(length);
    }

    std::string _way;  // to what is being read; an exception leaves it standing
};

}  // namespace

Ref<Object> ObjectFromJson(const TypeArgument& type, const json::value& json) {
    return Filler().Make(type, json);
}

}  // namespace engine
