#include "engine/widgets/pictures/TextureWidget.h"

namespace engine {

Texture* TextureWidget::MainTexture() const {
    if (texture && !splitAlpha) return texture;
    const Material* drawnWith = GetMaterial();
    return drawnWith ? drawnWith->MainTexture() : nullptr;
}

std::optional<PicturePart> TextureWidget::Part() const {
    const Texture* shown = MainTexture();
    if (!shown) return solid ? std::optional(PicturePart{uvRect, Widget::LocalRect().Size()}) : std::nullopt;

    const Vector2Int whole = splitAlpha && splitAlpha->width > 0 ? Vector2Int{splitAlpha->width, splitAlpha->height}
                                                                 : Vector2Int{shown->Width(), shown->Height()};
    return PicturePart{uvRect, Scale(whole.ToFloat(), {std::abs(uvRect.width), std::abs(uvRect.height)}), border};
}

bool TextureWidget::LookChanged() {
    const bool sourceChanged = _source.Changed(IdOf(MainTexture()), IdOf(GetMaterial()), uvRect, border, solid);
    return PictureWidget::LookChanged() || sourceChanged;
}

}  // namespace engine
