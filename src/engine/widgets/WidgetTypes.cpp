#include "engine/widgets/WidgetTypes.h"

#include "engine/core/TypeOf.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/SpriteWidget.h"
#include "engine/widgets/TextureWidget.h"
#include "engine/widgets/VolumeTween.h"
#include "engine/widgets/WidgetListener.h"

namespace engine {

void AddWidgetTypes() {
    Types::Add<WidgetRect, Widget, Pivot, Panel, Clipping, Label, Alignment, SpriteWidget, SpriteType, SpriteEffect,
               TextureWidget, ProgressBar, InputField, WidgetListener, VolumeTween>();
}

}  // namespace engine
