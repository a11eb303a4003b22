/*
 * Hands out models that show sprites and takes them back for reuse. GetTemplateFromPool looks the
 * sprite up, takes a parked model through Reuse or makes one through Build, then dresses it. All
 * methods share one rule: the models below _liveCount are handed out, the rest are parked, and an
 * id is an index into _models.
 */
#include "map/framework/pools/MapModelPool.h"

#include "engine/scene/World.h"
#include "foundation/helpers/ExtraMethods.h"
#include "map/framework/core/MapRoot.h"

namespace game {
namespace {

constexpr const char* modelRootName = "MapModelPoolRoot";

SceneObject* CreateModelPart(const char* name, int layer, Transform* parent) {
    SceneObject* part = engine::World::Create(name);
    part->layer = layer;
    part->transform->SetParent(parent, engine::Keep::LocalPose);
    return part;
}

}  // namespace

MapModelPool::MapModelPool(AdvancedEngineSpritePack* pack)
    : spritePack(pack), _root(engine::World::Find(modelRootName)) {
    // The root is looked up by name first, so a pool made while another's root exists shares it.
    if (!_root) _root = MapRoot::AddMapObject(modelRootName);
}

Ref<MapModelPoolObject> MapModelPool::GetTemplateFromPool(std::string_view path, int layer, Transform* parent) {
    const Ref<SingleSpriteInfo> info = spritePack->GetSprite(path);
    // Tested before a model is taken, so an unknown path leaves the pool as it was.
    if (!info) return nullptr;
    Ref<MapModelPoolObject> model = Reuse(layer);
    // Reuse gives null only when nothing is parked. Then _liveCount equals the size, so the new
    // model lands at the index that becomes its id.
    if (!model) model = _models.emplace_back(Build(layer, parent));
    model->id = _liveCount++;
    model->spriteInfo = info;
    model->renderer->SetSprite(info->sprite);
    model->renderer->SetSharedMaterial(info->mat);
    model->modelTrans->SetLocalPosition(info->pos);
    model->modelTrans->SetLocalRotation(info->rotation);
    model->modelTrans->SetLocalScale(info->scale);
    return model;
}

Ref<MapModelPoolObject> MapModelPool::Build(int layer, Transform* parent) const {
    auto model = MakeRef<MapModelPoolObject>();
    model->container =
        parent ? parent->sceneObject.Get() : CreateModelPart("MapModelTemplate", layer, _root->transform);
    model->containerTrans = model->container->transform;
    SceneObject* child = CreateModelPart("model", layer, model->containerTrans);
    model->renderer = child->Add<engine::SpriteRenderer>();
    model->modelTrans = child->transform;
    return model;
}

Ref<MapModelPoolObject> MapModelPool::Reuse(int layer) {
    // Each destroyed model found at _liveCount shortens _models by one, so the loop ends with a
    // usable model or with none parked.
    while (_liveCount < std::ssize(_models)) {
        Ref<MapModelPoolObject>& model = _models[_liveCount];
        if (model->container && model->renderer) {
            ExtraMethods::Reset(*model->container->transform);
            model->container->layer = model->renderer->sceneObject->layer = layer;
            return model;
        }
        _models.back()->id = _liveCount;  // destroyed: the last takes its place
        model = _models.back();
        _models.pop_back();
    }
    return nullptr;
}

void MapModelPool::RecycleTemplate(MapModelPoolObject* model) {
    if (!model || model->id < 0 || model->id >= _liveCount || _models[model->id] != model) return;
    const int place = model->id;
    // With 3 live and place 0, the count drops to 2 and slots 0 and 2 swap: the last live model
    // gets id 0, and this one, now the first parked, id 2.
    std::swap(_models[place], _models[--_liveCount]);
    _models[place]->id = place;
    model->id = _liveCount;

    model->spriteInfo = nullptr;
    if (engine::SpriteRenderer* renderer = model->renderer) {
        renderer->colour = Colour::White();
        renderer->SetSharedMaterial(nullptr);
        renderer->SetSprite(nullptr);
    }
    if (SceneObject* container = model->container) {
        container->transform->SetParent(_root->transform, engine::Keep::WorldPose);
        container->SetActive(false);
    }
}

void MapModelPool::Dispose() {
    // With the count at 0, RecycleTemplate ignores a model that its user still holds.
    _liveCount = 0;
    for (const Ref<MapModelPoolObject>& model : std::exchange(_models, {})) {
        if (model->renderer) model->renderer->SetSprite(nullptr);
        model->spriteInfo = nullptr;
    }
}

void MapModelPool::OnGPUInstanceRender() {
    throw std::logic_error("MapModelPool.OnGPUInstanceRender is not implemented");
}

}  // namespace game
