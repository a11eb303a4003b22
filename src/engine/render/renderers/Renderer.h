#pragma once

#include "engine/assets/Material.h"
#include "engine/assets/Mesh.h"
#include "engine/assets/Sprite.h"
#include "engine/scene/Component.h"

namespace engine {

class Batch;
class SortingGroup;
struct DrawItem;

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
    void SetProperty(int id, Properties::Property value) { _properties.Set(id, std::move(value)); }  // the others stay

    Bounds WorldBounds() const;
    bool IsVisible() const { return _visible; }  // to any camera, when the last frame was drawn

    // For a display, of an item without a mesh: its quads or text, in the item's space, for a camera that looks that
    // way. So a frame that nobody sees builds no geometry.
    virtual void Fill(Batch&, Vector3 /*viewDirection*/) const {}

    std::vector<Weak<Material>> sharedMaterials;
    std::string sortingLayer = "Default";
    int sortingOrder = 0;
    bool facesCamera = false;  // it keeps its place and size, but its x and y follow the screen's; set by templates

    // Recorded.
    int lightMap = -1;
    Vector4 lightMapOffset{1, 1, 0, 0};
    bool castsShadows = true;
    bool receivesShadows = true;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnMoved() override;

    // Culling keeps the bounds until BoundsChanged. Those that hang on public fields are asked for in every frame.
    virtual Bounds LocalBounds() const { return {}; }
    virtual Bounds CullingBounds() const { return LocalBounds(); }  // may be wider, so as to hold for longer
    virtual bool BoundsChangeUnnoticed() const { return true; }
    virtual bool InWorldSpace() const { return false; }  // its bounds and geometry ignore the transform
    void BoundsChanged();

    // Names its mesh or sprite; false while it has nothing to show.
    virtual bool Shows(DrawItem&) const { return false; }

private:
    friend class DrawOrder;
    friend class RendererList;
    friend class SortingGroup;

    Bounds InWorld(const Bounds& local) const;

    int _place = -1;  // in the RendererList
    int _seenInFrame = -1;
    bool _changed = false;  // these two: it stands in that list of the RendererList
    bool _watched = false;
    bool _visible = false;
    bool _madeOwnMaterial = false;
    SortingGroup* _group = nullptr;
    Ref<Material> _ownMaterial;  // described, so that a copy of the renderer keeps alive what it shows
    Properties _properties;

    BOOST_DESCRIBE_CLASS(Renderer, (Component),
                         (SharedMaterial, SetSharedMaterial, OwnMaterial, WorldBounds, IsVisible, sharedMaterials,
                          sortingLayer, sortingOrder, facesCamera, lightMap, lightMapOffset, castsShadows,
                          receivesShadows),
                         (), (_ownMaterial))
};

// Says which mesh its object has.
class MeshHolder : public Component {
public:
    // A copy of the mesh that takes its place, made on first use; it goes with the holder.
    Mesh* OwnMesh();

    Weak<Mesh> mesh;

private:
    Ref<Mesh> _ownMesh;  // described, as a renderer's own material is
    bool _madeOwnMesh = false;

    BOOST_DESCRIBE_CLASS(MeshHolder, (Component), (OwnMesh, mesh), (), (_ownMesh))
};

// Shows the mesh of the MeshHolder beside it, a material for each submesh. A model or skeleton shows as the sprite
// that its template gives it instead.
class MeshRenderer : public Renderer {
public:
    void Fill(Batch& batch, Vector3) const override;

    Weak<Sprite> standIn;
    bool standInShown = true;

protected:
    Bounds LocalBounds() const override;
    bool Shows(DrawItem& item) const override;

private:
    const Mesh* HeldMesh() const;

    mutable Weak<MeshHolder> _holder;

    BOOST_DESCRIBE_CLASS(MeshRenderer, (Renderer), (standIn, standInShown), (), ())
};

// The renderers on and below its object are sorted among themselves, and take one place together among the others.
class SortingGroup : public Component {
public:
    std::string sortingLayer = "Default";
    int sortingOrder = 0;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class DrawOrder;
    friend class RendererList;

    static SortingGroup* AtOrAbove(const Transform* transform);
    void TellMembers() const;

    size_t _list = 0;  // of its members, in the DrawOrder

    BOOST_DESCRIBE_CLASS(SortingGroup, (Component), (sortingLayer, sortingOrder), (), ())
};

}  // namespace engine
