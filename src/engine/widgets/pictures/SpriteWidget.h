#pragma once

#include "engine/assets/Sprite.h"
#include "engine/widgets/pictures/PictureWidget.h"

namespace engine {

// Where an entry lies in the atlas's texture; none without a texture.
std::optional<PicturePart> AtlasPart(const Atlas& atlas, const AtlasEntry& entry);

// A widget that shows one picture of an atlas, or nothing when the atlas has none of that name.
class SpriteWidget : public PictureWidget {
public:
    void SetSprite(std::string_view entry);
    const std::string& SpriteName() const { return sprite; }
    const AtlasEntry* Entry() const { return atlas ? atlas->Find(sprite) : nullptr; }

    std::optional<PicturePart> Part() const override;
    Texture* MainTexture() const override { return atlas ? atlas->MainTexture() : nullptr; }
    Material* GetMaterial() const override { return atlas ? atlas->material.Get() : nullptr; }

    Weak<Atlas> atlas;

protected:
    bool LookChanged() override;

private:
    std::string sprite;  // named as templates write it
    Snapshot<4> _source;

    BOOST_DESCRIBE_CLASS(SpriteWidget, (PictureWidget), (SetSprite, SpriteName, atlas), (), (sprite))
};

}  // namespace engine
