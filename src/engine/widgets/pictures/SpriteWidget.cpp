#include "engine/widgets/pictures/SpriteWidget.h"

namespace engine {

std::optional<PicturePart> AtlasPart(const Atlas& atlas, const AtlasEntry& entry) {
    const Texture2D* texture = atlas.MainTexture();
    if (!texture || texture->Width() == 0 || texture->Height() == 0) return std::nullopt;

    const Vector2 whole = Vector2Int{texture->Width(), texture->Height()}.ToFloat();
    const Vector2 size = Vector2Int{entry.width, entry.height}.ToFloat();
    const Rect uv{float(entry.x) / whole.x, 1 - (float(entry.y) + size.y) / whole.y, size.x / whole.x,
                  size.y / whole.y};
    return PicturePart{uv, size, entry.border, entry.padding};
}

void SpriteWidget::SetSprite(std::string_view entry) {
    if (sprite == entry) return;
    sprite = entry;
    MarkChanged();
}

std::optional<PicturePart> SpriteWidget::Part() const {
    const AtlasEntry* entry = Entry();
    return entry ? AtlasPart(*atlas, *entry) : std::nullopt;
}

bool SpriteWidget::LookChanged() {
    const bool sourceChanged = _source.Changed(IdOf(atlas));
    return PictureWidget::LookChanged() || sourceChanged;
}

}  // namespace engine
