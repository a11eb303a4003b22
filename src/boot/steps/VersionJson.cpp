#include "boot/steps/VersionJson.h"

#include "foundation/helpers/CommonUtil.h"

namespace game {

ContentVersions ContentVersions::Read(const engine::Map& members) {
    const auto read = [&](std::string_view key) { return CommonUtil::ReadValue<int64_t>(members, key, 0); };
    return {read("asset_version"), read("meta_version"), read("locale_version"), read("hotfixDll_version")};
}

void ContentVersions::StoreIn(std::string& assetText, std::string& tablesText, std::string& localeText,
                              std::string& scriptsText) const {
    assetText = std::to_string(assets);
    tablesText = std::to_string(tables);
    localeText = std::to_string(locale);
    scriptsText = std::to_string(scripts);
}

std::string ContentVersions::ToText() const {
    return fmt::format("scripts {}, tables {}, locale {}, assets {}", scripts, tables, locale, assets);
}

std::string TextMember(const engine::Map& members, std::string_view key) {
    return CommonUtil::ReadValue<std::string>(members, key, "");
}

int AppVersionMember(const engine::Map& members, std::string_view key) {
    return CommonUtil::GetAppVersionNumber(TextMember(members, key));
}

}  // namespace game
