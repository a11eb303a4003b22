#include "foundation/text/JsonObject.h"

#include "engine/core/json/Json.h"

#include <boost/json/value.hpp>

namespace game {

Ref<engine::Map> ParseJsonObject(std::string_view text) {
    const boost::json::value json = engine::ParseJson(text);
    if (!json.is_object()) throw engine::JsonError("the text is no JSON object");
    return engine::ValueFromJson(json).As<Ref<engine::Map>>();
}

}  // namespace game
