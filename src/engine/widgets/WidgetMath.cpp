#include "engine/widgets/WidgetMath.h"

#include "engine/scene/SceneObject.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"

namespace engine {
namespace {

int GenerationOf(const Transform* transform) {
    int generation = 0;
    for (; transform; transform = transform->Parent()) ++generation;
    return generation;
}

Matrix4 ToParent(const Transform& transform) {
    return Matrix4::Compose(transform.LocalPosition(), transform.LocalRotation(), transform.LocalScale());
}

struct BoundsWalk {
    void Visit(const Transform& transform, const Matrix4& toResult, bool isStart) {
        const SceneObject& object = *transform.sceneObject;
        if (const Panel* panel = isStart ? nullptr : object.Get<Panel>()) {
            if (!panel->Enabled()) return;
            if (panel->clipping != Clipping::None) return Add(*panel, toResult);
        }
        if (const Widget* widget = object.Get<Widget>(); widget && widget->Enabled()) Add(*widget, toResult);
        // By index: a label that is measured may tell of its new size, and the listener change the children.
        for (int i = 0; i < transform.ChildCount(); ++i) {
            const Transform& child = *transform.Child(i);
            if (inactiveToo || child.sceneObject->ActiveSelf()) Visit(child, toResult * ToParent(child), false);
        }
    }

    void Add(const WidgetRect& rect, const Matrix4& toResult) {
        for (const Vector3 corner : rect.LocalCorners()) {
            min = Min(min, toResult.TransformPoint(corner));
            max = Max(max, toResult.TransformPoint(corner));
        }
    }

    Bounds Result() const { return min.x <= max.x ? Bounds::FromMinMax(min, max) : Bounds(); }

    bool inactiveToo;
    Vector3 min = Vector3::One() * Infinity;
    Vector3 max = Vector3::One() * -Infinity;
};

}  // namespace

Vector2 PivotFraction(Pivot pivot) {
    const int place = Clamp(static_cast<int>(pivot), 0, 8);
    return {float(place % 3) / 2, 1 - float(place / 3) / 2};
}

Matrix4 SpaceChange(const Transform* from, const Transform* to) {
    if (from == to) return {};

    Matrix4 up, down;
    for (int lead = GenerationOf(from) - GenerationOf(to); from != to;) {
        if (lead >= 0) {
            up = ToParent(*from) * up;
            from = from->Parent();
            --lead;
        } else {
            down = down * Matrix4::InverseCompose(to->LocalPosition(), to->LocalRotation(), to->LocalScale());
            to = to->Parent();
            ++lead;
        }
    }
    return down * up;
}

Rect TransformRect(const Matrix4& matrix, Rect rect) {
    const Vector2 corner = matrix.TransformPoint({rect.x, rect.y}).XY();
    const Vector2 along = matrix.columns[0].XYZ().XY() * rect.width,
                  across = matrix.columns[1].XYZ().XY() * rect.height;
    return Rect::FromMinMax(corner + Min(along, {}) + Min(across, {}), corner + Max(along, {}) + Max(across, {}));
}

Bounds WidgetBounds(const Transform& content, const Transform* relativeTo, bool inactiveToo) {
    if (!inactiveToo && !content.sceneObject->ActiveSelf()) return {};
    BoundsWalk walk{inactiveToo};
    walk.Visit(content, SpaceChange(&content, relativeTo), true);
    return walk.Result();
}

Bounds BoundsWithin(const Transform& holder, const Transform* relativeTo) {
    BoundsWalk walk{/*inactiveToo=*/false};
    walk.Visit(holder, SpaceChange(&holder, relativeTo), true);
    return walk.Result();
}

Vector2 ConstrainRect(Vector2 min, Vector2 max, Vector2 areaMin, Vector2 areaMax) {
    // Every move between lining up the low edges and lining up the high ones will do.
    const Vector2 toLow = areaMin - min, toHigh = areaMax - max;
    return Max(Min(toLow, toHigh), Min(Max(toLow, toHigh), {}));
}

float SpringShare(float strength, float seconds) {
    return 1 - Exp(-std::max(0.0f, strength * seconds));
}

Vector3 SpringDampen(Vector3& velocity, float strength, float seconds) {
    if (!(strength > 0)) return velocity * seconds;
    const Vector3 lost = velocity * SpringShare(strength, seconds);
    velocity -= lost;
    return lost / strength;
}

}  // namespace engine
