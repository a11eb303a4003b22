#pragma once

#include "map/framework/pools/InstanceLease.h"

namespace game {

// The effect with which a guide points at a view of the HUD. It goes with its owner.
class ViewGuide {
public:
    using Container = std::function<SceneObject*()>;  // asked when the effect arrives; may give none

    ~ViewGuide() { Remove(); }

    // Shows the effect in the container, at that widget depth. Until Remove, another call only moves it.
    void Add(Vector3 offset, int depth, std::string_view assetPath, Container container);
    void Remove();

    bool Pending() const { return _effect.Pending(); }

private:
    void Show(SceneObject& effect, const SceneObject* container);

    bool _added = false;
    InstanceLease _effect;
    Weak<Component> _widget;
    Vector3 _offset;
    int _depth = 0;
};

}  // namespace game
