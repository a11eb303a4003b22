#include "engine/widgets/layout/Envelope.h"

#include "engine/scene/SceneObject.h"
#include "engine/widgets/Widget.h"
#include "engine/widgets/WidgetMath.h"

namespace engine {

void Envelope::Execute() {
    Widget* widget = sceneObject->Get<Widget>();
    if (!widget || !targetRoot) return;
    const Bounds content = WidgetBounds(*targetRoot, transform->Parent());
    const Vector2 corner = content.Min().XY() - padding, size = content.Max().XY() + padding - corner;
    widget->SetRect(corner.x, corner.y, size.x, size.y);
}

}  // namespace engine
