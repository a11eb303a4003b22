#include "engine/input/Physics.h"

#include <array>

namespace engine {
namespace {

// Where the ray's line enters the box, also behind its origin. The box is three slabs in the world, so that one which
// is scaled to nothing is missed; only its depth may be, as flat things often are.
std::optional<Hit> EnterBox(Collider& collider, const Ray& ray) {
    const Bounds box = collider.LocalBounds();
    const Matrix4 toWorld = collider.transform->LocalToWorld();
    std::array axes{toWorld.columns[0].XYZ(), toWorld.columns[1].XYZ(), toWorld.columns[2].XYZ()};
    const bool flattened = axes[2].SquaredLength() == 0;
    if (flattened) axes[2] = Cross(axes[0], axes[1]);
    const float volume = Dot(axes[0], Cross(axes[1], axes[2]));
    if (!std::isnormal(volume)) return std::nullopt;

    const Vector3 origin = ray.origin - toWorld.TransformPoint(box.centre);
    float enter = -Physics::endless;
    float leave = Physics::endless;
    Vector3 normal;
    for (int axis = 0; axis < 3; ++axis) {
        const Vector3 across = Cross(axes[(axis + 1) % 3], axes[(axis + 2) % 3]) / volume;
        const float half = axis == 2 && flattened ? 0 : std::abs(box.extents[axis]);
        const float start = Dot(origin, across);
        const float speed = Dot(ray.direction, across);
        if (speed == 0) {
            if (!(std::abs(start) <= half)) return std::nullopt;
            continue;
        }
        const float side = speed > 0 ? -1 : 1;
        leave = std::min(leave, (-side * half - start) / speed);
        if (const float near = (side * half - start) / speed; near > enter) {
            enter = near;
            normal = across * (side / across.Length());
        }
    }
    if (!std::isfinite(enter) || enter > leave) return std::nullopt;
    return Hit{collider.sceneObject, ray.PointAt(enter), normal, enter, &collider};
}

template <class Kind>
std::vector<Hit> HitsAlong(const std::vector<Collider*>& colliders, Ray ray, float from, float to, uint32_t layers) {
    std::vector<Hit> hits;
    for (Collider* collider : colliders) {
        const auto layer = static_cast<uint32_t>(collider->sceneObject->layer);
        if (layer >= 32 || !(layers >> layer & 1) || !IsOf<Kind>(*collider)) continue;
        std::optional<Hit> hit = EnterBox(*collider, ray);
        if (hit && hit->distance >= from && hit->distance <= to) hits.push_back(std::move(*hit));
    }
    std::ranges::sort(hits, {}, [](const Hit& hit) { return std::pair(hit.distance, hit.collider->Id()); });
    return hits;
}

}  // namespace

std::optional<Hit> Physics::Cast(Ray ray, float length, uint32_t layers) {
    const std::vector<Hit> hits = HitsAlong<BoxCollider>(Collider::_live, ray, 0, length, layers);
    return hits.empty() ? std::nullopt : std::optional(hits.front());
}

std::vector<Hit> Physics::CastAll(Ray ray, float length, uint32_t layers) {
    return HitsAlong<Component>(Collider::_live, ray, 0, length, layers);
}

std::optional<Hit> Physics::At(Vector2 worldPoint, uint32_t layers) {
    const Ray ray(ToVector3(worldPoint), Vector3::Forward());
    const std::vector<Hit> hits = HitsAlong<BoxCollider2D>(Collider::_live, ray, -endless, endless, layers);
    return hits.empty() ? std::nullopt : std::optional(hits.front());
}

}  // namespace engine
