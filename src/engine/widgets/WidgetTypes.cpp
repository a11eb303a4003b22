#include "engine/widgets/WidgetTypes.h"

#include "engine/core/TypeOf.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/SpriteWidget.h"
#include "engine/widgets/TextureWidget.h"

namespace engine {

void AddWidgetTypes() {
    Types::Add<WidgetRect, Widget, Pivot, Panel, Clipping, Label, Alignment, SpriteWidget, SpriteType, SpriteEffect,
               TextureWidget, ProgressBar>();
}

}  // namespace engine
