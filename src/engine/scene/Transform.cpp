/*
 * Keeps a pose relative to the parent and derives world values from it by walking the chain of
 * parents. Setters end in Change, which marks the transform and all below it stale and tells the
 * listeners; Recalculate later rebuilds the matrix and clears the mark. Position, Rotation and the
 * point conversions work from the poses themselves, so reading them leaves the mark alone.
 */
#include "engine/scene/Transform.h"

#include "engine/core/Log.h"
#include "engine/core/Prefetch.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/SceneObject.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstring>

namespace engine {
namespace {

Vector3 Unscale(Vector3 vector, Vector3 scale) {
    // An axis scaled to zero can't be undone and gives 0 instead of a division by zero: (6, 4, 5)
    // by (2, 0, 1) is (3, 0, 5).
    for (const auto axis : Vector3::Axes) vector.*axis = scale.*axis == 0 ? 0 : vector.*axis / scale.*axis;
    return vector;
}

// How much the transforms from this one up stretch each axis of a child that is turned so. Exact without rotations.
Vector3 Stretch(const Transform* transform, Quaternion childRotation) {
    Vector3 stretch;
    for (const auto axis : Vector3::Axes) {
        Vector3 unit;
        unit.*axis = 1;
        Vector3 turned = childRotation * unit;
        Vector3 stretched = turned;
        for (const Transform* above = transform; above; above = above->Parent()) {
            turned = above->LocalRotation() * turned;
            stretched = above->LocalRotation() * Scale(stretched, above->LocalScale());
        }
        // One vector went through rotations only, the other through scales too; the second's share
        // along the first is the stretch. Under a parent scaled (2, 1, 1), a child turned 90
        // degrees about z gets (1, 2, 1), as its y axis lies along the parent's x. Without parents
        // the result is 1 on each axis.
        stretch.*axis = Dot(stretched, turned) / Dot(turned, turned);
    }
    return stretch;
}

}  // namespace

// Compared to the bit: == would let a slow movement pass unseen.
template <class Part>
void Transform::Change(Part& part, Part value) {
    if (std::memcmp(&part, &value, sizeof(Part)) == 0) return;
    part = value;
    MarkMoved();
}

void Transform::MarkMoved() {
    // What is stale has only stale transforms below it, since Recalculate asks the parent for its
    // matrix before it clears its own mark. So the walk can stop here, and several changes between
    // two recalculations call OnMoved once.
    if (std::exchange(_stale, true)) return;
    for (const Transform* child : _children) Prefetch(&child->_stale);
    for (Component* listener = _listeners; listener;) {
        std::exchange(listener, listener->_nextListener)->OnMoved();  // which may take it off the list
    }
    for (Transform* child : _children) child->MarkMoved();
}

void Transform::SetLocalPosition(Vector3 position) {
    Change(_position, position);
}

void Transform::SetLocalRotation(Quaternion rotation) {
    Change(_rotation, rotation.Normalised());
}

void Transform::SetLocalAngles(Vector3 angles) {
    Change(_rotation, Quaternion::Euler(angles));
}

void Transform::SetLocalScale(Vector3 scale) {
    Change(_scale, scale);
}

Vector3 Transform::Position() const {
    return _parent ? _parent->ToWorld(_position) : _position;
}

Quaternion Transform::Rotation() const {
    return _parent ? _parent->Rotation() * _rotation : _rotation;
}

Vector3 Transform::WorldScale() const {
    return Scale(_scale, Stretch(_parent, _rotation));
}

void Transform::SetPosition(Vector3 position) {
    // With a parent at (1, 0, 0) scaled by 2, the world position (5, 0, 0) becomes the local (2,
    // 0, 0).
    SetLocalPosition(_parent ? _parent->ToLocal(position) : position);
}

void Transform::SetRotation(Quaternion rotation) {
    SetLocalRotation(_parent ? _parent->Rotation().Inverse() * rotation : rotation);
}

void Transform::SetWorldScale(Vector3 scale) {
    SetLocalScale(Unscale(scale, Stretch(_parent, _rotation)));
}

const Matrix4& Transform::Recalculate() const {
    const Matrix4 own = Matrix4::Compose(_position, _rotation, _scale);
    _toWorld = _parent ? _parent->LocalToWorld() * own : own;
    _stale = false;
    return _toWorld;
}

Matrix4 Transform::WorldToLocal() const {
    const Matrix4 own = Matrix4::InverseCompose(_position, _rotation, _scale);
    // The inverse of parent * own is the two inverses in reverse order. Nothing is cached: each
    // call walks up to the root.
    return _parent ? own * _parent->WorldToLocal() : own;
}

Vector3 Transform::ToWorld(Vector3 point) const {
    for (const Transform* at = this; at; at = at->_parent) {
        point = at->_position + at->_rotation * Scale(point, at->_scale);
    }
    return point;
}

Vector3 Transform::ToLocal(Vector3 point) const {
    // The parents' poses are undone first, from the root down, the reverse of ToWorld.
    if (_parent) point = _parent->ToLocal(point);
    return Unscale(_rotation.Inverse() * (point - _position), _scale);
}

void Transform::Rotate(Vector3 angles, Space space) {
    if (space == Space::Self) {
        // A factor on the right turns about the object's own axes, one on the left, as below,
        // about the world's.
        SetLocalRotation(_rotation * Quaternion::Euler(angles));
    } else {
        SetRotation(Quaternion::Euler(angles) * Rotation());
    }
}

void Transform::Translate(Vector3 by, Space space) {
    SetPosition(Position() + (space == Space::Self ? Rotation() * by : by));
}

void Transform::LookAt(Vector3 point) {
    if (point != Position()) SetForward(point - Position());
}

void Transform::SetParent(Transform* parent, Keep keep) {
    if (parent == _parent || _life == Life::Ending) return;
    if (!_owner || _owner->IsTemplate()) throw std::logic_error("only an object in the world can be given a parent");
    Lifecycle::CheckParent(parent, _owner->name);
    // IsBelow counts the transform itself, so this also refuses an object as its own parent. A
    // loop would leave the walks up the parents without an end.
    if (parent && parent->IsBelow(*this)) {
        throw std::invalid_argument(fmt::format("\"{}\" can't be put below itself", _owner->name));
    }

    if (keep == Keep::LocalPose) {
        Lifecycle::Link(*this, parent);
    } else {
        // Read before Link, as all three depend on the old parent.
        const Vector3 position = Position(), scale = WorldScale();
        const Quaternion rotation = Rotation();
        Lifecycle::Link(*this, parent);
        SetPosition(position);
        SetRotation(rotation);
        // After the rotation, because the stretch from the parents depends on how this transform
        // is turned.
        SetWorldScale(scale);
    }
    // Taken before the callback, which may destroy the object and so clear _owner.
    SceneObject& owner = *_owner;
    Guarded([this] { OnParentChanged(); });
    Lifecycle::FollowActivity(owner);
}

Transform* Transform::Child(int index) const {
    if (index >= 0 && index < ChildCount()) return _children[index];
    throw std::out_of_range(fmt::format("there is no child {} among {}", index, ChildCount()));
}

Transform* Transform::Find(std::string_view path) const {
    if (path.empty()) return const_cast<Transform*>(this);

    const std::string_view first = path.substr(0, path.find('/'));
    // For "Panel/Button" the rest is "Button"; for "Button" alone, min keeps the start at 6, the
    // end, and the empty rest makes the child return itself.
    const std::string_view rest = path.substr(std::min(first.size() + 1, path.size()));
    for (const Transform* child : _children) {
        if (child->_owner->name != first) continue;
        // If this child lacks the rest of the path, a sibling of the same name may still have it.
        if (Transform* found = child->Find(rest)) return found;
    }
    return nullptr;
}

bool Transform::IsBelow(const Transform& other) const {
    return this == &other || (_parent && _parent->IsBelow(other));
}

int Transform::SiblingIndex() const {
    const std::vector<Transform*>& siblings = Lifecycle::Siblings(*this);
    const auto place = std::ranges::find(siblings, this);
    return place == siblings.end() ? 0 : static_cast<int>(place - siblings.begin());
}

void Transform::SetSiblingIndex(int index) {
    std::vector<Transform*>& siblings = Lifecycle::Siblings(*this);
    // Taken out first, so the index counts among the others: in A, B, C, moving A to 2 gives B, C,
    // A. An index out of range means the end.
    if (std::erase(siblings, this) == 0) return;
    siblings.insert(index < 0 || index > std::ssize(siblings) ? siblings.end() : siblings.begin() + index, this);
}

}  // namespace engine
