#pragma once

#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "map/framework/pools/IBatchRenderContext.h"
#include "map/framework/pools/SpritePacks.h"

namespace game {

// A container that its user places, and below it the sprite.
class MapModelPoolObject : public Object {
public:
    int id = 0;  // its index in the pool
    Weak<SceneObject> container;
    Weak<Transform> containerTrans;
    Weak<engine::SpriteRenderer> renderer;
    Weak<Transform> modelTrans;
    Ref<SingleSpriteInfo> spriteInfo;  // null while it is parked

private:
    BOOST_DESCRIBE_CLASS(MapModelPoolObject, (), (id, container, containerTrans, renderer, modelTrans, spriteInfo), (),
                         ())
};

// Shows map items as the sprites of a pack, which is far cheaper than their templates. Main thread only.
class MapModelPool : public IBatchRenderContext {
public:
    explicit MapModelPool(AdvancedEngineSpritePack* pack);
    static Ref<MapModelPool> Make(AdvancedEngineSpritePack* pack) { return MakeRef<MapModelPool>(pack); }

    bool CanGetTemplateFromPool(std::string_view path) const { return spritePack && spritePack->HasSprite(path); }

    // Null for a path that the pack lacks. A parked model comes inactive and under the pool's root, whatever `parent`
    // is. For a new one `parent`, if given, is itself the container, and will be parked with it.
    Ref<MapModelPoolObject> GetTemplateFromPool(std::string_view path, int layer, Transform* parent = nullptr);

    // One that is parked already, or another pool's, is ignored.
    void RecycleTemplate(MapModelPoolObject* model);

    // Blanks and forgets all models. Their scene objects stay where they are.
    void Dispose();

    int liveCount() const { return _liveCount; }

    // The renderers draw by themselves.
    bool active() const override { return true; }
    bool supportGPUInstance() const override { return false; }
    void OnGPUInstanceRender() override;
    void OnNormalRender() override {}

    const Weak<AdvancedEngineSpritePack> spritePack;

private:
    Ref<MapModelPoolObject> Build(int layer, Transform* parent) const;
    Ref<MapModelPoolObject> Reuse(int layer);

    Weak<SceneObject> _root;
    std::vector<Ref<MapModelPoolObject>> _models;  // those handed out, then the parked ones
    int _liveCount = 0;

    BOOST_DESCRIBE_CLASS(MapModelPool, (IBatchRenderContext),
                         (Make, CanGetTemplateFromPool, GetTemplateFromPool, RecycleTemplate, Dispose, liveCount,
                          spritePack),
                         (), ())
};

}  // namespace game
