#pragma once

#include "engine/assets/Material.h"
#include "engine/widgets/Widget.h"

namespace engine {

// A widget that shows a texture of its own.
class TextureWidget : public Widget {
public:
    Weak<Texture> texture;
    Weak<Material> material;
    Rect uvRect{0, 0, 1, 1};

private:
    BOOST_DESCRIBE_CLASS(TextureWidget, (Widget), (texture, material, uvRect), (), ())
};

}  // namespace engine
