#include "platform/video/CGBIUtils.h"

#include "collections/Singleton.h"
#include "config/ClientConfig.h"
#include "config/device/DataCountUtils.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"

#include <fmt/format.h>

namespace game {
namespace {

struct DeviceAtStart : Singleton<DeviceAtStart> {
    std::string system;
    std::string model;
    std::string resolution;
    int direction = 0;
};

void SendWithPlayTime(std::string_view event, float playTime) {
    const Ref<engine::Map> parameters = CGBIUtils::GetCGBIBaseInfo();
    parameters->Set("playseconds", playTime);
    DataCountUtils::SetEvent(event, parameters);
}

}  // namespace

void CGBIUtils::SendPlayStart() {
    DataCountUtils::SetEvent("CGPlayingStart", GetCGBIBaseInfo());
    DeviceAtStart& facts = DeviceAtStart::Instance();
    facts.system = engine::device.system;
    facts.model = engine::device.model;
    facts.resolution = fmt::format("{}x{}", engine::screen.width, engine::screen.height);
    facts.direction = DeviceOrientation();
}

void CGBIUtils::SendDirChange(float playTime) {
    SendWithPlayTime("ScreenDirChange", playTime);
}

void CGBIUtils::SendCGSkip(float playTime) {
    SendWithPlayTime("CGSkip", playTime);
}

void CGBIUtils::SendPlayEnd() {
    DataCountUtils::SetEvent("CGPlayingEnd", GetCGBIBaseInfo());
}

void CGBIUtils::SetCGABTestEvent(const Value& value) {
    const Ref<engine::Map> parameters = ClientConfig::GetPhoneBaseInfo();
    parameters->Set("1001", value);
    DataCountUtils::SetEvent("CGTest", parameters);
}

Ref<engine::Map> CGBIUtils::GetCGBIBaseInfo() {
    const DeviceAtStart& facts = DeviceAtStart::Instance();
    const auto parameters = MakeRef<engine::Map>();
    parameters->Set("deviceOs", facts.system);
    parameters->Set("deivceModel", facts.model);
    parameters->Set("TempID", ClientConfig::sessionId.Get());
    parameters->Set("ScreenRes", facts.resolution);
    parameters->Set("ScreenDir", facts.direction);
    return parameters;
}

int CGBIUtils::DeviceOrientation() {
    return engine::screen.orientation == engine::Orientation::Portrait ? 0 : 1;
}

void CGBIUtils::CopyDictionary(const engine::Map& source, engine::Map& target) {
    for (const auto& [key, value] : source.Entries()) target.Set(key, value);
}

}  // namespace game
