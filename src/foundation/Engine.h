#pragma once

// The engine's everyday names, as the game writes them. All others keep their engine::.

#include "engine/core/Describe.h"
#include "engine/core/Event.h"
#include "engine/core/Value.h"

namespace engine {
class Component;
class SceneObject;
class Transform;
}  // namespace engine

namespace game {

using engine::MakeRef;
using engine::Object;
using engine::Ref;
using engine::RefCast;
using engine::Weak;

using engine::Event;
using engine::Subscription;

using engine::Bytes;
using engine::ByteSpan;
using engine::Value;

using engine::Colour;
using engine::Quaternion;
using engine::Vector2;
using engine::Vector2Int;
using engine::Vector3;
using engine::Vector3Int;
using engine::Vector4;

using engine::Component;
using engine::SceneObject;
using engine::Transform;

}  // namespace game
