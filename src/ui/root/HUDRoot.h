#pragma once

#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

namespace game {

// Knows the objects under which bars, bubbles and tips of the map and the city are placed. The first live one fills the
// fields: it needs an "InfoContainer" in the scene, and makes the others below that where they are missing.
class HUDRoot : public Component {
public:
    static inline Weak<SceneObject> go;  // that one's own
    static inline Weak<SceneObject> infoContainer, tipContainer, menuScaleRoot, mainCityUIScaleRoot, mapUIScaleRoot;

private:
    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(HUDRoot, (Component), (go, infoContainer, menuScaleRoot, mainCityUIScaleRoot, mapUIScaleRoot),
                         (), ())
};

}  // namespace game
