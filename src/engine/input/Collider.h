#pragma once

#include "engine/core/math/Bounds.h"
#include "engine/scene/Component.h"

namespace engine {

// A box that rays and touches meet while it is active and enabled. It turns and scales with its object.
class Collider : public Component {
public:
    virtual Bounds LocalBounds() const = 0;
    Bounds WorldBounds() const;  // the box along the world's axes that holds it

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Physics;

    static inline std::vector<Collider*> _live;  // in no order
    size_t _place = 0;                           // in that list

    BOOST_DESCRIBE_CLASS(Collider, (Component), (LocalBounds, WorldBounds), (), ())
};

class BoxCollider : public Collider {
public:
    Bounds LocalBounds() const override { return {centre, size}; }

    Vector3 centre;
    Vector3 size = Vector3::One();  // it may be flat

    BOOST_DESCRIBE_CLASS(BoxCollider, (Collider), (centre, size), (), ())
};

// Is asked for by a point of the world's x and y, whatever its depth.
class BoxCollider2D : public Collider {
public:
    Bounds LocalBounds() const override { return {ToVector3(offset), ToVector3(size)}; }

    Vector2 offset;
    Vector2 size = Vector2::One();

    BOOST_DESCRIBE_CLASS(BoxCollider2D, (Collider), (offset, size), (), ())
};

}  // namespace engine
