#include "scripting/ScriptJson.h"

#include "engine/core/json/Json.h"
#include "engine/script/Domain.h"

namespace game {

void Json::Register(engine::Domain& domain) {
    domain.AddType<Json>();
}

Value Json::Parse(std::string_view text) {
    return engine::ValueFromJson(engine::ParseJson(text));
}

std::string Json::Write(const Value& value) {
    return engine::ToJson(value);
}

}  // namespace game
