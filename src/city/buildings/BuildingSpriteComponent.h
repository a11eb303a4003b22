#pragma once

#include "city/buildings/BuildingFogOverlay.h"
#include "city/buildings/BuildingSpriteContext.h"
#include "city/model/MapLandVO.h"
#include "engine/tween/Tween.h"
#include "map/framework/core/IMapEntityComponent.h"
#include "map/framework/pools/InstanceLease.h"
#include "map/nodes/MapComponentType.h"

namespace game {

// The picture of a land: a sprite of the city's pack, or an instance of a template whose child "[Model]" has the
// renderer. A template is loaded anew at every refresh, once the scripts' download hook has brought its group.
class BuildingSpriteComponent : public MapEntityComponent {
public:
    static constexpr std::string_view ColorName = "bld_lv0_diji_color";  // the ground plate

    explicit BuildingSpriteComponent(IBldSpriteCtxFactory& factory) : _contextFac(&factory) {}
    static Ref<BuildingSpriteComponent> Make(IBldSpriteCtxFactory& factory);

    uint8_t type() const override { return MapEntityComponentType::BUILDING_SPRITE_COMP; }
    bool canShow() const override { return _context != nullptr; }

    // It takes a display record, a sprite's name, or a list of a sprite's and a template's; it gives the context.
    Value data() const override { return _context; }
    void set_data(const Value& value) override;

    void OnAdd(LodEntity& level) override;
    void OnAdd(Transform* parent) { _parent = parent; }
    void OnReinitialize(LodEntity& level) override;
    void OnUpdateCameraDistance(LodEntity&, float, int) override { CheckSpriteFogStyle(); }
    void OnAppear() override;
    void OnDisappear() override;
    void OnRecycle(LodEntity& level) override;

    virtual void RefreshSprite(const std::string& spriteName, const std::string& fallbackName, bool outlined);
    void SetSceneObjectVisible(bool visible) const;
    SceneObject* CurrentSceneObject() const { return _sceneObject; }  // null while a template loads

    // In tiles. Only the ground plate grows with it.
    int size() const { return _size; }
    void set_size(int tiles);

    // ---- Colour. The shininess is its alpha.

    Colour rgb() const { return _colour; }
    void set_rgb(Colour colour);
    void SetRendererRGB(Colour colour) const;
    float RendererShininessGetter() const { return _shininess; }
    void RendererShininessSetter(float shininess);

    void PlaySelectedEffect(float alpha, int loops);  // nothing while it pulses
    void StopSelectEffect();
    void PlayShake(float duration, Vector3 strength) const;
    void StopShake() const { engine::Tween::KillTarget(renderTrans); }

    // ---- Fog

    bool ShowFogStyle() const;
    bool IsInUnLockFog() const { return _land && BuildingFogOverlay::IsInFog(*_land); }
    void CheckSpriteFogStyle();
    float GetFogParam() const { return BuildingFogOverlay::StrengthAt(_land.Get()); }
    void SetSepecialValue() { _fog.SetStrength(GetFogParam()); }
    void UpdateFog() { SetSepecialValue(); }
    virtual float AlphaGetter() const { return _fog.alpha(); }
    void AlphaSetter(float alpha) { _fog.set_alpha(alpha); }
    engine::SpriteRenderer* fogRenderer() const { return _fog.renderer(); }

    void SetIsSelfCityHall(bool value) { isSelfCityHall = value; }

    Weak<engine::SpriteRenderer> renderer;
    Weak<Transform> renderTrans;
    Ref<SingleSpriteInfo> spriteInfo;
    int SortOrder = 0;  // of a sprite, from its next refresh on
    bool isSelfCityHall = false;

private:
    void DoRefresh();
    void ShowSprite();
    void Dress(const SingleSpriteInfo& look);
    void SetOutline(bool outlined);
    void RequestTemplate(const std::string& path);
    void OnResourceCompleted(SceneObject& instance);
    void UnloadObjects();

    const Ref<IBldSpriteCtxFactory> _contextFac;
    Ref<BldSpriteAssetContext> _context;
    Ref<MapLandVO> _land;
    Subscription _landChanges;

    Weak<Transform> _parent;
    Weak<SceneObject> _sceneObject;
    bool _useTemplate = false, _isVisible = false;
    Ref<Object> _download;  // what the hook's answer finds only while that template is still wanted
    InstanceLease _instance;

    int _size = 0;
    bool _scaleWaits = false;
    Colour _colour = Colour::White();
    float _shininess = 1;
    Ref<engine::Tween> _pulse;
    Ref<engine::Material> _outLineMat;
    BuildingFogOverlay _fog;

    // clang-format off
    BOOST_DESCRIBE_CLASS(BuildingSpriteComponent, (MapEntityComponent),
                         (ColorName, Make, (void (LodEntity&)) OnAdd, (void (Transform*)) OnAdd, RefreshSprite,
                          SetSceneObjectVisible, CurrentSceneObject, size, set_size, rgb, set_rgb, SetRendererRGB,
                          RendererShininessGetter, RendererShininessSetter, PlaySelectedEffect, StopSelectEffect,
                          PlayShake, StopShake, ShowFogStyle, IsInUnLockFog, CheckSpriteFogStyle, GetFogParam,
                          SetSepecialValue, UpdateFog, AlphaGetter, AlphaSetter, SetIsSelfCityHall, renderer,
                          renderTrans, spriteInfo, SortOrder, isSelfCityHall),
                         (), ())
    // clang-format on
};

}  // namespace game
