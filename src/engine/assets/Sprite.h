#pragma once

#include "engine/assets/Material.h"
#include "engine/core/math/Bounds.h"
#include "engine/core/math/Rect.h"

namespace engine {

// A rectangle of a texture. Rectangle and pivot count from the bottom left.
class Sprite : public Asset {
public:
    Sprite() = default;
    Sprite(Texture2D* picture, Rect part, Vector2 pivotFraction = {0.5f, 0.5f}, float density = 100);

    Vector2 PivotPixels() const { return Scale(pivot, rect.Size()); }

    // Its mesh, in units around the pivot: bottom left, top left, top right, bottom right.
    Bounds LocalBounds() const;
    std::vector<Vector2> Vertices() const;
    std::vector<Vector2> Uvs() const;
    Rect UvRect() const;
    std::vector<int> Triangles() const { return {0, 1, 2, 2, 3, 0}; }

    // A file that gives no rectangle means the whole texture.
    void OnLoaded() override;

    Weak<Texture2D> texture;
    Weak<Texture2D> alphaTexture;
    Rect rect;
    Vector2 pivot{0.5f, 0.5f};  // as a fraction of the rectangle
    float pixelsPerUnit = 100;
    Vector4 border;  // left, bottom, right, top

private:
    BOOST_DESCRIBE_CLASS(Sprite, (Asset),
                         (PivotPixels, LocalBounds, texture, alphaTexture, rect, pivot, pixelsPerUnit, border), (), ())
};

// One picture of an atlas, in pixels from the texture's top left.
struct AtlasEntry {
    std::string name;
    int x = 0, y = 0, width = 0, height = 0;
    Vector4 border;             // the part that isn't stretched: left, bottom, right, top
    Vector4 padding;            // the transparent rim that was cut off, in the same order
    Vector2 pivot{0.5f, 0.5f};  // of its sprite
};
BOOST_DESCRIBE_STRUCT(AtlasEntry, (), (name, x, y, width, height, border, padding, pivot))

// Many pictures in one texture, found by name.
class Atlas : public Asset {
public:
    // Null for an unknown name.
    const AtlasEntry* Find(std::string_view entry) const;
    Sprite* GetSprite(std::string_view entry);  // the atlas owns it, and gives the same one each time

    Texture2D* MainTexture() const;  // its own, or else the material's

    // Refuses an entry that doesn't lie within the texture.
    void OnLoaded() override;

    Weak<Material> material;
    Weak<Texture2D> texture;
    bool premultiplied = false;
    float pixelsPerUnit = 100;
    std::vector<AtlasEntry> entries;

private:
    std::map<std::string, Ref<Sprite>, std::less<>> _sprites;

    BOOST_DESCRIBE_CLASS(Atlas, (Asset),
                         (GetSprite, MainTexture, material, texture, premultiplied, pixelsPerUnit, entries), (), ())
};

}  // namespace engine
