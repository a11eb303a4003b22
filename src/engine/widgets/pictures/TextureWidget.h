#pragma once

#include "engine/widgets/pictures/PictureWidget.h"

namespace engine {

// A picture whose colours and alpha lie apart, and the material that joins them.
class SplitAlphaTexture : public DataAsset {
public:
    int width = 0;
    int height = 0;
    Weak<Material> etcMat;

    BOOST_DESCRIBE_CLASS(SplitAlphaTexture, (DataAsset), (width, height, etcMat), (), ())
};

// A widget that shows a texture of its own, or else its material's.
class TextureWidget : public PictureWidget {
public:
    std::optional<PicturePart> Part() const override;
    Texture* MainTexture() const override;
    Material* GetMaterial() const override { return splitAlpha ? splitAlpha->etcMat : material; }

    Weak<Texture> texture;
    Weak<Material> material;
    Weak<SplitAlphaTexture> splitAlpha;  // drawn instead of the two above
    Rect uvRect{0, 0, 1, 1};
    Vector4 border;      // in pixels: left, bottom, right, top
    bool solid = false;  // without a texture it is a box of its colour

protected:
    bool LookChanged() override;

private:
    Snapshot<52> _source;

    BOOST_DESCRIBE_CLASS(TextureWidget, (PictureWidget), (texture, material, splitAlpha, uvRect, border, solid), (), ())
};

}  // namespace engine
