/*
 * Hands authored values over to the lighting, a renderer or the world when a component starts, is
 * created or is enabled. The light maps are global state in Lighting, so the last component to
 * write them wins.
 */
#include "map/units/render/SceneSetters.h"

#include "engine/render/Lighting.h"
#include "engine/scene/World.h"

namespace game {

using engine::Lighting;

void LightmapAutoSetter::OnStarted() {
    Lighting::lightMaps = lightmaps;
    Lighting::directionalLightMaps = false;
}

// With isZero at its initial true, the first call sets list 0, the second list 1, the third list 0
// again.
void ModifyLightmapping::OnModify() {
    Lighting::lightMaps = isZero ? lightMappingList0 : lightMappingList1;
    isZero = !isZero;
}

// Runs on enabling and at the start; repeating it only writes the same values.
void RendererLightmapParamSetter::Apply() const {
    if (!targetRenderer) return;
    targetRenderer->lightMap = lightmapIndex;
    targetRenderer->lightMapOffset = lightmapParam;
}

void RuntimeObjectCreator::OnStarted() {
    if (!template_) return;
    _runtimeInst = engine::World::Copy(*template_, transform);
    // Activates the copy itself; the template's own state stays as it was.
    if (_runtimeInst) _runtimeInst->SetActive(true);
}

void RuntimeObjectCreator::OnDestroyed() {
    engine::World::Destroy(_runtimeInst);
}

void RuntimeStaticBatch::OnCreated() {
    for (SceneObject* root : batchRoots) {
        if (root) Lighting::BatchStatic(*root);
    }
}

void TransparentRendererOrderAdjustor::OnStarted() {
    if (auto* renderer = sceneObject->Get<engine::Renderer>()) renderer->sortingOrder = sortingOrder;
}

}  // namespace game
