#pragma once

#include "engine/core/math/Rect.h"
#include "foundation/Engine.h"

namespace game {

// Which part of the screen a notch leaves to the cameras. UIManager derives from it, and measures.
class NotchFit {
public:
    // With a notch, fits every camera from `root` down, inactive ones too, except those on objects of that name.
    static void FixCamera(SceneObject& root, std::string_view ignoreCamera = {});

    static inline bool differentResolution = false;  // there is a notch
    static inline engine::Rect cameraViewRect;
    static inline float orthographicSize = 0;
};

}  // namespace game
