#pragma once

#include "engine/render/renderers/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

// What art puts into a scene to set it up: light maps, order, batches, and references that keep assets loaded.

namespace game {

// Makes these the scene's light maps, at its start.
class LightmapAutoSetter : public Component {
public:
    std::vector<Weak<engine::Texture2D>> lightmaps;

protected:
    void OnStarted() override;

    BOOST_DESCRIBE_CLASS(LightmapAutoSetter, (Component), (lightmaps), (), ())
};

class ModifyLightmapping : public Component {
public:
    void OnModify();  // the two lists become the scene's light maps by turns

    std::vector<Weak<engine::Texture2D>> lightMappingList0, lightMappingList1;
    bool isZero = true;  // which is next

    BOOST_DESCRIBE_CLASS(ModifyLightmapping, (Component), (OnModify, lightMappingList0, lightMappingList1, isZero), (),
                         ())
};

class RendererLightmapParamSetter : public Component {
public:
    Weak<engine::Renderer> targetRenderer;
    int lightmapIndex = 0;
    Vector4 lightmapParam;  // scale, then offset

protected:
    void OnEnabled() override { Apply(); }
    void OnStarted() override { Apply(); }

private:
    void Apply() const;

    BOOST_DESCRIBE_CLASS(RendererLightmapParamSetter, (Component), (targetRenderer, lightmapIndex, lightmapParam), (),
                         ())
};

// Has an instance of the template below it from its start to its end.
class RuntimeObjectCreator : public Component {
public:
    Weak<SceneObject> template_;

protected:
    void OnStarted() override;
    void OnDestroyed() override;

private:
    Weak<SceneObject> _runtimeInst;

    BOOST_DESCRIBE_CLASS(RuntimeObjectCreator, (Component), (template_), (), ())
};

class RuntimeStaticBatch : public Component {
public:
    std::vector<Weak<SceneObject>> batchRoots;

protected:
    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(RuntimeStaticBatch, (Component), (batchRoots), (), ())
};

class TransparentRendererOrderAdjustor : public Component {
public:
    int sortingOrder = 0;  // its object's renderer gets it at the start

protected:
    void OnStarted() override;

    BOOST_DESCRIBE_CLASS(TransparentRendererOrderAdjustor, (Component), (sortingOrder), (), ())
};

struct ShadersRef : Component {
    std::vector<Weak<engine::Shader>> m_refShaders;
};
BOOST_DESCRIBE_STRUCT(ShadersRef, (Component), (m_refShaders))

struct ShaderAssetReference : Component {
    std::vector<Weak<engine::Shader>> shaders;
};
BOOST_DESCRIBE_STRUCT(ShaderAssetReference, (Component), (shaders))

struct TreeSpriteReplace : Component {
    std::vector<Weak<engine::Sprite>> sprites;
};
BOOST_DESCRIBE_STRUCT(TreeSpriteReplace, (Component), (sprites))

}  // namespace game
