#pragma once

#include "engine/assets/Material.h"
#include "engine/assets/Mesh.h"
#include "engine/scene/Component.h"

namespace engine {

// The base of what shows its object in the world.
class Renderer : public Component {
public:
    Material* SharedMaterial() const;  // the first
    void SetSharedMaterial(Material* material);

    // A copy of the first material that takes its place, made on first use; it goes with the renderer.
    Material* OwnMaterial();

    // Both copy, since one set serves many renderers: read this one's, change a value, write it back.
    void GetProperties(Properties& out) const { out = _properties; }
    void SetProperties(const Properties& properties) { _properties = properties; }

    Bounds WorldBounds() const;

    std::vector<Weak<Material>> sharedMaterials;
    std::string sortingLayer = "Default";
    int sortingOrder = 0;
    int lightMap = -1;
    Vector4 lightMapOffset{1, 1, 0, 0};
    bool castsShadows = true;
    bool receivesShadows = true;

protected:
    virtual Bounds LocalBounds() const { return {}; }

private:
    Ref<Material> _ownMaterial;  // described, so that a copy of the renderer keeps alive what it shows
    bool _madeOwnMaterial = false;
    Properties _properties;

    BOOST_DESCRIBE_CLASS(Renderer, (Component),
                         (SharedMaterial, SetSharedMaterial, OwnMaterial, WorldBounds, sharedMaterials, sortingLayer,
                          sortingOrder, lightMap, lightMapOffset, castsShadows, receivesShadows),
                         (), (_ownMaterial))
};

// Says which mesh its object has.
class MeshHolder : public Component {
public:
    Weak<Mesh> mesh;

private:
    BOOST_DESCRIBE_CLASS(MeshHolder, (Component), (mesh), (), ())
};

// Shows the mesh of the MeshHolder beside it.
class MeshRenderer : public Renderer {
protected:
    Bounds LocalBounds() const override;

private:
    BOOST_DESCRIBE_CLASS(MeshRenderer, (Renderer), (), (), ())
};

}  // namespace engine
