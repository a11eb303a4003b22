#pragma once

#include "engine/assets/Sprite.h"
#include "engine/scene/Component.h"

namespace engine {

// Lets a template stand for an atlas, so that it can be loaded as one.
class AtlasHolder : public Component {
public:
    Weak<Atlas> atlas;

    BOOST_DESCRIBE_CLASS(AtlasHolder, (Component), (atlas), (), ())
};

}  // namespace engine
