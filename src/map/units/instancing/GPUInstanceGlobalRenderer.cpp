#include "map/units/instancing/GPUInstanceGlobalRenderer.h"

#include "config/tables/city/CityTables.h"
#include "engine/device/Device.h"
#include "engine/scene/World.h"
#include "engine/text/Text.h"
#include "engine/time/Clock.h"
#include "foundation/log/OutputLogger.h"
#include "map/units/instancing/GPUInstanceHelper.h"
#include "map/units/instancing/GPUInstanceRendererGroup.h"
#include "resources/ResourceFacade.h"

#include <fmt/format.h>

namespace game {

void GPUInstanceGlobalRenderer::RendererAssetItem::StartLoadAsset() {
    if (asset || obj) return;
    obj = ResourceFacade::instance().LoadObject(bundleName, ResourceType::Other);
    asset = dynamic_cast<GPUInstanceRendererAsset*>(obj.Get());
    if (!asset) return;
    asset->UnloadHandler = [self = Weak(this)] {
        if (self) self->Unload();
    };
}

void GPUInstanceGlobalRenderer::RendererAssetItem::Unload() {
    asset = nullptr;
    engine::EngineObject* loaded = std::exchange(obj, nullptr);
    if (ResourceFacade::HasInstance()) ResourceFacade::instance().Unload(loaded);
}

void GPUInstanceGlobalRenderer::OnCreated() {
    _instance = this;
    sceneObject->name = "---GIR---";
    engine::World::KeepAcrossScenes(*sceneObject);
    OutputLog("Renderer awake");
}

void GPUInstanceGlobalRenderer::set_SupportStatus(RendererSupportStatus status) {
    _supportStatus = status;
    OutputLog(fmt::format("Set status => {}", engine::EnumName(status)));
}

void GPUInstanceGlobalRenderer::Init() {
    if (std::exchange(_inited, true)) return;
    const bool hasTables = metaMode && LoadMeta();
    Setup();
    if (!hasTables) return;
    const bool supported = engine::device.graphics.instancing;
    set_SupportStatus(supported ? RendererSupportStatus::Support : RendererSupportStatus::NotSupport);
}

bool GPUInstanceGlobalRenderer::LoadMeta() {
    if (GIRAssetsMeta::GetMetaTotalCount() < 1 || GIRTemplateConvertMeta::GetMetaTotalCount() < 1) {
        set_SupportStatus(RendererSupportStatus::Exception);
        OutputError("Renderer will not work::GIRAssetsMeta or GIRTemplateConvertMeta has no rows");
        return false;
    }
    for (const GIRAssetsMeta* row : GIRAssetsMeta::array()) RegisterInstanceAssets(row->modelName, row->assetPath);
    for (const GIRTemplateConvertMeta* row : GIRTemplateConvertMeta::array()) {
        GPUInstanceHelper::RegistetConverter(row->templateName, row->cSRPath, row->gIRPath);
    }
    return true;
}

void GPUInstanceGlobalRenderer::RegisterInstanceAssets(std::string key, std::string bundlePath) {
    const auto known =
        std::ranges::find_if(_registered, [&](auto& entry) { return engine::EqualsIgnoringCase(entry.first, key); });
    (known != _registered.end() ? *known : _registered.emplace_back(std::move(key), "")).second = std::move(bundlePath);
}

void GPUInstanceGlobalRenderer::Setup() {
    for (const auto& [assetName, path] : _registered) {
        RendererAssetItem* item = ItemNamed(assetName);
        if (!item) item = _rendererAssets.emplace_back(MakeRef<RendererAssetItem>()).Get();
        item->assetName = assetName;
        item->bundleName = path;
    }
}

GPUInstanceGlobalRenderer::RendererAssetItem* GPUInstanceGlobalRenderer::ItemNamed(std::string_view assetName) const {
    const auto found = std::ranges::find_if(_rendererAssets, [&](auto& item) { return item->assetName == assetName; });
    return found == _rendererAssets.end() ? nullptr : found->Get();
}

GPUInstanceRendererAsset* GPUInstanceGlobalRenderer::TryGetRendererAssetByName(std::string_view assetName) {
    RendererAssetItem* item = ItemNamed(assetName);
    if (!item) return nullptr;
    item->StartLoadAsset();
    return item->asset;
}

// By place, here and in Reset: an asset's unload handler may be anybody's.
void GPUInstanceGlobalRenderer::OnAfterFrame() {
    for (size_t i = 0; i < _rendererAssets.size(); ++i) {
        if (GPUInstanceRendererAsset* asset = _rendererAssets[i]->asset) asset->UpdateFigures();
    }
    if (_supportStatus != RendererSupportStatus::Support) return;
    for (size_t i = 0; i < _rendererAssets.size(); ++i) {
        if (GPUInstanceRendererAsset* asset = _rendererAssets[i]->asset) asset->Render();
    }
    GPUInstanceHelper::FrameUpdate(engine::Clock::Delta());
}

void GPUInstanceGlobalRenderer::Reset() {
    for (size_t i = 0; i < _rendererAssets.size(); ++i) {
        if (GPUInstanceRendererAsset* asset = _rendererAssets[i]->asset) asset->Clear();
    }
}

void GPUInstanceGlobalRenderer::OutputLog(std::string_view text) {
    OutputLogger::Log(fmt::format("[GPUInstanceRenderer]{}", text));
}

void GPUInstanceGlobalRenderer::OutputError(std::string_view text) {
    OutputLogger::Error(fmt::format("[GPUInstanceRenderer]{}", text));
}

std::string GPUInstanceGlobalRenderer::Description() const {
    std::string text = fmt::format("===Renderer debug===\nSupport status:{}\n", engine::EnumName(_supportStatus));
    int allVisible = 0, all = 0;
    for (const auto& item : _rendererAssets) {
        text += fmt::format("Asset name:{}\nbundle path:{}\nasset loaded:{}\n", item->assetName, item->bundleName,
                            item->asset ? "yes" : "no");
        if (!item->asset || item->asset->groups().empty()) continue;

        text += fmt::format("Group count:{}\n", item->asset->GroupCount());
        int visible = 0, total = 0;
        for (int i = 0; const auto& group : item->asset->groups()) {
            text += fmt::format("updater_{}:data={},visible={},length={},cullingSize={}\n", i++, group->dataCount(),
                                group->visibleCount(), group->arrayLength(), group->cullingGroupCount());
            visible += group->visibleCount();
            total += group->dataCount();
        }
        text += fmt::format("[This] Visible/Total={}/{}\n----------\n", visible, total);
        allVisible += visible;
        all += total;
    }
    return text + fmt::format("[Total] Visible/Total={}/{}\n{}\n", allVisible, all, GPUInstanceHelper::Description());
}

}  // namespace game
