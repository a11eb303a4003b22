#include "engine/render/RenderTypes.h"

#include "engine/core/TypeOf.h"
#include "engine/render/Camera.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/TextMesh.h"
#include "engine/scene/SceneObject.h"

namespace engine {

void AddRenderTypes() {
    Types::Add<Camera, ClearKind, Renderer, MeshHolder, MeshRenderer, SpriteRenderer, TextMesh>();
}

}  // namespace engine
