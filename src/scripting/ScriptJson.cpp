/*
 * Gives scripts JSON in two steps: text becomes an engine JSON tree, and the tree becomes a Value
 * or an object of the class asked for.
 */
#include "scripting/ScriptJson.h"

#include "engine/core/json/Json.h"
#include "engine/script/Domain.h"
#include "engine/script/ObjectFromJson.h"

namespace game {

void Json::Register(engine::Domain& domain) {
    domain.AddType<Json>();
}

Value Json::Parse(std::string_view text) {
    return engine::ValueFromJson(engine::ParseJson(text));
}

Ref<Object> Json::Parse(const engine::TypeArgument& type, std::string_view text) {
    return engine::ObjectFromJson(type, engine::ParseJson(text));
}

std::string Json::Write(const Value& value) {
    return engine::ToJson(value);
}

}  // namespace game
