#pragma once

#include "engine/core/math/Matrix4.h"
#include "engine/scene/Component.h"

#include <span>
#include <string_view>

namespace engine {

BOOST_DEFINE_ENUM_CLASS(Space, Self, World)
BOOST_DEFINE_ENUM_CLASS(Keep, WorldPose, LocalPose)

// The pose of a scene object and its place in the hierarchy. Angles are Euler angles in degrees.
//
// Every object has exactly one. Adding a subclass, in code or in a template, puts that in the place of the plain one,
// with its pose, parent and children; Weaks to the plain one then read null.
class Transform : public Component {
public:
    Vector3 LocalPosition() const { return _position; }
    Quaternion LocalRotation() const { return _rotation; }
    Vector3 LocalAngles() const { return _rotation.Angles(); }
    Vector3 LocalScale() const { return _scale; }
    void SetLocalPosition(Vector3 position);
    void SetLocalRotation(Quaternion rotation);
    void SetLocalAngles(Vector3 angles);
    void SetLocalScale(Vector3 scale);

    Vector3 Position() const;
    Quaternion Rotation() const;
    Vector3 Angles() const { return Rotation().Angles(); }
    Vector3 WorldScale() const;  // a skew, from uneven scale above a rotation, is lost
    void SetPosition(Vector3 position);
    void SetRotation(Quaternion rotation);
    void SetAngles(Vector3 angles) { SetRotation(Quaternion::Euler(angles)); }

    Vector3 Right() const { return Rotation() * Vector3::Right(); }
    Vector3 Up() const { return Rotation() * Vector3::Up(); }
    Vector3 Forward() const { return Rotation() * Vector3::Forward(); }
    void SetRight(Vector3 right) { SetRotation(Quaternion::FromTo(Vector3::Right(), right)); }
    void SetUp(Vector3 up) { SetRotation(Quaternion::FromTo(Vector3::Up(), up)); }
    void SetForward(Vector3 forward) { SetRotation(Quaternion::LookRotation(forward)); }

    // Toward local, an axis whose scale is zero gives 0.
    const Matrix4& LocalToWorld() const { return _stale ? Recalculate() : _toWorld; }
    Matrix4 WorldToLocal() const;
    Vector3 ToWorld(Vector3 point) const;
    Vector3 ToLocal(Vector3 point) const;

    void Rotate(Vector3 angles, Space space = Space::Self);
    void Translate(Vector3 by, Space space = Space::Self);
    void LookAt(Vector3 point);

    // A new child goes last. Which pose is kept differs from caller to caller: always write it. Throws for a parent
    // that is below this or destroyed, and for the parts of templates.
    void SetParent(Transform* parent, Keep keep = Keep::WorldPose);
    Transform* Parent() const { return _parent; }

    // Valid until the children change: copy it before a loop that moves or destroys them.
    std::span<Transform* const> Children() const { return _children; }
    int ChildCount() const { return static_cast<int>(_children.size()); }
    Transform* Child(int index) const;  // throws when there is none

    // Goes down by exact names, "a/b", and sees inactive children too. The empty path is itself.
    Transform* Find(std::string_view path) const;
    bool IsBelow(const Transform& other) const;  // itself included

    int SiblingIndex() const;
    void SetSiblingIndex(int index);  // outside the siblings' range: last

protected:
    // After SetParent, and before the object's activity follows.
    virtual void OnParentChanged() {}

private:
    friend class Lifecycle;

    void SetWorldScale(Vector3 scale);
    template <class Part>
    void Change(Part& part, Part value);
    void MarkMoved();
    const Matrix4& Recalculate() const;

    Transform* _parent = nullptr;
    std::vector<Transform*> _children;  // each holds a count on its object
    Component* _listeners = nullptr;    // the first of its object's components that OnMoved is called on
    mutable bool _stale = true;         // whether _toWorld is; below a stale transform all are
    Vector3 _position;
    Quaternion _rotation;
    Vector3 _scale = Vector3::One();
    mutable Matrix4 _toWorld;

    BOOST_DESCRIBE_CLASS(Transform, (Component),
                         (LocalPosition, LocalRotation, LocalAngles, LocalScale, SetLocalPosition, SetLocalRotation,
                          SetLocalAngles, SetLocalScale, Position, Rotation, Angles, WorldScale, SetPosition,
                          SetRotation, SetAngles, Right, Up, Forward, SetRight, SetUp, SetForward, LocalToWorld,
                          WorldToLocal, ToWorld, ToLocal, Rotate, Translate, LookAt, SetParent, Parent, Children,
                          ChildCount, Child, Find, IsBelow, SiblingIndex, SetSiblingIndex),
                         (), ())
};

}  // namespace engine
