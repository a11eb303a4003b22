#include "city/grid/CityConst.h"

namespace game {

std::vector<std::string> CityConst::FarmAssetPath = [] {
    std::vector<std::string> names;
    for (int i = 0; i < 16; ++i) names.push_back(fmt::format("bld_nongtian_lodx_color_{}{}", "lbrt"[i / 4], i % 4));
    return names;
}();

std::vector<std::string> CityConst::ROAD_ASSETS = [] {
    std::vector<std::string> names;
    for (int style = 0; style < 16; ++style) names.push_back(fmt::format("road_{:02}", style));
    return names;
}();

std::set<std::string> CityConst::tappingDisableUIGroups = [] {
    std::set<std::string> groups;
    groups.insert({"10002", "10055", "10102", "10103", "10092", "10049"});
    for (const std::string_view group : BuildingMeta::exploreCamps) groups.emplace(group);
    for (const std::string_view group : BuildingMeta::carPorts) groups.emplace(group);
    return groups;
}();

const ResetAtEnd CityConst::_reset{_cityLogicRealWidth};

float CityConst::CityTileRealWidth() {
    if (_cityLogicRealWidth == -1) _cityLogicRealWidth = CityRealWidth / CityLogicWidth;
    return _cityLogicRealWidth;
}

}  // namespace game
