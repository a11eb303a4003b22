/*
 * Hands the smoothed frame time to the subscribed players, and destroys the listed meshes on
 * request, emptying the list first.
 */
#include "ui/lists/animation/BakedAnimationUpdateFacade.h"

#include "engine/scene/World.h"
#include "engine/time/Clock.h"

namespace game {

void BakedAnimationUpdateFacade::ClearAllMesh() {
    for (const Weak<engine::Mesh>& mesh : std::exchange(allMeshes, {})) engine::World::Destroy(mesh);
}

void BakedAnimationUpdateFacade::OnFrame() {
    updateEvent.Raise(engine::Clock::SmoothDelta());
}

}  // namespace game
