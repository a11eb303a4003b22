#pragma once

#include "map/framework/core/LodEntity.h"

namespace game {

// Linear between the two distances, and level beyond them.
inline void ScaleByDistance(Transform& transform, float distance, Vector2 distances, Vector2 scales) {
    const float share = engine::InverseLerp(distances.x, distances.y, distance);
    transform.SetLocalScale(Vector3::One() * engine::Lerp(scales.x, scales.y, share));
}

// Leaves a level at its natural size.
class BaseMapLodTransformer : public LodEntity::ITransformer {
public:
    void OnReinitialize(Transform& transform) override { transform.SetLocalScale(Vector3::One()); }
    void OnUpdate(Transform&, float, int) override {}
    void OnRecycle(Transform& transform) override { transform.SetLocalScale(Vector3::One()); }

    BOOST_DESCRIBE_CLASS(BaseMapLodTransformer, (LodEntity::ITransformer), (), (), ())
};

// Scales it with the camera's distance, at the camera's levels from lodRange.x to below lodRange.y.
class EasyLodTransformer : public BaseMapLodTransformer {
public:
    EasyLodTransformer(Vector2 scaleRange, Vector2 distanceRange, Vector2Int lodRange)
        : scaleRange(scaleRange), distanceRange(distanceRange), lodRange(lodRange) {}
    static Ref<EasyLodTransformer> Make(Vector2 scaleRange, Vector2 distanceRange, Vector2Int lodRange) {
        return MakeRef<EasyLodTransformer>(scaleRange, distanceRange, lodRange);
    }

    void OnUpdate(Transform& transform, float distance, int lod) override {
        if (lodRange.x <= lod && lod < lodRange.y) ScaleByDistance(transform, distance, distanceRange, scaleRange);
    }

    Vector2 scaleRange, distanceRange;
    Vector2Int lodRange;

    BOOST_DESCRIBE_CLASS(EasyLodTransformer, (BaseMapLodTransformer), (Make, scaleRange, distanceRange, lodRange), (),
                         ())
};

}  // namespace game
