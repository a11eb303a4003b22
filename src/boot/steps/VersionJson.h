#pragma once

#include "foundation/text/JsonObject.h"

#include <string>

namespace game {

// The four versions, as all version files have them: the packaged, the cached and the online one.
struct ContentVersions {
    // A missing member is 0. One that is no decimal integer throws a std::runtime_error.
    static ContentVersions Read(const engine::Map& members);

    // As ClientConfig keeps them.
    void StoreIn(std::string& assetText, std::string& tablesText, std::string& localeText,
                 std::string& scriptsText) const;

    // For the launch report.
    std::string ToText() const;

    int64_t assets = 0;
    int64_t tables = 0;
    int64_t locale = 0;
    int64_t scripts = 0;
};

// Empty for a missing member.
std::string TextMember(const engine::Map& members, std::string_view key);

// "a.b.c" as a × 10000 + b × 100 + c; 0 for a member that is missing or anything else.
int AppVersionMember(const engine::Map& members, std::string_view key);

}  // namespace game
