#include "engine/render/RenderTypes.h"

#include "engine/core/types/TypeOf.h"
#include "engine/render/Camera.h"
#include "engine/render/Lighting.h"
#include "engine/render/renderers/LineRenderer.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/render/renderers/TextMesh.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"

namespace engine {

void AddRenderTypes() {
    Types::Add<Camera, ClearKind, RenderFeature, RenderPassEvent, QueueKind, RenderFilter, Light>();
    Types::Add<Renderer, SortingGroup, MeshHolder, MeshRenderer, SpriteRenderer, TextMesh, TextMeshAlignment>();
    Types::Add<RibbonRenderer, LineRenderer, TrailRenderer, LineTextureMode, ParticleSystem, ParticleRenderer>();
}

}  // namespace engine
