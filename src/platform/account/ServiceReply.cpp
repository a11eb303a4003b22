#include "platform/account/ServiceReply.h"

#include "engine/core/Json.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/text/CommonUtil.h"

#include <fmt/format.h>

namespace game {

Ref<engine::Map> ParseJsonObject(std::string_view text) {
    const boost::json::value json = engine::ParseJson(text);
    if (!json.is_object()) throw engine::JsonError("the text is no JSON object");
    return engine::ValueFromJson(json).As<Ref<engine::Map>>();
}

ServiceReply::ServiceReply(std::string_view text) {
    try {
        _members = ParseJsonObject(text);
    } catch (const std::exception& failure) {
        OutputLogger::Error(fmt::format("Parse json Exception:{} {}", failure.what(), text));
    }
}

std::optional<int> ServiceReply::Code() const try {
    return _members ? CommonUtil::ReadValue<int32_t>(*_members, "ret") : std::nullopt;
} catch (const std::exception&) {
    return garbledCode;
}

std::string ServiceReply::Text(std::string_view member, std::string fallback) const try {
    return _members ? CommonUtil::ReadValue(*_members, member, fallback) : fallback;
} catch (const std::exception&) {
    return fallback;
}

}  // namespace game
