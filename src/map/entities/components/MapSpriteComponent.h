#pragma once

#include "engine/render/renderers/SpriteRenderer.h"
#include "map/entities/components/DisplayComponent.h"
#include "map/nodes/MapComponentType.h"

namespace game {

class SingleSpriteInfo;

// Shows the sprite that its getter names, from a sprite pack. One that the pack lacks leaves what it showed.
class MapSpriteComponent : public DisplayComponent {
public:
    using SpriteRenderer = engine::SpriteRenderer;

    static constexpr std::string_view NodePack = "Prefabs/WorldMap/UniversalBuildingItemInfoPack";

    class INameGetter : public virtual Object {
    public:
        virtual std::string GetPackName() const = 0;
        virtual std::string GetSpriteName(const MapDisplayData* display, int lod) const = 0;  // the level's highest

        BOOST_DESCRIBE_CLASS(INameGetter, (), (GetPackName, GetSpriteName), (), ())
    };

    // It fades only a renderer that has a sprite.
    class IFader : public virtual Object {
    public:
        virtual void OnReinitialise(SpriteRenderer& renderer) = 0;  // nobody calls it
        virtual void OnRecycle(SpriteRenderer& renderer) = 0;
        virtual void OnFadeIn(SpriteRenderer& renderer) = 0;
        virtual void OnFadeOut(SpriteRenderer& renderer) = 0;

        BOOST_DESCRIBE_CLASS(IFader, (), (OnReinitialise, OnRecycle, OnFadeIn, OnFadeOut), (), ())
    };

    // Decides whether the sprite shows, and scales or tints it. The last three come only while there is a sprite.
    // OnUpdate and OnAppear come again when one arrives, since that takes the pack's pose.
    class SpriteContext : public virtual Object {
    public:
        virtual void SetData(const MapDisplayData* /*display*/) {}
        virtual bool CanShow() const { return true; }
        virtual void OnUpdate(Transform& /*sprite*/, float /*distance*/, int /*lod*/) {}
        virtual void OnAppear(SpriteRenderer& /*renderer*/) {}
        virtual void OnDisappear(SpriteRenderer& /*renderer*/) {}
        virtual void OnRecycle(SpriteRenderer& /*renderer*/) {}

        BOOST_DESCRIBE_CLASS(SpriteContext, (), (SetData, CanShow, OnUpdate, OnAppear, OnDisappear, OnRecycle), (), ())
    };

    // With `refreshOnAppear` it asks for the sprite again at each appearance.
    MapSpriteComponent(INameGetter& nameGetter, Ref<IFader> fader, bool refreshOnAppear);
    static Ref<MapSpriteComponent> Make(INameGetter& nameGetter, Ref<IFader> fader = nullptr,
                                        bool refreshOnAppear = false) {
        return MakeRef<MapSpriteComponent>(nameGetter, std::move(fader), refreshOnAppear);
    }

    uint8_t type() const override { return MapComponentType::COMMON_SINGLE_SPRITE_COMP; }
    void set_data(const Value& value) override;
    bool canShow() const override;

    void OnAdd(LodEntity& level) override;
    void OnReinitialize(LodEntity& level) override;
    void OnUpdateCameraDistance(LodEntity& level, float distance, int lod) override;
    void OnAppear() override;
    void OnDisappear() override;
    void OnRecycle(LodEntity& level) override;

    SpriteRenderer* renderer() const { return _renderer; }

    Ref<SpriteContext> spriteContext;

private:
    struct View {
        float distance;
        int lod;
    };

    void Request(const LodEntity& level);
    void OnResourceCompleted(const SingleSpriteInfo& info);
    bool HasSprite() const { return _renderer && _renderer->GetSprite(); }

    const Ref<INameGetter> _nameGetter;
    const Ref<IFader> _fader;
    const bool _refreshOnAppear;
    const Weak<SpriteRenderer> _renderer;
    Subscription _request;
    std::optional<View> _view;  // the last one of this use

    BOOST_DESCRIBE_CLASS(MapSpriteComponent, (DisplayComponent), (Make, renderer, spriteContext), (), ())
};

// That of a world event, which shows only while the event is on, and the map has a camera.
class MapEventSpriteComponent : public MapSpriteComponent {
public:
    using MapSpriteComponent::MapSpriteComponent;
    static Ref<MapEventSpriteComponent> Make(INameGetter& nameGetter, Ref<IFader> fader = nullptr,
                                             bool refreshOnAppear = false) {
        return MakeRef<MapEventSpriteComponent>(nameGetter, std::move(fader), refreshOnAppear);
    }

    bool canShow() const override;

    BOOST_DESCRIBE_CLASS(MapEventSpriteComponent, (MapSpriteComponent), (Make), (), ())
};

}  // namespace game
