/*
 * Loads one effect for a display record and keeps a free list of the records that describe
 * effects. set_data asks the context for such a record, and OnReinitialize then requests the asset
 * it names, so the data must come first.
 */
#include "map/entities/components/MapEffectComponent.h"

#include "collections/Singleton.h"

namespace game {
namespace {

struct FreeEffectRecords : Singleton<FreeEffectRecords> {
    std::vector<Ref<MapEffectComponentVO>> stack;
};

}  // namespace

Ref<MapEffectComponentVO> MapEffectComponentVO::Allcocate() {
    auto& stack = FreeEffectRecords::Instance().stack;
    if (stack.empty()) return MakeRef<MapEffectComponentVO>();
    Ref<MapEffectComponentVO> record = std::move(stack.back());
    stack.pop_back();
    // Cleared when taken out, not when put back, so a waiting record keeps its old contents until
    // then.
    record->Dispose();
    return record;
}

void MapEffectComponentVO::Recycle(MapEffectComponentVO* record) {
    if (record) FreeEffectRecords::Instance().stack.emplace_back(record);
}

MapEffectComponent::MapEffectComponent(IAssetContext& assetGetter, uint8_t type, bool refreshOnAppear,
                                       bool enableForceSetData)
    : _context(&assetGetter), _type(type), _refreshOnAppear(refreshOnAppear), _ignoresSameData(enableForceSetData) {}

void MapEffectComponent::set_data(const Value& value) {
    if (_ignoresSameData && !forceSetData && value == data()) return;
    forceSetData = false;
    InstanceComponent::set_data(value);
    _record = _context->AssetGetter(display());
}

void MapEffectComponent::OnReinitialize(LodEntity& level) {
    _level = &level;
    if (instance() || !_record) return;
    _lease.Request(_record->assetPath, [this](SceneObject* arrived) {
        if (!arrived) return;
        Place(*arrived);
        // Read when the instance arrives, as the record may have been replaced or dropped while
        // the asset was loading.
        if (const auto adjust = _record ? _record->onEffectLoadComplete : nullptr) adjust(arrived);
    });
}

void MapEffectComponent::OnRecycle(LodEntity& level) {
    forceSetData = true;
    // Calls the base version directly, so that emptying the data doesn't ask the context for
    // another record.
    InstanceComponent::set_data({});
    InstanceComponent::OnRecycle(level);
    _record = nullptr;
}

}  // namespace game
