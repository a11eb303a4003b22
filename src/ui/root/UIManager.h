#pragma once

#include "engine/core/math/Rect.h"
#include "engine/scene/Component.h"
#include "foundation/Engine.h"

namespace game {

// The root of the screen's UI. It knows which part of the screen a notch leaves to the cameras.
class UIManager : public Component {
public:
    // With a notch, fits every camera from `root` down, inactive ones too, except those on objects of that name.
    static void FixCamera(SceneObject& root, std::string_view ignoreCamera = {});

    static inline bool differentResolution = false;  // there is a notch
    static inline engine::Rect cameraViewRect;
    static inline float orthographicSize = 0;
};

}  // namespace game
