#include "engine/widgets/WidgetEvents.h"

namespace engine {

void WidgetEvents::Select(SceneObject* object) {
    SceneObject* old = std::exchange(_selected, object);
    if (old == object) return;
    if (old) old->Send("OnSelect", false);
    if (object && Selected() == object) object->Send("OnSelect", true);
}

}  // namespace engine
