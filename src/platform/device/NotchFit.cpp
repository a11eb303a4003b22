/*
 * Gives the cameras below an object the shared view rectangle, and orthographic ones the shared
 * size.
 */
#include "platform/device/NotchFit.h"

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace game {

void NotchFit::FixCamera(SceneObject& root, std::string_view ignoreCamera) {
    if (!differentResolution) return;
    for (engine::Camera* camera : root.AllBelow<engine::Camera>(/*inactiveToo=*/true)) {
        // An empty name excludes nothing, not even a camera on an unnamed object.
        if (!ignoreCamera.empty() && camera->sceneObject->name == ignoreCamera) continue;
        camera->viewport = cameraViewRect;
        if (camera->orthographic) camera->size = orthographicSize;
    }
}

}  // namespace game
