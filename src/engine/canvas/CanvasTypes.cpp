#include "engine/canvas/CanvasTypes.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasSlider.h"
#include "engine/canvas/CanvasText.h"
#include "engine/canvas/HorizontalLayout.h"
#include "engine/canvas/Pointer.h"
#include "engine/canvas/SkeletonGraphic.h"
#include "engine/core/types/TypeOf.h"
#include "engine/tween/Tween.h"

namespace engine {

void AddCanvasTypes() {
    Types::Add<RectTransform, Canvas, Graphic, Mask, CanvasImage, RawImage, CanvasText, SkeletonGraphic>();
    Types::Add<HorizontalLayout, CanvasButton, CanvasSlider>();
    Types::Add<PointerEventKind, PointerData, PointerHandler, PointerCall, PointerTrigger, Raycaster, Pointer>();
}

}  // namespace engine
