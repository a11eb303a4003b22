#include "engine/assets/Sprite.h"

namespace engine {
namespace {

std::vector<Vector2> CornersOf(Vector2 min, Vector2 max) {
    return {min, {min.x, max.y}, max, {max.x, min.y}};
}

}  // namespace

Sprite::Sprite(Texture2D* picture, Rect part, Vector2 pivotFraction, float density)
    : texture(picture), rect(part), pivot(pivotFraction), pixelsPerUnit(density) {}

Bounds Sprite::LocalBounds() const {
    return {ToVector3((rect.Size() / 2 - PivotPixels()) / pixelsPerUnit), ToVector3(rect.Size() / pixelsPerUnit)};
}

std::vector<Vector2> Sprite::Vertices() const {
    const Bounds bounds = LocalBounds();
    return CornersOf(bounds.Min().XY(), bounds.Max().XY());
}

std::vector<Vector2> Sprite::Uvs() const {
    if (!texture || texture->GetPixels().empty()) return CornersOf({}, Vector2::One());
    const Vector2 pixel{1.0f / texture->Width(), 1.0f / texture->Height()};
    return CornersOf(Scale(rect.Min(), pixel), Scale(rect.Max(), pixel));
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
    if (known != _sprites.end() && !known->second->Destroyed()) return known->second.Get();
    const AtlasEntry* place = Find(entry);
    if (!place) return nullptr;

    Texture2D* picture = MainTexture();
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
    return texture || !material ? texture.Get() : dynamic_cast<Texture2D*>(material->MainTexture());
}

}  // namespace engine
