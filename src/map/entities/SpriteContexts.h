#pragma once

// Whether, and how large, the sprites of nodes show. Each decides anew for each data, by the camera's level then.

#include "map/entities/components/MapSpriteComponent.h"

namespace game {

// A field that a friend holds is half transparent, and hidden from level 6 on.
class MapNodeOccupyResSpriteContext : public MapSpriteComponent::SpriteContext {
public:
    void SetData(const MapDisplayData* display) override;
    bool CanShow() const override { return _canShow; }
    void OnAppear(engine::SpriteRenderer& renderer) override { renderer.colour = {1, 1, 1, _isFade ? 0.5f : 1}; }
    void OnDisappear(engine::SpriteRenderer& renderer) override { renderer.colour = Colour::White(); }
    void OnRecycle(engine::SpriteRenderer& renderer) override { OnDisappear(renderer); }

private:
    bool _canShow = true, _isFade = false;

    BOOST_DESCRIBE_CLASS(MapNodeOccupyResSpriteContext, (MapSpriteComponent::SpriteContext), (), (), ())
};

// The towers of other alliances are hidden from level 6 on.
class MapNodeAllianceBuildingSpriteContext : public MapSpriteComponent::SpriteContext {
public:
    void SetData(const MapDisplayData* display) override;
    bool CanShow() const override { return _canShow; }
    void OnUpdate(Transform& sprite, float, int) override { sprite.SetLocalScale(Vector3::One() * _scale); }
    void OnAppear(engine::SpriteRenderer& renderer) override { OnUpdate(*renderer.transform, 0, 0); }

private:
    bool _canShow = true;
    float _scale = 0.7f;

    BOOST_DESCRIBE_CLASS(MapNodeAllianceBuildingSpriteContext, (MapSpriteComponent::SpriteContext), (), (), ())
};

// The far icons, of which only forts and castles have one, grow with the distance.
class MapNodeAllianceBuildingSpriteContext2 : public MapSpriteComponent::SpriteContext {
public:
    void SetData(const MapDisplayData* display) override;
    bool CanShow() const override { return _canShow; }
    void OnUpdate(Transform& sprite, float distance, int lod) override;

private:
    bool _canShow = true;

    BOOST_DESCRIBE_CLASS(MapNodeAllianceBuildingSpriteContext2, (MapSpriteComponent::SpriteContext), (), (), ())
};

class MapNodeAllianceCastleSpriteContext : public MapSpriteComponent::SpriteContext {
public:
    void OnUpdate(Transform& sprite, float distance, int lod) override;

    BOOST_DESCRIBE_CLASS(MapNodeAllianceCastleSpriteContext, (MapSpriteComponent::SpriteContext), (), (), ())
};

}  // namespace game
