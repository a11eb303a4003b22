#pragma once

// The framework's classes have a namespace, since scripts know them by their full names. The game writes them without.

#include "engine/core/math/Rect.h"
#include "foundation/Engine.h"

namespace game {

namespace ZIV::Framework::Map {
class IMapContent;
class IMapEntityComponent;
class LodEntity;
class MapDisplayData;
class MapElement;
class MapEntity;
class MapEntityCollection;
class MapEntityPool;
class MapManager;
class Quadtree;
class QuadtreeManager;
class QuadtreeNode;
class VisibleQueue;
}  // namespace ZIV::Framework::Map

using namespace ZIV::Framework::Map;

}  // namespace game
