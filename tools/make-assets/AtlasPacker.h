#pragma once

#include "Picture.h"

#include <string>

namespace assets {

struct AtlasSprite {
    std::string name;
    Picture picture;
    engine::Vector4 slice;
    Vector2 pivot;
};

// Writes `file` with the extensions ".png" and ".spriteatlas". `pathInStore` is how the latter names the former.
void PackAtlas(std::vector<AtlasSprite> sprites, float pixelsPerUnit, const std::string& file,
               const std::string& pathInStore);

}  // namespace assets
