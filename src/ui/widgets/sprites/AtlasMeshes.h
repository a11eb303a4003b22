#pragma once

// Sprites of an atlas on meshes in the world, outside any panel.

#include "engine/render/renderers/Renderer.h"
#include "foundation/Engine.h"

namespace game {

// From its start on, shows one sprite on the MeshHolder and MeshRenderer beside it: a plane that is one unit high, to
// be seen from behind.
class SingleUISpriteRenderer : public Component {
public:
    std::string spriteName;
    Weak<engine::Atlas> atlas;
    float _alpha = 1;  // reaches the mesh in steps of 0.01; the lowest step leaves what was there

protected:
    void OnStarted() override;
    void OnDestroyed() override;

private:
    void OnAfterFrame() override;

    int _lastStepAlpha = 100;
    Weak<engine::Mesh> _mesh;
    Ref<engine::Material> _ownMaterial;  // for an atlas that has none

    BOOST_DESCRIBE_CLASS(SingleUISpriteRenderer, (Component), (spriteName, atlas, _alpha), (), ())
};

// Shows one of several parts of a material's texture on a renderer, and never changes the material.
class UIAtlasWithMeshRenderer : public Component {
public:
    // Shows from its start on. An unknown name hides the renderer.
    std::string spName() const { return _spName; }
    void set_spName(std::string_view value);

    Weak<engine::MeshRenderer> meshRenderer;
    Weak<engine::Material> material;
    std::vector<engine::AtlasEntry> sprites;

protected:
    void OnStarted() override;

private:
    void ShowSprite() const;

    std::string _spName = "UN";
    std::optional<Vector2> _textureSize;  // from its start on

    BOOST_DESCRIBE_CLASS(UIAtlasWithMeshRenderer, (Component), (spName, set_spName, meshRenderer, material, sprites),
                         (), (_spName))
};

}  // namespace game
