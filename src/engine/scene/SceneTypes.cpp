/*
 * Registers the types of the scene, its loading and its routines with Types, one call for each
 * group.
 */
#include "engine/scene/SceneTypes.h"

#include "engine/core/types/TypeOf.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"

namespace engine {

void AddSceneTypes() {
    Types::Add<EngineObject, SceneObject, Component, Transform, Space, Keep>();
    Types::Add<World, Scene, SceneLoadMode, SceneFile>();
    Types::Add<RoutineHandle, Wait, WaitCondition, Steps>();
}

}  // namespace engine
