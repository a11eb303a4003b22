#pragma once

#include "puzzle/core/tables/ZTableManager.h"

namespace game {

class ZGameTableTools {
public:
    static constexpr std::string_view IAP_TYPE_GEM = "gem";
    static constexpr std::string_view IAP_TYPE_PACKAGE = "package";
    static constexpr std::string_view IAP_TYPE_BEGINNER = "beginner";
    static constexpr std::string_view IAP_TYPE_LIMITED = "limited";
    static constexpr std::string_view IAP_TYPE_SALE_PACKAGE = "festival";

    // The tables that differ between test groups.
    static void ReloadTables(std::string_view tableRootPath, int abTestGroup) {
        ZTableManager::Instance().ReloadTables(tableRootPath, abTestGroup,
                                               {{"booster", "furniture_group", "game_config", "iap_store", "m3_level",
                                                 "m3_times_price", "sale_package", "room"}});
    }

    // Scripts may call these; they have nothing to do, and the callback isn't called.
    static void ReloadTablesAsync(std::string_view, int, std::function<void()>) {}
    static void Reset() {}

    BOOST_DESCRIBE_CLASS(ZGameTableTools, (),
                         (IAP_TYPE_GEM, IAP_TYPE_PACKAGE, IAP_TYPE_BEGINNER, IAP_TYPE_LIMITED, IAP_TYPE_SALE_PACKAGE,
                          ReloadTables, ReloadTablesAsync, Reset),
                         (), ())
};

}  // namespace game
