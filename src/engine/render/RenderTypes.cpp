#include "engine/render/RenderTypes.h"

#include "engine/core/TypeOf.h"
#include "engine/render/Camera.h"
#include "engine/render/Lighting.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/TextMesh.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"

namespace engine {

void AddRenderTypes() {
    Types::Add<Camera, ClearKind, RenderFeature, RenderPassEvent, QueueKind, RenderFilter, Light>();
    Types::Add<Renderer, SortingGroup, MeshHolder, MeshRenderer, SpriteRenderer, TextMesh, TextMeshAlignment>();
    Types::Add<RibbonRenderer, LineRenderer, TrailRenderer, LineTextureMode, ParticleSystem, ParticleRenderer>();
}

}  // namespace engine
