#include "map/framework/camera/CameraConfig.h"

#include "map/framework/camera/CameraRules.h"
#include "resources/ResourceFacade.h"

namespace game {
namespace {

constexpr std::string_view cameraConfigPath = "Serialized/WorldMap/CameraConfig";

CameraConfig& RequiredCameraConfig() {
    if (CameraConfig* config = CameraRunTime::config()) return *config;
    throw std::runtime_error(fmt::format("the asset \"{}\" is missing or damaged", cameraConfigPath));
}

}  // namespace

CameraConfig* CameraRunTime::config() {
    if (!_config) {
        const auto* asset = ResourceFacade::instance().LoadObject(cameraConfigPath, ResourceType::Other);
        if (const auto* data = dynamic_cast<const CameraConfigData*>(asset)) _config = data->config;
    }
    return _config.Get();
}

uint8_t CameraRunTime::MaxLod() {
    return static_cast<uint8_t>(RequiredCameraConfig().mapCameraInfo.size());
}

float CameraRunTime::GetCameraScale(int lod) {
    return LevelAt(RequiredCameraConfig().mapCameraInfo, lod).z;
}

float CameraRunTime::ShareOfWorldZoom(float distance) {
    return engine::InverseLerp(GetCameraScale(OUT_CITY_LOD_3), DEFAULT_MAX_SCALE, distance);
}

float CameraRunTime::MAP_NORMAL_SCALE() {
    return RequiredCameraConfig().MAP_NORMAL_SCALE;
}

void CameraRunTime::set_MAP_NORMAL_SCALE(float scale) {
    RequiredCameraConfig().MAP_NORMAL_SCALE = scale;
}

}  // namespace game
