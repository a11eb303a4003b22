#pragma once

#include "engine/assets/Sprite.h"
#include "engine/widgets/Widget.h"

namespace engine {

BOOST_DEFINE_ENUM_CLASS(SpriteType, Simple, Sliced, Tiled, Filled)
BOOST_DEFINE_ENUM_CLASS(SpriteEffect, None, Grey, Highlight)

// A widget that shows one picture of an atlas.
class SpriteWidget : public Widget {
public:
    void SetSprite(std::string_view entry) { sprite = entry; }
    const std::string& SpriteName() const { return sprite; }

    // Null when the atlas has no such picture.
    const AtlasEntry* Entry() const { return atlas ? atlas->Find(sprite) : nullptr; }

    Weak<Atlas> atlas;
    SpriteType spriteType = SpriteType::Simple;
    SpriteEffect effect = SpriteEffect::None;
    float fillAmount = 1;

private:
    std::string sprite;  // named as templates write it

    BOOST_DESCRIBE_CLASS(SpriteWidget, (Widget), (SetSprite, SpriteName, atlas, spriteType, effect, fillAmount), (),
                         (sprite))
};

}  // namespace engine
