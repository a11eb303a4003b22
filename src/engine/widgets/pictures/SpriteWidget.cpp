#include "engine/widgets/pictures/SpriteWidget.h"

#include "engine/core/Log.h"
#include "engine/scene/ScenePath.h"

#include <fmt/format.h>

#include <set>

namespace engine {
namespace {

// Once for all rows of a list.
void ReportMissing(const SpriteWidget& widget) {
    static std::set<std::pair<int32_t, std::string>> reported;  // an atlas's id is never given again
    if (!reported.emplace(widget.atlas->Id(), widget.SpriteName()).second) return;
    Log::Warning(fmt::format("{}: the atlas {} has no \"{}\"", PathOf(*widget.sceneObject), widget.atlas->name,
                             widget.SpriteName()));
}

}  // namespace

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
    if (const AtlasEntry* entry = Entry()) return AtlasPart(*atlas, *entry);
    if (atlas && !sprite.empty()) ReportMissing(*this);
    return std::nullopt;
}

bool SpriteWidget::LookChanged() {
    const bool sourceChanged = _source.Changed(IdOf(atlas));
    return PictureWidget::LookChanged() || sourceChanged;
}

}  // namespace engine
