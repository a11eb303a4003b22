/*
 * Works out where a sprite's four corners lie in space and on its texture, and makes sprites from
 * the entries of an atlas. Both sets of corners come from one helper in one order, on which the
 * sprite's triangle indices rely. An atlas makes a sprite at the first request and keeps it for
 * later ones.
 */
#include "engine/assets/Sprite.h"

#include <fmt/format.h>

namespace engine {
namespace {

std::vector<Vector2> CornersOf(Vector2 min, Vector2 max) {
    return {min, {min.x, max.y}, max, {max.x, min.y}};
}

}  // namespace

Sprite::Sprite(Texture2D* picture, Rect part, Vector2 pivotFraction, float density)
    : texture(picture), rect(part), pivot(pivotFraction), pixelsPerUnit(density) {}

Bounds Sprite::LocalBounds() const {
    // The centre as seen from the pivot, then the size. For 100 by 50 pixels, pivot (0.5, 0) and
    // 100 pixels per unit, (50, 25) - (50, 0) gives the centre (0, 0.25), and the size is (1,
    // 0.5).
    return {ToVector3((rect.Size() / 2 - PivotPixels()) / pixelsPerUnit), ToVector3(rect.Size() / pixelsPerUnit)};
}

std::vector<Vector2> Sprite::Vertices() const {
    const Bounds bounds = LocalBounds();
    return CornersOf(bounds.Min().XY(), bounds.Max().XY());
}

std::vector<Vector2> Sprite::Uvs() const {
    return CornersOf(UvRect().Min(), UvRect().Max());
}

Rect Sprite::UvRect() const {
    // Also keeps a side of 0 out of the divisions below.
    if (!texture || texture->Width() == 0 || texture->Height() == 0) return {0, 0, 1, 1};
    const Vector2 pixel{1.0f / texture->Width(), 1.0f / texture->Height()};
    return Rect::FromMinMax(Scale(rect.Min(), pixel), Scale(rect.Max(), pixel));
}

void Sprite::OnLoaded() {
    if (texture && rect == Rect()) rect = {0, 0, float(texture->Width()), float(texture->Height())};
}

const AtlasEntry* Atlas::Find(std::string_view entry) const {
    const auto found = std::ranges::find(entries, entry, &AtlasEntry::name);
    return found == entries.end() ? nullptr : &*found;
}

Sprite* Atlas::GetSprite(std::string_view entry) {
    const auto known = _sprites.find(entry);
    // A kept sprite that has been destroyed is made anew.
    if (known != _sprites.end() && !known->second->Destroyed()) return known->second.Get();
    const AtlasEntry* place = Find(entry);
    if (!place) return nullptr;

    Texture2D* picture = MainTexture();
    // Entries count down from the top, sprites up from the bottom: in a texture 256 high, y 16 and
    // height 64 give 256 - 16 - 64 = 176.
    const float bottom = picture ? float(picture->Height()) - place->y - place->height : 0;
    const auto sprite =
        MakeRef<Sprite>(picture, Rect{float(place->x), bottom, float(place->width), float(place->height)});
    sprite->name = entry;
    sprite->pixelsPerUnit = pixelsPerUnit;
    sprite->border = place->border;
    sprite->pivot = place->pivot;
    _sprites[sprite->name] = sprite;
    return sprite.Get();
}

Texture2D* Atlas::MainTexture() const {
    // The cast gives null when the material shows another kind, such as a RenderTexture.
    return texture || !material ? texture.Get() : dynamic_cast<Texture2D*>(material->MainTexture());
}

void Atlas::OnLoaded() {
    const Texture2D* picture = MainTexture();
    const auto fits = [](int start, int length, int side) {
        // Written without start + length, which could overflow.
        return start >= 0 && length >= 0 && length <= side - start;
    };
    for (const AtlasEntry& entry : entries) {
        if (!picture ||
            (fits(entry.x, entry.width, picture->Width()) && fits(entry.y, entry.height, picture->Height())))
            continue;
        throw std::out_of_range(fmt::format("the entry \"{}\" lies outside the texture", entry.name));
    }
}

}  // namespace engine
