#pragma once

#include "foundation/text/JsonObject.h"

#include <optional>

namespace game {

// What the account and payment service has answered. Nothing here throws: a reply that is no JSON object is logged,
// and has no members.
class ServiceReply {
public:
    static constexpr int garbledCode = -1;

    explicit ServiceReply(std::string_view text);
    explicit ServiceReply(Ref<engine::Map> members) : _members(std::move(members)) {}

    const Ref<engine::Map>& Members() const { return _members; }  // null when it is no object

    // The member "ret": 0 is a yes. One that is there but is no number is garbledCode.
    std::optional<int> Code() const;

    std::string Text(std::string_view member, std::string fallback = {}) const;

private:
    Ref<engine::Map> _members;
};

}  // namespace game
