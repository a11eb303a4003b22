#include "map/units/instancing/GPUInstanceHelper.h"

#include "collections/Singleton.h"
#include "config/ClientConfig.h"
#include "config/device/DataCountUtils.h"
#include "engine/text/Text.h"
#include "map/units/instancing/GPUInstanceGlobalRenderer.h"

#include <fmt/format.h>

#include <map>

namespace game {
namespace {

struct ZombieModels : Singleton<ZombieModels> {
    GPUInstanceHelper::Data* Find(std::string_view key) {
        const auto found =
            std::ranges::find_if(all, [key](auto& data) { return engine::EqualsIgnoringCase(data.key, key); });
        return found == all.end() ? nullptr : &*found;
    }

    std::vector<GPUInstanceHelper::Data> all;
};

struct WallSamples : Singleton<WallSamples> {
    struct Sample {
        int frameCount = 0;
        float timeCost = 0;
    };

    bool Sampling() const { return wallVisible && zombies > 0; }

    bool wallVisible = false;
    int zombies = 0;
    std::map<int, Sample> byZombies;
};

}  // namespace

void GPUInstanceHelper::RegistetConverter(std::string key, std::string customSkinPath, std::string gpuInstancePath) {
    ZombieModels& models = ZombieModels::Instance();
    Data* known = models.Find(key);
    (known ? *known : models.all.emplace_back()) = {std::move(key), std::move(customSkinPath),
                                                    std::move(gpuInstancePath)};
}

std::optional<GPUInstanceHelper::Data> GPUInstanceHelper::TryGetTemplatePathData(std::string_view key) {
    const Data* known = ZombieModels::Instance().Find(key);
    return known ? std::optional(*known) : std::nullopt;
}

std::string GPUInstanceHelper::Description() {
    std::string text = "===Template conversions===\n";
    for (const Data& data : ZombieModels::Instance().all) {
        text += fmt::format("key={}\ncs={}\ngir={}\n----------------\n\n", data.key, data.customSkinPath,
                            data.gpuInstancePath);
    }
    return text;
}

void GPUInstanceHelper::OnWallAppear() {
    WallSamples::Instance().wallVisible = true;
}

void GPUInstanceHelper::OnWallZombiesAdded(int count) {
    WallSamples::Instance().zombies = engine::Truncate(double(wallZombiesCount()) + count);
}

void GPUInstanceHelper::OnWallZombiesDisposed(int count) {
    WallSamples::Instance().zombies = std::max(engine::Truncate(double(wallZombiesCount()) - count), 0);
}

int GPUInstanceHelper::wallZombiesCount() {
    return WallSamples::Instance().zombies;
}

void GPUInstanceHelper::FrameUpdate(float deltaTime) {
    WallSamples& wall = WallSamples::Instance();
    if (!wall.Sampling()) return;
    WallSamples::Sample& sample = wall.byZombies[wall.zombies];
    ++sample.frameCount;
    sample.timeCost += deltaTime;
}

void GPUInstanceHelper::SendEvent() {
    const WallSamples& wall = WallSamples::Instance();
    if (!wall.Sampling() || !wall.byZombies.contains(wall.zombies)) return;
    const WallSamples::Sample& sample = wall.byZombies.at(wall.zombies);
    const Ref<engine::Map> payload = ClientConfig::GetPhoneBaseInfo(ClientConfig::noResult);
    payload->Set("SupportStatus", engine::EnumName(GPUInstanceGlobalRenderer::SupportStatus()));
    payload->Set("ZombieCount", wall.zombies);
    payload->Set("TimeCost", sample.timeCost);
    payload->Set("FrameCount", sample.frameCount);
    DataCountUtils::SetEvent("WallZombieSample", payload);
}

}  // namespace game
