#pragma once

#include "map/entities/components/DisplayComponent.h"

namespace game {

// Which effect to show, and whether. It belongs to the context that hands it out.
class MapEffectComponentVO : public Object {
public:
    // One that was recycled, as new, or a new one. Recycle each only once.
    static Ref<MapEffectComponentVO> Allcocate();
    static void Recycle(MapEffectComponentVO* record);
    void Dispose() { *this = MapEffectComponentVO(); }

    std::string assetPath;
    bool canShow = true;
    std::function<void(SceneObject*)> onEffectLoadComplete;  // once the instance is placed

    BOOST_DESCRIBE_CLASS(MapEffectComponentVO, (),
                         (Allcocate, Recycle, Dispose, assetPath, canShow, onEffectLoadComplete), (), ())
};

// Shows the effect that its context describes. The first that it loads stays until it is recycled, whatever later
// records name.
class MapEffectComponent : public InstanceComponent {
public:
    class IAssetContext : public virtual Object {
    public:
        virtual Ref<MapEffectComponentVO> AssetGetter(const MapDisplayData* data) = 0;  // null: nothing to show

        BOOST_DESCRIBE_CLASS(IAssetContext, (), (AssetGetter), (), ())
    };

    // With `enableForceSetData` it asks the context only for other data than it has.
    MapEffectComponent(IAssetContext& assetGetter, uint8_t type, bool refreshOnAppear, bool enableForceSetData);
    static Ref<MapEffectComponent> Make(IAssetContext& assetGetter, uint8_t type, bool refreshOnAppear = true,
                                        bool enableForceSetData = false) {
        return MakeRef<MapEffectComponent>(assetGetter, type, refreshOnAppear, enableForceSetData);
    }

    uint8_t type() const override { return _type; }
    void set_type(uint8_t value) { _type = value; }
    bool refreshOnEntityAppear() const override { return _refreshOnAppear; }
    void set_refreshOnEntityAppear(bool value) { _refreshOnAppear = value; }

    void set_data(const Value& value) override;
    bool canShow() const override { return _record && _record->canShow; }
    void OnReinitialize(LodEntity& level) override;
    void OnRecycle(LodEntity& level) override;

    bool forceSetData = false;  // the next data counts as other data

private:
    const Ref<IAssetContext> _context;
    Ref<MapEffectComponentVO> _record;
    uint8_t _type;
    bool _refreshOnAppear;
    const bool _ignoresSameData;

    BOOST_DESCRIBE_CLASS(MapEffectComponent, (InstanceComponent),
                         (Make, set_type, set_refreshOnEntityAppear, forceSetData), (), ())
};

}  // namespace game
