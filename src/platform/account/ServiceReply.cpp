#include "platform/account/ServiceReply.h"

#include "foundation/helpers/CommonUtil.h"
#include "foundation/log/OutputLogger.h"

#include <fmt/format.h>

namespace game {

ServiceReply::ServiceReply(std::string_view text) {
    try {
        _members = ParseJsonObject(text);
    } catch (const std::exception& failure) {
        OutputLogger::Error(fmt::format("Parse json Exception:{}", failure.what()));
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
