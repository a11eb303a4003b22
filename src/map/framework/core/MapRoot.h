#pragma once

#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

namespace game {

// Marks the object under which map objects that are no entities are made. The first one counts.
class MapRoot : public Component {
public:
    // Without a root, it has no parent.
    static SceneObject* AddMapObject(std::string name);

    static inline Weak<SceneObject> go;
    static inline Weak<Transform> trans;

    // What entities are placed under: a hook, which the launch fills.
    static inline SceneObject* (*cityRoot)() = nullptr;

private:
    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(MapRoot, (Component), (AddMapObject, go, trans), (), ())
};

}  // namespace game
